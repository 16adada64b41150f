// A run's map: a cone of random tiles that widens from the start and ends in a row of bosses.
#include <algorithm>
#include <climits>

#include "collection/CodexSystem.h"
#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/CodexConfig.h"
#include "engine/platform/Random.h"
#include "slime/SlimeAdventureSystem.h"
#include "slime/SlimeRunRules.h"

namespace sixfold {
namespace {

// Width 21 puts the centre in column 10, so the cone reaches both edges from row 10 on. Each size
// level adds five rows: level 2 gives 50 + 5 * 2 = 60.
constexpr int kWidth = 21, kBaseHeight = 50, kRowsPerSizeLevel = 5;
// The row at which both the enemy level and the window into the pool reach their end; deeper rows
// stay there.
constexpr float kHardestRow = 80;
constexpr int kMaxEnemyLevel = 20;
// The share of rolls that give an enemy, and also the point from which BuildRandomTile stacks its
// other bands.
constexpr double kEnemyChance = 0.25;

// One failed condition keeps a character out. The pool built from this also decides which skills
// ApplyFreeSkillLearn can offer, so loosening a condition widens both.
bool CanBeEnemy(const CharacterConfig& config) {
  return config.race == Race::Monster && !config.isBoss && config.transformSourceId.empty() && !config.nightOnly &&
         !config.hiddenInCodexUntilUnlocked && !SlimeAdventureSystem::IsSlime(config.characterId) &&
         !CodexSystem::IsExcluded(config.characterId);
}

// Rises in a line from level 1 to 20: row 5 gives floor(5 * 19 / 80) + 1 = 2, row 40 gives
// floor(9.5) + 1 = 10, and from row 80 on the clamp holds it at 20.
int CalcEnemyLevelByRow(int row) {
  return std::clamp(FloorToInt(float(row) * (kMaxEnemyLevel - 1) / kHardestRow) + 1, 1, kMaxEnemyLevel);
}

int GetEnemyCountByRow(int row) {
  if (row <= 20) return 1;
  return row <= 40 ? 2 : 3;
}

// The enemies come from a window of the pool that slides towards its end with the row.
ExploreTileData BuildEnemyTile(int row, RandomSource& random, const SlimeAdventureSystem::Ids& pool) {
  constexpr float kWindow = 0.3f;
  const int size = int(pool.size());
  const float progress = std::clamp(float(row) / kHardestRow, 0.0f, 1.0f);
  // With a pool of 12, row 1 draws only index 0, row 40 draws from 2 to 5 and row 80 from 8 to 11.
  // The lower bounds leave at least one candidate in the window. The pool must not be empty,
  // because std::clamp needs 1 <= size; BuildRandomTile checks that first.
  const int end = std::clamp(CeilToInt(progress * float(size)), 1, size);
  const int first = std::clamp(FloorToInt(std::max(0.0f, progress - kWindow) * float(size)), 0, end - 1);
  std::vector<EnemySpawn> enemies;
  for (int i = 0; i < GetEnemyCountByRow(row); ++i)
    enemies.emplace_back(pool[size_t(random.Range(first, end))], CalcEnemyLevelByRow(row), 0);
  return ExploreTileData::CreateEnemyTile(ExploreTileType::Enemy, std::move(enemies));
}

}  // namespace

ExploreMapData SlimeAdventureSystem::GenerateMap() {
  // A save may hold any level; the map must not grow without bounds.
  const int sizeLevel = std::min(Data().GetEnhanceLevel(SlimeEnhanceType::MapSize), kMaxEnhanceLevel);
  RandomSource random(uint64_t(Random::Range(0, INT_MAX)));  // so that a seeded test gets the same map
  return BuildConeMap(kWidth, kBaseHeight + kRowsPerSizeLevel * sizeLevel, random, BuildEnemyPool(),
                      Data().GetEnhanceLevel(SlimeEnhanceType::ChestRate));
}

// The order of the result matters: BuildEnemyTile reads the front of the pool for early rows and
// the back for late ones.
SlimeAdventureSystem::Ids BuildEnemyPool() {
  SlimeAdventureSystem::Ids pool;
  for (const CharacterConfig* config : ConfigManager::GetAllCharacterConfigs())
    if (CanBeEnemy(*config)) pool.push_back(config->characterId);
  SortPoolByExploreOrder(pool);
  return pool;
}

// Sorts by place in the codex order. Monsters it doesn't list share the key positions.Size(), so
// they come after the listed ones, by id. Without the config all of them share the key 0 and the
// ids alone decide, which keeps the order the same from run to run.
void SortPoolByExploreOrder(SlimeAdventureSystem::Ids& pool) {
  OrderedMap<std::string, size_t> positions;
  if (const CodexOrderConfig* order = ConfigManager::GetCodexOrderConfig())
    for (const ConfigRef<CharacterConfig>& monster : order->monsterOrder) positions.Add(monster.Id(), positions.Size());
  std::ranges::sort(pool, {}, [&](const std::string& id) {
    return std::pair(positions.Get(id, positions.Size()), std::string_view(id));
  });
}

// Row r holds the columns at most r away from the centre: with width 21, row 3 spans 7 to 13.
// Tiles outside the cone stay as CreateEmpty left them. The tiles take their rolls from one
// generator, row by row, so changing the visiting order or adding a roll changes the map that a
// seed gives.
ExploreMapData BuildConeMap(int width, int height, RandomSource& random, const SlimeAdventureSystem::Ids& enemyPool,
                            int chestLevel) {
  ExploreMapData map = ExploreMapData::CreateEmpty(width, height);
  const int centre = width / 2;
  bool hasAltar = false;
  for (int row = 0; row < height; ++row) {
    for (int column = 0; column < width; ++column) {
      if (std::abs(column - centre) > row) continue;
      if (row == 0)
        map.SetTile(column, row, ExploreTileType::Road);
      else if (row == height - 1)
        map.SetTile(column, row, BuildBossTile());
      else
        map.SetTile(column, row, BuildRandomTile(row, random, enemyPool, chestLevel));
      hasAltar |= map.GetTile(column, row) == ExploreTileType::Altar;
    }
  }
  // Guarantees an altar on a map that rolled none, by replacing the centre tile halfway down: row
  // 25 of 50. The bound height - 2 keeps it off the boss row on short maps.
  if (!hasAltar) map.SetTile(centre, height > 1 ? std::min(height / 2, height - 2) : 1, ExploreTileType::Altar);
  return map;
}

// One roll decides the kind of tile; only an enemy tile draws further numbers, for its enemies.
ExploreTileData BuildRandomTile(int row, RandomSource& random, const SlimeAdventureSystem::Ids& enemyPool,
                                int chestLevel) {
  const double roll = random.DoubleValue();
  if (roll < kEnemyChance && !enemyPool.empty()) return BuildEnemyTile(row, random, enemyPool);

  const struct {
    double chance;
    ExploreTileType type;
    ExploreEffectType spring = ExploreEffectType::None;
  } bands[] = {{0.05 + chestLevel * 0.5 / 100, ExploreTileType::Reward},
               {0.04, ExploreTileType::Altar},
               {0.05, ExploreTileType::Event},
               {0.025, ExploreTileType::Effect, ExploreEffectType::FullPartyHp},
               {0.015, ExploreTileType::Effect, ExploreEffectType::FullPartySp},
               {0.01, ExploreTileType::Effect, ExploreEffectType::SlimeReviveSpring}};
  // The bands lie end to end above the enemy share. At chest level 0 they end at 0.30, 0.34, 0.39,
  // 0.415, 0.43 and 0.44, and the rest is road. A roll of 0.36 is then an event. Chest level 10
  // widens the first band by 0.05 and shifts the later ones, so the same roll gives an altar, and
  // road loses the 0.05.
  double threshold = kEnemyChance;
  for (const auto& [chance, type, spring] : bands) {
    threshold += chance;
    if (roll >= threshold) continue;
    return type == ExploreTileType::Effect ? ExploreTileData::CreateEffect(spring) : ExploreTileData::Create(type);
  }
  return ExploreTileData::Create(ExploreTileType::Road);
}

// The boss has the top level whatever the length of the map, unlike the enemies, whose level
// follows the row.
ExploreTileData BuildBossTile() {
  return ExploreTileData::CreateEnemyTile(ExploreTileType::Boss, {{"DemonHost", kMaxEnemyLevel, 0}});
}

}  // namespace sixfold
