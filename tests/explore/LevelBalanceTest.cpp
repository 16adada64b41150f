// How the levels play: parties as they are at their level walk and fight their way through, without items.
//   ./test explore 'LevelBalance*'   prints how many come through, and how they arrive at the boss
#include <gtest/gtest.h>

#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/configs/LevelConfig.h"
#include "engine/platform/Random.h"
#include "support/TestBattle.h"

namespace sixfold {
namespace {

class Party {
 public:
  explicit Party(int level) {
    for (const char* id : {"InternMage", "FemaleGuardian", "Wolf"})  // the third one was caught on the way
      if (level > 1 || members.size() < 2) members.push_back(CharacterData::Create(id, std::max(1, level - 1), id));
  }
  float Health() const {
    float hp = 0, maxHp = 0;
    for (const auto& member : members) hp += float(member->attributes.Hp()), maxHp += float(member->attributes.MaxHp());
    return hp / maxHp;
  }
  void Rest(ExploreEffectType spring) {
    for (const auto& member : members) {
      if (spring != ExploreEffectType::FullPartySp) member->attributes.SetHp(member->attributes.MaxHp());
      if (spring != ExploreEffectType::FullPartyHp) member->attributes.SetSp(member->attributes.MaxSp());
    }
  }
  bool Fight(const std::vector<EnemySpawn>& spawns) {
    std::vector<std::shared_ptr<CharacterData>> allies, enemies;
    for (const auto& member : members) {
      member->CalcBattleAttributes();
      if (!member->IsDead()) allies.push_back(member);
    }
    for (const EnemySpawn& enemy : spawns)
      enemies.push_back(
          CharacterData::Create(enemy.enemyId, enemy.level, Format("Enemy{0}", enemies.size()), enemy.rank));
    TestBattle battle;
    bool won = false;
    battle.Scene().StartTestBattle(allies, enemies, [&](bool win, int, bool) { won = win; }, 60);
    for (const auto& ally : allies) ally->SyncBattleState();
    return won;
  }

 private:
  std::vector<std::shared_ptr<CharacterData>> members;
};

// A player who looks ahead: to a spring when hurt, around the enemies when badly hurt, else wherever it goes.
int ChooseColumn(const ExploreMapData& map, GridPos from, float health) {
  std::vector<int> open;
  for (int x = from.x - 1; x <= from.x + 1; ++x) {
    const ExploreTileData* tile = map.GetTileData(x, from.y + 1);
    if (!tile || tile->type == ExploreTileType::Empty || tile->type == ExploreTileType::Obstacle) continue;
    const bool heals = tile->type == ExploreTileType::Effect && tile->effectType != ExploreEffectType::FullPartySp;
    if (heals && health < 0.7f) return x;
    open.push_back(x);
  }
  const int pick = open[size_t(Random::Range(0, int(open.size())))];
  if (health < 0.6f && map.GetTile(pick, from.y + 1) == ExploreTileType::Enemy)
    for (const int x : open)
      if (map.GetTile(x, from.y + 1) != ExploreTileType::Enemy) return x;
  return pick;
}

TEST(LevelBalance, EachLevelCanBeCleared) {
  constexpr int kRuns = 40;
  Random::Seed(1);
  for (int level = 0; level <= 6; ++level) {
    const ExploreMapData& map = *ConfigManager::GetLevelConfig(ToText(level))->Map();
    int cleared = 0, fights = 0, atBoss = 0;
    float healthAtBoss = 0;
    for (int run = 0; run < kRuns; ++run) {
      Party party(level);
      bool standing = true;
      for (GridPos at{map.startX, map.startY}; standing && at.y < map.height - 1;) {
        at = {ChooseColumn(map, at, party.Health()), at.y + 1};
        const ExploreTileData& tile = *map.GetTileData(at.x, at.y);
        if (tile.type == ExploreTileType::Effect) party.Rest(tile.effectType);
        if (tile.type == ExploreTileType::Boss) ++atBoss, healthAtBoss += party.Health();
        if (!tile.enemies.empty()) ++fights, standing = party.Fight(tile.enemies);
      }
      cleared += standing;
    }
    std::printf("level %2d: %2d of %d clear it; %.1f fights; %2d reach the boss, with %.0f%% HP\n", level, cleared,
                kRuns, double(fights) / kRuns, atBoss, 100 * double(healthAtBoss) / std::max(1, atBoss));
    EXPECT_GT(cleared, 0) << "level " << level;
  }
}

}  // namespace
}  // namespace sixfold
