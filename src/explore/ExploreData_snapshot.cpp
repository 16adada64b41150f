// To the save file and back.
#include <algorithm>

#include "challenges/ArenaSystem.h"
#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "data/MapPlaceSave.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "explore/ExploreData.h"

namespace sixfold {
namespace {

// A pending demon trial comes before a pending arena challenge. A number that fits no ArenaType
// means the exploration team.
FormationKey ActiveKeyFromPending(const PlayerData& player) {
  if (player.demonTrialPendingChallenge) return FormationKey::MonsterTrial;
  const auto arena = EnumFromNumber<ArenaType>(player.arenaPendingChallenge);
  return arena ? ArenaSystem::GetFormationKey(*arena) : FormationKey::Explore;
}

}  // namespace

// A slime session borrows the party and the map: what is saved is the exploration that it set aside.
ExploreSave ExploreData::ToSnapshot() {
  if (!isSlimeAdventureActive) return BuildExploreSnapshotCore();
  // BuildExploreSnapshotCore reads the current members, so the exploration is swapped in for the
  // call and out again afterwards. The two swaps must stay paired, or the slime session would end
  // up in the backup.
  std::swap<Outing>(*this, slimeBackup);
  ExploreSave save = BuildExploreSnapshotCore();
  std::swap<Outing>(*this, slimeBackup);
  return save;
}

ExploreSave ExploreData::BuildExploreSnapshotCore() {
  // Both calls come before formationTeams is read below, so that the save gets the present teams.
  SaveActiveFormation();
  StoreFirstFormation();

  ExploreSave save;
  save.levelId = currentLevelId;
  StoreMapPlace(save, mapData, playerPos, pendingStep, pendingStepFrom);
  save.progress = progress;
  // Loading puts these slots into the formation that it makes active, which is not that of an open arena page.
  const FormationKey loadedKey = ActiveKeyFromPending(DataManager::GetPlayerData());
  // With an arena page open but no challenge pending, the key to load is Explore while the active
  // one is the arena's; the slots then come from the stored Explore team instead of the live one.
  save.slots = loadedKey == activeFormationKey ? BuildSlotSaves() : formationTeams.Get(loadedKey);
  for (const auto& [key, team] : formationTeams) save.formationTeams.push_back({int(key), team});
  save.runRewardGold = runRewardGold;
  for (const auto& [itemId, count] : runRewardItems) save.runRewardItems.push_back({itemId, count});
  save.runRewardSoulGemUids = GetRunRewardSoulGemUids();
  save.torchSteps = torchSteps;
  save.firstLevel1Run = isFirstLevel1Run;
  save.stepHistory = currentStepHistory;
  save.idleActive = isIdleActive;
  save.idlePaused = isIdlePaused;
  save.idleRouteCursor = idleRouteCursor;
  save.idlePendingNextRound = idlePendingNextRound;
  std::ranges::transform(idleRoundResults, std::back_inserter(save.idleRounds), ToIdleRoundSave);
  return save;
}

// Replaces the whole run. It asks PlayerData for pending challenges, so the player's data must be
// in place before this is called.
void ExploreData::LoadSnapshot(const ExploreSave& save) {
  isSlimeAdventureActive = isPrologueActive = pendingPrologueIntro = false;
  prologuePhase = 0;
  currentLevelId = save.levelId.empty() ? kTestLevelId : save.levelId;
  progress = save.progress;
  // Negative numbers from a save are raised to zero, here and for the torch and the route cursor.
  runRewardGold = std::max(0, save.runRewardGold);
  torchSteps = std::max(0, save.torchSteps);
  pendingTorchExpiredTip = false;
  isFirstLevel1Run = save.firstLevel1Run;
  isIdleActive = save.idleActive;
  isIdlePaused = save.idlePaused;
  idlePendingNextRound = save.idlePendingNextRound;
  idleRouteCursor = std::max(0, save.idleRouteCursor);
  currentStepHistory = save.stepHistory;
  idleRoundResults.clear();
  std::ranges::transform(save.idleRounds, std::back_inserter(idleRoundResults), FromIdleRoundSave);
  runRewardItems.Clear();
  for (const ItemStack& stack : save.runRewardItems)
    if (!stack.itemId.empty() && stack.count > 0) runRewardItems.Set(stack.itemId, stack.count);
  runRewardSoulGemUids.Clear();
  for (const std::string& uid : save.runRewardSoulGemUids) AddRunRewardSoulGem(uid);

  formationTeams.Clear();
  // Teams whose key fits no FormationKey are skipped.
  for (const FormationSave& formation : save.formationTeams)
    if (const auto key = EnumFromNumber<FormationKey>(formation.key)) formationTeams.Set(*key, formation.slots);
  // A save without an Explore team gets one from its plain slots.
  if (!formationTeams.Contains(FormationKey::Explore) && !save.slots.empty())
    formationTeams.Set(FormationKey::Explore, save.slots);
  activeFormationKey = ActiveKeyFromPending(DataManager::GetPlayerData());
  LoadSlotsFromSave(save.slots, activeFormationKey);
  formationDirty = false;

  // A damaged map counts as none: the level's own takes its place when somebody asks for it.
  mapData.reset();
  ClearPendingStep();
  // IsWhole is asked before any tile is read. A party standing on an empty tile also makes the map
  // count as unusable.
  if (!save.hasMap || !save.map.IsWhole() || save.map.GetTile(save.playerX, save.playerY) == ExploreTileType::Empty)
    return;
  mapData = save.map.Clone();
  playerPos = {save.playerX, save.playerY};
  // A pending step whose target has no tile is dropped together with its origin.
  if (save.hasPending && mapData->GetTileData(save.pendingX, save.pendingY)) {
    pendingStep = {save.pendingX, save.pendingY};
    if (save.hasPendingFrom) pendingStepFrom = {save.pendingFromX, save.pendingFromY};
  }
  progress.EnsureLevel(currentLevelId, mapData->width, mapData->height);
}

// --- Saves of version 1 and less kept a monster's HP against a maximum that was held down.

void ExploreData::MigrateSuppressedMonsterHp() {
  // HP is held both in the stored Explore team and in the live members, so both are converted.
  // This may run only once per save: if the maximum rises from 100 to 200, 50 HP becomes 100, and
  // a second pass would take that for full health and make it 200.
  const PlayerData& player = DataManager::GetPlayerData();
  const auto isMonster = [](const std::shared_ptr<Servant>& servant) {
    return servant && servant->race == Race::Monster;
  };
  if (std::vector<SlotSave>* team = formationTeams.Find(FormationKey::Explore))
    for (SlotSave& save : *team)
      if (isMonster(player.GetServantByUID(save.uid))) save.hp = MigrateMonsterHp(save.uid, save.hp);

  if (activeFormationKey == FormationKey::Explore) {
    for (const Member& member : GetMembers()) {
      if (!isMonster(member->boundServant)) continue;
      const int hp = MigrateMonsterHp(member->uid, member->attributes.Hp());
      member->attributes.SetHp(hp);
      member->battleAttributes.SetHp(hp);
    }
    formationDirty = true;
    SaveActiveFormation();
  }
  SaveManager::MarkDirty();
}

int ExploreData::MigrateMonsterHp(std::string_view uid, int hp) {
  // Builds the same servant under both rules just to compare the two maxima. If either cannot be
  // built, the HP stays as it was.
  const Member suppressed = CreateMemberData(uid, true), free = CreateMemberData(uid, false);
  if (!suppressed || !free) return hp;
  const int before = suppressed->attributes.MaxHp(), now = free->attributes.MaxHp();
  if (before <= 0 || now <= 0) return hp;
  // One point below the old maximum still counts as full: 99 of 100 becomes the whole new maximum.
  if (hp >= before - 1) return now;
  // Otherwise the share is kept: 30 of 100 becomes 75 of 250. The lower bound keeps a small share
  // from rounding down to zero.
  return std::clamp(RoundToInt(float(hp) * float(now) / float(before)), 1, now);
}

}  // namespace sixfold
