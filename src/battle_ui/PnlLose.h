#pragma once
#include "engine/ui/Graphic.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// After a lost battle: back to the map, or to the town.
class PnlLose : public UIBase {
 public:
  void OnBtnLoseClick();  // retreats to the map
  void OnBtnBackClick();  // to the town
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;

 private:
  Ref<Text> txtInfo;
};

}  // namespace sixfold
