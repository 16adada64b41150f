#pragma once
#include <functional>
#include <string>

#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// A level on the wheel.
class CelLevel : public UIBase {
 public:
  void SetData(int index, std::string display, std::function<void(int index)> onClick);
  void SetClear(bool cleared, int starMask);
  void SetRedDot(bool show);
  void SetNew(bool isNew);  // a mark that neither shrinks nor fades with the cell
  void SetVisual(float t);  // 1 at the wheel's centre, 0 at one cell's distance or more
  void Describe(Fields& fields) override;

 private:
  Ref<Text> txtNum, txtStars;
  Ref<Button> btn;
  Ref<Image> img;
  Ref<Node> redDot, newRim, newFlag;
};

}  // namespace sixfold
