#pragma once
#include "data/Enums.h"
#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// A blessing's card in the shrine.
class CelBlessing : public UIBase {
 public:
  // Without an emblem, the template's own is tinted in the blessing's colour.
  void SetData(BlessingType blessing, const Sprite* emblem, std::function<void(BlessingType)> onClick);
  void Refresh();
  void Describe(Fields& fields) override;

 private:
  Ref<Node> imgHighlight;
  Ref<Image> imgEmblem;
  Ref<Text> txtName, txtEffect, txtBadge, txtCost;
  Ref<Button> btnSelect;
  BlessingType type = {};
};

}  // namespace sixfold
