// Game arithmetic: rounding and conversions that survive every input.
#pragma once
#include <cmath>
#include <cstdint>
#include <limits>

namespace sixfold {

// A float as a 32-bit integer: out of range saturates, NaN counts as 0. The caller rounds first (or truncates by this).
constexpr int ToInt(double value) {
  if (value != value) return 0;
  if (value >= 2147483647.0) return std::numeric_limits<int>::max();
  if (value <= -2147483648.0) return std::numeric_limits<int>::min();
  return int(value);
}
// Half to even, the rule wherever nothing else is said.
inline int RoundToInt(float value) { return ToInt(std::nearbyint(value)); }
inline int FloorToInt(float value) { return ToInt(std::floor(value)); }
inline int CeilToInt(float value) { return ToInt(std::ceil(value)); }

// A sum, price or product computed in 64 bits, brought back to 32.
constexpr int Saturate(int64_t value) {
  if (value > std::numeric_limits<int>::max()) return std::numeric_limits<int>::max();
  if (value < std::numeric_limits<int>::min()) return std::numeric_limits<int>::min();
  return int(value);
}
constexpr int AddSaturated(int a, int b) { return Saturate(int64_t(a) + b); }
constexpr int MultiplySaturated(int a, int b) { return Saturate(int64_t(a) * b); }

}  // namespace sixfold
