#pragma once
#include <string_view>

namespace sixfold {

// Decides by character id which family a fighter belongs to. Hydras and razers count as snakes.
class KinUtil {
 public:
  static bool IsKin(std::string_view characterId, std::string_view kinToken);
  static bool ContainsToken(std::string_view characterId, std::string_view token);  // case-insensitive
};

}  // namespace sixfold
