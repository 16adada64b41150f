// A run from its start to its end, and the enhancements.
#include "slime/SlimeAdventureSystem.h"

#include <algorithm>

#include "battle/BattleSettings.h"
#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/SaveManager.h"
#include "data/configs/CharacterConfig.h"
#include "shell/GameManager.h"
#include "shell/screens/RecCommon.h"
#include "slime/SlimeRules.h"
#include "slime/SlimeRunRules.h"

namespace sixfold {

SlimeAdventureData& SlimeAdventureSystem::Data() { return DataManager::GetSlimeAdventureData(); }

const SlimeAdventureSystem::Ids& SlimeAdventureSystem::AllSlimeIds() {
  static const Ids ids = {"Slime", "RedSlime", "BlueSlime", "GreenSlime", "PurpleSlime", "LightSlime", "BlackSlime"};
  return ids;
}

bool SlimeAdventureSystem::IsSlime(std::string_view characterId) {
  return std::ranges::count(AllSlimeIds(), characterId) > 0;
}

std::string SlimeAdventureSystem::NameOf(std::string_view characterId) {
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(characterId);
  return config ? config->characterName : std::string(characterId);
}

// Null without a run or for a character outside its team. Otherwise the pointer leads into the
// run's own record, so writing through it changes the run.
SlimeState* FindRunState(std::string_view characterId) {
  SlimeRunState* run = DataManager::GetSlimeAdventureData().CurrentRun();
  return run ? run->TeamStates.Find(characterId) : nullptr;
}

// --- The way in

void SlimeAdventureSystem::StartNewRunAndEnter() {
  BattleSettings::SetAutoBattle(false);
  ExploreMapData map = GenerateMap();
  // Read before the call below, because the map is moved away there and the order in which
  // arguments are evaluated is not fixed.
  const GridPos start{map.startX, map.startY};
  EnterRunSession(Data().StartNewRun(std::move(map), start), true);
}

// Serves new and resumed runs alike. It drops a pending trial or showdown, builds the party from
// the run's states and opens the session before it changes the scene. The run must have a map,
// since value() throws without one.
void SlimeAdventureSystem::EnterRunSession(const SlimeRunState& run, bool freshMap) {
  Data().ClearPendingTrial();
  Data().SetPendingShowdown(false);
  EnsureDefaultVaultSkills();
  std::vector<ExploreData::Member> team;
  for (const std::string& id : run.AllMemberIds()) {
    const SlimeState* state = run.TeamStates.Find(id);
    // A member without a state leaves an empty place, so that those after it keep their positions.
    team.push_back(state ? BuildCharacterData(*state) : nullptr);
  }
  DataManager::GetExploreData().BeginSlimeAdventureSession(
      run.Map.value(), {run.PlayerPos, run.PendingStep, run.PendingStepFrom}, team, freshMap);
  SaveManager::MarkDirty();
  SlimeRules::GoTo("Explore");
}

bool SlimeAdventureSystem::HasResumableRun() { return Data().CurrentRun() && Data().CurrentRun()->Map; }

bool SlimeAdventureSystem::ShouldResumeDirectly() {
  return HasResumableRun() && Data().HasDoneFirstEntry() && Data().HasSeenIntroVideo();
}

void SlimeAdventureSystem::ResumeRunAndEnter() {
  if (!HasResumableRun())
    return Log::Warning("史莱姆大冒险：没有可续玩的冒险（currentRun 或地图快照缺失），已忽略续玩请求");
  const SlimeRunState& run = *Data().CurrentRun();
  // A run that is already decided goes to the closing questions instead of back to the map.
  if (run.Won || run.Lost) return void(FinishRunInteractive(run.Won));
  EnterRunSession(run, false);
}

void SlimeAdventureSystem::ReturnToAdventureMap() {
  HoldSave(false);  // in case the last pick has failed
  GameManager::SwitchScene("Explore", SceneMode::Single, nullptr, false);
}

// --- The way out

Task<> SlimeAdventureSystem::FinishRunInteractive(bool won) {
  // The run ends only after the answer, because the questions compare its team with the committed
  // slimes.
  EndRunAndReturnToTown(co_await AskWhetherToCommit(won));
  GameManager::SwitchScene("Town");
}

// Returns true to replace the committed slimes with the run's. If replacing would weaken some, it
// asks again, and a refusal there turns into keeping the old ones. Keeping is confirmed as well if
// growth would be lost; going back at that point starts over with the first question.
Task<bool> SlimeAdventureSystem::AskWhetherToCommit(bool won) {
  const std::string outcome = won ? "恭喜通关史莱姆大冒险！" : "本次冒险已结束。";
  while (true) {
    bool commit =
        co_await RecCommon::Ask(outcome + "\n是否用本次冒险的养成结果替换现有的定型数据？", "替换", "保留原样");
    if (const std::string losses = commit ? DescribeLosses(true) : ""; !losses.empty())
      commit = co_await RecCommon::Ask(Format("替换会让这些史莱姆变弱，仍要替换吗？\n<size=34>{0}</size>", losses),
                                       "替换", "保留原样", RecCommon::Deed::Final);
    // Empty after a decision to replace, so the loop then ends without a further question.
    const std::string losses = commit ? "" : DescribeLosses(false);
    if (losses.empty() ||
        co_await RecCommon::Ask(Format("保留原样会失去这些成长，仍要保留吗？\n<size=34>{0}</size>", losses), "保留原样",
                                "返回", RecCommon::Deed::Final))
      co_return commit;
  }
}

// Lists the slimes that would be worse off after the choice, one per line, or returns an empty
// string. With commit true it compares from committed to grown, with false the other way round.
std::string SlimeAdventureSystem::DescribeLosses(bool commit) {
  std::string losses;
  const SlimeRunState* run = Data().CurrentRun();
  if (!run) return losses;
  for (const auto& [id, grown] : run->TeamStates) {
    const SlimeState& committed = Data().GetCommittedSlime(id);
    const SlimeState &before = commit ? committed : grown, &after = commit ? grown : committed;
    const int sumBefore = GetAptitudeSum(before), sumAfter = GetAptitudeSum(after);
    // One of the two falling is enough. A slime that went from level 10 with a sum of 300 to level
    // 12 with 280 is therefore listed for either choice: replacing costs it aptitude, keeping
    // costs it levels.
    if (after.Level < before.Level || sumAfter < sumBefore)
      losses += Format("{0}{1} Lv.{2} → Lv.{3}，资质和 {4} → {5}", losses.empty() ? "" : "\n", NameOf(id), before.Level,
                       after.Level, sumBefore, sumAfter);
  }
  return losses;
}

void SlimeAdventureSystem::EndRunAndReturnToTown(bool commit) {
  // Has to run while the session is still active, because LiveRun returns null afterwards and the
  // last position, map and formation would not reach the run.
  SyncRunFromLiveState();
  DataManager::GetExploreData().EndSlimeAdventureSession();
  Data().EndRun(commit);
  SetReopenPanelPending();
  SaveManager::MarkDirty("Town");
}

// --- Between the run's record and the live party

SlimeRunState* SlimeAdventureSystem::LiveRun() {
  const ExploreData& explore = DataManager::GetExploreData();
  const bool isOnMap =
      explore.IsSlimeAdventureActive() && explore.CurrentLevelId() == ExploreData::SlimeAdventureLevelId;
  return isOnMap ? Data().CurrentRun() : nullptr;
}

void SlimeAdventureSystem::HoldSave(bool hold) {
  if (SlimeRunState* run = LiveRun()) run->HoldsSave = hold;
}

// Takes position, pending step, map and formation from the session. The rest of the run stays as
// it is, including the team's states, which SyncTeamStatesFromSlots updates.
void SlimeAdventureSystem::SyncRunFromLiveState() {
  SlimeRunState* run = LiveRun();
  if (!run) return;
  const ExploreData& explore = DataManager::GetExploreData();
  SlimeRunState live = SlimeRunState::FromSave(*explore.BuildSlimeAdventureRunSnapshot());
  run->PlayerPos = live.PlayerPos;
  run->PendingStep = live.PendingStep;
  run->PendingStepFrom = live.PendingStepFrom;
  // A snapshot without a map must not erase the one the run has, which is needed to resume it.
  if (live.Map) run->Map = std::move(live.Map);
  SyncRunFormationFromSlots(*run, explore.GetSlots());
}

// Slots below FrontCount go to the front row, the others to the back. Empty slots are skipped, so
// the lists keep the order but not the gaps.
void SlimeAdventureSystem::SyncRunFormationFromSlots(SlimeRunState& run, const Party& slots) {
  run.FrontIds.clear();
  run.BackIds.clear();
  for (size_t i = 0; i < slots.size(); ++i) {
    if (!slots[i] || slots[i]->characterId.empty()) continue;
    (i < ExploreData::FrontCount ? run.FrontIds : run.BackIds).push_back(slots[i]->characterId);
  }
}

// Carries Hp and Sp from the live members back into the run; their other values are not copied.
// Members without a state are passed over.
void SlimeAdventureSystem::SyncTeamStatesFromSlots(SlimeRunState& run, const Party& slots) {
  for (const ExploreData::Member& member : slots) {
    SlimeState* state = member ? run.TeamStates.Find(member->characterId) : nullptr;
    if (!state) continue;
    state->Hp = member->attributes.Hp();
    state->Sp = member->attributes.Sp();
  }
  SyncRunFormationFromSlots(run, slots);
}

// The opposite direction: replaces each live member with one built anew from its state. Whatever
// changed only in the live member is lost, so Hp and Sp have to be synced first if they are to
// last. Empty slots and members without a state are left alone.
void SlimeAdventureSystem::RebuildTeamSlots(const SlimeRunState& run, Party& slots) {
  for (ExploreData::Member& member : slots)
    if (const SlimeState* state = member ? run.TeamStates.Find(member->characterId) : nullptr)
      member = BuildCharacterData(*state);
}

void SlimeAdventureSystem::RebuildLiveParty() {
  if (const SlimeRunState* run = LiveRun()) RebuildTeamSlots(*run, DataManager::GetExploreData().GetSlots());
}

// --- Enhancements

int SlimeAdventureSystem::GetEnhanceUpgradeCost(int currentLevel) {
  return AddSaturated(50, MultiplySaturated(50, currentLevel));
}

bool SlimeAdventureSystem::TryUpgradeEnhance(SlimeEnhanceType type) {
  const int level = Data().GetEnhanceLevel(type);
  const int cost = GetEnhanceUpgradeCost(level);
  // Both conditions are checked before anything is paid, so a refusal leaves points and level
  // untouched.
  if (level >= kMaxEnhanceLevel || Data().Points() < cost) return false;
  Data().AddPoints(-cost);
  Data().SetEnhanceLevel(type, level + 1);
  SaveManager::MarkDirty();
  return true;
}

}  // namespace sixfold
