/*
 * Tests the dialogue panel first by itself and then as the town's venues use it. DialogueTest runs
 * an empty game with a few dialogues of its own and a panel already open; VenueTest launches the
 * game and goes to the town. The tests let frames pass, tap or press, and read the result from
 * nodes found by name. Several also check VenueBackground::HoldCount, which must return to 0 once
 * nothing shows a backdrop, so that no hold is left behind.
 */
#include <gtest/gtest.h>

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/Tips.h"
#include "data/configs/ConfigTables.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/VenueBackground.h"
#include "support/HeardSounds.h"
#include "support/TestGame.h"
#include "support/TestTime.h"
#include "town/RedDotSystem.h"
#include "town/screens/DialogueAction.h"
#include "town/screens/PnlDialogue.h"

namespace sixfold {
namespace {

class DialogueTest : public testing::Test {
 protected:
  // Runs six more frames after the tap, so that its effect can show.
  void Tap() {
    game.Tap({0, 900});
    game.Run(0.1);
  }
  // The text must be on an active node, as the result of Find is used unchecked.
  int Typed(const char* path) { return game.Find(path)->Get<Text>()->VisibleCharacters(); }

  // The order of the members matters: the game must exist before the configs are replaced, and
  // both before the panel opens.
  TestGame game{TestGame::Start::Empty};
  // A typeSpeed of -1 shows a line at once. "Nowhere" is deliberately not defined here, and "Fork"
  // has a second line that must not be reached, as a choice ends the dialogue.
  const ConfigOverride configs{{{"Assets/Configs/DialogueConfigs/Test.json", R"([
      {"dialogueId": "Fork", "endActions": [{"action": "DailyQuote"}], "lines": [
        {"text": "where", "typeSpeed": -1, "choices": [
          {"text": "jump", "nextDialogueId": "Target"}, {"text": "locked", "unlockLevel": 50},
          {"text": "stay"}, {"text": "lost", "nextDialogueId": "Nowhere"}]},
        {"text": "never"}]},
      {"dialogueId": "Target", "lines": [{"text": "arrived", "typeSpeed": -1}]},
      {"dialogueId": "Locked", "endActions": [{"action": "DailyQuote"}],
       "lines": [{"text": "no", "typeSpeed": -1, "choices": [{"text": "locked", "requireDevotionMax": true}]}]}])"}}};
  Ref<PnlDialogue> panel = static_cast<PnlDialogue*>(UIManager::OpenNow("PnlDialogue"));
};

TEST_F(DialogueTest, OneTapCompletesALineAndASecondAdvances) {
  const SpriteRef head("Assets/Sprites/Head/Human_Monster/Head_InternMage.png");
  const std::string text = "<color=#B3263A>小心</color>，前面的森林里有什么东西在动，而且不止一只。";
  const Task<> done = panel->PlayLines({
      {.mode = DialogueMode::Left, .text = text, .speakerName = "见习法师", .avatar = head, .typeSpeed = 0},
      {.mode = DialogueMode::Right,
       .text = "我来。",
       .speakerName = "？？？",
       .typeSpeed = -1,
       .choices = {{"ignored"}}},
  });
  game.Run(0.25 + 0.5);
  // Half a second at about 30 characters a second, after 0.25 s before the writing starts.
  EXPECT_NEAR(Typed("TxtLeftContent"), 15, 2);
  Tap();
  // The colour tags don't count: 24 is the length of the visible text with its punctuation.
  EXPECT_EQ(Typed("TxtLeftContent"), 24);
  game.Picture("DialogueLeft");
  Tap();
  // The second line has a choice but no avatar. PlayLines must not offer the choice, and the first
  // line's box must be gone.
  EXPECT_FALSE(game.Find("LeftRoot") || game.Find("RightFrame") || game.Find("CelDialogueChoice"));
  EXPECT_EQ(Typed("TxtRightContent"), 3);
  Tap();
  // The task ends only when the panel has closed, a moment after the last tap.
  EXPECT_FALSE(done.Done());
  game.Run(0.3);
  EXPECT_TRUE(done.Done() && !panel);
}

TEST_F(DialogueTest, AMarkShowsThatATapGoesOn) {
  // Indexed by the value of DialogueMode, so the order must match the enum.
  const char* boxes[] = {"CenterRoot", "LeftRoot", "RightRoot"};
  for (const DialogueMode mode : {DialogueMode::Center, DialogueMode::Left, DialogueMode::Right}) {
    // Five characters at 10 a second take half a second: after 0.2 s the line is unfinished, and
    // after 0.7 s it is complete.
    panel->PlayLines({{.mode = mode, .text = "今日一言：", .typeSpeed = 10}});
    game.Run(0.25 + 0.2);
    EXPECT_FALSE(game.Find("ImgNext")) << "the line is being written";
    game.Run(0.5);
    const Node* mark = game.Find("ImgNext");
    ASSERT_TRUE(mark);
    EXPECT_TRUE(mark->Below(*game.Find(boxes[int(mode)])));
    if (mode == DialogueMode::Center) game.Picture("DialogueCenter");
  }
  panel->Play("Fork");
  game.Run(0.4);
  EXPECT_FALSE(game.Find("ImgNext")) << "an answer is wanted";
}

TEST_F(DialogueTest, TapsOnANoticeTurnNoLineOfTheStoryBelow) {
  // At 3 characters a second "one" takes a full second, which leaves time to put the notice over
  // an unfinished line.
  panel->PlayLines({{.text = "one", .typeSpeed = 3}, {.text = "two", .typeSpeed = -1}});
  game.Run(0.25 + 0.1);
  RecCommon::ConfirmSingle("notice");
  game.Run(0.1);
  Tap();
  // A tap that got through would have completed the line, making 3 characters visible.
  EXPECT_LT(Typed("TxtCenter"), 3);
  // By now the line is complete, so a tap that got through would turn to "two" instead.
  game.Run(1);
  Tap();
  EXPECT_TRUE(game.Press("BtnYes"));
  game.Run(0.3);
  EXPECT_EQ(game.TextOf("TxtCenter"), "one");
  Tap();
  EXPECT_EQ(game.TextOf("TxtCenter"), "two");
}

TEST_F(DialogueTest, AChoiceEndsTheDialogueAndOnlyAJumpSkipsItsEndActions) {
  // In the order of the buttons: "jump" leads to its target, while "stay" has none and "lost"
  // names a missing one, so both run the end action, the daily quote.
  const char* next[] = {"arrived", "今日一言：", "今日一言："};
  for (int choice = 0; choice < 3; ++choice) {
    panel->Play("Fork");
    game.Run(0.4);
    const Node& column = *game.Find("ChoiceRoot");
    // Of the four choices, the one that needs level 50 is left out.
    ASSERT_EQ(column.ChildCount(), 3);
    // Opposite heights of the first and last button mean that the column is centred.
    EXPECT_EQ(column.Child(0)->AnchoredPosition().y, -column.Child(2)->AnchoredPosition().y);
    game.Press(column.Child(choice));
    game.Run(0.6);
    EXPECT_EQ(game.TextOf("TxtCenter"), next[choice]);
    UIManager::FetchPanel<PnlDialogue>()->Close();
    game.Frame();
    EXPECT_EQ(VenueBackground::HoldCount(), 0);
    // The next round needs an open panel, as this one has just been closed.
    panel = static_cast<PnlDialogue*>(UIManager::OpenNow("PnlDialogue"));
  }
}

TEST_F(DialogueTest, LockedChoicesLeadStraightToTheEndActions) {
  panel->Play("Locked");
  // The only choice is locked, so nothing is left to pick. The first panel must close by itself,
  // and the quote comes in another one.
  game.Run(1);
  EXPECT_FALSE(panel);
  Tap();
  // The remainder keeps the day within the table: with 7 quotes, day 10 would show the one at
  // index 3.
  const size_t today = size_t(RedDotSystem::TodayQuoteDay()) % std::size(Tips::DailyQuotes);
  EXPECT_EQ(game.TextOf("TxtCenter"), Format("「{0}」", Tips::DailyQuotes[today]));
  EXPECT_EQ(DataManager::GetPlayerData().LastQuoteReadDay(), RedDotSystem::TodayQuoteDay());
}

TEST_F(DialogueTest, WithNothingToPlayItClosesAndNobodyWaits) {
  // An unknown id and an empty list must both finish their tasks, or code that awaits them would
  // hang.
  const Task<> missing = panel->Play("Nowhere");
  const Task<> empty = static_cast<PnlDialogue*>(UIManager::OpenNow("PnlDialogue"))->PlayLines({});
  game.Frame();
  EXPECT_TRUE(missing.Done() && empty.Done());
  EXPECT_FALSE(game.Find("PnlDialogue"));
}

TEST_F(DialogueTest, ANewPlaybackReplacesTheOldOneWithItsChoices) {
  panel->Play("Fork");
  game.Run(0.4);
  panel->Play("Target");
  // Unlike "Target", an unknown id must not disturb what is playing, so "arrived" stays.
  panel->Play("Nowhere");
  game.Run(0.4);
  EXPECT_EQ(game.TextOf("TxtCenter"), "arrived");
  EXPECT_FALSE(game.Find("CelDialogueChoice"));
}

TEST_F(DialogueTest, AWhiteOutPeaksHalfWay) {
  panel->PlayLines({{.text = "a", .effects = {{DialogueEffectType::WhiteOut, 2}}}});
  const Image& flash = *game.Find("ImgFlash")->Get<Image>();
  // The effect lasts 2 s, so its peak is due 1 s after the start. The further 1.1 s go just past
  // its end.
  game.Run(0.25 + 1);
  EXPECT_NEAR(flash.Alpha(), 1, 0.05);
  game.Run(1.1);
  EXPECT_EQ(flash.Alpha(), 0);
}

TEST_F(DialogueTest, APanelThatFailsToOpenGivesTheBackdropBack) {
  // With an empty table the panel can't be opened, so no closing panel could release the backdrop.
  // The count must return to 0 all the same.
  const ConfigOverride noPanels{{{"Assets/Configs/UIConfigs/Test.json", "[]"}}};
  game.ExpectError("PnlDialogue");
  DialogueAction::Run(DialogueActionType::DailyQuote, "", {});
  game.Frame();
  EXPECT_EQ(VenueBackground::HoldCount(), 0);
}

// --- The keepers of the town

class VenueTest : public testing::Test {
 protected:
  VenueTest() {
    game.WaitForScene("Title");
    // Set before the jump, because the town comes up with the records as they are then.
    player.highestClearedLevel = 1;
    game.JumpToTown();
  }

