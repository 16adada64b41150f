// The guides as they meet a player who did not do what earlier ones said: a monster leads the party, the guardian stays
// at home, and the town reopens the panel from which the last fight was begun.
#include <gtest/gtest.h>

#include <algorithm>

#include "challenges/BountySystem.h"
#include "challenges/DemonTrialSystem.h"
#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/DataManager.h"
#include "data/Servant.h"
#include "data/SlimeAdventureData.h"
#include "data/SoulGem.h"
#include "data/configs/GuideConfig.h"
#include "engine/core/Log.h"
#include "explore/ExploreData.h"
#include "roster/CharacterFilterState.h"
#include "roster/screens/PnlCharacter.h"
#include "shell/GameManager.h"
#include "shell/UIManager.h"
#include "slime/SlimeAdventureSystem.h"
#include "support/Encounter.h"
#include "support/Newcomer.h"
#include "support/TestTime.h"
#include "town/GuideManager.h"

namespace sixfold {
namespace {

// Starts each test with five cleared levels and a party of Mouse and InternMage, in that order.
// FemaleGuardian is owned but not in the team, so a guide that counts on her being there would get
// stuck.
class GuidedPlayersTest : public testing::Test {
 protected:
  GuidedPlayersTest() {
    game.WaitForScene("Title");
    game.AllowUnsaved("");
    Player().highestClearedLevel = 5;
    Player().crystal = 5000;
    Player().AddServant("FemaleGuardian", 3);
    DataManager::GetExploreData().InitTeam(
        {Player().AddServant("Mouse", 3)->UID(), Player().AddServant("InternMage", 3)->UID()});
    // The slime adventure's videos and introductions count as seen, so they cannot get between a
    // test and the panel it reopens.
    SlimeAdventureData& slimes = DataManager::GetSlimeAdventureData();
    slimes.MarkIntroVideoSeen();
    slimes.MarkFirstEntryDone();
    slimes.MarkModuleIntroSeen();
    slimes.MarkDemonHostVideoSeen();
  }
  // Only this guide is still to come, and the player has not found by himself what it shows.
  static void Expect(const std::string& guideId) {
    // Marks everything as completed and then takes back one guide. Some guides also demand that
    // another one is not completed yet; those marks have to go as well, or the guide could not
    // start.
    TestGame::MarkTutorialDone();
    Player().completedGuides.Remove(guideId);
    for (const GuideConfig* guide : ConfigManager::GetAllGuideConfigs())
      if (guide->guideId == guideId)
        for (const GuideConditionGroup& group : guide->conditionGroups)
          for (const GuideCondition& condition : group.conditions)
            if (condition.type == GuideConditionType::GuideCompleted && condition.negate)
              Player().completedGuides.Remove(condition.param);
  }
  // The tests mark them as completed, too, but play has to reach them.
  static void ForgetMilestones() {
    // A milestone is recognised by listening to no event. Call this after Expect, which would
    // otherwise put the marks back.
    for (const GuideConfig* milestone : ConfigManager::GetAllGuideConfigs())
      if (milestone->listenEvents.empty()) Player().completedGuides.Remove(milestone->guideId);
  }
  static std::vector<std::string> TownGuides() {
    // Takes guides with a condition group that asks for the parameter "Town" and is not tied to
    // the level "Test". The list comes from the game's own table, so a new town guide is tested
    // without being named here.
    std::vector<std::string> ids;
    for (const GuideConfig* guide : ConfigManager::GetAllGuideConfigs())
      for (const GuideConditionGroup& group : guide->conditionGroups) {
        // A negated condition does not count as a match, since it asks for the opposite.
        const auto has = [&](GuideConditionType type, std::string_view param) {
          return std::ranges::any_of(
              group.conditions, [&](const auto& one) { return one.type == type && one.param == param && !one.negate; });
        };
        if (has(GuideConditionType::EventParamEquals, "Town") && !has(GuideConditionType::CurrentLevel, "Test"))
          ids.push_back(guide->guideId);
      }
    return ids;
  }

