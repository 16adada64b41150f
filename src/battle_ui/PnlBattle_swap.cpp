// Rearranging the party in mid-battle: pick a card, then another one.
#include "battle/BattleScene.h"
#include "battle_ui/CelBattle.h"
#include "battle_ui/InstructionController.h"
#include "battle_ui/Parts.h"
#include "battle_ui/PnlBattle.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "engine/ui/Controls.h"
#include "shell/UIManager.h"
#include "shell/ui/OptionalParts.h"
#include "town/GuideManager.h"

namespace sixfold {

// Any one condition is enough. The running guide counts too, or its own button would be missing
// while it explains it.
bool PnlBattle::IsSwapUnlocked() {
  const PlayerData& player = DataManager::GetPlayerData();
  return player.HighestClearedLevel() > 0 || player.IsGuideCompleted("BattleSwapStarted") ||
         player.IsGuideCompleted("BattleSwap") || GuideManager::RunningGuideId() == "BattleSwap";
}

void PnlBattle::OnBtnSwapClick() {
  PlayClickSound();
  if (!IsSwapUnlocked() || !instructionController || !instructionController->IsShowing()) return;
  HideInput();
  swapMode = true;
  // Front and bench cards alike become selectable, and the bench look is suppressed until
  // ExitSwapMode undoes both.
  for (CelBattle* cell : Cells()) {
    cell->SetSwapSelectable(true, [this](int slot) { OnSwapSlotClicked(slot); });
    cell->SetBenchSuppressed(true);
  }
  Show(formationMask, true);
  ShowText(txtFormationHint, "阵型调整中");
  Show(txtFormationHint, true);
  ShowCancel("完成");  // the swaps have been made already
}

void PnlBattle::OnSwapSlotClicked(int index) {
  BattleScene* scene = BattleScene::Current();
  // The function passed in only classifies a pair of slots by the scene's hint; without a scene no
  // pair is valid. The swap itself is made below.
  const std::optional<int> first = swapPick.Tap(index, cellContainer, [scene](int from, int to) {
    const auto hint = scene ? scene->GetSwapHint(from, to) : BattleScene::SwapHint::Invalid;
    if (hint == BattleScene::SwapHint::Invalid) return SwapPick::Change::None;
    return hint == BattleScene::SwapHint::SameRowFree ? SwapPick::Change::WithinRow : SwapPick::Change::AcrossRows;
  });
  // The swap happens inside this condition. One across rows that uses up the turn ends the
  // rearranging; after other results the mode stays on, so the player can go on swapping.
  if (first && scene && scene->SwapInBattle(*first, index) == BattleScene::SwapResult::CrossRowConsumed) ExitSwapMode();
}

// Reached from the cancel button and from a swap that used up the turn, so it must undo all that
// OnBtnSwapClick set up, except the hidden skill list.
void PnlBattle::ExitSwapMode() {
  swapMode = false;
  swapPick.Clear(cellContainer);
  for (CelBattle* cell : Cells()) {
    cell->SetSwapSelectable(false);
    cell->SetBenchSuppressed(false);
  }
  Show(formationMask, false);
  Show(txtFormationHint, false);
  Show(btnCancel, false);
  // Finds no card if the uid is empty or belongs to none of the cards; then nothing is
  // highlighted.
  if (CelBattle* acting = FindCell(currentActorUid)) acting->SetActionHighlight(true);
}

// --- What a swap looks like

void PnlBattle::PlaySlotSwapEffect(int index) {
  if (CelBattle* cell = GetSlotCell(index)) cell->PlaySwapEffect();
}

void PnlBattle::PlayCrossSwapEffect(int frontIndex, int backIndex) {
  CelBattle *front = GetSlotCell(frontIndex), *back = GetSlotCell(backIndex);
  if (front) front->PlayEnterEffect();
  if (back) back->PlayEnterEffect();
  // Two cards move but the cost is told once, over the front card, or over the back one if there
  // is no front card.
  if (const CelBattle* at = front ? front : back)
    UIManager::ShowFloatingText(at->EffectAnchorPosition(), "消耗回合", kBlack, {0, 120});
}

}  // namespace sixfold
