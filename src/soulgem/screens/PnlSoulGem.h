#pragma once
#include <string>

#include "shell/ui/UIBase.h"

namespace sixfold {

// Where the player wears, feeds and fuses soul gems, and monsters devour them. Its modes are still stubs.
class PnlSoulGem : public UIBase {
 public:
  void Open(std::string uid, int initialSlot);
  static void ClearPresetClipboard();
  void Describe(Fields& fields) override;

 private:
  Ref<Button> btnClose;
};

}  // namespace sixfold
