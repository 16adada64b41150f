#pragma once
#include <functional>
#include <string>

#include "shell/UIBase.h"

namespace sixfold {

// A gift on offer, in the town.
class CelGift : public UIBase {
 public:
  void SetData(std::string giftId, std::string iconPath, const std::string& giftName, Color textColor,
               std::function<void(const std::string& giftId)> onClick);
  void RefreshRedDot();
};

}  // namespace sixfold
