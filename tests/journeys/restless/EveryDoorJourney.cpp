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

void Follow(const Route& route, Coverage& coverage) {
  const TemporaryData data;
  Random::Seed(1);
  if (route.save) {
    GameSave save = WithSavings(PlayedSave(*route.save));
    if (route.prepare) route.prepare(save);
    WriteSave(save);
  }
  TestGame game(TestGame::Start::Launched, TestGame::Tutorial::Pending);
  const TestTime time;
  game.Run(0.5);
  std::vector<Step> steps = route.steps;
  if (route.save && route.name != "Title") steps.insert(steps.begin(), "BtnStart");
  for (const Step& step : steps) {
    if (Take(game, step, [&] { coverage.Look(); })) continue;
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
  for (const Route& route : Routes()) {
    SCOPED_TRACE(route.name);
    Follow(route, coverage);
  }
  EXPECT_EQ(coverage.Missing(), std::vector<std::string>()) << "Add the way to them to Routes.cpp.";
  Settings::Reload();
}

}  // namespace
}  // namespace sixfold
