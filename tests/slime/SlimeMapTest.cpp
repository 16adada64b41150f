/*
 * Checks the map generator from whole maps down to single tiles. The first test generates a map
 * for each size, while the tile tests call the builders directly with a fixed seed, so their
 * counts repeat from run to run. The last test covers the pool from which enemies are drawn and
 * its order.
 */
#include <map>
#include <set>

#include "engine/platform/Random.h"
#include "slime/SlimeTest.h"

namespace sixfold {
namespace {

using SlimeMap = SlimeTest;

TEST_F(SlimeMap, EverySizeHasConeBossRowAltarAndRisingEnemies) {
  for (int size = 0; size <= 10; ++size) {
    Data().SetEnhanceLevel(SlimeEnhanceType::MapSize, size);
    const ExploreMapData map = Slimes::GenerateMap();
    ASSERT_EQ(map.width, 21);
    ASSERT_EQ(map.height, 50 + 5 * size);
    EXPECT_EQ(map.GetTile(map.startX, map.startY), ExploreTileType::Road);
    int altars = 0;
    for (int y = 0; y < map.height; ++y)
      for (int x = 0; x < map.width; ++x) {
        const ExploreTileData& tile = *map.GetTileData(x, y);
        // Row y is open for |x - 10| <= y: one tile in row 0, three in row 1, and the full width
        // of 21 from row 10.
        ASSERT_EQ(tile.type == ExploreTileType::Empty, std::abs(x - 10) > y);
        ASSERT_EQ(tile.type == ExploreTileType::Boss, y == map.height - 1);
        altars += tile.type == ExploreTileType::Altar;
        if (tile.type != ExploreTileType::Enemy) continue;
        ASSERT_EQ(tile.enemies.size(), y <= 20 ? 1u : y <= 40 ? 2u : 3u);
        // Integer division sets the steps: row 4 gives level 1, row 5 gives 95 / 80 + 1 = 2, row
        // 80 gives 20, and later rows are capped there.
        ASSERT_EQ(tile.enemies[0].level, std::min(20, y * 19 / 80 + 1));
      }
    EXPECT_GT(altars, 0);
  }
}

TEST_F(SlimeMap, AMapWithoutAnAltarGetsOneInTheMiddle) {
  RandomSource random(1);
  // So high a chance leaves no room for other rolled tiles, so the pool may be empty and the one
  // altar must be the one added afterwards.
  const int allChests = 200;
  const ExploreMapData map = BuildConeMap(21, 50, random, {}, allChests);
  EXPECT_EQ(map.GetTile(10, 25), ExploreTileType::Altar);
  EXPECT_EQ(std::ranges::count(map.tiles, ExploreTileType::Altar, &ExploreTileData::type), 1);
  EXPECT_EQ(std::ranges::count(map.tiles, ExploreTileType::Enemy, &ExploreTileData::type), 0);
}

TEST_F(SlimeMap, TheWindowOfEnemiesSlidesThroughThePool) {
  Slimes::Ids pool;
  // Each id is its own position in the pool, so the window can be read back from the enemies met.
  for (int i = 0; i < 40; ++i) pool.push_back(std::to_string(i));
  RandomSource random(1);
  for (const auto [row, first, last] : {std::array{3, 0, 1}, {30, 2, 14}, {60, 18, 29}, {80, 28, 39}, {98, 28, 39}}) {
    std::set<int> met;
    for (int i = 0; i < 2000; ++i)
      for (const EnemySpawn& enemy : BuildRandomTile(row, random, pool, 0).enemies)
        met.insert(std::stoi(enemy.enemyId));
    EXPECT_EQ(*met.begin(), first) << row;
    EXPECT_EQ(*met.rbegin(), last) << row;
  }
}

TEST_F(SlimeMap, TilesComeWithTheirOdds) {
  using enum ExploreTileType;
  using enum ExploreEffectType;
  std::map<std::pair<ExploreTileType, ExploreEffectType>, double> percent;
  RandomSource random(1);
  for (int i = 0; i < 100000; ++i) {
    const ExploreTileData tile = BuildRandomTile(12, random, {"Mouse"}, 10);
    // Each of the 100000 tiles counts 0.001, so the sums are percentages.
    percent[{tile.type, tile.effectType}] += 0.001;
  }
  const decltype(percent) expected = {
      {{Enemy, None}, 25},          {{Reward, None}, 10},         {{Altar, None}, 4}, {{Event, None}, 5},
      {{Effect, FullPartyHp}, 2.5}, {{Effect, FullPartySp}, 1.5}, {{Road, None}, 51}, {{Effect, SlimeReviveSpring}, 1}};
  // A kind that never came up reads as 0 and fails here.
  for (const auto& [kind, share] : expected) EXPECT_NEAR(percent[kind], share, 0.35) << ToName(kind.first);
}

TEST_F(SlimeMap, ThePoolFollowsTheCodexWithoutSlimesBossesAndSecrets) {
  const Slimes::Ids pool = BuildEnemyPool();
  EXPECT_EQ(pool.front(), "Mouse");
  for (const char* id : {"Slime", "RedSlime", "Demon", "EvilEyeMage", "DemonHost", "Hybrid", "RainbowSlime", "Bard"})
    EXPECT_THAT(pool, testing::Not(testing::Contains(id)));
  Slimes::Ids mixed = {"Zed", "Wolf", "Abe", "Mouse"};
  // Wolf and Mouse have a place in the order; the unknown ids follow, sorted by name.
  SortPoolByExploreOrder(mixed);
  EXPECT_THAT(mixed, testing::ElementsAre("Mouse", "Wolf", "Abe", "Zed"));
}

}  // namespace
}  // namespace sixfold
