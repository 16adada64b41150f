#pragma once
#include "data/LootEntry.h"
#include "shell/screens/TipBubble.h"

namespace sixfold {

// What a reward is, or any text.
class TipLoot : public TipBubble {
 public:
  void Show(const LootEntry& entry, const Node* anchor);
  void Show(std::string richText, const Node* anchor);
  void Describe(Fields& fields) override;

 private:
  Ref<Text> txtLootDesc;
};

}  // namespace sixfold
