#pragma once
#include "engine/ui/Controls.h"
#include "shell/screens/TipBubble.h"

namespace sixfold {

// What an item is for.
class TipItem : public TipBubble {
 public:
  void Show(const std::string& itemId, const Node* anchor);
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;

 private:
  Ref<Text> txtItemDesc;
  Ref<Button> btnBlocker;  // covers the screen, but must let taps through
};

}  // namespace sixfold
