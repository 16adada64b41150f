// Whoever presses any button of town, map and battle, in any order and at any moment, meets no error and no dead end.
#include <gtest/gtest.h>

#include <random>

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "engine/platform/TemporaryData.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "explore/ExploreData.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

// The parameter decides both how many levels are cleared and how the dice fall.
class WanderJourney : public testing::TestWithParam<int> {
 protected:
  WanderJourney() {
    EXPECT_TRUE(game.WaitForScene("Title"));
    game.WaitFor([&] { return game.Find("BtnStart") && !game.Find("ImgLoading"); });
    PlayerData& player = DataManager::GetPlayerData();
    // Parameter 3 clears levels 0 to 3; parameter 0 still clears level 0.
    for (int level = 0; level <= GetParam() % 6; ++level) {
      player.MarkLevelCleared(ToText(level));
      player.RecordLevelStars(ToText(level), 7);
      player.RecordIdleRoute(ToText(level), {0, 0, 1, -1, 0});
    }
    for (const char* friendly : {"FireDancer", "Bear", "Fairy", "Bat"}) player.AddServant(friendly, 1 + Roll(20));
    player.idleTicket = player.sweepTicket = Roll(4);
    for (const char* item : {"HpPotionS", "CurePotion", "Torch"}) player.TryAddToBackpack(item, 3);
    game.Press("BtnStart");
    EXPECT_TRUE(game.WaitForScene("Town"));
  }

  // Gives 0 to sides - 1, so sides must be above zero.
  int Roll(int sides) { return int(random() % unsigned(sides)); }
  // Buttons that a finger would reach.
  std::vector<Node*> Reachable() {
    std::vector<Node*> found;
    for (Node* top : game.GetEngine().GetWorld().Tops()) Collect(top, found);
    return found;
  }
  void Collect(Node* from, std::vector<Node*>& into) {
    // An inactive node ends the descent, so its children are not offered either.
    if (!from->Active()) return;
    if (const Button* button = from->Get<Button>(); button && button->Interactable()) {
      // A button counts only if the node hit at its centre belongs to it; one that is covered
      // there is left out.
      const Node* hit = game.GetEngine().Pointers().HitTest(Screen::Bounds(*from).Center());
      if (hit && hit->Below(*from)) into.push_back(from);
    }
    for (Node* child : from->Children()) Collect(child, into);
  }
  std::string Where() {
    std::string where = game.GetEngine().GetWorld().ActiveScene();
    for (Node* button : Reachable()) where += " " + button->name;
    return where;
  }

  // Members are built in this order and destroyed in reverse, so the temporary data is there
  // before the game starts and outlives it.
  TemporaryData data;
  // The standard turns seed 0 of this engine into 1. Without the + 1, parameters 0 and 1 would
  // draw the same numbers.
  std::minstd_rand random{unsigned(GetParam() + 1)};
  TestGame game;
};

TEST_P(WanderJourney, AlwaysGoesOn) {
  std::string taps, where;
  int still = 0;  // presses and waits that changed nothing
  for (int i = 0; i < 1500; ++i) {
    const std::vector<Node*> offered = Reachable();
    // About one turn in eight touches a random point although there are buttons. With none it is
    // the only choice, and Roll(0) is never reached.
    if (offered.empty() || Roll(8) == 0) {
      game.Tap({float(Roll(1260) - 630), float(Roll(2800) - 1400)});
    } else {
      Node* tapped = offered[size_t(Roll(int(offered.size())))];
      taps += " " + tapped->name;
      game.Tap(Screen::Bounds(*tapped).Center());
    }
    game.Run(Roll(3) ? 0.05 : 0.9);
    const std::string now = Where();
    // A new scene or another set of reachable buttons sets the count back to 0; a change of text
    // alone does not.
    still = now == where ? still + 1 : 0;
    where = now;
    // Shows the last 900 characters of the taps. The size check keeps the unsigned subtraction
    // from wrapping round while the text is shorter.
    ASSERT_LT(still, 200) << "nothing happens in " << where << " after" << taps.substr(taps.size() > 900 ? taps.size() - 900 : 0);
  }
}
INSTANTIATE_TEST_SUITE_P(, WanderJourney, testing::Range(0, 6));

}  // namespace
}  // namespace sixfold
