// Catching enemies.
#include "battle/BattleEvents.h"
#include "battle/BattleScene.h"
#include "battle/CatchRate.h"
#include "battle/FightWatch.h"
#include "battle_ui/PnlBattle.h"
#include "data/CurrentPlayer.h"
#include "engine/platform/Random.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"

namespace sixfold {
namespace {

// Given back on every way out, also when the player leaves the battle meanwhile.
struct CatchSound {
  CatchSound() { AudioManager::PlayCatchLoopSound(); }
  ~CatchSound() { AudioManager::StopCatchLoopSound(); }
  // A copy would stop the loop a second time while the first object still counts on it.
  CatchSound(const CatchSound&) = delete;
};
struct CatchRune {
  CatchRune(PnlBattle* battlePanel, Vec2 at, int rate) : panel(battlePanel) {
    if (panel) panel->ShowCatchRune(at, rate);
  }
  ~CatchRune() {
    if (panel) panel->HideCatchRune();
  }
  CatchRune(const CatchRune&) = delete;
  // Tested again in the destructor, because the rune stays up across several waits; without a
  // panel neither end does anything.
  Ref<PnlBattle> panel;
};

}  // namespace

int BattleScene::CalcCatchRate(const CharacterData& target, const CharacterData* catcher) const {
  return CatchRate::Percent(Player().PlayerLevel(), target, catcher);
}

bool BattleScene::RollCatch(const CharacterData& target, int& rate) const {
  // A first catch cannot fail: the rate shown is 100 and no number is drawn.
  const bool isFirst = kind->IsFirstCatch();
  rate = isFirst ? 100 : kind->CatchRate(target, currentAlly ? currentAlly->Data().get() : nullptr);
  // The upper bound is exclusive, so a rate of 30 succeeds on 0 to 29, which is 30 cases in 100; a
  // rate of 0 always fails.
  return isFirst || Random::Range(0, 100) < rate;
}

void BattleScene::ExecuteCatch(Enemy* target) {
  if (!target || !target->IsAlive() || isBossBattle || isTutorialBattle) return;
  Run(CatchRoutine(target));
}

// It costs the turn, whatever comes of it.
Routine BattleScene::CatchRoutine(Ref<Enemy> target) {
  const FightWatch fight;
  // Done before the first wait, so the ally cannot act a second time while the catch is playing.
  if (currentAlly) currentAlly->SuspendInput();
  if (PnlBattle* panel = Panel()) panel->LockForCatch();
  try {
    co_await TryCatch(target);
  } catch (...) {
    LogGuarded(this, "catch", std::current_exception());  // the turn has to end
  }
  // When the fight ended during the catch there is no turn left to end.
  if (fight.IsOver()) co_return;
  if (currentAlly)
    currentAlly->EndTurn();
  else
    EventManager::FireEvent(BattleEvents::SkipTurn);
}

Routine BattleScene::TryCatch(Ref<Enemy> target) {
  const FightWatch fight;
  int rate = 0;
  // The outcome is fixed before anything is shown; the struggle plays the same way for both
  // results.
  const bool isCaught = RollCatch(*target->Data(), rate);
  // Optional so that success can take the rune down early; on the other ways out its destructor
  // does it.
  std::optional<CatchRune> rune(std::in_place, Panel(), target->GetEffectRenderContext().Position, rate);
  co_await PlayStruggle(target);
  if (fight.IsOver()) co_return;

  if (!isCaught) {
    AudioManager::PlayCatchFailedSound();
    target->PlayCaptureFailed();
    UIManager::TellMe(kind->CatchFailedText());
    co_return;
  }
  AudioManager::PlayCatchSucceedSound();
  co_await target->PlayCaptured(0.4f);
  if (fight.IsOver()) co_return;
  // The rune goes before the enemy it was shown for is removed.
  rune.reset();
  co_await TakeCaptured(target);
}

Routine BattleScene::PlayStruggle(Ref<Enemy> target) {
  constexpr int kStruggles = 3;
  const FightWatch fight;
  // Scoped to this routine, so the loop has stopped before TryCatch plays the sound of success or
  // failure.
  const CatchSound sound;
  co_await target->PlayCaptureSeal();
  for (int i = 0; i < kStruggles && !fight.IsOver(); ++i) {
    co_await target->PlayCaptureStruggle();
    co_await Seconds(0.15f);
  }
}

Routine BattleScene::TakeCaptured(Ref<Enemy> target) {
  // Kept in a local because the enemy is removed before its data is settled.
  const Data data = target->Data();
  battleController->RemoveEnemyData(data.get());
  RemoveEnemy(target.Get());
  co_await kind->SettleCatch(data);
}

}  // namespace sixfold
