/*
 * A cell with an item's picture, name and count that reports a click by item id; the click itself
 * leaves the highlight alone, so the owner sets it.
 */
#pragma once
#include <functional>
#include <string>

#include "shell/ui/UIBase.h"

namespace sixfold {

class Button;
class Image;
class Text;
struct ItemConfig;

// An item of the bag or the warehouse.
class CelItem : public UIBase {
 public:
  void SetData(const ItemConfig* config, int count, std::function<void(const std::string& itemId)> onSelect);
  void SetHighlight(bool flag);
  const std::string& ItemId() const { return itemId; }
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;

 private:
  void OnClick();

  Ref<Image> imgIcon;
  Ref<Text> txtName, txtCount;
  Ref<Button> btnSelect;
  Ref<Image> imgHighlight;
  // Empty when SetData got no config; a click then passes on an empty id.
  std::string itemId;
  std::function<void(const std::string&)> onSelect;
};

}  // namespace sixfold
