/*
 * Plays guides written for these tests through GuideManager in a running TestGame, and checks what
 * the overlay shows, which buttons react and which guides count as completed. The fixture supplies
 * its own guide table, in which a guide's id doubles as the event parameter that starts it. A
 * typical test binds a button to the key named by a ClickTarget step, starts the guide, taps or
 * lets time pass, and then looks at the overlay's nodes, the click counters and the player's
 * completed guides. Time moves only when a test runs the game, so pauses between taps are part of
 * what is checked.
 */
#include <gtest/gtest.h>

#include "collection/KnowledgeSystem.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SoulGem.h"
#include "data/configs/ConfigTables.h"
#include "engine/core/Log.h"
#include "engine/ui/Controls.h"
#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/GuideTarget.h"
#include "shell/ui/LoadingUI.h"
#include "support/TestGame.h"
#include "support/TestTime.h"
#include "town/GuideConditions.h"
#include "town/GuideManager.h"
#include "town/screens/PnlGuide.h"

namespace sixfold {
namespace {

// Each guide starts on the event ExploreStep with its own id as the parameter.
std::string Guide(const std::string& id, const std::string& steps, const std::string& more = "") {
  // The extra text is spliced in between two members of the object, so it has to be empty or end
  // with a comma. PanelOpened is listened to as well because the deferred event arrives under that
  // type.
  return R"({"guideId": ")" + id + R"(", "listenEvents": ["ExploreStep", "PanelOpened"], )" + more +
         R"("conditionGroups": [{"conditions": [{"type": "EventParamEquals", "param": ")" + id +
         R"("}]}], "steps": [)" + steps + "]}";
}
// Two lines, so it takes two taps to get past this step.
const std::string kBubble = R"({"stepType": "GuideBubble", "bubbleLines": ["one", "two"]})";
const std::string kClick = R"({"stepType": "ClickTarget", "targetKey": "Key"})";
const std::string kGift = R"({"stepType": "ItemGain", "lootType": "IdleTicket", "lootCount": 3})";
const std::string kSkippable = R"("canSkip": true, )";

class GuideTest : public testing::Test {
 protected:
  // A start that is refused goes unnoticed here; tests that care ask GuideManager afterwards. The
  // short run lets the overlay appear before anything is looked up or tapped.
  void Start(const std::string& id) {
    GuideManager::TryTrigger(GuideEventType::ExploreStep, id);
    game.Run(0.3);
  }
  // The default point lies well above the buttons around the origin, so it moves a bubble on
  // without clicking them. The pause keeps two calls in a row from being taken for a double tap.
  void Tap(Vec2 at = {0, 900}) {
    game.Tap(at);
    game.Run(0.3);
  }
  // A button 200 wide on the normal canvas, which counts its clicks.
  Node* MakeButton(Vec2 at, int& clicks) {
    // The counter is captured by reference and has to outlive the button. Later buttons are later
    // siblings and so lie over earlier ones where they overlap.
    Node* node = Node::Create("Button", UIManager::CanvasOf(CanvasEnum::Normal));
    node->SetSize({200, 200});
    node->SetAnchoredPosition(at);
    node->Add<Image>();
    node->Add<Button>()->AddClick([&clicks] { ++clicks; });
    return node;
  }
  bool Done(const char* id) { return player.IsGuideCompleted(id); }

