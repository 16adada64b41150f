/*
 * Checks when red dots appear and when they go away, on player data alone and without a running
 * game. Small configuration tables say which level opens what; the tests set the player's fields,
 * ask RedDotSystem, mark something as seen and ask again. Most marks live in the player's
 * seenRedDots, while the daily quote goes by the calendar day. Asking is not always free of
 * effects: the check for promotions also drops marks that have lost their reason.
 */
#include "town/RedDotSystem.h"

#include <gtest/gtest.h>

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Servant.h"
#include "data/configs/ConfigTables.h"
#include "engine/platform/SystemClock.h"
#include "roster/RankSystem.h"

namespace sixfold {
namespace {

using Action = DialogueActionType;

struct RedDotSystemTest : testing::Test {
  ConfigOverride configs{{
      {"Assets/Configs/DialogueConfigs/Test.json", R"([
        {"dialogueId": "Temple", "lines": [{"text": "…"}, {"choices": [
          {"action": "OpenRank"}, {"action": "OpenTomb"}, {"action": "OpenSummonChaos", "unlockLevel": 5}]}]},
        {"dialogueId": "Library", "lines": [{"choices": [{"action": "OpenLibrary", "unlockLevel": 0}]}]}])"},
      {"Assets/Configs/CharacterConfigs/Test.json",
       R"([{"characterId": "Wolf", "race": "Monster", "initAttributes": {"Strength": 50, "Luck": 250}}])"},
      {"Assets/Configs/TrinketConfigs/Test.json", R"([
        {"trinketId": "Eye", "unlockLevel": 3}, {"trinketId": "Slot", "exclusiveUnlock": true}])"},
      {"Assets/Configs/SummonPoolConfigs/Test.json", R"([
        {"poolId": "Human", "unlockClearedLevel": 1}, {"poolId": "Astral", "useChaosCrystal": true}])"},
  }};
  // The comma makes InitData run first and then yields the reference. The tables above have to be
  // in place by then, so this member stays below them.
  PlayerData& player = (DataManager::InitData(), DataManager::GetPlayerData());
};

TEST_F(RedDotSystemTest, VenuesOpenWithTheLevels) {
  // Gives the first letter of each open venue in the order listed. Tavern and Temple share theirs
  // and differ only by position: "SWLCTBTA" has the tavern fifth and the temple seventh.
  const auto open = [] {
    std::string names;
    for (const char* id : {"Shop", "Warehouse", "Library", "Church", "Tavern", "Blacksmith", "Temple", "Altar", ""})
      if (RedDotSystem::IsNpcUnlocked(id)) names += id[0];
    return names;
  };
  EXPECT_EQ(open(), "SWL");
  player.highestClearedLevel = 0;
  EXPECT_EQ(open(), "SWLCT");
  player.highestClearedLevel = 1;
  EXPECT_EQ(open(), "SWLCTBTA");
}

TEST_F(RedDotSystemTest, AVenueShowsWhatItsChoicesOffer) {
  player.highestClearedLevel = 0;
  player.tombHasNew = true;
  EXPECT_FALSE(RedDotSystem::HasNpcRedDot("Temple")) << "it is still shut";
  // The temple is open, but its last choice needs level 5, so at level 4 the dot can come only
  // from the tomb.
  player.highestClearedLevel = 4;
  EXPECT_TRUE(RedDotSystem::HasNpcRedDot("Temple"));
  RedDotSystem::MarkTombSeen();
  EXPECT_FALSE(RedDotSystem::HasNpcRedDot("Temple"));
  player.highestClearedLevel = 5;
  EXPECT_TRUE(RedDotSystem::HasNpcRedDot("Temple")) << "its last choice has just opened";
  EXPECT_FALSE(RedDotSystem::HasNpcRedDot("Library")) << "articles show inside only";
  EXPECT_FALSE(RedDotSystem::HasNpcRedDot("Shop")) << "it has no dialogue";
}

TEST_F(RedDotSystemTest, AChoiceThatWasLockedIsNewOnce) {
  // The mark's key is put together from the action and the parameter, so two choices with the same
  // action keep separate marks.
  DialogueChoice choice{.action = Action::OpenShop, .param = "Sell", .unlockLevel = 5};
  player.highestClearedLevel = 4;
  EXPECT_FALSE(RedDotSystem::HasChoiceRedDot(choice));
  player.highestClearedLevel = 5;
  EXPECT_TRUE(RedDotSystem::HasChoiceRedDot(choice));
  RedDotSystem::MarkChoiceSeen(choice);
  EXPECT_FALSE(RedDotSystem::HasChoiceRedDot(choice));
  EXPECT_TRUE(player.IsRedDotSeen("Choice_OpenShop_Sell"));

  // Devotion opens this choice only at its maximum: 9 is too little and 10 is enough.
  DialogueChoice devoted{.action = Action::OpenBlessing, .requireDevotionMax = true};
  player.devotionLevel = 9;
  EXPECT_FALSE(RedDotSystem::IsChoiceUnlocked(devoted));
  player.devotionLevel = 10;
  EXPECT_TRUE(RedDotSystem::HasChoiceRedDot(devoted));

  DialogueChoice always{.action = Action::OpenShop};
  // A choice without any condition has never been locked, so marking it must not leave an entry in
  // the save.
  RedDotSystem::MarkChoiceSeen(always);
  EXPECT_FALSE(RedDotSystem::HasChoiceRedDot(always));
  EXPECT_FALSE(player.IsRedDotSeen("Choice_OpenShop_")) << "it was never new";
}

