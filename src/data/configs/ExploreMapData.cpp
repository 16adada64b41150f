#include "data/configs/ExploreMapData.h"

#include <algorithm>

namespace sixfold {

ExploreRewardData ExploreRewardData::CreateGold(int gold) { return {std::max(0, gold), {}}; }

ExploreRewardData ExploreRewardData::CreateItem(std::string itemId, int count) {
  return {0, {{std::move(itemId), std::max(0, count)}}};
}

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
  map.tiles.resize(size_t(std::max(0, width)) * size_t(std::max(0, height)));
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
  return const_cast<ExploreTileData*>(std::as_const(*this).GetTileData(x, y));
}

ExploreTileType ExploreMapData::GetTile(int x, int y) const {
  const ExploreTileData* tile = GetTileData(x, y);
  return tile ? tile->type : ExploreTileType::Empty;
}

void ExploreMapData::SetTile(int x, int y, ExploreTileData tile) {
  if (ExploreTileData* place = GetTileData(x, y)) *place = std::move(tile);
}

}  // namespace sixfold
