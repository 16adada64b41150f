// A level's map. The configuration has the original, and a save holds the run's own copy.
#pragma once
#include "data/Enums.h"
#include "engine/core/Record.h"

namespace sixfold {

struct ExploreItemReward {
  std::string itemId;
  int count = 1;
  SIXFOLD_RECORD(itemId, count)
};

// What a treasure tile holds.
struct ExploreRewardData {
  int gold = 0;
  std::vector<ExploreItemReward> items;
  SIXFOLD_RECORD(gold, items)

  static ExploreRewardData CreateGold(int gold);
  static ExploreRewardData CreateItem(std::string itemId, int count);
  OrderedMap<std::string, int> GetItemCounts() const;  // summed for each item
};

struct EnemySpawn {
  std::string enemyId;  // a character
  int level = 1;
  int rank = 0;  // 0 to 6
  SIXFOLD_RECORD(enemyId, level, rank)

  EnemySpawn() = default;
  EnemySpawn(std::string enemyId, int level, int rank);  // brings both numbers into range
};

struct ExploreTileData {
  ExploreTileType type = ExploreTileType::Empty;
  bool isTriggered = false;  // its content was used up
  ExploreRewardData reward;
  ExploreEffectType effectType = ExploreEffectType::None;
  std::vector<EnemySpawn> enemies;
  SIXFOLD_RECORD(type, isTriggered, reward, effectType, enemies)

  static ExploreTileData Create(ExploreTileType type);
  static ExploreTileData CreateEffect(ExploreEffectType effect);
  static ExploreTileData CreateReward(ExploreRewardData reward);
  static ExploreTileData CreateEnemyTile(ExploreTileType type, std::vector<EnemySpawn> enemies);
  void MarkTriggered() { isTriggered = true; }
};

// Rows count from the start's side; the last one is the boss's.
struct ExploreMapData {
  int width = 0, height = 0;
  int startX = 0, startY = 0;
  std::vector<ExploreTileData> tiles;  // row by row: (x, y) is entry x + y × width
  SIXFOLD_RECORD(width, height, startX, startY, tiles)

  static ExploreMapData CreateEmpty(int width, int height);
  static ExploreMapData CreateRandomTestMap(int width, int height);  // always the same; for levels without a map
  ExploreMapData Clone() const;                                      // with enemies brought into range

  // Whether the number of tiles matches the size. Check this for a map from a file.
  bool IsWhole() const { return width > 0 && height > 0 && int64_t(width) * height == int64_t(tiles.size()); }
  int StepsToLastRow() const { return height - 1 - startY; }  // from the start; each step leads one row ahead
  int GetIndex(int x, int y) const { return x + y * width; }
  bool IsInBounds(int x, int y) const { return x >= 0 && y >= 0 && x < width && y < height; }
  const ExploreTileData* GetTileData(int x, int y) const;  // null if out of bounds
  ExploreTileData* GetTileData(int x, int y);
  ExploreTileType GetTile(int x, int y) const;       // Empty if out of bounds
  void SetTile(int x, int y, ExploreTileData tile);  // ignored if out of bounds
  // Messages for the data check. Steps only lead forward, so the map must have no dead ends and no tiles that can't be
  // seen.
  std::vector<std::string> Problems() const;
  void SetTile(int x, int y, ExploreTileType type) { SetTile(x, y, ExploreTileData::Create(type)); }
};

}  // namespace sixfold
