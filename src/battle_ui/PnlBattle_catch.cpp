// Catching enemies: whom, and the rune over them.
#include <algorithm>

#include "battle/BattleScene.h"
#include "battle_ui/IndicatorController.h"
#include "battle_ui/InstructionController.h"
#include "battle_ui/Parts.h"
#include "battle_ui/PnlBattle.h"
#include "engine/ui/Controls.h"
#include "town/GuideManager.h"

namespace sixfold {

void PnlBattle::OnBtnCatchClick() {
  PlayClickSound();
  BattleScene* scene = BattleScene::Current();
  // Catching takes the place of a skill, so it is possible only while the skill list is open.
  if (!instructionController || !instructionController->IsShowing()) return;
  if (!scene || scene->IsBossBattle() || scene->IsTutorialBattle()) return;
  const CharacterList enemies = scene->GetAliveEnemies();
  if (enemies.empty()) return;

  // Hidden only after the checks above, so that a refused press leaves the skill list in place.
  HideInput();
  const std::string_view guide = GuideManager::RunningGuideId();
  const bool isShownHow = guide == "CatchIntro" || guide == "SlimeAbsorbIntro";
  // A lone enemy is caught without asking, except while one of these guides is running; then the
  // player still picks it from the marks.
  Enemy* only = enemies.size() == 1 && !isShownHow ? enemies.front()->AsEnemy() : nullptr;
  if (only) return scene->ExecuteCatch(only);
  if (!indicatorController) return;
  indicatorController->ShowIndicators(enemies, [this](Character* target) { OnCatchTargetPicked(target); });
  if (indicatorController->IsShowing()) ShowCancel("取消");
}

void PnlBattle::OnCatchTargetPicked(Character* target) {
  Show(btnCancel, false);
  Enemy* enemy = target ? target->AsEnemy() : nullptr;
  BattleScene* scene = BattleScene::Current();
  if (enemy && scene) scene->ExecuteCatch(enemy);
}

void PnlBattle::LockForCatch() {
  HideInput();
  HideTargetSelection();
}

void PnlBattle::ShowCatchRune(Vec2 enemyWorldPos, int successRate) {
  if (!catchRune) return;
  Node* rune = &catchRune->GetNode();
  rune->SetLocalPosition(GetNode().ToLocal(enemyWorldPos));
  rune->SetActive(true);
  // A fade started by HideCatchRune may still be running, and its end would switch off the rune
  // that was just shown.
  Tweens::Kill(rune);
  Tweens::Kill(catchRune.Get());
  catchRuneSpin.Kill();
  catchRune->SetAlpha(0);
  rune->SetScale(1.4f);
  rune->SetRotation(0);
  Tweens::Alpha(catchRune.Get(), 1, 0.3f);
  Tweens::ScaleTo(rune, 1, 0.3f).SetEase(Ease::OutBack);
  // Each loop turns on from the angle reached, one full turn in 1.6 seconds, until the handle is
  // killed.
  catchRuneSpin = Tweens::RotateBy(rune, -360, 1.6f).SetEase(Ease::Linear).SetLoops(-1, LoopType::Incremental);

  if (!txtCatchRate) return;
  constexpr float kBelowRune = -380, kAboveTray = -326;
  const Vec2 at = rune->LocalPosition();
  // The text hangs 380 below the rune but no lower than -326: a rune at 100 gives -280, while one
  // at 0 would give -380 and is held at -326.
  txtCatchRate->GetNode().SetLocalPosition({at.x, std::max(at.y + kBelowRune, kAboveTray)});
  txtCatchRate->SetText(Format("成功率 {0}%", successRate));
  txtCatchRate->SetActive(true);
}

void PnlBattle::HideCatchRune() {
  if (!catchRune) return;
  catchRuneSpin.Kill();
  Tweens::Kill(&catchRune->GetNode());
  Tweens::Kill(catchRune.Get());
  // Holds its own reference and tests it, since the rune may be gone when the fade ends.
  Tweens::Alpha(catchRune.Get(), 0, 0.25f).OnComplete([rune = catchRune] {
    if (rune) rune->SetActive(false);
  });
  Show(txtCatchRate, false);
}

}  // namespace sixfold
