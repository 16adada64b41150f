/*
 * Gives JsonReader numbers beyond the range of a float and expects the largest float with the
 * right sign, or zero.
 */
#include "engine/core/Json.h"

#include <gtest/gtest.h>

namespace sixfold {
namespace {

TEST(Json, NumbersOutOfRangeBecomeTheNearest) {
  // Digits and exponent count together: 400 zeros, a 1 and e500 make 1e99, too large, while e-500
  // brings 1e400 down to 1e-100.
  const std::string zeros(400, '0');
  constexpr float kMost = std::numeric_limits<float>::max();
  for (const auto& [text, value] :
       {std::pair<std::string, float>{"0.00000000000000000000000000000000000000000000000000000001", 0},
        {"-1e-60", 0},
        {"1e+60", kMost},
        {"-1" + zeros, -kMost},
        {"0." + zeros + "1", 0},
        {"0." + zeros + "1e500", kMost},
        {"1" + zeros + "e-500", 0},
        {"1e99999999999999999999", kMost},
        {"1e-99999999999999999999", 0}}) {
    EXPECT_EQ(JsonReader(text).ReadFloat(), value) << text;
    // A double can still hold 1e-60, so it need not be exactly zero.
    if (std::abs(value) == 0) EXPECT_NEAR(JsonReader(text).ReadDouble(), 0, 1e-50) << text;
  }
}

}  // namespace
}  // namespace sixfold
