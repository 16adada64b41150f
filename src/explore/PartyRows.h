// The party's slots form two rows: the front fights and the back assists.
#pragma once
#include <algorithm>

#include "data/CharacterData.h"
#include "explore/ExploreData.h"

namespace sixfold {

inline bool IsFront(int slot) { return slot < ExploreData::FrontCount; }
inline bool IsCrossRow(int a, int b) { return IsFront(a) != IsFront(b); }

// Whether two slots of different rows may be swapped. Somebody alive has to stand in front afterwards, or the fight is
// lost. Two empty slots have nothing to swap.
inline bool IsValidCrossSwap(ExploreData::Party party, int a, int b) {
  if (!party[size_t(a)] && !party[size_t(b)]) return false;
  std::swap(party[size_t(a)], party[size_t(b)]);
  return std::any_of(party.begin(), party.begin() + ExploreData::FrontCount,
                     [](const ExploreData::Member& member) { return member && !member->IsDead(); });
}

}  // namespace sixfold
