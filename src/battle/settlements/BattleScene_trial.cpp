// Settlement of the demon trial, and the two ways in which it ends early.
#include "battle/BattleScene.h"
#include "battle/Skill.h"
#include "challenges/DemonTrialSystem.h"
#include "data/SaveManager.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlItemGain.h"

namespace sixfold {

constexpr char kFinaleSkillId[] = "DemonGodFinale";

// Won or lost, the result is the number of killed phases.
Task<> BattleScene::SettleTrialBattle() {
  FinishChallengeBattle();
  // The kill count and element are read from the enemies still in the scene, so this has to come
  // before leaving it.
  const TrialGradeTier* grade = DemonTrialSystem::SettleChallenge(GetTrialBossKillCount(), GetTrialBossElement());
  DemonTrialSystem::MarkReopenPanel();
  SaveManager::MarkDirty("Town");

  // No grade, or one without demon blood, skips the panel and goes straight to the closing
  // message.
  if (grade && grade->demonBloodReward > 0) {
    co_await PnlItemGain::ShowAndWait({LootEntry::DemonBlood(grade->demonBloodReward)});
    if (Destroyed()) co_return;
  }
  UIManager::TellMe("挑战完成");
  LeaveTo("Town");
}

void BattleScene::OnTrialRoundEnd(const EventParam&) {
  // Reaching the round limit ends the battle as a win, but the grade still depends on the kills.
  if (++trialCompletedRounds >= DemonTrialSystem::GetMaxRounds()) ForceBattleEnd(true);
}

void BattleScene::OnTrialBossTurnEnd(const EventParam& uid) {
  // The id is unpacked only while fighting; the cast throws if the event carries something other
  // than a string.
  const Character* actor = IsFighting() ? FindCharacterByUid(std::any_cast<const std::string&>(uid)) : nullptr;
  if (!actor || !actor->Data()->IsTrialRevivingBoss()) return;
  // The boss's finale ends the trial at the end of the turn in which it was used.
  if (actor->CurrentSkill() && actor->CurrentSkill()->SkillId() == kFinaleSkillId) ForceBattleEnd(true);
}

int BattleScene::GetTrialBossKillCount() const {
  // The first reviving boss found supplies the count; without one it is 0.
  for (const Ref<Character>& enemy : GetEnemies())
    if (enemy->Data()->IsTrialRevivingBoss()) return enemy->Data()->TrialPhaseKillCount();
  return 0;
}

}  // namespace sixfold
