// Game arithmetic: rounding and conversions that are defined for every input.
#pragma once
#include <cmath>
#include <cstdint>
#include <limits>

namespace sixfold {

// Converts to a 32-bit integer by truncating. Out-of-range values saturate, and NaN becomes 0.
constexpr int ToInt(double value) {
  if (value != value) return 0;
  if (value >= 2147483647.0) return std::numeric_limits<int>::max();
  if (value <= -2147483648.0) return std::numeric_limits<int>::min();
  return int(value);
}
// Rounds half to even, the default for all game rules.
inline int RoundToInt(float value) { return ToInt(std::nearbyint(value)); }
inline int FloorToInt(float value) { return ToInt(std::floor(value)); }
inline int CeilToInt(float value) { return ToInt(std::ceil(value)); }

// Clamps a 64-bit sum, price or product to 32 bits.
constexpr int Saturate(int64_t value) {
  if (value > std::numeric_limits<int>::max()) return std::numeric_limits<int>::max();
  if (value < std::numeric_limits<int>::min()) return std::numeric_limits<int>::min();
  return int(value);
}
constexpr int AddSaturated(int a, int b) { return Saturate(int64_t(a) + b); }
constexpr int MultiplySaturated(int a, int b) { return Saturate(int64_t(a) * b); }

}  // namespace sixfold
