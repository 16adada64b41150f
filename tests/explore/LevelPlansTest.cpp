// What the game's rules expect of the generated levels. That no map has a dead end is part of the data check.
#include <gtest/gtest.h>

#include <set>

#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/LevelConfig.h"
#include "roster/RankSystem.h"

namespace sixfold {
namespace {

// Holds the generated level data to the game's rules, reading it straight from ConfigManager with
// no scene or panel involved. Both tests walk the level numbers up to kLastLevel and reach the
// data through MapOf and BossOf. One looks at map shapes and enemy ranks, the other compares a
// boss's record with that of the fighter whose name is part of its id.
constexpr int kLastLevel = 100;

const ExploreMapData& MapOf(int level) { return *ConfigManager::GetLevelConfig(ToText(level))->Map(); }

// Takes the first enemy of the first Boss tile. The search result is used unchecked, so the map
// must have such a tile with at least one enemy on it.
const EnemySpawn& BossOf(int level) {
  return std::ranges::find(MapOf(level).tiles, ExploreTileType::Boss, &ExploreTileData::type)->enemies.front();
}

TEST(LevelPlans, EveryLevelHasAMapOfItsOwnAndEnemiesOfTheRightRank) {
  std::set<std::vector<ExploreTileType>> shapes;
  for (int level = 0; level <= kLastLevel; ++level) {
    SCOPED_TRACE(level);
    ASSERT_TRUE(ConfigManager::GetLevelConfig(ToText(level)));
    std::vector<ExploreTileType> shape;
    for (const ExploreTileData& tile : MapOf(level).tiles) {
      shape.push_back(tile.type);
      for (const EnemySpawn& enemy : tile.enemies) {
        EXPECT_EQ(enemy.rank, RankSystem::GetRankForLevel(enemy.level));
        // The rank rule holds for enemies on tiles of any type, the rule about monsters just for
        // ordinary Enemy tiles.
        if (tile.type != ExploreTileType::Enemy) continue;
        const CharacterConfig& wild = ConfigManager::GetCharacterConfig(enemy.enemyId);
        EXPECT_TRUE(wild.race == Race::Monster && !wild.isBoss) << enemy.enemyId << " could be caught";
      }
    }
    // insert reports false when an earlier level has the same sequence of tile types.
    EXPECT_TRUE(shapes.insert(shape).second);
  }
  EXPECT_GE(BossOf(kLastLevel).level, 100) << "only such enemies drop gems of seven stars";
}

// Some have a record for one level alone: Boss_Bear_5.
TEST(LevelPlans, ABossIsAStrongerCopyOfItsFighter) {
  constexpr std::string_view kPrefix = "Boss_";
  for (int level = 1; level <= kLastLevel; ++level) {
    const std::string& id = BossOf(level).enemyId;
    SCOPED_TRACE(id);
    ASSERT_TRUE(id.starts_with(kPrefix));
    const CharacterConfig& boss = ConfigManager::GetCharacterConfig(id);
    // For Boss_Bear_5 the search from index 5 finds the underscore at 9, and 9 - 5 = 4 characters
    // give Bear. Without a second underscore find returns npos, the length stays huge, and substr
    // stops at the end of the id.
    const CharacterConfig& fighter =
        ConfigManager::GetCharacterConfig(id.substr(kPrefix.size(), id.find('_', kPrefix.size()) - kPrefix.size()));
    EXPECT_TRUE(boss.isBoss && !fighter.isBoss);
    EXPECT_EQ(boss.characterName, fighter.characterName);
    EXPECT_EQ(boss.SkillIds(), fighter.SkillIds());
    EXPECT_GE(boss.Aptitude()->Constitution, 2 * fighter.Aptitude()->Constitution);
    EXPECT_EQ(boss.dropExp, 2 * fighter.dropExp);
    EXPECT_LE(std::abs(BossOf(level).level - level), 5);
  }
}

}  // namespace
}  // namespace sixfold
