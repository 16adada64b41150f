// Sessions that borrow the party and the map, and those who join or leave the party for good.
#include <algorithm>

#include "collection/CodexSystem.h"
#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/MapPlaceSave.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "explore/ExploreData.h"
#include "roster/RankSystem.h"
#include "town/PrologueFlags.h"

namespace sixfold {

// Returns true if at least one new servant found no empty slot.
bool ExploreData::SettleCapturedUnits() {
  bool someoneStaysOut = false;
  // The list is emptied before the loop starts, so a second call cannot settle the same captures
  // again.
  for (const CharacterSpawn& caught : std::exchange(capturedPending, {})) {
    // The codex counts the capture even if no servant comes of it below.
    CodexSystem::RecordCapture(caught.characterId);
    const AcquireResult acquired = RankSystem::TryAcquire(caught.characterId, caught.level);
    if (acquired.Outcome != AcquireOutcome::Acquired) continue;
    if (const int slot = FindEmptySlot(); slot >= 0)
      AssignSlot(slot, acquired.Servant->uid);
    else
      someoneStaysOut = true;
  }
  return someoneStaysOut;
}

// Stores the exploration team under its own key while the slots still hold it. Whoever borrows the
// slots calls this first; afterwards there is nothing unsaved, hence the cleared flag.
void ExploreData::LendParty() {
  EnsureExploreFormation();
  formationTeams.Set(FormationKey::Explore, BuildSlotSaves());
  formationDirty = false;
}

// --- The prologue: a fixed team of characters that nobody owns

void ExploreData::StartPrologue(std::string_view levelId, const std::vector<CharacterSpawn>& team) {
  // Level, team and backpack are all set aside before the slots are emptied and the other level is
  // loaded.
  LendParty();
  prologueBackupLevelId = currentLevelId;
  prologueBackupUids.clear();
  // Vacant slots get an entry too, so each uid keeps its position when EndPrologue hands the list
  // to InitTeam.
  for (const Member& member : slots) prologueBackupUids.push_back(member ? member->uid : "");
  // A full copy: EndPrologue puts it back, which undoes whatever the prologue adds or uses up.
  prologueBackpack = DataManager::GetPlayerData().backpack;

  slots.fill(nullptr);
  // Members beyond the number of slots are ignored. The uids come from the index: Prologue_0,
  // Prologue_1 and so on.
  for (size_t i = 0; i < std::min(team.size(), slots.size()); ++i)
    slots[i] = CharacterData::Create(team[i].characterId, team[i].level, Format("Prologue_{0}", i));
  isPrologueActive = true;
  prologuePhase = 1;
  pendingPrologueIntro = true;
  LoadLevel(levelId);
}

// Leaves one character in the first slot and moves to phase 2. The backups from StartPrologue stay
// untouched for EndPrologue.
void ExploreData::BeginPrologueRematch(std::string_view characterId, int level, int rank) {
  if (!isPrologueActive) return;
  slots.fill(nullptr);
  slots[0] = CharacterData::Create(characterId, level, "Prologue_Rematch", rank);
  prologuePhase = 2;
}

void ExploreData::EndPrologue() {
  // The backups are emptied as they are used, so without this check a second call would put an
  // empty team and backpack over the real ones.
  if (!isPrologueActive) return;
  isPrologueActive = pendingPrologueIntro = false;
  prologuePhase = 0;
  if (!prologueBackupLevelId.empty()) currentLevelId = prologueBackupLevelId;
  InitTeam(std::exchange(prologueBackupUids, {}));
  DataManager::GetPlayerData().backpack = std::exchange(prologueBackpack, {});
  ResetMap();
  PrologueFlags::MarkTrialDone();
}

// --- Slime sessions

void ExploreData::BeginSlimeSession(Outing session, const std::vector<Member>& team) {
  // Swaps the whole Outing part of this object for the session and keeps the old one in
  // slimeBackup. LendParty has to run before that, since it reads the slots of the exploration.
  LendParty();
  std::copy_n(team.begin(), std::min(team.size(), session.slots.size()), session.slots.begin());
  slimeBackup = std::exchange<Outing>(*this, std::move(session));
  isSlimeAdventureActive = true;
}

void ExploreData::BeginSlimeAdventureSession(ExploreMapData map, const MapPlace& place, const std::vector<Member>& team,
                                             bool freshMap) {
  // A second session would overwrite slimeBackup and lose the exploration kept there.
  if (isSlimeAdventureActive) return;
  // The size is read here because the map is moved away in the next statement.
  if (freshMap) progress.ResetLevel(SlimeAdventureLevelId, map.width, map.height);
  BeginSlimeSession({.currentLevelId = SlimeAdventureLevelId,
                     .mapData = std::move(map),
                     .playerPos = place.PlayerPos,
                     .pendingStep = place.PendingStep,
                     .pendingStepFrom = place.PendingStepFrom},
                    team);
  // Comes last, when the slime map has become the current one.
  MarkAllExplored();
}

void ExploreData::BeginSlimeTrialSession(const std::vector<Member>& team, std::string_view bossCharacterId,
                                         int bossLevel) {
  if (isSlimeAdventureActive) return;
  // The map is a single tile that holds the boss, and the step is pending from the start.
  ExploreMapData map = ExploreMapData::CreateEmpty(1, 1);
  map.SetTile(0, 0,
              ExploreTileData::CreateEnemyTile(ExploreTileType::Boss, {{std::string(bossCharacterId), bossLevel, 0}}));
  BeginSlimeSession({.currentLevelId = SlimeTrialLevelId,
                     .mapData = std::move(map),
                     .pendingStep = GridPos{},
                     .pendingStepFrom = GridPos{}},
                    team);
}

void ExploreData::EndSlimeAdventureSession() {
  if (!isSlimeAdventureActive) return;
  isSlimeAdventureActive = false;
  // Puts the exploration back as a whole, so changes made to the Outing part during the session
  // are discarded.
  static_cast<Outing&>(*this) = std::exchange(slimeBackup, {});
}

// Covers the map, the position and the pending step, but not the team. Empty outside a session.
std::optional<SlimeRunSave> ExploreData::BuildSlimeAdventureRunSnapshot() const {
  if (!isSlimeAdventureActive) return {};
  SlimeRunSave save;
  StoreMapPlace(save, mapData, playerPos, pendingStep, pendingStepFrom);
  return save;
}

}  // namespace sixfold
