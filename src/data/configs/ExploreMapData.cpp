/*
 * Builds, copies, reads and checks exploration maps. The factories put tiles together, and the map
 * functions reach them through GetTileData, which turns coordinates into an entry of the list or
 * null. GetTile and SetTile rely on that null to accept coordinates outside the map. Problems()
 * walks the map from its start and reports tiles that break the rules of forward-only movement.
 */
#include "data/configs/ExploreMapData.h"

#include <algorithm>
#include <cstdlib>

#include "engine/platform/Random.h"

namespace sixfold {

ExploreRewardData ExploreRewardData::CreateGold(int gold) { return {std::max(0, gold), {}}; }

ExploreRewardData ExploreRewardData::CreateItem(std::string itemId, int count) {
  return {0, {{std::move(itemId), std::max(0, count)}}};
}

// Skips blank ids and counts below 1. Entries of 2 and 3 for the same item give 5, and a sum too
// large for an int is capped.
OrderedMap<std::string, int> ExploreRewardData::GetItemCounts() const {
  OrderedMap<std::string, int> counts;
  for (const ExploreItemReward& item : items)
    if (!item.itemId.empty() && item.count > 0)
      counts.Set(item.itemId, AddSaturated(counts.Get(item.itemId), item.count));
  return counts;
}

EnemySpawn::EnemySpawn(std::string enemyId, int level, int rank)
    : enemyId(std::move(enemyId)), level(std::max(1, level)), rank(std::clamp(rank, 0, 6)) {}

ExploreTileData ExploreTileData::Create(ExploreTileType type) {
  ExploreTileData tile;
  tile.type = type;
  return tile;
}

ExploreTileData ExploreTileData::CreateEffect(ExploreEffectType effect) {
  ExploreTileData tile = Create(ExploreTileType::Effect);
  tile.effectType = effect;
  return tile;
}

ExploreTileData ExploreTileData::CreateReward(ExploreRewardData reward) {
  ExploreTileData tile = Create(ExploreTileType::Reward);
  tile.reward = std::move(reward);
  return tile;
}

ExploreTileData ExploreTileData::CreateEnemyTile(ExploreTileType type, std::vector<EnemySpawn> enemies) {
  ExploreTileData tile = Create(type);
  tile.enemies = std::move(enemies);
  return tile;
}

ExploreMapData ExploreMapData::CreateEmpty(int width, int height) {
  ExploreMapData map{width, height, width / 2, 0, {}};
  // Negative sizes count as 0, because converted to size_t they would become huge.
  map.tiles.resize(size_t(std::max(0, width)) * size_t(std::max(0, height)));
  return map;
}

namespace {

ExploreTileData RandomTestTile(RandomSource& random) {
  // One draw decides the type: below 0.22 an enemy, up to 0.32 a reward, up to 0.40 an effect,
  // otherwise road. The reward comes last because it needs a second draw.
  const double draw = random.DoubleValue();
  if (draw < 0.22) return ExploreTileData::CreateEnemyTile(ExploreTileType::Enemy, {});
  if (draw >= 0.40) return ExploreTileData::Create(ExploreTileType::Road);
  if (draw >= 0.32) return ExploreTileData::CreateEffect(ExploreEffectType::FullPartySp);
  const char* const items[] = {"HpPotionS", "HpPotionM", "HpPotionL", "CurePotion"};
  const int gold[] = {50, 100, 200};
  // One number covers both arrays: 0 to 3 pick an item and 4 to 6 an amount of gold, so 5 gives
  // gold[1], which is 100.
  const size_t pick = size_t(random.Below(std::size(items) + std::size(gold)));
  return ExploreTileData::CreateReward(pick < std::size(items)
                                           ? ExploreRewardData::CreateItem(items[pick], 1)
                                           : ExploreRewardData::CreateGold(gold[pick - std::size(items)]));
}

}  // namespace

// A cone that widens by a column on each side with every row, up to a row of bosses.
ExploreMapData ExploreMapData::CreateRandomTestMap(int width, int height) {
  ExploreMapData map = CreateEmpty(width, height);
  // The fixed seed makes the map repeatable. Adding, removing or reordering draws changes the
  // tiles that follow.
  RandomSource random(20260609);
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      // With width 7 the start is column 3, so row 1 fills columns 2 to 4 and row 2 columns 1 to
      // 5. The rest stays Empty.
      if (std::abs(x - map.startX) > y) continue;
      if (y == 0)
        map.SetTile(x, y, ExploreTileType::Road);
      else if (y == height - 1)
        map.SetTile(x, y, ExploreTileType::Boss);
      else
        map.SetTile(x, y, RandomTestTile(random));
    }
  return map;
}

