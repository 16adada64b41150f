// Small helpers shared by the .cpp files of the soul gem rules.
#pragma once
#include <span>

#include "data/Enums.h"

namespace sixfold {

using Affix = SoulGemAffixType;

constexpr bool IsBetween(Affix type, Affix first, Affix last) { return type >= first && type <= last; }

// The index of the first weight whose running sum exceeds the roll.
constexpr int IndexOfRoll(std::span<const int> weights, int roll) {
  int index = 0;
  while (index + 1 < int(weights.size()) && roll >= weights[size_t(index)]) roll -= weights[size_t(index++)];
  return index;
}

}  // namespace sixfold
