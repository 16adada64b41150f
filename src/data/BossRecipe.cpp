/*
 * Picks those of tenacity, agility and luck in which a boss's aptitude peaks.
 */
#include "data/BossRecipe.h"

#include "data/configs/CharacterConfig.h"

namespace sixfold {

std::vector<AttributeKey> BossRecipe::GetBiasKeys(const CharacterAttributesConfig* aptitude) {
  if (!aptitude) return {};
  return GetBiasKeys(aptitude->Strength, aptitude->Intelligence, aptitude->Constitution, aptitude->Tenacity,
                     aptitude->Agility, aptitude->Luck);
}

std::vector<AttributeKey> BossRecipe::GetBiasKeys(int strength, int intelligence, int constitution, int tenacity,
                                                  int agility, int luck) {
  // Taken over all six, so a key has to reach the overall peak. With the rest lower, strength 9
  // and tenacity 9 give tenacity, while strength 10 and tenacity 9 give nothing. Ties are all
  // returned.
  const int highest = std::max({strength, intelligence, constitution, tenacity, agility, luck});
  std::vector<AttributeKey> keys;
  if (tenacity == highest) keys.push_back(AttributeKey::Tenacity);
  if (agility == highest) keys.push_back(AttributeKey::Agility);
  if (luck == highest) keys.push_back(AttributeKey::Luck);
  return keys;
}

}  // namespace sixfold
