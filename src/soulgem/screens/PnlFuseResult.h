#pragma once
#include <string>
#include <vector>

#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// What a batch fusion has made. Gems of one element, slot and star cap share a cell.
class PnlFuseResult : public UIBase {
 public:
  Task<> Show(int consumedCount, std::vector<std::string> producedUids, int upgradedCount);
  void OnBtnConfirmClick();
  void Describe(Fields& fields) override;

 private:
  Ref<CanvasGroup> group;
  Ref<Text> txtStats, txtEmpty;
  Ref<ScrollView> rewardList;
  float introDuration = 0.3f;
  float minListHeight = 200, maxListHeight = 1460;  // a longer list scrolls
};

}  // namespace sixfold
