/*
 * Declares a cell whose id, looks and tap handler come from the caller through SetData, while its
 * red dot is looked up by the stored id.
 */
#pragma once
#include <functional>
#include <string>

#include "shell/ui/UIBase.h"

namespace sixfold {

class Image;
class Text;

// A gift on offer, in the town: it breathes.
class CelGift : public UIBase {
 public:
  void SetData(std::string giftId, std::string iconPath, const std::string& giftName, Color textColor,
               std::function<void(const std::string& giftId)> onClick);
  void RefreshRedDot();
  // Sets the dot directly, until the next RefreshRedDot or SetData replaces it with the gift
  // system's answer.
  void SetRedDot(bool show);
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;

 private:
  Ref<Image> imgIcon;
  Ref<Text> txtName;
  Ref<Button> btnClick;
  float breathScale = 1.08f, breathDuration = 0.8f;
  std::string giftId;
  std::function<void(const std::string&)> onClick;
  Ref<Node> redDot;
};

}  // namespace sixfold
