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
#include "town/GuideManager.h"

namespace sixfold {
namespace {

constexpr Color kSwapFreeColor{0.35f, 1, 0.45f, 0.65f};
constexpr Color kSwapConsumeColor{1, 0.85f, 0.25f, 0.65f};  // costs the turn

}  // namespace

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
  swapFirstSlot = -1;
  for (CelBattle* cell : Cells()) {
    cell->SetSwapSelectable(true, [this](int slot) { OnSwapSlotClicked(slot); });
    cell->SetBenchSuppressed(true);
  }
  Show(formationMask, true);
  if (txtFormationHint) txtFormationHint->SetText("阵型调整中");
  Show(txtFormationHint, true);
  Show(btnCancel, true);
}

void PnlBattle::OnSwapSlotClicked(int index) {
  const int first = swapFirstSlot;
  if (first < 0) {
    swapFirstSlot = index;
    return ShowSwapCandidates(index);
  }
  ClearSwapPick();
  if (first == index) return;
  BattleScene* scene = BattleScene::Current();
  if (scene && scene->SwapInBattle(first, index) == BattleScene::SwapResult::CrossRowConsumed) ExitSwapMode();
}

void PnlBattle::ShowSwapCandidates(int from) {
  const BattleScene* scene = BattleScene::Current();
  for (CelBattle* cell : Cells()) {
    const int slot = cell->GetNode().SiblingIndex();
    const auto hint = scene && slot != from ? scene->GetSwapHint(from, slot) : BattleScene::SwapHint::Invalid;
    if (slot == from)
      cell->SetSwapHighlight(true);
    else if (hint == BattleScene::SwapHint::Invalid)
      cell->ClearSwapCandidate();
    else
      cell->ShowSwapCandidate(hint == BattleScene::SwapHint::SameRowFree ? kSwapFreeColor : kSwapConsumeColor);
  }
}

void PnlBattle::ClearSwapPick() {
  if (CelBattle* picked = GetSlotCell(std::exchange(swapFirstSlot, -1))) picked->SetSwapHighlight(false);
  for (CelBattle* cell : Cells()) cell->ClearSwapCandidate();
}

void PnlBattle::ExitSwapMode() {
  swapMode = false;
  ClearSwapPick();
  for (CelBattle* cell : Cells()) {
    cell->SetSwapSelectable(false);
    cell->SetBenchSuppressed(false);
  }
  Show(formationMask, false);
  Show(txtFormationHint, false);
  Show(btnCancel, false);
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
  if (const CelBattle* at = front ? front : back)
    UIManager::ShowFloatingText(at->EffectAnchorPosition(), "消耗回合", kBlack, {0, 120});
}

}  // namespace sixfold
