#pragma once
#include <vector>

#include "engine/core/Object.h"

namespace sixfold {

class Character;

// Fighters, in the battle's order. Whoever walks one asks each for its life: `if (IsAlive(target.Get()))`.
using CharacterList = std::vector<Ref<Character>>;

}  // namespace sixfold
