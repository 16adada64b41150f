// A random number generator that the player can't re-roll by reloading: each stream's state is part of the save.
#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "engine/core/OrderedMap.h"

namespace sixfold {

using RngStates = OrderedMap<std::string, uint64_t>;

// A handle on one stream, from PlayerData::GetRng. All handles with the same key draw from one sequence.
class CommittedRng {
 public:
  // For tests that must repeat: new streams take their seeds from this one. Null: from the system again.
  static void SeedNewStreams(std::optional<uint64_t> seed);
  CommittedRng(RngStates& states, std::string key) : states(&states), key(std::move(key)) {}

  uint64_t Next();
  float Value();                         // 0 to 1, 1 excluded
  int Range(int min, int maxExclusive);  // an empty range returns `min` without drawing
  float Range(float min, float max);     // always draws
  static uint64_t NewSeed();

 private:
  RngStates* states;
  std::string key;
};

}  // namespace sixfold
