#pragma once
#include <string>
#include <vector>

#include "data/LootEntry.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class RewardWell;

// The base of the result panels. They slide in block by block and list rewards that have already been granted.
class ResultPanel : public UIBase {
 public:
  // Groups gems of the same element, slot and star cap.
  static std::vector<LootEntry> BuildSoulGemEntries(const std::vector<std::string>& uids);
  void Describe(Fields& fields) override;

 protected:
  void ShowRewards(std::vector<LootEntry> rewards);
  Routine PlayEntrance();  // disables the confirm button

  Ref<Text> txtTitle, txtReward;
  Ref<Button> btnConfirm;
  bool hasConfirmed = false;  // prevents leaving twice

 private:
  void RaiseIn(CanvasGroup& block, float delay);

  Ref<Node> rewardRoot;
  Ref<RewardWell> rewardWell;
  Ref<CanvasGroup> canvasGroup;
  std::vector<Ref<CanvasGroup>> entranceGroups;
  float enterFade = 0.25f;
  float titleZoom = 1.6f, titleDropDuration = 0.35f;
  float itemRiseDuration = 0.3f, itemRiseOffset = 24, itemStagger = 0.08f, itemStartScale = 0.9f;
};

}  // namespace sixfold
