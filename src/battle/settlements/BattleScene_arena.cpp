// Settlement of an arena stage.
#include "battle/BattleScene.h"
#include "battle/Skill.h"
#include "challenges/ArenaSystem.h"
#include "challenges/BountySystem.h"
#include "data/SaveManager.h"
#include "shell/screens/PnlItemGain.h"
#include "shell/screens/RecCommon.h"

namespace sixfold {

Task<> BattleScene::WinArena() {
  FinishChallengeBattle();
  BountySystem::ReportKills(enemyExpSnapshot);
  // Taken before the settlement, because the next stage is looked up by this type afterwards.
  const std::optional<ArenaType> type = ArenaSystem::GetPendingType();
  std::vector<LootEntry> rewards = ArenaSystem::SettleChallenge(true);
  SaveManager::MarkDirty("Town");
  if (Skill::TestModeSynchronous) co_return;

  co_await PnlItemGain::ShowAndWait(std::move(rewards));
  // The scene may have been destroyed while the panel was open, so no member may be touched before
  // this check.
  if (Destroyed()) co_return;
  const int nextStage = type ? ArenaSystem::GetCurrentStage(*type) : -1;
  // A missing type yields -1 and ends here too, so the dereference of type below is reached only
  // when it holds a value.
  if (nextStage <= 0) {
    // The button may be pressed after the scene is gone, hence the Ref.
    const auto leave = [self = Ref<BattleScene>(this)] {
      if (self) self->ReturnToTownAfterArena();
    };
    co_return RecCommon::ConfirmSingle("挑战成功！\n你已完成全部挑战！", leave, "返回城镇");
  }
  const bool again =
      co_await RecCommon::Ask(Format("挑战成功！\n是否继续挑战等级 {0}？", nextStage), "继续挑战", "返回城镇");
  if (Destroyed()) co_return;
  again ? ContinueArenaChallenge(*type) : ReturnToTownAfterArena();
}

void BattleScene::ContinueArenaChallenge(ArenaType type) { FightNextChallenge(ArenaSystem::TryStartChallenge(type)); }

}  // namespace sixfold