  TestGame game;
  // Declared after the game, whose constructor has to run before the record is fetched.
  PlayerData& player = DataManager::GetPlayerData();
};

TEST_F(VenueTest, EachHasItsBackdropAndMusicUntilThePlayerLeaves) {
  const AudioClip* town = AudioManager::GetCurrentMusic();
  player.devotionLevel = 10;
  for (const std::string venue :
       {"Shop", "Warehouse", "Library", "Church", "Tavern", "Temple", "Altar", "Blacksmith"}) {
    game.Press("Btn" + venue);
    // An assertion, because the lines below use the backdrop and ChoiceRoot without a check.
    ASSERT_TRUE(game.WaitFor([&] { return game.Find("CelDialogueChoice"); })) << venue;
    game.Picture("Venue" + venue);
    EXPECT_EQ(VenueBackground::Current()->address, "Assets/Sprites/Background/Bg_" + venue + ".png");
    EXPECT_NE(AudioManager::GetCurrentMusic(), town) << venue;
    // The last choice is the one that leaves the venue.
    game.Press(game.Find("ChoiceRoot")->Children().back());
    game.Run(0.4);
    EXPECT_EQ(VenueBackground::HoldCount(), 0) << venue;
    EXPECT_EQ(AudioManager::GetCurrentMusic(), town) << venue;
  }
}

TEST_F(VenueTest, AnActionsParameterPicksTheModeOfItsPanel) {
  using enum DialogueActionType;
  // The shop takes "sell" but treats "Sell " as buying. The other two panels accept blanks around
  // a word or capitals, and fusion also takes a number, where 1 means purify. Unknown words,
  // numbers out of range and an empty parameter fall back to the first mode.
  const struct {
    DialogueActionType action;
    const char *param, *panel, *shown;
  } cases[] = {
      {OpenShop, "sell", "PnlShop", "ImgSellSelected"},
      {OpenShop, "Sell ", "PnlShop", "ImgBuySelected"},
      {OpenFusion, " promote ", "PnlFusion", "PromoteRoot"},
      {OpenFusion, "1", "PnlFusion", "PurifyRoot"},
      {OpenFusion, "abc", "PnlFusion", "FuseRoot"},
      {OpenFusion, "7", "PnlFusion", "FuseRoot"},
      {OpenTrinket, "EXCHANGE", "PnlTrinket", "ExchangeRoot"},
      {OpenTrinket, "", "PnlTrinket", "CraftRoot"},
  };
  for (const auto& [action, param, panel, shown] : cases) {
    DialogueAction::Run(action, param, {});
    game.Run(0.5);
    ASSERT_TRUE(game.Find(shown)) << param;
    EXPECT_EQ(VenueBackground::HoldCount(), 1) << param;
    // Each case must close its panel, or its hold would add to the next count.
    UIManager::FetchPanel<UIBase>(panel)->Close();
    game.Frame();
    EXPECT_EQ(VenueBackground::HoldCount(), 0) << param;
  }
}

TEST_F(VenueTest, ALateAnswerOpensTheSlotOnceAndNotOverAnotherPanel) {
  player.devotionLevel = 10;
  player.MarkDailyLoginTicketClaimed(1'000'000);  // or they come with the answer, too
  TestTime time;
  time.HoldAnswers();
  game.Visit("Church", "OpenLucky666");
  // Another panel now covers the town, so the answer that arrives next must not open the slot on
  // top of it.
  game.Press("BtnSetting");
  time.SendHeldAnswers();
  game.Run(1);
  EXPECT_FALSE(game.Find("PnlDialogue"));

  game.Press("BtnClose");
  game.Run(0.5);
  // The first answer made the time known. Holding answers again also forgets it, so that the
  // visits have to wait once more.
  time.HoldAnswers();
  // Two visits are now waiting for the time, yet the answers may open one dialogue with one hold.
  for (int visits = 0; visits < 2; ++visits) game.Visit("Church", "OpenLucky666");
  time.SendHeldAnswers();
  game.Run(1);
  EXPECT_TRUE(game.Find("PnlDialogue"));
  EXPECT_EQ(VenueBackground::HoldCount(), 1);
}

TEST_F(VenueTest, TheSlotNeedsNetworkTimeAndIntroducesItselfOnce) {
  player.devotionLevel = 10;
  // There is no TestTime yet and so no network time: the visit must end in a message and give the
  // backdrop back.
  game.Visit("Church", "OpenLucky666");
  EXPECT_EQ(game.TextOf("TxtTellMe"), "需要联网验证时间才能进入，请检查网络");
  EXPECT_EQ(VenueBackground::HoldCount(), 0);

  const TestTime time;
  HeardSounds heard;
  // Music is recorded from here on. Hearing only "Church" shows that the town's music did not
  // start up between the keeper's dialogue and the slot. The recorder is declared first, so that
  // it outlives its use as the device.
  const StandIn<SoundOutput> device(heard);
  game.Visit("Church", "OpenLucky666");
  game.Run(0.5);
  EXPECT_EQ(AudioManager::GetCurrentMusic(), nullptr);
  EXPECT_EQ(heard.TakeMusic(), "Church") << "and nothing of the town's";
  // Taps through the introduction until the record says it was seen, with a limit in case it never
  // ends.
  for (int taps = 0; taps < 10 && !player.Lucky666IntroSeen(); ++taps) {
    game.Tap({0, 900});
    game.Run(0.5);
  }
  ASSERT_TRUE(player.Lucky666IntroSeen());
  ASSERT_TRUE(game.WaitFor([&] { return game.Find("TxtCenter"); }));
  EXPECT_EQ(VenueBackground::Current()->address, "Assets/Sprites/Background/Bg_Lucky666.png");
  // The change from the introduction to the slot must leave one hold, neither two nor none.
  EXPECT_EQ(VenueBackground::HoldCount(), 1);
}

}  // namespace
}  // namespace sixfold