  TestGame game{TestGame::Start::Empty};
  // Members are built in the order they are declared: the game is up before the guide table is
  // replaced, and the player's data are fetched last.
  const ConfigOverride configs{
      {{"Assets/Configs/GuideConfigs/Test.json",
        "[" +
            Join({Guide("Talk", kBubble), Guide("Click", kClick), Guide("Skip", kBubble + "," + kClick, kSkippable),
                  Guide("Twice", kClick + "," + kClick), Guide("Explained", kClick + "," + kBubble),
                  Guide("Later", kBubble, R"("prerequisiteGuideId": "Talk", )"), Guide("RecInput", kBubble),
                  Guide("Low", R"({"stepType": "GuideBubble", "bubbleDrop": 800, "bubbleLines": ["one"]},)" + kBubble),
                  Guide("Confirm", R"({"stepType": "ClickTarget", "targetKey": "BtnConfirmYes"})"),
                  Guide("Gift", kGift), Guide("Card", R"({"stepType": "Knowledge", "knowledgeId": "TownTomb"})"),
                  Guide("Throws", kBubble + "," + kGift + "," + kBubble, kSkippable),
                  Guide("Panels", R"({"dialogueId": "ChurchThanks"}, {"dialogueId": "No"},
                                     {"stepType": "Knowledge", "knowledgeId": "No"}, {"stepType": "ItemGain"})")},
                 ",") +
            "]"}}};
  PlayerData& player = DataManager::GetPlayerData();
  int clicks = 0, otherClicks = 0;
};

TEST_F(GuideTest, ABubbleIsLoweredForItsOwnStepOnly) {
  Start("Low");
  const float lowered = game.Find("BubbleRoot")->AnchoredPosition().y;
  // The first step has a single line, so one tap is enough to reach the second, which has no drop
  // of its own.
  Tap();
  EXPECT_EQ(game.Find("BubbleRoot")->AnchoredPosition().y, lowered + 800);
}

TEST_F(GuideTest, RunsOnceAndAfterItsPrerequisiteAndDropsEventsMeanwhile) {
  Start("Later");
  EXPECT_FALSE(GuideManager::IsGuideRunning());
  Start("Talk");
  // This event comes while Talk is running and is lost, not queued: Later can start below without
  // Click having come first.
  Start("Click");
  EXPECT_FALSE(game.Find("BtnSkip"));
  Tap();
  EXPECT_EQ(game.TextOf("TxtBubble"), "two");
  Tap();
  EXPECT_TRUE(Done("Talk"));
  EXPECT_FALSE(game.Find("MaskRoot"));
  // Talk is completed by now, so this start does nothing and leaves the way free for Later.
  Start("Talk");
  Start("Later");
  EXPECT_EQ(GuideManager::RunningGuideId(), "Later");
}

// After 2 seconds the deferred event has lapsed before the taps end the guide, so nothing runs at
// the end. After 0.3 seconds both taps still fall within the second, and RecInput follows.
TEST_F(GuideTest, ADeferredEventWaitsOneSecondForTheRunningGuide) {
  for (const double seconds : {2.0, 0.3}) {
    // Talk cannot run twice, so the second round uses Later, whose prerequisite the first round
    // has met.
    Start(Done("Talk") ? "Later" : "Talk");
    GuideManager::TryTriggerAfterGuide(GuideEventType::PanelOpened, "RecInput");
    game.Run(seconds);
    Tap();
    Tap();
    EXPECT_EQ(GuideManager::IsGuideRunning(), seconds < 1) << seconds;
  }
}

TEST_F(GuideTest, OnlyTheTargetCanBePressedAndItStillDoesItsWork) {
  GuideTarget::Bind(MakeButton({0, 0}, clicks), "Key");
  MakeButton({150, 0}, otherClicks);  // over the target's right edge
  Start("Click");
  // The target spans -100 to 100 and the other button 50 to 250. A tap at 200 meets only the other
  // one, 110 is just past the target's edge, and 80 lies on both, where the target must win
  // although it is underneath.
  Tap({200, 0});
  Tap({110, 0});
  EXPECT_TRUE(GuideManager::IsGuideRunning());
  Tap({80, 0});
  EXPECT_EQ(std::pair(clicks, otherClicks), std::pair(1, 0));
  EXPECT_TRUE(Done("Click"));
  game.Run(0.3);  // a quicker tap would not be meant for the other button
  Tap({80, 0});
  EXPECT_EQ(otherClicks, 1);
}

TEST_F(GuideTest, ATargetThatIsMissingHiddenRekeyedOrGoneNeverLocksTheScreen) {
  const std::function<void(Node*)> mishaps[] = {
      [](Node* node) { node->SetActive(false); },
      [](Node* node) { node->Add<CanvasGroup>()->SetInteractable(false); },
      [](Node* node) { GuideTarget::Bind(node, "Other"); },
      [](Node* node) { Destroy(node); },
  };
  // Each round ends with the guide not completed, which is why the next round can start the same
  // guide again.
  for (const auto& mishap : mishaps) {
    Node* node = MakeButton({0, 0}, clicks);
    GuideTarget::Bind(node, "Key");
    Start("Click");
    // Shows that the target had been found before the mishap; otherwise the loop could pass
    // without ever testing a lost target.
    ASSERT_TRUE(game.Find("ImgGlow"));
    mishap(node);
    game.Run(GuideManager::kTargetWaitTimeout + 0.1);
    EXPECT_FALSE(GuideManager::IsGuideRunning() || Done("Click") || game.Find("MaskRoot"));
  }
}

TEST_F(GuideTest, ATargetThatComesBackInTimeIsPointedAtAgain) {
  Node* node = MakeButton({0, 0}, clicks);
  GuideTarget::Bind(node, "Key");
  Start("Click");
  node->SetActive(false);
  // This has to stay below kTargetWaitTimeout, or the guide would have given up before the button
  // returns.
  game.Run(5);
  node->SetActive(true);
  game.Frame();
  Tap({0, 0});
  EXPECT_TRUE(Done("Click"));
}

TEST_F(GuideTest, TheScreenStaysDarkBetweenTwoSteps) {
  GuideTarget::Bind(MakeButton({0, 0}, clicks), "Key");
  Start("Twice");
  game.Run(0.5);
  const Graphic& mask = *game.Find("MaskRoot")->Get<Graphic>();
  const float dark = mask.Alpha();
  // The fixture's Tap would run 0.3 seconds and pass over the very frames that are examined here.
  game.Tap({0, 0});
  for (int frame = 0; frame < 10; ++frame, game.Frame()) EXPECT_GT(mask.Alpha(), dark / 2) << "frame " << frame;
  EXPECT_EQ(clicks, 1);
}

TEST_F(GuideTest, ADoubleTapLeavesNoLineUnread) {
  GuideTarget::Bind(MakeButton({0, 0}, clicks), "Key");
  Start("Explained");
  // In the first round the first tap presses the target and the second, 0.08 seconds later, meets
  // the new bubble, which must stay on "one". In the second round the first tap brings "two" and
  // the quick one must not close it.
  for (const char* line : {"one", "two"}) {
    game.Run(0.5);
    game.Tap({0, 0});
    game.Run(0.08);
    game.Tap({0, 0});
    EXPECT_EQ(game.TextOf("TxtBubble"), line);
  }
}

TEST_F(GuideTest, TheOverlayStaysAboveDialogsThatOpenLater) {
  // The guide starts before its target exists, so the dialog opens over an overlay that is already
  // there.
  Start("Confirm");
  RecCommon::Confirm("?", [&] { ++clicks; }, [&] { ++otherClicks; });
  game.Run(0.5);
  Tap(Screen::Bounds(*game.Find("BtnNo")).Center());
  game.Press("BtnYes");
  game.Run(0.1);
  EXPECT_EQ(std::pair(clicks, otherClicks), std::pair(1, 0));
  EXPECT_TRUE(Done("Confirm"));
}

TEST_F(GuideTest, TheLoadingScreenCoversTheOverlay) {
  Start("Talk");
  Node& loading = UIManager::GetLoadingUI()->GetNode();
  // Siblings are drawn in order, so the higher index lies on top.
  const auto isCovered = [&] { return loading.SiblingIndex() > game.Find("PnlGuide")->SiblingIndex(); };
  EXPECT_FALSE(isCovered());
  UIManager::ShowLoading();
  game.Run(0.05);
  EXPECT_TRUE(isCovered());
  loading.SetActive(false);
  game.Frame();
  EXPECT_FALSE(isCovered());
}

TEST_F(GuideTest, AToastIsReadAboveTheOverlayButCoversNeitherItsWordsNorItsTarget) {
  // The toast must be in front of the overlay and clear of the kept area in height. With an area
  // from 100 to 300, it has to start at 300 or higher or end at 100 or lower.
  const auto isBeside = [&](const Rect& kept) {
    const Rect toast = Screen::Bounds(*game.Find("Toast"));
    return game.Find("Toast")->SiblingIndex() > game.Find("PnlGuide")->SiblingIndex() &&
           (toast.y >= kept.Top() || toast.Top() <= kept.y);
  };
  UIManager::TellMe("墓园里又多了一座墓碑...");
  // Where a toast appears while no guide is running. The button is put exactly there, so the
  // second toast has to give way.
  const Vec2 usual = game.Find("Toast")->AnchoredPosition();
  GuideTarget::Bind(MakeButton(usual, clicks), "Key");
  Start("Low");
  game.Run(0.5);
  EXPECT_TRUE(isBeside(Screen::Bounds(*game.Find("ImgBubble"))));
  game.Picture("ToastAndBubble");
  game.TapThroughBubble();
  game.Run(0.2);

  Start("Click");
  UIManager::TellMe("金币不足");
  game.Frame();
  EXPECT_TRUE(isBeside(Screen::Bounds(*game.Find("NormalCanvas/Button"))));
  game.Picture("ToastAndTarget");
  // The tap reaches the button only if the toast has moved off it.
  Tap(usual);
  EXPECT_EQ(clicks, 1);
}

TEST_F(GuideTest, AnOverlayThatIsDestroyedUnmutesWhatItMuted) {
  GuideTarget::Bind(MakeButton({0, 0}, clicks), "Key");
  MakeButton({150, 0}, otherClicks);
  Start("Click");
  // Closes the panel from outside, in the middle of a step, so the unmuting cannot depend on the
  // guide reaching its end.
  UIManager::FetchPanel<PnlGuide>()->Close();
  game.Run(0.1);
  EXPECT_FALSE(GuideManager::IsGuideRunning());
  Tap({200, 0});
  EXPECT_EQ(otherClicks, 1);
}

TEST_F(GuideTest, ASkippedGuideCountsAsCompleted) {
  Start("Skip");
  Tap();
  // No button carries the key here, so only the skip can finish the guide at its second step.
  game.Press("BtnSkip");
  game.Run(0.1);
  EXPECT_TRUE(Done("Skip"));
  EXPECT_FALSE(game.Find("MaskRoot") || game.Find("BtnSkip"));
}

TEST_F(GuideTest, TheEndOfALooseBubbleDoesNotHideAGuideThatStartedMeanwhile) {
  // The loose bubble is still open when Talk starts. Its tap has to run the callback and then give
  // way to Talk's first line, not close the overlay.
  GuideManager::PlayBubbleOnce({"loose"}, [&] { ++clicks; });
  Start("Talk");
  EXPECT_EQ(game.TextOf("TxtBubble"), "loose");
  Tap();
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(game.TextOf("TxtBubble"), "one");
}

TEST_F(GuideTest, StepsWithoutTheirDataAreSkipped) {
  Start("Panels");
  EXPECT_TRUE(game.Find("PnlDialogue"));
  // The first step opens a real dialogue that needs taps. The limit turns a guide that is stuck
  // into a failure instead of an endless loop.
  for (int taps = 0; taps < 20 && !Done("Panels"); ++taps) Tap();
  EXPECT_TRUE(Done("Panels"));
  for (const char* warning : {"不存在的对话: No", "不存在的知识: No", "战利品类型: Gold"})
    EXPECT_TRUE(Log::Has(warning));
}

TEST_F(GuideTest, AKnowledgeStepUnlocksItsEntryAndWaitsUntilTheCardIsClosed) {
  const ConfigOverride entry{{{"Assets/Configs/KnowledgeConfigs/Test.json",
                               R"([{"knowledgeId": "TownTomb", "title": "tomb", "pages": [{"text": "page"}]}])"}}};
  ASSERT_TRUE(KnowledgeSystem::GetUnlocked().empty());
  Start("Card");
  // Time alone must not finish the step; only closing the card does.
  game.Run(2);
  EXPECT_EQ(KnowledgeSystem::GetUnlocked().size(), 1u);
  EXPECT_EQ(game.TextOf("TxtContent"), "page");
  EXPECT_FALSE(Done("Card"));
  game.Press("BtnClose");
  game.Run(0.5);
  EXPECT_TRUE(Done("Card"));
}

TEST_F(GuideTest, AStepThatThrowsEndsTheGuideWithoutCompletingIt) {
  const TestTime time;
  Start("Throws");
  // Put in only once the guide is running, because its own overlay has to open first. From here on
  // the reward panel cannot be found, and the second step throws.
  const ConfigOverride noPanels{{{"Assets/Configs/UIConfigs/Test.json", "[]"}}};
  game.ExpectError("PnlItemGain");
  Tap();
  Tap();
  EXPECT_FALSE(GuideManager::IsGuideRunning() || Done("Throws"));
  EXPECT_FALSE(game.Find("MaskRoot") || game.Find("BtnSkip"));
}

TEST_F(GuideTest, TheRewardIsTheDaysLoginTickets) {
  const TestTime time;
  Start("Gift");
  EXPECT_TRUE(game.Find("PnlItemGain"));
  EXPECT_EQ(player.IdleTicket(), 3);
  EXPECT_TRUE(player.IsDailyLoginTicketClaimedToday(NetworkTimeService::DayStampFromUnix(time.Now())));
}

TEST_F(GuideTest, CountsOnlyGemsThatNobodyWears) {
  // One of the three gems is worn, which leaves two: enough for "2" but not for "3". A parameter
  // that is not a number holds here too.
  for (int i = 0; i < 3; ++i) player.GetAllSoulGems().push_back(SoulGem::Create(i, 1, {}, ElementType::Fire));
  player.GetAllSoulGems().front()->SetEquipped("somebody");
  for (const auto& [param, holds] : {std::pair{"2", true}, {"3", false}, {"0", true}, {"abc", true}})
    EXPECT_EQ(GuideConditions::EvaluateCondition({GuideConditionType::HasSoulGem, param}, "", {}), holds) << param;
}

}  // namespace
}  // namespace sixfold
