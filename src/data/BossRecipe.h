#pragma once
#include <vector>

#include "data/Enums.h"

namespace sixfold {

struct CharacterAttributesConfig;

// Which attributes a boss gets more of, besides strength, intelligence and constitution.
class BossRecipe {
 public:
  static std::vector<AttributeKey> GetBiasKeys(const CharacterAttributesConfig* aptitude);  // none without one
  static std::vector<AttributeKey> GetBiasKeys(int strength, int intelligence, int constitution, int tenacity,
                                               int agility, int luck);
};

}  // namespace sixfold
