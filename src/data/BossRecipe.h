#pragma once
#include <vector>

#include "data/Enums.h"

namespace sixfold {

struct CharacterAttributesConfig;

// Which attributes a boss gets a bonus to, besides strength, intelligence and constitution.
class BossRecipe {
 public:
  // Empty if `aptitude` is null.
  static std::vector<AttributeKey> GetBiasKeys(const CharacterAttributesConfig* aptitude);
  static std::vector<AttributeKey> GetBiasKeys(int strength, int intelligence, int constitution, int tenacity,
                                               int agility, int luck);
};

}  // namespace sixfold
