#pragma once
#include <functional>
#include <limits>
#include <string>

#include "data/PlayerData.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class Image;
class Text;

// What the cells of both shops share: a quantity that the plus and minus buttons change.
class CelCartItem : public UIBase {
 public:
  static constexpr int kUnlimited = std::numeric_limits<int>::max();
  using QtyChanged = std::function<void(const std::string& id, int qty)>;
  using CanIncrease = std::function<bool(const std::string& id)>;  // may be empty

  static void PutInto(ItemCounts& cart, const std::string& id, int qty);  // a cart holds only quantities above 0

  int Qty() const { return qty; }
  void ChangeQty(int newQty);
  void ResetQty() { SetQty(0); }  // without telling the panel
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;
  void SetCartEntry(std::string entryId, int limit, QtyChanged changed, CanIncrease mayIncrease);
  void Increase() { ChangeQty(qty + 1); }

  std::string id;  // the key in the cart
  Ref<Image> imgIcon;
  Ref<Text> txtName, txtPrice;

 private:
  void SetQty(int newQty);

  Ref<Text> txtQty;
  Ref<Button> btnPlus, btnMinus;
  Ref<Image> imgHighlight;
  int qty = 0, maxQty = kUnlimited;
  QtyChanged onQtyChanged;
  CanIncrease canIncrease;
};

}  // namespace sixfold
