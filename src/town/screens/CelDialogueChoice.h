// One choice of a dialogue line.
#pragma once
#include <functional>
#include <string>

#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class CelDialogueChoice : public UIBase {
 public:
  void SetData(std::string text, std::function<void()> onClick);
  void SetRedDot(bool show);
  void Describe(Fields& fields) override;

 private:
  Ref<Button> button;
  Ref<Text> txtLabel;
  Ref<Node> redDot;  // made on first need
};

}  // namespace sixfold
