// How the levels play for eight simulated players with different parties.
//   SIXFOLD_TRIES=10 ./test explore 'LevelBalance*'   prints the table, from ten tries of each player at each level
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>

#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/configs/LevelConfig.h"
#include "engine/platform/Random.h"
#include "explore/SimulatedPlayer.h"

namespace sixfold {
namespace {

using testing::AllOf, testing::Ge, testing::Le;

// Levels run from 0 to this one, so the tables below need one entry more.
constexpr int kLastLevel = 100;
constexpr SimulatedPlayer::Favourites kParties[] = {
    {"FemaleGuardian", "Arcblade", "Wolf"},       {"HeavyKnight", "MoonLightArcher", "Fairy"},
    {"HolyCleric", "FrostBane", "BloodyWolf"},    {"FemaleAxeWarrior", "Jeanne", "Demon"},
    {"CrossKnight", "IceDragonWitch", "Bear"},    {"FireDancer", "GothicGal", "AncientTreant"},
    {"ElfArcher", "DemonForgedFighter", "Fairy"}, {"DivineBishop", "Durid", "BloodyWolf"},
};

// Sums over many attempts. Averages are taken when they are read, so the same attempt can be added
// to a level and to its region.
struct Tally {
  int tries = 0, atBoss = 0, cleared = 0, packs = 0, packRounds = 0, bossRounds = 0;

