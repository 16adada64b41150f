/*
 * Declares a board cell that takes a saved slot and a callback through SetData. The private Fill,
 * Explain and Apply steps each receive the slot as an argument, so the cell declares no field that
 * keeps it.
 */
#pragma once
#include <functional>
#include <vector>

#include "data/saves/BountySlotSave.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// One task on the bounty board.
class CelBounty : public UIBase {
 public:
  void SetData(const BountySlotSave& slot, std::function<void()> action);
  void PlayEntrance(float delay);
  void OnBtnActionClick();
  void Describe(Fields& fields) override;

 private:
  void FillRewards(const BountySlotSave& slot);
  void FillEnemies(const BountySlotSave& slot);
  // Takes the slot by value, unlike its neighbours: a coroutine can outlive the caller's object,
  // and a reference would then dangle after a suspension.
  Task<> FillTarget(BountySlotSave slot);
  void ExplainTarget(const BountySlotSave& slot);
  void ApplyRarity(const BountySlotSave& slot);
  void ApplyState(const BountySlotSave& slot);

  Ref<CanvasGroup> canvasGroup;
  Ref<Image> imgCard;  // holds everything else; it moves while the board's layout places the cell
  Ref<Image> imgTarget;
  Ref<Node> imgWantedBand, rewardContainer, targetSlot, btnAction, stampGroup, claimedGroup, redDot;
  Ref<Text> txtWanted, txtType, txtNpc, txtFlavor, txtCondition, txtProgress, txtAction;
  std::vector<Ref<Node>> enemySlots;

  float entranceOffset = 60, entranceDuration = 0.3f;
  float breathScale = 1.06f, wantedShakeStrength = 8, rareJumpPower = 40;

  // Empty until assigned; calling an empty std::function throws.
  std::function<void()> onAction;
  bool isRare = false;
};

}  // namespace sixfold
