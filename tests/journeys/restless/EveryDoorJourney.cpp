// Every element of the UI configuration can be reached from the title by real presses.
#include <gtest/gtest.h>

#include "engine/platform/Guid.h"
#include "engine/platform/Random.h"
#include "engine/platform/TemporaryData.h"
#include "journeys/restless/Routes.h"
#include "journeys/restless/Sight.h"
#include "support/TestTime.h"

namespace sixfold {
namespace {

// Of everything that can be hoarded, so much that its count is long.
void Hoard(GameSave& save) {
  constexpr int kMany = 2'345'678;
  PlayerSave& player = save.player;
  for (int* balance :
       {&player.gold, &player.crystal, &player.chaosCrystal, &player.sweepTicket, &player.idleTicket,
        &player.demonBlood, &player.chaosEssence, &player.essenceRefundStone, &save.slimeAdventure.points})
    *balance = kMany;
  // Replaces the whole list, so whatever else the save held in the warehouse is gone.
  player.warehouse = {{"HpPotionS", kMany}, {"SpPotion", kMany}, {"Torch", kMany}};
  player.bossCores = {{0, kMany}, {1, kMany}, {2, kMany}};
}

// Plays one route in a game of its own. The caller passes the same coverage and wideNumbers each
// time, so they gather over all routes.
void Follow(const Route& route, Coverage& coverage, std::set<std::string>& wideNumbers) {
  const TemporaryData data;
  // Seeded anew for each route, so that the draws of one do not shift those of the next.
  Random::Seed(1);
  if (route.save) {
    GameSave save = WithSavings(PlayedSave(*route.save));
    Hoard(save);
    // Comes after the hoarding, so a route can still take away or change what it needs otherwise.
    if (route.prepare) route.prepare(save);
    WriteSave(save);
  }
  TestGame game(TestGame::Start::Launched, TestGame::Tutorial::Pending);
  const TestTime time;
  game.Run(0.5);
  std::vector<Step> steps = route.steps;
  // A game with a save waits at the title, so the start button goes before the route's own steps.
  // The route named Title stays there.
  if (route.save && route.name != "Title") steps.insert(steps.begin(), "BtnStart");
  const auto look = [&] {
    coverage.Look();
    CollectWideNumbers(wideNumbers);
  };
  for (const Step& step : steps) {
    // Later steps build on earlier ones, so the first that fails ends the route. The failure is
    // not fatal: the picture is still taken and the other routes still run.
    if (Take(game, step, look)) continue;
    std::string offered;
    for (const Touchable& touchable : Touchables()) offered += "\n  " + touchable.node->Path();
    ADD_FAILURE() << route.name << " doesn't get to " << (step.goal.empty() ? step.controls.front() : step.goal)
                  << ". The last toast: " << game.TextOf("TxtTellMe") << "\nThe scene: " << World::Get().ActiveScene()
                  << "\nIt could touch:" << offered;
    break;
  }
  game.Picture("Door" + route.name);
}

TEST(EveryDoorJourney, ReachesEveryPanelFromTheTitle) {
  Coverage coverage;
  std::set<std::string> wideNumbers;
  for (const Route& route : Routes()) {
    SCOPED_TRACE(route.name);
    Follow(route, coverage, wideNumbers);
  }
  // Compared with an empty list, not just tested for emptiness, so that a failure prints the
  // names.
  EXPECT_EQ(coverage.Missing(), std::vector<std::string>()) << "Add the way to them to Routes.cpp.";
  for (const std::string& number : wideNumbers) ADD_FAILURE() << "Wider than its place: " << number;
  Settings::Reload();
}

}  // namespace
}  // namespace sixfold
