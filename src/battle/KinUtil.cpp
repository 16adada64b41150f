/*
 * Finds family tokens anywhere inside a character id, trying several tokens for snakes.
 */
#include "battle/KinUtil.h"

#include <algorithm>

#include "engine/core/Text.h"

namespace sixfold {

bool KinUtil::ContainsToken(std::string_view characterId, std::string_view token) {
  // Adding on the left avoids the unsigned wraparound that a subtraction would cause when the
  // token is longer than the id.
  for (size_t at = 0; at + token.size() <= characterId.size(); ++at)
    if (EqualsIgnoreCase(characterId.substr(at, token.size()), token)) return true;
  return false;
}

bool KinUtil::IsKin(std::string_view characterId, std::string_view kinToken) {
  static constexpr std::string_view kSnakes[] = {"Snake", "Hydra", "Razer"};
  // ContainsToken finds an empty token in every id, so it is refused here.
  if (characterId.empty() || kinToken.empty()) return false;
  if (!EqualsIgnoreCase(kinToken, "Snake")) return ContainsToken(characterId, kinToken);
  return std::ranges::any_of(kSnakes, [&](std::string_view snake) { return ContainsToken(characterId, snake); });
}

}  // namespace sixfold
