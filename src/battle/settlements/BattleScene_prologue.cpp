// Settlement of the prologue's battles. They give nothing, and the boss's lead on whether they are won or lost.
#include "battle/BattleScene.h"
#include "data/SaveManager.h"
#include "explore/screens/ExploreScene.h"
#include "shell/UIManager.h"
#include "town/screens/PnlPrologueStory.h"

namespace sixfold {

Task<> BattleScene::WinPrologue() {
  ClearAllBattleBuffs();
  Explore().ClearCapturedUnits();
  // The boss battle branches off before the result is synced and the step committed, so neither
  // happens for it.
  if (kind.isBoss) co_return co_await SettlePrologueBossEnd();
  Explore().SyncBattleResult();
  KeepBattleResult();
  Explore().CommitPendingStep();
  co_await UIManager::FadeToBlack(1);
  LeaveWithoutLoading("Explore");
  UIManager::FadeFromBlackWhenSceneReady<ExploreScene>(0.4f);
}

Task<> BattleScene::SettlePrologueBossEnd() {
  const Ref<PnlPrologueStory> story = co_await PnlPrologueStory::OpenBehindBlack();
  // Only the first phase of this level leads to a rematch; any other boss end plays the finale and
  // closes the prologue.
  if (Explore().CurrentLevelId() == "PrologueHuman" && Explore().ProloguePhase() == 1) {
    co_await PnlPrologueStory::Play(story, &PnlPrologueStory::PlayBossEnd);
    // The rematch is set up before leaving, as the scene being loaded is another battle.
    Explore().BeginPrologueRematch("BossPrologueMonster", 50, 3);
    LeaveTo("Battle");
    if (story) story->CloseUnderLoadingScreen();
    co_return;
  }
  co_await PnlPrologueStory::Play(story, &PnlPrologueStory::PlayFinale);
  Explore().EndPrologue();
  SaveManager::MarkDirty("Town");
  LeaveWithoutLoading("Town");
  // The panel is held by a Ref and may have gone during the waits above.
  if (story) story->FadeOutAfterTownReady();
}

}  // namespace sixfold