TEST_F(RedDotSystemTest, ActionsHaveDotsOfTheirOwn) {
  const auto shows = [](Action action, std::string param = "") {
    return RedDotSystem::HasChoiceRedDot({.action = action, .param = std::move(param)});
  };
  EXPECT_FALSE(shows(Action::OpenSummonHuman));
  // Reaches both the Human pool, which opens at 1, and the trinket Eye, which opens at 3.
  player.highestClearedLevel = 3;
  EXPECT_TRUE(shows(Action::OpenSummonHuman));
  // The argument selects the kind of pool: false stands for those not paid with chaos crystals, so
  // the Astral pool keeps its dot.
  RedDotSystem::MarkSummonPoolsSeen(false);
  EXPECT_FALSE(shows(Action::OpenSummonHuman));
  EXPECT_TRUE(shows(Action::OpenSummonChaos)) << "the other kind of pools";

  EXPECT_TRUE(shows(Action::OpenTrinket, "Craft"));
  EXPECT_FALSE(shows(Action::OpenTrinket, "Upgrade"));
  // A trinket with an exclusive unlock does not become new through levels.
  EXPECT_FALSE(RedDotSystem::HasTrinketRedDot("Slot"));
  RedDotSystem::MarkTrinketSeen("Eye");
  EXPECT_FALSE(shows(Action::OpenTrinket, "Craft"));

  EXPECT_FALSE(shows(Action::OpenBounty));
  player.bountyGeneratedRank = 0;
  EXPECT_FALSE(shows(Action::OpenBounty));
  // The board was generated for rank 0 and the player now has rank 1; it is this difference that
  // shows the dot.
  player.adventureRank = 1;
  EXPECT_TRUE(shows(Action::OpenBounty)) << "the board is out of date";

  EXPECT_FALSE(RedDotSystem::HasNewLevelRedDot("0"));
  // With level 3 cleared, 4 is the next one to play and counts as new until it has been looked at.
  EXPECT_TRUE(RedDotSystem::HasNewLevelRedDot("4"));
  RedDotSystem::MarkLevelSeen("4");
  EXPECT_FALSE(RedDotSystem::HasNewLevelRedDot("4"));
}

TEST_F(RedDotSystemTest, AMonsterIsNewEachTimeItCanBePromoted) {
  Servant* wolf = player.AddServant("Wolf", 1).get();
  EXPECT_FALSE(RedDotSystem::HasAnyMonsterPromoteReady());
  // Supplies far more than one promotion costs, so the next rank is still in reach after the wolf
  // has been promoted.
  const auto feed = [&] {
    wolf->SetAptitude(AttributeKey::Strength, 5000);
    player.demonBlood = 1000;
    for (const CoreType core : {CoreType::CrimsonEye, CoreType::HardShell, CoreType::LightFeather})
      player.AddBossCore(core, 1000);
  };
  feed();
  ASSERT_EQ(RankSystem::GetMonsterPromoteError(wolf), "");
  EXPECT_TRUE(RedDotSystem::HasAnyMonsterPromoteReady());
  RedDotSystem::MarkAllMonsterPromoteSeen();
  EXPECT_FALSE(RedDotSystem::HasAnyMonsterPromoteReady());

  // Without cores the promotion is out of reach. The query on the next line also removes the mark,
  // so the dot can return once there are cores again.
  player.bossCores.Clear();
  EXPECT_FALSE(RedDotSystem::HasAnyMonsterPromoteReady());
  EXPECT_TRUE(player.seenRedDots.Empty()) << "the mark is gone with the reason";
  feed();
  EXPECT_TRUE(RedDotSystem::HasAnyMonsterPromoteReady());
  RedDotSystem::MarkAllMonsterPromoteSeen();
  // The mark belonged to the previous rank and does not hide the dot for the next one.
  ASSERT_TRUE(RankSystem::PromoteMonster(wolf).Success);
  EXPECT_TRUE(RedDotSystem::HasMonsterPromoteRedDot(wolf)) << "its next rank is in reach";
}

TEST_F(RedDotSystemTest, TheDailyQuoteReturnsAfterMidnight) {
  ManualClock clock;
  clock.startUtc = 1735660799;  // 2024-12-31 23:59:59 in UTC+8
  const StandIn<SystemClock> standIn(clock);
  // The day's number is the year times 366 plus the day of the year. 2024 is a leap year, so its
  // last day has number 366.
  EXPECT_EQ(RedDotSystem::TodayQuoteDay(), 2024 * 366 + 366);
  const DialogueChoice quote{.action = Action::DailyQuote};
  EXPECT_TRUE(RedDotSystem::HasChoiceRedDot(quote));
  RedDotSystem::MarkDailyQuoteRead();
  EXPECT_FALSE(RedDotSystem::HasChoiceRedDot(quote));
  clock.Advance(1);
  // The first day of 2025 gives 2025 * 366 + 1, which is the same as 2024 * 366 + 367: exactly one
  // more than the day before.
  EXPECT_EQ(RedDotSystem::TodayQuoteDay(), 2024 * 366 + 367);
  EXPECT_TRUE(RedDotSystem::HasChoiceRedDot(quote));
}

}  // namespace
}  // namespace sixfold
