// The prologue's battles go as its story tells.
#include <gtest/gtest.h>

#include "battle/BattleSettings.h"
#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/configs/LevelConfig.h"
#include "engine/platform/Random.h"
#include "support/TestBattle.h"

namespace sixfold {
namespace {

// The id must be that of a configured level, because the result of the lookup is dereferenced at
// once.
const LevelConfig& Level(const std::string& id) { return *ConfigManager::GetLevelConfig(id); }

// The level needs a Boss tile, since the result of the search is dereferenced without a test for
// the end. With several, the first in tile order counts.
const std::vector<EnemySpawn>& BossTile(const std::string& levelId) {
  return std::ranges::find(Level(levelId).Map()->tiles, ExploreTileType::Boss, &ExploreTileData::type)->enemies;
}

// One fight of the party as it stands, on its current level.
TestBattle::Outcome Fight(TestBattle& battle, const std::vector<EnemySpawn>& spawns) {
  constexpr int kRoundCap = 40;
  const ExploreData& explore = DataManager::GetExploreData();
  TestBattle::Team enemies;
  // The name is formatted before the push, so the enemies are called Enemy0, Enemy1 and so on.
  for (const EnemySpawn& spawn : spawns)
    enemies.push_back(
        CharacterData::Create(spawn.enemyId, spawn.level, Format("Enemy{0}", enemies.size()), spawn.rank));
  BattleSettings::SetAutoBattle(true);  // loading a level switches it off
  const TestBattle::Outcome outcome = battle.FightAsInGame(explore.GetFrontMembers(), enemies, kRoundCap);
  battle.Scene().EndTestBattle();
  battle.Run(0);
  for (const auto& member : explore.GetMembers()) {
    member->SyncBattleState();
    member->CalcBattleAttributes();
  }
  return outcome;
}

TEST(PrologueBalance, ItGoesAsItsStoryTells) {
  constexpr int kTries = 20;
  struct Route {
    const char* levelId;
    std::vector<CharacterSpawn> team;
  };
  const Route routes[] = {{"PrologueHuman", {{"HeavyKnight", 45}, {"FireDancer", 45}, {"FemaleAxeWarrior", 45}}},
                          {"PrologueMonster", {{"Demon", 45}, {"EvilEyeMage", 45}, {"Demon", 45}}}};
  // A fixed seed repeats the same rolls on each run, so the bounds below do not fail by chance.
  Random::Seed(1);
  TestBattle battle;
  DataManager::InitData();
  ExploreData& explore = DataManager::GetExploreData();
  for (const auto& [levelId, team] : routes) {
    SCOPED_TRACE(levelId);
    int packsLost = 0, bossesBeaten = 0, rematchesWon = 0, bossRounds = 0;
    for (int i = 0; i < kTries; ++i) {
      explore.StartPrologue(levelId, team);
      // Fights the Enemy tiles one after another in tile order, not along a path, so the party
      // gets no relief from walking around a pack.
      for (const ExploreTileData& tile : Level(levelId).Map()->tiles)
        if (tile.type == ExploreTileType::Enemy) packsLost += !Fight(battle, tile.enemies).win;
      explore.FillPartySp();
      const TestBattle::Outcome boss = Fight(battle, BossTile(levelId));
      bossesBeaten += boss.win, bossRounds += boss.rounds;
      explore.BeginPrologueRematch("BossPrologueMonster", 50, 3);
      rematchesWon += Fight(battle, BossTile(levelId)).win;
      explore.EndPrologue();
    }
    EXPECT_EQ(packsLost, 0) << "a lost fight would end the prologue";
    // With 20 tries the boss may fall at most 5 times, and its fights may last 8 rounds on
    // average, 160 in all.
    EXPECT_LE(bossesBeaten, kTries / 4);
    EXPECT_LE(bossRounds, 8 * kTries);
    // Compares pointers, not text. This works because levelId is bound to the element of routes
    // itself. Only the first route has to win its rematches, at least 15 of 20.
    if (levelId == routes[0].levelId) EXPECT_GE(rematchesWon, kTries * 3 / 4);
  }
}

}  // namespace
}  // namespace sixfold
