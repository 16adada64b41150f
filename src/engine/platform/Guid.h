// Unique ids as text: 36 characters, lower-case, random.
#pragma once
#include <cstdint>
#include <string>

namespace sixfold {

class Guid {
 public:
  static std::string New();
  static void Seed(uint64_t seed);  // for tests that need the same ids on every run
};

}  // namespace sixfold
