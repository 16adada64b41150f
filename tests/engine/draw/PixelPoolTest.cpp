/*
 * Takes blocks of random size until the pool is full, gives random ones back to make room, and
 * checks on return that each block still holds only its own mark, which an overlapping block would
 * have overwritten.
 */
#include "engine/draw/PixelPool.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <random>
#include <vector>

namespace sixfold::raster {
namespace {

TEST(PixelPool, BlocksNeverOverlapAndJoinAgain) {
  std::vector<std::byte> memory(5 << 20);
  PixelPool pool(memory);
  EXPECT_EQ(pool.Take(100), nullptr) << "it is not filled yet";
  pool.Fill();

  std::mt19937 random(1);
  std::vector<std::pair<std::span<std::byte>, std::byte>> taken;  // each is filled with its own mark
  const auto giveOneBack = [&] {
    // Swapping with the last lets pop_back remove a random block.
    std::swap(taken[random() % taken.size()], taken.back());
    const auto [block, mark] = taken.back();
    EXPECT_EQ(std::ranges::count(block, mark), std::ssize(block));
    pool.Give(block.data(), block.size());
    taken.pop_back();
  };
  for (int i = 0; i < 600; ++i) {
    const size_t bytes = 1 + random() % 40'000;
    std::byte* block;
    while (!(block = static_cast<std::byte*>(pool.Take(bytes)))) giveOneBack();
    ASSERT_TRUE(pool.Owns(block) && pool.Owns(block + bytes - 1));
    std::fill_n(block, bytes, std::byte(i));
    taken.push_back({{block, bytes}, std::byte(i)});
  }
  while (!taken.empty()) giveOneBack();
  // Succeeds only if the returned blocks have joined into one.
  EXPECT_EQ(pool.Take(memory.size()), memory.data());
  EXPECT_FALSE(pool.Owns(memory.data() + memory.size()));
}

}  // namespace
}  // namespace sixfold::raster
