#pragma once
#include "shell/screens/TipBubble.h"

namespace sixfold {

class CharacterAttributes;

// The attributes that a character's screen has no room for.
class TipAttribute : public TipBubble {
 public:
  void Show(const CharacterAttributes* attributes, const Node* anchor);
  static std::string BuildText(const CharacterAttributes& attributes);
  void Describe(Fields& fields) override;

 private:
  Ref<Text> txtAttrDesc;
};

}  // namespace sixfold