  void Add(const SimulatedPlayer::Attempt& attempt) {
    ++tries;
    atBoss += attempt.reachedBoss, cleared += attempt.cleared;
    packs += attempt.packs, packRounds += attempt.packRounds, bossRounds += attempt.bossRounds;
  }
  // The floor of 1 keeps an empty tally at 0 instead of dividing by zero, as with level 0, which
  // has no night tries.
  double Percent(int count) const { return 100.0 * count / std::max(1, tries); }
  double PackLength() const { return double(packRounds) / std::max(1, packs); }
  // Divided by the attempts that reached the boss, so those that ended earlier do not shorten the
  // average.
  double BossLength() const { return double(bossRounds) / std::max(1, atBoss); }
};

const LevelConfig& Level(const std::string& id) { return *ConfigManager::GetLevelConfig(id); }

// The level must exist and have a boss tile, since the result of the search is used without a
// check. The reference points into the config.
const std::vector<EnemySpawn>& BossTile(const std::string& levelId) {
  return std::ranges::find(Level(levelId).Map()->tiles, ExploreTileType::Boss, &ExploreTileData::type)->enemies;
}

void Print(const std::string& name, const Tally& day, const Tally& night) {
  std::printf("%-28s %5.0f%% %5.0f%% %6.1f %6.1f %6.0f%%\n", name.c_str(), day.Percent(day.cleared),
              day.Percent(day.atBoss), day.PackLength(), day.BossLength(), night.Percent(night.cleared));
}

TEST(LevelBalance, PartiesThatGrowOnTheWayComeThroughEveryRegion) {
  const char* asked = std::getenv("SIXFOLD_TRIES");
  // A value that is not a number falls back to one try, but the table is still printed, as that
  // depends on the variable being set.
  const int tries = asked ? ParseInt(asked).value_or(1) : 1;
  struct DayAndNight {
    Tally day, night;
  };
  std::vector<DayAndNight> levels(kLastLevel + 1);
  OrderedMap<std::string, DayAndNight> regions;

  // A fixed seed, so that a failure can be repeated.
  Random::Seed(1);
  for (const SimulatedPlayer::Favourites& favourites : kParties) {
    // Lives through all levels in turn, so what a party gains on one level carries it into the
    // next.
    SimulatedPlayer player(favourites);
    for (int level = 0; level <= kLastLevel; ++level) {
      const std::string id = ToText(level);
      DayAndNight &own = levels[size_t(level)], &region = regions[Level(id).regionId];
      player.PrepareFor(level);
      // The weakest in front may be two levels behind up to level 9 and one behind from then on:
      // before level 50 at least level 49.
      EXPECT_GE(player.LowestFrontLevel(), level - (level < 10 ? 2 : 1))
          << "too little experience before level " << level;
      for (int i = 0; i < tries; ++i) {
        const auto byDay = player.Try(id);
        own.day.Add(byDay), region.day.Add(byDay);
      }
      // Comes between day and night, so the night tries meet a player who already has this level
      // behind him.
      player.Complete(level);
      for (int i = 0; i < tries && level > 0; ++i) {
        const auto byNight = player.Try(id + "N");
        own.night.Add(byNight), region.night.Add(byNight);
      }
    }
  }

  if (asked) {
    std::printf("%-28s %6s %6s %6s %6s %7s\n", "", "clear", "reach", "pack", "boss", "night");
    for (int level = 0; level <= kLastLevel; ++level)
      Print(Format("{0} {1}", level, BossTile(ToText(level))[0].enemyId), levels[size_t(level)].day,
            levels[size_t(level)].night);
    for (const auto& [name, region] : regions) Print(name, region.day, region.night);
  }
  // Wider than what the plans aim at: a few tries say little, and a changed skill should not fail this test.
  for (const auto& [name, region] : regions) {
    SCOPED_TRACE(name);
    EXPECT_GE(region.day.Percent(region.day.cleared), 65);
    EXPECT_GE(region.night.Percent(region.night.cleared), 15);
    EXPECT_THAT(region.day.PackLength(), AllOf(Ge(1.5), Le(5)));
    // The first region may have shorter boss fights, from 2 rounds instead of 3.
    EXPECT_THAT(region.day.BossLength(), AllOf(Ge(name == "GrassLand" ? 2 : 3), Le(12)));
  }
}

TEST(LevelBalance, ThePrologueGoesAsItsStoryTells) {
  // Twenty tries turn the limits below into whole numbers: at most 5 bosses beaten, and at least
  // 15 rematches won.
  constexpr int kTries = 20;
  struct Route {
    const char* levelId;
    std::vector<CharacterSpawn> team;
  };
  const Route routes[] = {{"PrologueHuman", {{"HeavyKnight", 45}, {"FireDancer", 45}, {"FemaleAxeWarrior", 45}}},
                          {"PrologueMonster", {{"Demon", 45}, {"EvilEyeMage", 45}, {"Demon", 45}}}};
  // Seeded again, so this test gives the same result alone or after the one above.
  Random::Seed(1);
  SimulatedPlayer player(kParties[0]);
  ExploreData& explore = DataManager::GetExploreData();
  for (const auto& [levelId, team] : routes) {
    SCOPED_TRACE(levelId);
    int packsLost = 0, bossesBeaten = 0, rematchesWon = 0, bossRounds = 0;
    for (int i = 0; i < kTries; ++i) {
      explore.StartPrologue(levelId, team);
      // Fights every pack on the map, more than a single way through it would meet.
      for (const ExploreTileData& tile : Level(levelId).Map()->tiles)
        if (tile.type == ExploreTileType::Enemy) packsLost += !player.Fight(tile.enemies).win;
      // The packs have drained the party's SP; the boss fight is measured with full SP.
      explore.FillPartySp();
      const TestBattle::Outcome boss = player.Fight(BossTile(levelId));
      bossesBeaten += boss.win, bossRounds += boss.rounds;
      // The rematch changes the party and not the boss, who is fought from the same tile as
      // before.
      explore.BeginPrologueRematch("BossPrologueMonster", 50, 3);
      rematchesWon += player.Fight(BossTile(levelId)).win;
      // Ends the prologue in each try, so the next one starts with a new team.
      explore.EndPrologue();
    }
    EXPECT_EQ(packsLost, 0) << "a lost fight would end the prologue";
    EXPECT_LE(bossesBeaten, kTries / 4);
    // Eight rounds on average over all tries; a single fight may last longer.
    EXPECT_LE(bossRounds, 8 * kTries);
    // Compares pointers, not text, which holds because levelId refers to the row's own pointer.
    // The rematch is measured for the first route alone.
    if (levelId == routes[0].levelId) EXPECT_GE(rematchesWon, kTries * 3 / 4);
  }
}

}  // namespace
}  // namespace sixfold
