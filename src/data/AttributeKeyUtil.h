#pragma once
#include <string_view>

#include "data/Enums.h"

namespace sixfold {

class AttributeKeyUtil {
 public:
  static bool TryParse(std::string_view raw, AttributeKey& key);  // a case-insensitive name, or a number
  static std::string_view GetName(AttributeKey key);              // for the player: "力量"; else the enumerator's name
};

}  // namespace sixfold
