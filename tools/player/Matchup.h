// What a player can tell about a fight from the elements that the screens show.
#pragma once
#include <string>

#include "data/Enums.h"

namespace sixfold {

struct Foe {
  ElementType element = ElementType::None;
  std::string characterId;  // for its attacks; empty if they don't matter
  bool immuneToElementless = false;
};

// A factor on a fighter's worth against that foe: 1 when no element matters.
float Matchup(const std::string& characterId, const Foe& foe);

}  // namespace sixfold
