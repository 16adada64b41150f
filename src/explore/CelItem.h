#pragma once
#include <functional>
#include <string>

#include "shell/UIBase.h"

namespace sixfold {

struct ItemConfig;

// An item of the bag or the warehouse.
class CelItem : public UIBase {
 public:
  void SetData(const ItemConfig* config, int count, std::function<void(const std::string& itemId)> onSelect);
  void SetHighlight(bool flag);
  const std::string& ItemId() const { return itemId; }

 private:
  std::string itemId;
};

}  // namespace sixfold