ExploreMapData ExploreMapData::Clone() const {
  ExploreMapData copy = *this;
  for (ExploreTileData& tile : copy.tiles)
    for (EnemySpawn& enemy : tile.enemies) enemy = EnemySpawn(std::move(enemy.enemyId), enemy.level, enemy.rank);
  return copy;
}

// A list shorter than the map's size ends the map there.
const ExploreTileData* ExploreMapData::GetTileData(int x, int y) const {
  return IsInBounds(x, y) && size_t(GetIndex(x, y)) < tiles.size() ? &tiles[size_t(GetIndex(x, y))] : nullptr;
}

ExploreTileData* ExploreMapData::GetTileData(int x, int y) {
  // Casting const away is allowed because this overload is only called on a map that isn't const.
  return const_cast<ExploreTileData*>(std::as_const(*this).GetTileData(x, y));
}

ExploreTileType ExploreMapData::GetTile(int x, int y) const {
  const ExploreTileData* tile = GetTileData(x, y);
  return tile ? tile->type : ExploreTileType::Empty;
}

std::vector<std::string> ExploreMapData::Problems() const {
  std::vector<std::string> problems;
  const auto report = [&](int x, int y, std::string_view what) {
    problems.push_back(Format("tile ({0}, {1}) {2}", x, y, what));
  };
  const auto canStand = [&](int x, int y) {
    const ExploreTileType type = GetTile(x, y);
    return type != ExploreTileType::Empty && type != ExploreTileType::Obstacle;
  };

  // One flag for each tile, with the same index as in tiles.
  std::vector<bool> reached(tiles.size());
  const auto isReached = [&](int x, int y) { return IsInBounds(x, y) && reached[size_t(GetIndex(x, y))]; };
  if (canStand(startX, startY)) reached[size_t(GetIndex(startX, startY))] = true;
  // A step always leads to the next row, so a single pass in row order is enough: a row's flags
  // are complete before the row is visited.
  for (int y = std::max(0, startY); y < height; ++y)
    for (int x = 0; x < width; ++x) {
      if (!isReached(x, y)) continue;
      bool leadsOn = false;
      // From (3, 0) the steps lead to columns 2, 3 and 4 of row 1. Each one that can be stood on
      // is marked as reached.
      for (int next = x - 1; next <= x + 1; ++next)
        if (canStand(next, y + 1)) leadsOn = reached[size_t(GetIndex(next, y + 1))] = true;
      // Before the last row a reached tile needs a next step, and in the last row it must itself
      // be a boss.
      if (y < height - 1 ? !leadsOn : GetTile(x, y) != ExploreTileType::Boss) report(x, y, "leads to no boss");
    }

  // An obstacle at (5, 7) is seen from a reached tile in columns 3 to 7 of rows 4 to 6.
  const auto isSeen = [&](int x, int y) {  // as by day: two columns aside, three rows ahead
    for (int from = y - 3; from < y; ++from)
      for (int column = x - 2; column <= x + 2; ++column)
        if (isReached(column, from)) return true;
    return false;
  };
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) {
      if (canStand(x, y) && !isReached(x, y)) report(x, y, "is never reached");
      if (GetTile(x, y) == ExploreTileType::Obstacle && !isSeen(x, y)) report(x, y, "is never seen");
    }
  return problems;
}

void ExploreMapData::SetTile(int x, int y, ExploreTileData tile) {
  if (ExploreTileData* place = GetTileData(x, y)) *place = std::move(tile);
}

}  // namespace sixfold
