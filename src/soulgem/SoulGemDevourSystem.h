// Monsters devour soul gems and keep one affix of each.
#pragma once
#include <string_view>

namespace sixfold {

class CharacterAttributes;

class SoulGemDevourSystem {
 public:
  static void ApplyToAttributes(CharacterAttributes* attributes, std::string_view servantUid);
};

}  // namespace sixfold
