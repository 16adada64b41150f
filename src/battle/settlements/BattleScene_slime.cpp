// Settlement of a slime run's battles, and the reward for absorbing an enemy.
#include <algorithm>

#include "battle/BattleScene.h"
#include "battle/Skill.h"
#include "battle_ui/PnlWin.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/SaveManager.h"
#include "data/configs/CharacterConfig.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlItemGain.h"
#include "slime/SlimeAdventureSystem.h"

namespace sixfold {
namespace {

using Slimes = SlimeAdventureSystem;

// The arguments are taken by value because the coroutine keeps using them after it has been
// suspended.
Task<> PickLevelUp(std::string characterId, int level, std::vector<LevelUpChoice> choices) {
  co_await Slimes::ShowLevelUpChoiceAndApply(characterId, level, choices);
  // The run is fetched only after the choice, since it may have ended while the player was
  // picking. The member's state is refreshed first, and then the slots are rebuilt from the run.
  SlimeRunState* run = Slimes::LiveRun();
  if (!run) co_return;
  if (SlimeState* state = run->TeamStates.Find(characterId)) Slimes::RefreshStateAfterLevelUp(*state);
  Slimes::RebuildTeamSlots(*run, DataManager::GetExploreData().slots);
}

MemberExpResult ToMemberResult(const SlimeExpGainResult& gain) {
  // IsCapped is narrower than IsMaxLevel: it also needs experience gained in this battle, so a
  // member at the top level who gained 0 is not capped.
  MemberExpResult result{.Uid = gain.CharacterId,
                         .Name = Slimes::NameOf(gain.CharacterId),
                         .GainedExp = gain.GainedExp,
                         .StartLevel = gain.StartLevel,
                         .StartExp = gain.StartExp,
                         .EndLevel = gain.EndLevel,
                         .Steps = gain.Steps,
                         .IsMaxLevel = gain.IsMaxLevel,
                         .IsCapped = gain.IsMaxLevel && gain.GainedExp > 0};
  if (const CharacterConfig* config = ConfigManager::FindCharacterConfig(gain.CharacterId))
    result.HeadPath = config->headPath;
  // Level and choices are paired by index, so both lists must run in step. Two pending levels, say
  // 4 and 5, give two callbacks in that order. The bind stores copies, so the callbacks do not
  // depend on the gain after this function returns.
  for (size_t i = 0; i < gain.PendingChoices.size(); ++i)
    result.LevelUpCallbacks.push_back(
        std::bind(PickLevelUp, gain.CharacterId, gain.PendingChoiceLevels[i], gain.PendingChoices[i]));
  return result;
}

// The cards are picked later, as the win panel's bars pass each level.
std::vector<MemberExpResult> SettleSlimeAdventureExpAndLevelUps(SlimeRunState& run, const ExploreData::Party& slots,
                                                                const std::vector<EnemyExpDrop>& enemies) {
  // The states must take over what the battle left in the slots before experience is added to
  // them.
  Slimes::SyncTeamStatesFromSlots(run, slots);
  std::vector<MemberExpResult> results;
  for (const SlimeExpGainResult& gain : Slimes::ApplyExpToTeam(run, enemies)) results.push_back(ToMemberResult(gain));
  return results;
}

void SaveWonBattle() {
  // The hold set in WinSlimeAdventure is lifted here, together with the request to save.
  Slimes::HoldSave(false);
  SaveManager::MarkDirty("Explore");
}

// Takes the pick by value, so the function lives as long as the coroutine that awaits it.
Task<> PickAndSave(std::function<Task<>()> pick) {
  co_await pick();
  SaveWonBattle();
}

// A save before that would keep the new levels and lose their cards.
void SaveAfterLastPick(std::vector<MemberExpResult>& results) {
  // Searching from the back finds the last member who still has a card to pick. If members 1 and 2
  // of three have picks, the final callback of member 2 is the one that saves.
  const auto last = std::find_if(results.rbegin(), results.rend(),
                                 [](const MemberExpResult& result) { return !result.LevelUpCallbacks.empty(); });
  // With no cards to pick there is nothing to wait for, so the battle is saved at once.
  if (last == results.rend()) return SaveWonBattle();
  std::function<Task<>()>& pick = last->LevelUpCallbacks.back();
  // The bind copies the old callback before the assignment replaces it, so the wrapper calls the
  // original pick and not itself.
  pick = std::bind(PickAndSave, pick);
}

// In the order of the win panel's bars, for a battle that has no panel.
Task<> PickAllCards(std::vector<MemberExpResult> results) {
  // Each pick is awaited before the next starts, which keeps the wrapped, saving one last.
  for (const MemberExpResult& result : results)
    for (const auto& pick : result.LevelUpCallbacks) co_await pick();
}

Task<> ShowSkillGainAsync(std::string absorbedFromId, std::string skillId) {
  const std::optional<LootEntry> entry = Slimes::BuildSkillLootEntry(skillId, {}, absorbedFromId, Slimes::LiveRun());
  if (!entry) co_return;
  co_await NextFrame();
  co_await PnlItemGain::ShowAndWait({*entry});
}

}  // namespace

Task<> BattleScene::WinSlimeAdventure() {
  ExploreData& explore = Explore();
  ClearAllBattleBuffs();
  explore.SyncBattleResult();
  KeepBattleResult();
  explore.CommitPendingStep();

  // The final boss is saved only with the end of the run: there is no way on from its tile.
  Slimes::HoldSave(true);
  std::vector<MemberExpResult> expResults;
  // Without a live run there are no results, but the battle points below are still added.
  if (SlimeRunState* run = Slimes::LiveRun())
    expResults = SettleSlimeAdventureExpAndLevelUps(*run, explore.slots, enemyExpSnapshot);
  const int battlePoints = Slimes::CalcBattlePoints(enemyExpSnapshot);
  DataManager::GetSlimeAdventureData().AddPoints(battlePoints);
  const bool isFinal = kind.isSlimeAdventureFinalBoss;
  const int clearPoints = isFinal ? Slimes::AwardClearPoints() : 0;
  // For the final boss the picks are not wrapped and the hold stays on; the panel gets
  // FinishRunInteractive as its callback instead.
  if (!isFinal) SaveAfterLastPick(expResults);
  if (Skill::TestModeSynchronous) co_return co_await PickAllCards(std::move(expResults));

  UIManager::ClearFloatingTexts();
  const Ref<PnlWin> panel = co_await UIManager::OpenPanel<PnlWin>();
  if (!isFinal) co_return panel->Play(std::move(expResults), {}, false, {});
  LevelSettleResult result;
  result.LevelId = ExploreData::SlimeAdventureLevelId;
  result.Success = result.HideStars = true;
  // Battle and clear points are shown as one entry: 30 and 100 appear as 130, and the sum
  // saturates instead of overflowing.
  result.AdditionalRewardEntries = {LootEntry::SlimePoints(AddSaturated(battlePoints, clearPoints))};
  panel->Play(std::move(expResults), std::move(result), true, {}, [] { return Slimes::FinishRunInteractive(true); });
}

void BattleScene::LoseSlimeAdventure() {
  ExploreData& explore = Explore();
  explore.RestoreBattleState();
  SlimeRunState* run = Slimes::LiveRun();
  // The formation is read from the slots after the state has been restored, so the run does not
  // take over the lost battle's slots.
  if (run) Slimes::SyncRunFormationFromSlots(*run, explore.slots);
  explore.CancelPendingStep();
  // The run is marked as lost only if OpenLose returns true, and a defeat by a boss other than the
  // final one does not end it.
  if (OpenLose() && run) run->Lost = !IsSlimeAdventureNonFinalBossBattle();
}

Task<> BattleScene::SettleSlimeAbsorbSuccess(Data target) {
  if (!target) co_return;
  SlimeRunState* run = Slimes::LiveRun();
  const std::string slimeId = currentAlly ? currentAlly->Data()->CharacterId() : "";
  const SkillLearnResult learned = Slimes::TryLearnSkillFromAbsorb(target->CharacterId(), slimeId, run);
  // An absorption that teaches nothing new still counts as a success; the player gets a message
  // instead of the gain panel.
  if (!learned.NewSkillLearned) co_return UIManager::TellMe("吸收成功，但对方的技能都已学会过了");

  if (learned.AutoEquipped) {
    const std::vector<Data> members = Explore().GetMembers();
    const auto member = std::ranges::find(members, slimeId, &CharacterData::characterId);
    // The skill goes into the member's base skills, rebuilt from the run's state, and the next
    // step gives it to the fighter already in battle. A member who is not found skips just the
    // first part.
    if (member != members.end()) (*member)->SetBaseSkills(Slimes::BuildBattleSkillIds(run->TeamStates[slimeId]));
    currentAlly->GetSkillController().EnsureSkill(currentAlly.Get(), learned.SkillId);
  }
  co_await ShowSkillGainAsync(target->CharacterId(), learned.SkillId);
}

}  // namespace sixfold
