/*
 * Checks the helper that battle tests stand on: a fight runs to its end within one call, stops at
 * a round cap, and sends its turn events in order. The last test plays whole encounters entered
 * from the map to measure how often a fight yields a core.
 */
#include <gtest/gtest.h>

#include "battle/BattleEvents.h"
#include "battle/BattleSettings.h"
#include "data/CurrentPlayer.h"
#include "data/Servant.h"
#include "support/Encounter.h"
#include "support/TestBattle.h"

namespace sixfold {
namespace {

TEST(TestBattle, IsOverWithinOneCall) {
  TestBattle battle;
  const auto outcome = battle.Fight({{.level = 30}}, {{}, {}});
  EXPECT_TRUE(outcome.win);
  EXPECT_FALSE(outcome.capped);
  EXPECT_GE(outcome.rounds, 1);
}

TEST(TestBattle, FindsNobodyWhoCanWinBeforeTheCap) {
  TestBattle battle;
  const auto outcome = battle.Fight({{.skills = {{}}}}, {{.skills = {{}}}}, 3);
  EXPECT_FALSE(outcome.win);
  EXPECT_TRUE(outcome.capped);
  EXPECT_EQ(outcome.rounds, 3);
}

// Some buffs act as their owner's turn begins. Those that come during the battle subscribe after the scene.
TEST(TestBattle, FightersActOnceEveryListenerKnowsOfTheirTurn) {
  for (const bool isFromTheMap : {false, true}) {
    std::string events;
    TestBattle battle;
    const auto note = [&](const char* what) {
      return EventListener([&events, what](const EventParam&) { events += what; });
    };
    EventManager::AddListener(BattleEvents::TurnEnd, note("ends "));
    EventManager::AddListener(BattleEvents::RoundStart, EventListener([&](const EventParam& round) {
                                // Subscribes only in the first round, after the scene has done so,
                                // and only once, or each turn would add several words. Were a
                                // fighter to act before this listener is called, the text would
                                // start with "ends".
                                if (std::any_cast<int>(round) == 1)
                                  EventManager::AddListener(BattleEvents::TurnStart, note("begins "));
                              }));
    if (isFromTheMap) {
      DataManager::GetExploreData().InitTeam({Player().AddServant("HeavyKnight", 1)->UID()});
      ASSERT_TRUE(StepOntoEnemies({{"HeavyKnight", 1, 0}}));
      BattleSettings::SetAutoBattle(true);  // entering the level has turned it off
      battle.Scene().StartWithoutPanel();
    } else {
      battle.Fight({{}}, {{}});
    }
    EXPECT_TRUE(events.starts_with("begins ends begins ends ")) << isFromTheMap << " " << events;
  }
}

TEST(Scavenger, FindsACoreAfterThreeFightsInTen) {
  TestBattle battle;
  DataManager::GetExploreData().InitTeam({Player().AddServant("Hamster_PorkSteak", 50)->UID()});
  constexpr int kFights = 300;
  for (int i = 0; i < kFights; ++i) {
    ASSERT_TRUE(StepOntoEnemies({{"Mouse", 1, 0}}));
    BattleSettings::SetAutoBattle(true);
    battle.Scene().StartWithoutPanel();
    // The player stays while the scene is replaced, so the cores of all fights add up.
    battle.RenewScene();
  }
  int cores = 0;
  for (const CoreType core : {CoreType::CrimsonEye, CoreType::HardShell, CoreType::LightFeather})
    cores += Player().GetBossCoreCount(core);
  // Expects 90 cores from 300 fights, give or take 24, which is about three standard deviations at
  // this rate.
  EXPECT_NEAR(cores, 0.3 * kFights, 0.08 * kFights);
}

}  // namespace
}  // namespace sixfold
