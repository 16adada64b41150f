#pragma once
#include <string>
#include <vector>

#include "data/LootEntry.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class RewardWell;

// What the screens at the end of a run share: they drop in block by block, and list rewards that the player owns by
// now.
class ResultPanel : public UIBase {
 public:
  // Gems of the same element, slot and star cap stand together.
  static std::vector<LootEntry> BuildSoulGemEntries(const std::vector<std::string>& uids);
  void Describe(Fields& fields) override;

 protected:
  void ShowRewards(std::vector<LootEntry> rewards);
  Routine PlayEntrance();  // the confirm button sleeps from here on

  Ref<Text> txtTitle, txtReward;
  Ref<Button> btnConfirm;
  bool hasConfirmed = false;  // the first way out is the only one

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
