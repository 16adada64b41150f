#pragma once
#include <vector>

#include "engine/core/Object.h"

namespace sixfold {

class Character;

// Fighters in battle order. Any of them may die during a loop, so check each: `if (IsAlive(target.Get()))`.
using CharacterList = std::vector<Ref<Character>>;

}  // namespace sixfold
