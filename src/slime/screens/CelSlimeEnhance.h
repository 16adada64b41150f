// One enhancement: its level as a row of segments, its effect, and the price of the next level.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class CelSlimeEnhance : public UIBase {
 public:
  struct Row {
    const Sprite* icon = nullptr;
    std::string name, desc;
    int level = 0, maxLevel = 0, cost = 0;
    bool costLack = false;  // the button still works, so that the player is told why not
  };
  void SetData(const Row& row, std::function<void()> onClick);
  void Describe(Fields& fields) override;

 protected:
  void BindComponents() override;

 private:
  void RefreshLevelSegments(int level, int maxLevel);

  Ref<Image> imgIcon, imgCost;
  Ref<Text> txtLvBadge, txtName, txtDesc, txtUpgrade, txtCost;
  Ref<Button> btnUpgrade;
  std::vector<Ref<Image>> levelSegments;
  Color segmentOnColor{1, 0.85f, 0.3f, 1}, segmentOffColor{0.28f, 0.28f, 0.34f, 0.9f};
  Color costNormalColor = kWhite;  // from the template, like the position
  Vec2 upgradeNormalPosition;
};

}  // namespace sixfold
