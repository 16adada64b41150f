#pragma once
#include <cstdlib>
#include <vector>

#include "engine/core/Text.h"

namespace sixfold {

// The seeds that SIXFOLD_SEEDS names ("7" or "7-20"), or else those from 1 to `usual`.
inline std::vector<int> Seeds(int usual) {
  const char* wanted = std::getenv("SIXFOLD_SEEDS");
  const std::vector<std::string> ends = Split(wanted ? wanted : Format("1-{0}", usual), '-');
  std::vector<int> seeds;
  for (int seed = ParseInt(ends.front()).value_or(1); seed <= ParseInt(ends.back()).value_or(1); ++seed)
    seeds.push_back(seed);
  return seeds;
}

}  // namespace sixfold
