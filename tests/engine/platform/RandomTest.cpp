/*
 * Tests the random numbers by counting many draws from fixed seeds, so a run gives the same counts
 * each time. The tolerances are wide enough for chance but too narrow for a real bias.
 */
#include "engine/platform/Random.h"

#include <gtest/gtest.h>

#include <climits>
#include <map>
#include <vector>

namespace sixfold {
namespace {

TEST(Random, RangesReachBothEndsEvenly) {
  RandomSource random(1);
  std::map<int, int> counts;
  // The upper end is excluded: -3 to 3 are seven values, so each is due 10000 times.
  for (int i = 0; i < 70000; ++i) ++counts[random.Range(-3, 4)];
  ASSERT_EQ(counts.size(), 7u);
  for (const auto& [value, count] : counts) EXPECT_NEAR(count, 10000, 500) << value;

  // The widest count that does not divide 2^64 would show a bias towards its lower half.
  const uint64_t wide = (uint64_t(1) << 63) + (uint64_t(1) << 62);
  // Plain modulo would put 5/8 of the draws into the lower half, 12500 instead of 10000.
  int low = 0;
  for (int i = 0; i < 20000; ++i) low += random.Below(wide) < wide / 2;
  EXPECT_NEAR(low, 10000, 500);

  EXPECT_EQ(random.Range(5, 5), 5);
  // A reversed range gives its first bound.
  EXPECT_EQ(random.Range(5, 1), 5);
  // The width of this range does not fit into an int.
  for (int i = 0; i < 100; ++i) EXPECT_LT(random.Range(INT_MIN, INT_MAX), INT_MAX);
}

TEST(Random, FloatsStayBelowTheirEnd) {
  RandomSource random(2);
  float least = 1, most = 0;
  for (int i = 0; i < 100000; ++i) {
    const float value = random.Value();
    least = std::min(least, value), most = std::max(most, value);
    const float narrow = random.Range(16777215.f, 16777216.f);  // rounding takes half of these to the end
    // The two bounds are neighbouring floats, so the lower one is the sole value allowed.
    ASSERT_EQ(narrow, 16777215.f);
  }
  EXPECT_GE(least, 0);
  EXPECT_LT(least, 0.001f);
  EXPECT_LT(most, 1);
  EXPECT_GT(most, 0.999f);
  EXPECT_EQ(random.Range(2.f, 2.f), 2);
}

TEST(Random, SameSeedSameSequence) {
  Random::Seed(7);
  RandomSource own(7);
  for (int i = 0; i < 100; ++i) ASSERT_EQ(Random::Range(0, 1000), own.Range(0, 1000));
  EXPECT_NE(RandomSource().Next(), RandomSource().Next());
}

TEST(Random, EveryOrderIsEquallyLikely) {
  RandomSource random(3);
  std::map<std::vector<int>, int> orders;
  for (int i = 0; i < 24000; ++i) {
    std::vector items = {1, 2, 3, 4};
    random.Shuffle(items);
    ++orders[items];
  }
  // Four items have 4! = 24 orders, each due 1000 times.
  ASSERT_EQ(orders.size(), 24u);
  for (const auto& [order, count] : orders) EXPECT_NEAR(count, 1000, 160);
  std::vector<int> none;
  random.Shuffle(none);
}

}  // namespace
}  // namespace sixfold
