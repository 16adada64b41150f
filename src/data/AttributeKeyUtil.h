#pragma once
#include <string_view>

#include "data/Enums.h"

namespace sixfold {

class AttributeKeyUtil {
 public:
  static bool TryParse(std::string_view raw, AttributeKey& key);  // a name in any case, or a number
};

}  // namespace sixfold