  TestGame game;
  // Built from the game, so it has to be declared after it.
  Newcomer newcomer{game};
};

TEST_F(GuidedPlayersTest, EveryGuideOfTheTownFindsWhatItPointsAt) {
  // A panel to come home to and the call that makes the town reopen it. The first entry asks for
  // nothing and leaves the bare town.
  const struct {
    const char* panel;
    void (*reopen)();
  } homecomings[] = {
      {"PnlTown", [] {}},
      {"PnlBounty", BountySystem::MarkReopenPanel},
      {"PnlTrial", DemonTrialSystem::MarkReopenPanel},
      {"PnlActivitySlime", SlimeAdventureSystem::SetReopenPanelPending},
  };
  // Guards against a list that is empty or too short, with which the loops below would pass
  // without testing much.
  ASSERT_GE(TownGuides().size(), 4u);
  for (const std::string& id : TownGuides())
    for (const auto& [panel, reopen] : homecomings) {
      SCOPED_TRACE(id + " over " + panel);
      // Needed in each round, because the round before has completed the guide.
      Expect(id);
      Player().SetTavernFirstSingleDone(false);
      // A new gem each time, as the gem guide of an earlier round may have put its gem on
      // somebody.
      Player().GetAllSoulGems().push_back(SoulGem::Create(0, 1, {}, ElementType::Fire));
      // The mark has to be set before the town is entered, since it is the arrival that opens the
      // panel.
      reopen();
      game.JumpToTown();
      ASSERT_TRUE(game.Find(panel));
      // Over the bare town the guide starts at once; over a reopened panel it has to wait until
      // the newcomer gets back to the town. The std::string makes this a comparison of text, not
      // of pointers.
      EXPECT_EQ(GuideManager::IsGuideRunning(), panel == std::string("PnlTown"));
      ASSERT_TRUE(newcomer.PlayUntil([&] { return Player().IsGuideCompleted(id); }, 150));
      // Completing the guide is not enough: nothing tagged as a guide's message may have been
      // logged along the way.
      EXPECT_FALSE(Log::Has("[Guide]"));
      ASSERT_TRUE(newcomer.ComeHome());
    }
}

TEST_F(GuidedPlayersTest, TheGemGuideShowsSomebodyWhoCanWearOne) {
  Expect("TownSoulGem");
  Player().GetAllSoulGems().push_back(SoulGem::Create(0, 1, {}, ElementType::Fire));
  // The roster is left filtered to monsters, with a monster also leading the party. The guide must
  // still get the gem onto somebody.
  PnlCharacter::FilterState().Race = Race::Monster;
  game.JumpToTown();
  ASSERT_TRUE(newcomer.PlayUntil([&] { return Player().IsGuideCompleted("TownSoulGem"); }, 150));
  EXPECT_TRUE(Player().GetAllSoulGems().front()->IsEquipped());
}

// The board closes for the fight; the guide waits until the player is back.
TEST_F(GuidedPlayersTest, NoGuideStartsWhileTheTownIsBeingLeft) {
  Expect("TownFormation");
  BountySystem::MarkReopenPanel();
  game.JumpToTown();
  ASSERT_TRUE(StepOntoEnemies({{"Mouse", 1, 0}}));
  // Closing the board is what a waiting guide looks out for. The scene is switched before another
  // frame runs, so the guide must notice that the town is about to go.
  UIManager::FetchPanel<UIBase>("PnlBounty")->Close();
  GameManager::SwitchScene("Battle");
  ASSERT_TRUE(game.Arrive("Battle"));
  EXPECT_FALSE(GuideManager::IsGuideRunning());
}

TEST_F(GuidedPlayersTest, TheSwappingGuideNeedsNobodyInParticular) {
  Expect("BattleSwap");
  // The guardian is not in this team, so the guide has to be played to its end with Mouse and
  // InternMage.
  ASSERT_TRUE(StepOntoEnemies({{"Bear", 9, 0}}));
  GameManager::SwitchScene("Battle");
  ASSERT_TRUE(newcomer.PlayUntil([&] { return Player().IsGuideCompleted("BattleSwap"); }, 150));
  EXPECT_FALSE(Log::Has("[Guide]"));
}

// The day's tickets need the network's time.
TEST_F(GuidedPlayersTest, ASilentTimeServerDoesNotKeepTheScreenDark) {
  // The town is entered before the guide is made available, so the guide starts from the trigger
  // below and not from the arrival.
  game.JumpToTown();
  TestTime time;
  time.HoldAnswers();
  Expect("TombDeathIntro");
  GuideManager::TryTrigger(GuideEventType::EnterScene, "Town");
  // Enough actions to read the bubbles and reach the step that gives the tickets, which then hangs
  // on the held answer.
  for (int acts = 0; acts < 60; ++acts) newcomer.Act();
  // The guide has not given up, but while it waits for the network it must not keep its mask over
  // the screen.
  EXPECT_TRUE(GuideManager::IsGuideRunning());
  EXPECT_FALSE(game.Find("MaskRoot"));
  time.SendHeldAnswers();
  game.Run(1);
  EXPECT_TRUE(game.Find("PnlItemGain"));
}

TEST_F(GuidedPlayersTest, GuidesAndRewardsWaitForEachOther) {
  game.JumpToTown();
  TestTime time;
  time.HoldAnswers();
  // Makes today's tickets unclaimed, so the next visit to the town has a reward to ask for.
  Player().dailyLoginTicketDayStamp = 0;
  Expect("TownFormation");
  game.JumpToTown();
  ASSERT_EQ(GuideManager::RunningGuideId(), "TownFormation");
  // The reward is granted while the guide is speaking and has to stay back until the guide is
  // over.
  time.SendHeldAnswers();
  game.Run(1);
  EXPECT_FALSE(game.Find("PnlItemGain"));
  game.Press("PnlGuide/BtnSkip");
  game.Run(1);
  ASSERT_TRUE(game.Find("PnlItemGain"));

  // Now the other way round: the reward is open when the guide is triggered, and the guide begins
  // only after a tap has closed the panel.
  Expect("BountyIntro");
  GuideManager::TryTrigger(GuideEventType::EnterScene, "Town");
  game.Run(1);
  EXPECT_FALSE(game.Find("MaskRoot"));
  game.Tap({0, 900});
  game.Run(1);
  EXPECT_FALSE(game.Find("PnlItemGain"));
  EXPECT_TRUE(game.Find("TxtBubble"));
}

// The network answers when the player is in a fight, or already on the way there.
TEST_F(GuidedPlayersTest, AnAnswerThatComesAfterTheTownBringsNoRewardUntilTheNextVisit) {
  TestGame::MarkTutorialDone();
  Player().SetMonthlyCardLifetime(true);
  TestTime time;
  // The answer comes shortly after the scene switch, then well after it, and last while a guide's
  // own ticket step may be waiting for it too.
  for (const auto& [guide, secondsGone] : {std::pair{"", 0.1}, {"", 5.0}, {"TombDeathIntro", 5.0}}) {
    SCOPED_TRACE(Format("{0} {1}", guide, secondsGone));
    // Both currencies that the daily rewards pay out, compared together so that nothing slips in
    // without its panel.
    const auto owned = [] { return std::pair(Player().ChaosCrystal(), Player().IdleTicket()); };
    const auto before = owned();
    Player().completedGuides.Remove(guide);
    // Each round needs a new day, because the round before has already collected its rewards.
    time.AddDays(1);
    time.HoldAnswers();
    game.JumpToTown();
    if (*guide) ASSERT_TRUE(game.TapThroughBubble());
    ASSERT_TRUE(StepOntoEnemies({{"Bear", 9, 0}}));
    GameManager::SwitchScene("Battle");
    game.Run(secondsGone);
    time.SendHeldAnswers();
    ASSERT_TRUE(game.Arrive("Battle"));
    game.Run(1);
    EXPECT_FALSE(game.Find("PnlItemGain"));
    EXPECT_EQ(owned(), before);

    game.JumpToTown();
    // Several reward panels may follow one another; each tap closes one, and the limit keeps a
    // panel that stays open from hanging the test.
    for (int taps = 0; taps < 5 && game.Find("PnlItemGain"); ++taps) game.Tap({0, 900}), game.Run(1);
    // One day's worth exactly, 1000 crystals and 3 tickets, although two visits have asked for it.
    EXPECT_EQ(owned(), std::pair(before.first + 1000, before.second + 3));
  }
}

// A visit with a story asks for no reward, but the title has.
TEST_F(GuidedPlayersTest, TheTitlesRewardComesAfterTheTownsStory) {
  TestGame::MarkTutorialDone();
  // With level 8 cleared and this mark gone, the town opens with its story.
  Player().completedGuides.Remove("Story8Cutscene");
  Player().highestClearedLevel = 8;
  const TestTime time;
  ASSERT_TRUE(game.StartFromTitle());
  ASSERT_TRUE(game.WaitFor([&] { return game.Find("PnlPrologueStory"); }));
  // Time enough for the title's reward to push in, which it must not do while the story is on.
  game.Run(2);
  EXPECT_FALSE(game.Find("PnlItemGain"));
  ASSERT_TRUE(newcomer.ComeHome());
  EXPECT_EQ(Player().IdleTicket(), 3);
}

TEST_F(GuidedPlayersTest, NoGuideSpeaksOfWhatHasNotHappenedYet) {
  ExploreData& explore = DataManager::GetExploreData();
  // Loops over a copy, because removing a servant changes the list itself. What is left is the
  // team, so the cases below can add the first guardian or a second InternMage.
  for (const auto& servant : std::vector(Player().GetAllServants()))  // one of each, and nobody waits outside
    if (explore.SlotIndexOf(servant->uid) < 0) Player().RemoveServantByUID(servant->uid);
  // Each case names an event, the level to start from and the one thing that is still lacking. The
  // event must start nothing before that thing happens and start the guide after it.
  const struct {
    const char* guide;
    GuideEventType event;
    const char* param;
    std::function<void()> happen;
    int clearedLevel = 1;
  } cases[] = {
      {"TownFormation", GuideEventType::EnterScene, "Town", [] { Player().AddServant("FemaleGuardian", 1); }},
      {"RankIntro", GuideEventType::EnterScene, "Town", [] { Player().MarkLevelCleared("2"); }},
      {"GiftIntro", GuideEventType::EnterScene, "Town", [] { Player().MarkLevelCleared("3"); }},
      {"ChaosIntro", GuideEventType::EnterScene, "Town", [] { Player().AddChaosCrystal(475); }, 3},
      {"ChaosIntro", GuideEventType::EnterScene, "Town", [] { Player().MarkLevelCleared("3"); }},
      {"TrinketIntro", GuideEventType::EnterScene, "Town",
       [] {
         // Cores alone are not enough while the level is lacking, so both are supplied here.
         Player().AddBossCore(CoreType::LightFeather, 10);
         Player().MarkLevelCleared("3");
       }},
      {"TrinketWear", GuideEventType::PanelClosed, "PnlTrinket", [] { Player().UnlockTrinket("GoldBonus"); }},
      {"AltarIntro", GuideEventType::EnterScene, "Town",
       [] { Player().AddServant("Bear", 1), Player().MarkLevelCleared("3"); }},
      {"Doubles", GuideEventType::SummonFlowFinished, "PnlSummonHuman", [] { Player().AddServant("InternMage", 1); }},
      {"FormationAssist", GuideEventType::EnterScene, "Explore",
       [&] { explore.AssignSlot(3, Player().AddServant("Bear", 1)->UID()); }},
      {"BattleSwap", GuideEventType::BattleAllyInput, "InternMage",
       [&] { explore.GetMembers().front()->battleAttributes.SetHp(1); }},
      {"ReviveIntro", GuideEventType::EnterScene, "Town",
       [&] {
         // The member has to be at zero before the fallen are settled. Settling changes the team,
         // which is why this case stands last.
         explore.GetMembers().front()->battleAttributes.SetHp(0);
         explore.SettleFallenMembers();
       }},
  };
  // The cases share one player, so their order counts: the first ChaosIntro case leaves 475
  // crystals behind, and the second then lacks only the level.
  for (const auto& [guide, event, param, happen, clearedLevel] : cases) {
    SCOPED_TRACE(guide);
    Expect(guide);
    ForgetMilestones();
    Player().highestClearedLevel = clearedLevel;
    GuideManager::TryTrigger(event, param);
    EXPECT_FALSE(GuideManager::IsGuideRunning());
    happen();
    GuideManager::TryTrigger(event, param);
    EXPECT_EQ(GuideManager::RunningGuideId(), guide);
    // Ends the guide that was just started; while it ran, the next case's event would be dropped.
    GuideManager::RequestSkip();
    game.Run(1);
  }
}

TEST_F(GuidedPlayersTest, NobodyIsLedToWhatHeFoundHimself) {
  for (const auto& [panel, guide] : {std::pair{"PnlSkinGift", "GiftIntro"},
                                     {"PnlSummonChaos", "ChaosIntro"},
                                     {"Fuse", "AltarIntro"},
                                     {"PnlTrinket", "TrinketIntro"},
                                     {"PnlTomb", "ReviveIntro"},
                                     {"PnlRank", "RankIntro"}}) {
    SCOPED_TRACE(guide);
    Expect(guide);
    // Fusion is a mode and not a panel, so it is reported by an event of its own.
    const bool isMode = panel == std::string("Fuse");
    GuideManager::TryTrigger(isMode ? GuideEventType::FusionModeOpened : GuideEventType::PanelOpened, panel);
    // Ends whatever the opening itself may have started, so that the check below is about the
    // town's event alone.
    GuideManager::RequestSkip();
    game.Run(1);
    GuideManager::TryTrigger(GuideEventType::EnterScene, "Town");
    EXPECT_FALSE(GuideManager::IsGuideRunning());
  }
}

// A save may be older than its guide.
TEST_F(GuidedPlayersTest, NobodyIsLedToWhatAnOlderSaveHasUsed) {
  DataManager::GetExploreData().LoadLevel("1");
  // Here the use is written straight into the data, with no panel opened, so the guide can only
  // tell it from the save.
  const struct {
    const char* guide;
    GuideEventType event;
    const char* param;
    void (*use)();
  } cases[] = {
      {"NextLevel", GuideEventType::PanelOpened, "PnlLevelSelect", [] { Player().highestClearedLevel = 9; }},
      {"ChaosIntro", GuideEventType::EnterScene, "Town", [] { Player().MarkSummonFirstTenUsed("Astral"); }},
      {"BountyIntro", GuideEventType::EnterScene, "Town", [] { BountySystem::GetSlots(); }},
  };
  // With these the guides can start, as the unused round proves, and only the use makes the
  // difference.
  Player().AddChaosCrystal(5000);
  Player().highestClearedLevel = 2;
  for (const auto& [guide, event, param, use] : cases) {
    SCOPED_TRACE(guide);
    // The unused round has to come first, because the use is not taken back.
    for (const bool isUsed : {false, true}) {
      Expect(guide);
      ForgetMilestones();
      if (isUsed) use();
      GuideManager::TryTrigger(event, param);
      EXPECT_EQ(GuideManager::RunningGuideId(), isUsed ? "" : guide);
      GuideManager::RequestSkip();
      game.Run(1);
    }
  }
}

// Level 1 is still the current one when the next fight is in the town.
TEST_F(GuidedPlayersTest, CatchingIsTaughtWhereItCanBeDone) {
  ASSERT_TRUE(StepOntoEnemies({{"Bear", 9, 0}}));
  // The same enemy is met first in a bounty challenge, where the guide must keep quiet, and then
  // in an ordinary fight, where it must speak.
  for (const bool isChallenge : {true, false}) {
    Expect("CatchIntro");
    ForgetMilestones();
    Player().SetBountySlots(
        {{.taskType = BountyTaskType::Challenge, .challengeEnemyIds = {"Bear"}, .challengeLevels = {9}}}, 0);
    if (isChallenge) EXPECT_EQ(BountySystem::TryStartChallenge(0), "");
    GameManager::SwitchScene("Battle");
    ASSERT_TRUE(game.Arrive("Battle"));
    // Gives the battle time to get going; without the wait, the empty id of the first round would
    // prove little.
    ASSERT_TRUE(game.WaitFor([&] { return game.Find("CelInstruction"); }));
    EXPECT_EQ(GuideManager::RunningGuideId(), isChallenge ? "" : "CatchIntro");
    // Ends the challenge, so that the second fight is not taken for one as well.
    BountySystem::SettleChallenge(false);
  }
}

}  // namespace
}  // namespace sixfold
