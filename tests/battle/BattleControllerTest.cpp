/*
 * Checks the order of turns and rounds and the end of a battle, with fighters that have no actions
 * of their own. A listener answers each turn's start with its end, so the battle runs on by itself
 * until the number of turns given to Fight is used up. What happens is written down as one line of
 * text: a bar for a round, the uid for a turn, and won or lost for the end.
 */
#include "battle/BattleController.h"

#include <gtest/gtest.h>

#include "battle/BattleEvents.h"
#include "support/TestBattle.h"

namespace sixfold {
namespace {

// Fighters who only pass, and what the battle tells of their turns.
class BattleControllerTest : public testing::Test {
 protected:
  BattleControllerTest() {
    EventManager::AddListener(BattleEvents::TurnStart, EventListener([this](const EventParam& uid) {
                                order += std::any_cast<std::string>(uid) + " ";
                                // A depth above zero means that this turn has begun inside the
                                // listener of an earlier one, so that the stack would grow with
                                // the battle.
                                if (depth++ > 0) nested = true;
                                // The last turn is left open: with 1 turn given, nothing is ended
                                // and the battle rests in its first turn.
                                if (--turns > 0) EventManager::FireEvent(BattleEvents::TurnEnd, uid);
                                --depth;
                              }));
    EventManager::AddListener(BattleEvents::RoundStart, EventListener([this](const EventParam&) { order += "| "; }));
    EventManager::AddListener(BattleEvents::BattleEnd, EventListener([this](const EventParam& win) {
                                order += std::any_cast<bool>(win) ? "won" : "lost";
                              }));
  }
  static BattleController::Fighter Make(const std::string& uid, int agility) {
    return TestBattle::Make({.characterId = "Mouse",
                             .aptitude = CharacterAttributesConfig{.Constitution = 9, .Agility = agility},
                             .uid = uid});
  }
  std::string Fight(BattleController::Fighters allies, BattleController::Fighters enemies, int turnsToTake) {
    order.clear();
    turns = turnsToTake;
    controller->SetData(std::move(allies), std::move(enemies));
    controller->Start();
    return order;
  }

  TestBattle battle;
  Shared<BattleController> controller = Shared<BattleController>::Make();
  std::string order;
  int turns = 0, depth = 0;
  bool nested = false;
};

TEST_F(BattleControllerTest, TheFastestActsFirstAndAlliesBeforeEnemies) {
  // By agility y comes first with 20, then b before x, both with 9, and a with 5. That makes four
  // turns, and the other two open the second round.
  EXPECT_EQ(Fight({Make("a", 5), Make("b", 9)}, {Make("x", 9), Make("y", 20)}, 6), "| y b x a | y b ");
}

TEST_F(BattleControllerTest, SeveralActionsFollowEachOther) {
  // The resolver gives x 0 actions, and it still gets one turn.
  controller->SetTurnActionsResolver([](const ICharacterData& actor) { return actor.UID() == "a" ? 2 : 0; });
  EXPECT_EQ(Fight({Make("a", 9)}, {Make("x", 5)}, 4), "| a a x | a ");
}

TEST_F(BattleControllerTest, LongBattlesDoNotGrowTheStack) {
  Fight({Make("a", 9)}, {Make("x", 5)}, 20'000);
  // Two fighters share 20,000 turns, and the last is left open, so no further round begins.
  EXPECT_EQ(controller->RoundCount(), 10'000);
  EXPECT_FALSE(nested);
}

TEST_F(BattleControllerTest, ASideThatIsDownEndsIt) {
  EXPECT_EQ(Fight({Make("a", 9)}, {}, 9), "| won");
  // With nobody on either side the battle is lost, not won.
  EXPECT_EQ(Fight({}, {}, 9), "| lost");

  const auto dead = Make("x", 5);
  std::static_pointer_cast<CharacterData>(dead)->battleAttributes.SetHp(0);
  EXPECT_EQ(Fight({Make("a", 9)}, {dead}, 9), "| won");
  controller->ForceEnd(false);
  EXPECT_EQ(order, "| won") << "it ends once";
}

TEST_F(BattleControllerTest, NobodyActsOnceTheStartOfATurnHasDecidedIt) {
  const auto last = Make("x", 5);
  // The enemy falls while the turn of a is being announced, so the delegate that would let a act
  // must not be called.
  EventManager::AddListener(BattleEvents::TurnStart, EventListener([&](const EventParam&) {
                              std::static_pointer_cast<CharacterData>(last)->battleAttributes.SetHp(0);
                            }));
  controller->SetTurnStartDelegate([this](const std::string& uid) { order += uid + " acts "; });
  EXPECT_EQ(Fight({Make("a", 9)}, {last}, 1), "| a won");
}

TEST_F(BattleControllerTest, ARoundEndsWhenAllWhoHadATurnInItHaveLeft) {
  // An empty delegate keeps the controller from going on by itself, so the test decides when the
  // next turn comes.
  controller->SetTurnEndDelegate([](std::string) {});
  const auto front = Make("front", 9), caught = Make("caught", 5);
  Fight({front}, {caught}, 1);
  // The summoned enemy joins during the round and has no turn in it. Once the two who had one are
  // gone, a new round has to begin, in which rear with 9 is faster than summon with 5.
  controller->AddEnemyData(Make("summon", 5));
  controller->RemoveEnemyData(caught.get());
  controller->AddAllyData(Make("rear", 9));
  controller->RemoveAllyData(front.get());
  controller->NextTurn();
  EXPECT_EQ(order, "| front | rear ");
}

TEST_F(BattleControllerTest, AStrayTurnEndAfterTheLastTurnStillStartsTheNextRound) {
  controller->SetTurnEndDelegate([](std::string) {});  // a pause between the turns
  EXPECT_EQ(Fight({Make("fast", 20)}, {Make("slow", 10)}, 1), "| fast ");
  // The first end is that of the open turn. The next one uses up the turn that slow still had, and
  // the last comes when the round has nobody left.
  for (const char* uid : {"fast", "slow", "slow"}) EventManager::FireEvent(BattleEvents::TurnEnd, std::string(uid));
  controller->NextTurn();
  EXPECT_EQ(order, "| fast | fast ");
}

}  // namespace
}  // namespace sixfold
