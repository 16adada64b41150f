#pragma once
#include <string_view>

namespace sixfold {

// Who is of one kind, by its character id: hydras and razers are snakes too.
class KinUtil {
 public:
  static bool IsKin(std::string_view characterId, std::string_view kinToken);
  static bool ContainsToken(std::string_view characterId, std::string_view token);  // in any case
};

}  // namespace sixfold
