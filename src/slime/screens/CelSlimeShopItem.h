#pragma once
#include <functional>
#include <string>

#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// One row of the points shop.
class CelSlimeShopItem : public UIBase {
 public:
  struct Goods {
    std::string iconPath, name, infoText;
    int cost = 0;
    bool available = true;  // false once it is sold out or owned
    std::function<void()> onClick;
  };
  void SetData(const Goods& goods);
  void Describe(Fields& fields) override;

 protected:
  void BindComponents() override { priceNormalColor = txtPrice->GetColor(); }

 private:
  Ref<Image> imgIcon;
  Ref<Text> txtName, txtInfo, txtPrice, txtExchange;
  Ref<Node> imgDim;
  Ref<Button> btnExchange;
  Color priceNormalColor;
};

}  // namespace sixfold
