#pragma once
#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

struct TrinketConfig;

// A trinket in the workshop and in the pick panel.
class CelTrinket : public UIBase {
 public:
  const TrinketConfig* Config() const { return config; }
  void SetData(const TrinketConfig* trinket, std::function<void(const TrinketConfig*)> onSelect);
  void SetCorner(const std::string& text);  // an empty text hides it, as it does the price
  void ShowRankInCorner();
  void SetPrice(const std::string& text, Color color = kWhite);
  void SetDim(bool dim);
  void SetHighlight(bool on);
  void SetRedDot(bool show);
  void PlayUpgradeFlash();
  void Describe(Fields& fields) override;

 private:
  Ref<Image> imgIcon, imgUpgradeFlash;
  Ref<Text> txtName, txtCorner, txtPrice;
  Ref<Node> imgHighlight, redDot;
  Ref<Button> btnSelect;
  Color dimColor{0.45f, 0.45f, 0.45f, 1};
  const TrinketConfig* config = nullptr;
};

}  // namespace sixfold
