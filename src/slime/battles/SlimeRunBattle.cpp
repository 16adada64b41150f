// A battle of a slime run: its settlement, and the reward for absorbing an enemy.
#include <algorithm>

#include "battle/BattleScene.h"
#include "battle/Skill.h"
#include "battle_ui/PnlWin.h"
#include "data/CurrentPlayer.h"
#include "data/DataManager.h"
#include "data/SaveManager.h"
#include "roster/SkinSystem.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlItemGain.h"
#include "slime/SlimeAdventureSystem.h"
#include "slime/SlimeShowdownSystem.h"
#include "slime/SlimeTrialSystem.h"
#include "slime/battles/SlimeBattle.h"

namespace sixfold {
namespace {

using Slimes = SlimeAdventureSystem;

// Runs once for each set of cards. The arguments are taken by value because the coroutine outlives
// its caller's locals while the player chooses.
Task<> PickLevelUp(std::string characterId, int level, std::vector<LevelUpChoice> choices) {
  co_await Slimes::ShowLevelUpChoiceAndApply(characterId, level, choices);
  // Looked up after the wait and not before it, since the run may have ended while the cards were
  // open.
  SlimeRunState* run = Slimes::LiveRun();
  if (!run) co_return;
  if (SlimeState* state = run->TeamStates.Find(characterId)) Slimes::RefreshStateAfterLevelUp(*state);
  Slimes::RebuildTeamSlots(*run, DataManager::GetExploreData().GetSlots());
}

// Translates the run's exp result into the form that the win panel plays. IsCapped needs exp
// gained at the maximum level, so a member at the maximum that gained nothing isn't marked as
// capped.
MemberExpResult ToMemberResult(const SlimeExpGainResult& gain) {
  MemberExpResult result{.Uid = gain.CharacterId,
                         .Name = Slimes::NameOf(gain.CharacterId),
                         .GainedExp = gain.GainedExp,
                         .StartLevel = gain.StartLevel,
                         .StartExp = gain.StartExp,
                         .EndLevel = gain.EndLevel,
                         .Steps = gain.Steps,
                         .IsMaxLevel = gain.IsMaxLevel,
                         .IsCapped = gain.IsMaxLevel && gain.GainedExp > 0};
  result.HeadPath = SkinSystem::ResolveHeadPath(gain.CharacterId);
  // PendingChoiceLevels runs parallel to PendingChoices, with one level for each set of cards.
  // std::bind copies its arguments, so the callbacks stay valid after the gain is gone.
  for (size_t i = 0; i < gain.PendingChoices.size(); ++i)
    result.LevelUpCallbacks.push_back(
        std::bind(PickLevelUp, gain.CharacterId, gain.PendingChoiceLevels[i], gain.PendingChoices[i]));
  return result;
}

// The cards are picked later, as the win panel's bars pass each level.
std::vector<MemberExpResult> SettleSlimeAdventureExpAndLevelUps(SlimeRunState& run, const ExploreData::Party& slots,
                                                                const std::vector<EnemyExpDrop>& enemies) {
  // The states take over the party from the slots before exp is applied; HasFallen below is read
  // from these states.
  Slimes::SyncTeamStatesFromSlots(run, slots);
  std::vector<MemberExpResult> results;
  for (const SlimeExpGainResult& gain : Slimes::ApplyExpToTeam(run, enemies)) {
    results.push_back(ToMemberResult(gain));
    const SlimeState* state = run.TeamStates.Find(gain.CharacterId);
    results.back().HasFallen = state && state->Hp <= 0;
  }
  return results;
}

// Ends the hold that WinSlimeAdventure began, then asks for the save that was put off.
void SaveWonBattle() {
  Slimes::HoldSave(false);
  SaveManager::MarkDirty("Explore");
}

// The callback is taken by value, so it stays alive while the coroutine waits for it.
Task<> PickAndSave(std::function<Task<>()> pick) {
  co_await pick();
  SaveWonBattle();
}

// A save before that would keep the new levels and lose their cards.
void SaveAfterLastPick(std::vector<MemberExpResult>& results) {
  // The search runs from the back because the cards are picked in list order. If members 0 and 2
  // of four have cards, the last callback of member 2 does the saving; if nobody has cards, the
  // save comes at once.
  const auto last = std::find_if(results.rbegin(), results.rend(),
                                 [](const MemberExpResult& result) { return !result.LevelUpCallbacks.empty(); });
  if (last == results.rend()) return SaveWonBattle();
  std::function<Task<>()>& pick = last->LevelUpCallbacks.back();
  // std::bind copies the present callback before the assignment replaces it, so the wrapper calls
  // the old one and not itself.
  pick = std::bind(PickAndSave, pick);
}

// In the order of the win panel's bars, for a battle that has no panel.
Task<> PickAllCards(std::vector<MemberExpResult> results) {
  // Each pick is awaited before the next one opens, which also leaves the saving callback for the
  // end.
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

class SlimeRunBattle final : public SlimeBattle {
 public:
  // A trial and a showdown are slime sessions, too.
  static bool IsPending() {
    // A single-boss session is left to the trial or the showdown only while one of them is
    // pending. Without either mark this class takes the battle.
    const bool isSingleBoss = Explore().IsSlimeSingleBossSession() &&
                              (SlimeTrialSystem::HasPendingChallenge() || SlimeShowdownSystem::HasPendingChallenge());
    return Explore().IsSlimeAdventureActive() && !isSingleBoss;
  }

  // --- The slimes absorb where others catch
  bool CanCatch() const override { return !Scene().IsBossBattle(); }
  const char* CatchLabel() const override { return "吸收"; }
  const char* CatchFailedText() const override { return "吸收失败"; }
  int CatchRate(const CharacterData& target, const CharacterData* catcher) const override {
    return Slimes::CalcAbsorbRate(target, catcher);
  }
  bool IsFirstCatch() const override { return !Player().IsGuideCompleted("SlimeAbsorbIntro"); }
  Task<> SettleCatch(Data target) override { return SettleSlimeAbsorbSuccess(std::move(target)); }

  void Win() override { WinSlimeAdventure(); }
  void Lose() override { LoseSlimeAdventure(); }
  void ReturnToMap() override { Slimes::ReturnToAdventureMap(); }
  void ReturnToTown() override { Slimes::FinishRunInteractive(false); }
  // Losing a boss on the way follows the shared defeat handling; any other loss finishes the run
  // as not won.
  void AcceptDefeat() override { EndsRunWhenLost() ? ReturnToTown() : SlimeBattle::AcceptDefeat(); }
  // The template's text promises a way back to the map.
  const char* DefeatText() const override {
    return EndsRunWhenLost() ? "胜败乃兵家常事，打起精神来！\n本次冒险到此结束，已获得的积分会保留。" : nullptr;
  }

 private:
  // A boss on the way lets them try again.
  bool EndsRunWhenLost() const { return !Scene().IsSlimeAdventureNonFinalBossBattle(); }
  Task<> WinSlimeAdventure();
  void LoseSlimeAdventure();
  Task<> SettleSlimeAbsorbSuccess(Data target);
};

// The class is defined in this .cpp alone, so the template has to be instantiated here for other
// code to link against it.
template BattleKind* AddIfPending<SlimeRunBattle>(Node&);

// Settles a win in a fixed order: the battle's result goes to the explore data, then come exp,
// points and the save, and the panel opens last.
Task<> SlimeRunBattle::WinSlimeAdventure() {
  ExploreData& explore = Explore();
  Scene().ClearAllBattleBuffs();
  explore.SyncBattleResult();
  BattleScene::KeepBattleResult();
  explore.CommitPendingStep();

  // Held until SaveAfterLastPick decides when the save is due.
  Slimes::HoldSave(true);
  std::vector<MemberExpResult> expResults;
  // Without a live run there is no exp and there are no cards, but the battle's points are still
  // paid.
  if (SlimeRunState* run = Slimes::LiveRun()) {
    run->Won = isFinalBoss;
    expResults = SettleSlimeAdventureExpAndLevelUps(*run, explore.GetSlots(), Scene().GetEnemyExpSnapshot());
  }
  const int battlePoints = Slimes::CalcBattlePoints(Scene().GetEnemyExpSnapshot());
  DataManager::GetSlimeAdventureData().AddPoints(battlePoints);
  const int clearPoints = isFinalBoss ? Slimes::AwardClearPoints() : 0;
  // Comes after the points, since it may save on the spot, and before expResults is moved away,
  // since it replaces a callback inside it.
  SaveAfterLastPick(expResults);
  // In this mode no panel opens to run the callbacks, so they are run here.
  if (Skill::TestModeSynchronous) co_return co_await PickAllCards(std::move(expResults));

  UIManager::ClearFloatingTexts();
  const Ref<PnlWin> panel = co_await UIManager::OpenPanel<PnlWin>();
  // An ordinary win plays just the exp bars. The final boss adds a level result that shows battle
  // and clear points as one entry, 50 and 200 as 250, and passes a callback that finishes the run
  // as won.
  if (!isFinalBoss) co_return panel->Play(std::move(expResults), {}, false, {});
  LevelSettleResult result;
  result.LevelId = ExploreData::SlimeAdventureLevelId;
  result.Success = result.HideStars = true;
  result.AdditionalRewardEntries = {LootEntry::SlimePoints(AddSaturated(battlePoints, clearPoints))};
  panel->Play(std::move(expResults), std::move(result), true, {}, [] { return Slimes::FinishRunInteractive(true); });
}

void SlimeRunBattle::LoseSlimeAdventure() {
  ExploreData& explore = Explore();
  // Restored before the formation is copied from the slots, so that the run takes over the
  // restored party and not the beaten one.
  explore.RestoreBattleState();
  SlimeRunState* run = Slimes::LiveRun();
  if (run) Slimes::SyncRunFormationFromSlots(*run, explore.GetSlots());
  // The step that a win commits is dropped here.
  explore.CancelPendingStep();
  // Lost is written only if OpenLose succeeds and a run exists. After a boss on the way it becomes
  // false, so the run isn't marked as lost.
  if (OpenLose() && run) run->Lost = EndsRunWhenLost();
}

Task<> SlimeRunBattle::SettleSlimeAbsorbSuccess(Data target) {
  if (!target) co_return;
  SlimeRunState* run = Slimes::LiveRun();
  Ally* slime = Scene().CurrentAlly();
  const std::string slimeId = slime ? slime->Data()->CharacterId() : "";
  // The slime whose turn it is does the learning. An absorbed enemy with nothing new to teach
  // still counts as a success and gives just a message.
  const SkillLearnResult learned = Slimes::TryLearnSkillFromAbsorb(target->CharacterId(), slimeId, run);
  if (!learned.NewSkillLearned) co_return UIManager::TellMe("吸收成功，但对方的技能都已学会过了");

  // Besides the run's state, the party member's base skills and the fighting slime's controller
  // are updated, so that the skill is also there in the battle under way.
  if (learned.AutoEquipped) {
    const std::vector<Data> members = Explore().GetMembers();
    const auto member = std::ranges::find(members, slimeId, &CharacterData::characterId);
    if (member != members.end()) (*member)->SetBaseSkills(Slimes::BuildBattleSkillIds(run->TeamStates[slimeId]));
    slime->GetSkillController().EnsureSkill(slime, learned.SkillId);
  }
  co_await ShowSkillGainAsync(target->CharacterId(), learned.SkillId);
}

}  // namespace sixfold
