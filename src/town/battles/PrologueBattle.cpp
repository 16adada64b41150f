// The prologue's battles. They give nothing, and the boss's lead on whether they are won or lost.
#include "battle/BattleScene.h"
#include "data/SaveManager.h"
#include "engine/media/AudioClip.h"
#include "explore/screens/ExploreScene.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "town/screens/PnlPrologueStory.h"

namespace sixfold {

class PrologueBattle final : public BattleKind {
 public:
  static bool IsPending() { return Explore().IsPrologueActive(); }

  const AudioClip* ResolveBgm() const override {
    return Scene().IsBossBattle() ? AudioManager::GetBgm(BgmType::BattlePrologueBoss) : BattleKind::ResolveBgm();
  }
  bool CanCatch() const override { return false; }
  const char* ResumeScene() const override { return "Town"; }

  // Starts the task and returns without waiting for it; fades, story and scene change follow in
  // the coroutine.
  void Win() override { WinPrologue(); }

  void Lose() override {
    Scene().ClearAllBattleBuffs();
    // Losing to the boss runs the same ending as winning, apart from the captured units, which
    // only WinPrologue clears.
    if (Scene().IsBossBattle()) return void(SettlePrologueBossEnd());
    Explore().EndPrologue();
    Scene().LeaveTo("Town");
  }

 private:
  Task<> WinPrologue() {
    Scene().ClearAllBattleBuffs();
    Explore().ClearCapturedUnits();
    if (Scene().IsBossBattle()) co_return co_await SettlePrologueBossEnd();
    // The result and the step are settled before the first wait, so they are in place when the
    // Explore scene is entered.
    Explore().SyncBattleResult();
    BattleScene::KeepBattleResult();
    Explore().CommitPendingStep();
    co_await UIManager::FadeToBlack(1);
    Scene().LeaveWithoutLoading("Explore");
    UIManager::FadeFromBlackWhenSceneReady<ExploreScene>(0.4f);
  }

  Task<> SettlePrologueBossEnd() {
    const Ref<PnlPrologueStory> story = co_await PnlPrologueStory::OpenBehindBlack();
    // Only the boss of PrologueHuman in phase 1 leads on to a rematch. Every other boss battle
    // falls through to the finale.
    if (Explore().CurrentLevelId() == "PrologueHuman" && Explore().ProloguePhase() == 1) {
      co_await PnlPrologueStory::Play(story, &PnlPrologueStory::PlayBossEnd);
      Explore().BeginPrologueRematch("BossPrologueMonster", 50, 3);
      Scene().LeaveTo("Battle");
      // The Ref turns null if the panel has gone during the waits.
      if (story) story->CloseUnderLoadingScreen();
      co_return;
    }
    co_await PnlPrologueStory::Play(story, &PnlPrologueStory::PlayFinale);
    Explore().EndPrologue();
    // Comes after EndPrologue, so that the save is asked for with the prologue already ended.
    SaveManager::MarkDirty("Town");
    Scene().LeaveWithoutLoading("Town");
    if (story) story->FadeOutAfterTownReady();
  }
};

template BattleKind* AddIfPending<PrologueBattle>(Node&);

}  // namespace sixfold
