// What idle rounds cost, and the tickets of each day.
#include <gtest/gtest.h>

#include "data/DataManager.h"
#include "data/NetworkTimeService.h"
#include "data/PlayerData.h"
#include "engine/platform/Http.h"
#include "engine/platform/Settings.h"
#include "explore/ExploreData.h"
#include "explore/IdleSystem.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

// Answers inside Start itself, so no waiting is needed. Without a date it hands back a default
// response, which plays the missing network.
class OneServer : public Http {
 public:
  void Start(HttpRequest, Done done) override {
    done(date.empty() ? HttpResponse() : HttpResponse{200, {{"date", date}}, "", ""});
  }
  void Abort() override {}
  std::string date;
};

struct IdleTicketsTest : testing::Test {
  IdleTicketsTest() {
    // The time service keeps its state outside the fixture, so it is cleared before and after each
    // test.
    NetworkTimeService::Forget();
    Settings::Set("time.hosts", std::vector<std::string>{"a"});
    game.Arrive("Title");
  }
  ~IdleTicketsTest() override {
    NetworkTimeService::Forget();
    Settings::Reload();
  }
  std::string Continue(const char* press = nullptr) {
    // Stays as it is while neither callback has run, that is, while the question is still open.
    std::string outcome = "asked";
    IdleSystem::ContinueNextRound([&] { outcome = "started"; }, [&] { outcome = "ended"; });
    if (press) game.Press(press);
    return outcome;
  }
  OneServer server;
  StandIn<Http> httpIn{server};
  TestGame game;
  PlayerData& player = DataManager::GetPlayerData();
};

TEST_F(IdleTicketsTest, ARoundTakesATicketOrCrystals) {
  player.idleTicket = 1;
  EXPECT_EQ(Continue(), "started");
  EXPECT_EQ(player.idleTicket, 0);

  // A round costs 25 crystals: 49 pay for one and leave 24, which are too few for the next and
  // stay untouched.
  player.crystal = 49;
  EXPECT_EQ(Continue("BtnNo"), "ended");
  EXPECT_EQ(Continue("BtnYes"), "started");
  EXPECT_EQ(player.crystal, 24);
  EXPECT_EQ(Continue("BtnYes"), "ended");
  EXPECT_EQ(game.TextOf("TxtTellMe"), "挂机券不足");
  EXPECT_EQ(player.crystal, 24);

  player.idleTicket = 1;
  // Moves both members to the back row. The refusal comes before payment, so the ticket is kept.
  DataManager::GetExploreData().SwapSlots(0, 3);
  DataManager::GetExploreData().SwapSlots(1, 4);
  EXPECT_EQ(Continue(), "ended") << "nobody is left in front";
  EXPECT_EQ(player.idleTicket, 1);
}

TEST_F(IdleTicketsTest, ThreeTicketsADayOnceTheyAreExplained) {
  game.JumpToTown();
  const auto claim = [&] {
    const Task<> claimed = IdleSystem::GrantDailyLoginReward();
    // Lets the task run, then taps the item windows away, since it may wait for them.
    game.Run(2);
    while (game.Find("PnlItemGain")) game.Tap({600, 600}), game.Run(1);
    return claimed.Done();
  };
  server.date = "Tue, 14 Nov 2023 22:13:20 GMT";
  player.completedGuides.Remove("TombDeathIntro");
  EXPECT_TRUE(claim());
  EXPECT_EQ(player.idleTicket, 0);
  player.MarkGuideCompleted("TombDeathIntro");
  // The second claim on the same day finishes too, but adds nothing to the three.
  EXPECT_TRUE(claim() && claim());
  EXPECT_EQ(player.idleTicket, 3);

  NetworkTimeService::Forget();
  server.date.clear();
  // Takes back today's claim, so that the missing time is the one reason left for a refusal.
  player.MarkDailyLoginTicketClaimed(0);
  EXPECT_TRUE(claim());
  EXPECT_EQ(player.idleTicket, 3) << "without the network the day is not to be trusted";
}

}  // namespace
}  // namespace sixfold
