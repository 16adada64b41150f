// The slot game, reached through the church's dialogue.
#include <gtest/gtest.h>

#include "data/CurrentPlayer.h"
#include "data/GameColors.h"
#include "engine/assets/MissingAsset.h"
#include "engine/media/VideoPlayer.h"
#include "engine/platform/TemporaryData.h"
#include "lucky666/screens/PnlLucky666.h"
#include "shell/UIManager.h"
#include "shell/ui/VenueBackground.h"
#include "support/HeardSounds.h"
#include "support/Newcomer.h"
#include "support/RiggedSlot.h"
#include "support/StalledVideo.h"
#include "support/TestGame.h"
#include "support/TestTime.h"

namespace sixfold {
namespace {

// Plays the slot machine with rigged results and checks what a spin does to gold, crystals,
// sounds, music and the state of the machine. A test enters through the church, either with the
// day's free spin still open or through EnterAfterTheFreeSpin, then uses Start to rig and begin a
// spin and Finish to see it out. A jackpot goes through PlayToTheVideo in between. The clock, the
// save folder and the sound output are the test's own, so that midnight, a lost network or a
// killed program can be brought about at a chosen moment.
class Lucky666Journey : public testing::Test {
 protected:
  Lucky666Journey() {
    game->WaitForScene("Title");
    Player().highestClearedLevel = 1;
    Player().SetDevotion(10, 0);
    Player().gold = 500000;
    game->JumpToTown();
    game->Tap({0, 900});  // the daily idle tickets
    game->Run(0.5);
    // Kept for the tests that check whether leaving the machine brings this music back.
    townMusic = AudioManager::GetCurrentMusic();
  }
  static const Lucky666Config& Config() { return *ConfigManager::GetLucky666Config(); }

  int Today() const { return NetworkTimeService::DayStampFromUnix(time->Now()); }
  // The program dies without a chance to save, and is started again.
  void Restart() {
    // The clock goes before the game and comes back after it, the same order in which the members
    // are created and destroyed.
    time.reset();
    KillGame(game);
    game = std::make_unique<TestGame>();
    time.emplace();
    game->StartFromTitle();
    game->Arrive("Town");
    game->Run(0.7);
  }
  void Enter() {
    ASSERT_TRUE(game->Visit("Church", "OpenLucky666"));
    // The dialogue needs an unknown number of taps. Forty of them, with half a second after each,
    // give it about 20 seconds.
    for (int taps = 0; taps < 40 && !game->Find("PnlLucky666"); ++taps) {
      game->Tap({0, 900});
      game->Run(0.5);
    }
    game->Run(0.5);
    // Throws away what was heard on the way in, so that the tests compare the machine's own
    // sounds.
    heard.Take();
  }
  // Marks the introduction and today's free spin as done, so that the next spin costs its stake.
  // The score is the day's running result, from which the machine's state follows; it must be set
  // before the panel opens.
  void EnterAfterTheFreeSpin(int score = 0) {
    Player().SetLucky666IntroSeen(true);
    Player().SetLucky666FirstSpinDone(true);
    Player().SetLucky666FreeDay(Today());
    Player().SetLucky666DayStat(Today(), 0, score, 0);
    Enter();
  }
  // The stake is the place of the multiplier button, 0 for BtnMult1 and 1 for BtnMult10. It has to
  // agree with the button that is pressed, and the rigging must be done before the lever is
  // pulled.
  void Start(const std::string& symbolId, int stake = 0) {
    RigSlot(symbolId, stake);
    game->Press("BtnStart");
  }
  // Waits for the reels to go, and takes the reward if there is one.
  void Finish() {
    ASSERT_TRUE(game->WaitFor([&] { return !game->Find("ReelPanel"); }));
    game->Run(0.8);
    if (game->Find("PnlItemGain")) game->Tap({0, 900});
    game->Run(0.5);
  }
  // Stops at the moment the jackpot's video begins to play. The picture is taken between the clip
  // being ready and its start, while the winning reels are still to be seen.
  VideoPlayer* PlayToTheVideo() {
    game->WaitFor([&] { return game->Find("RawSixVideo"); });
    VideoPlayer* video = game->Find("RawSixVideo")->Get<VideoPlayer>();
    game->WaitForOthers([&] { return video->IsPrepared(); });
    game->Run(0.7);
    game->Picture("SlotJackpot");
    game->WaitFor([&] { return video->IsPlaying(); });
    return video;
  }
  void TakeTheJackpotAndLeave() {
    Finish();
    EXPECT_EQ(Player().chaosCrystal, 666);
    EXPECT_TRUE(Shows("Stop"));
    game->Press("PnlLucky666/TitleBar/BtnClose");
    game->Run(0.3);
    EXPECT_FALSE(game->Find("PnlLucky666"));
  }
  std::string PayLine(int reel) { return game->SpriteOf(Format("Reel{0}/Window/Strip/ImgMiddle", reel)); }
  // The background's file name carries the state: "-1" stands for Bg_SixSixSix-1.png, "Stop" for
  // the locked machine.
  bool Shows(const std::string& state) {
    return game->SpriteOf("PnlLucky666/ImgBg") == Format("Assets/Sprites/Background/Bg_SixSixSix{0}.png", state);
  }
  std::string Toast() { return game->TextOf("TxtTellMe"); }

  // The order of these members matters. The sound device writes into heard, and the game needs
  // device and folder from its first moment, so they are created before it and outlive it.
  HeardSounds heard;
  StandIn<SoundOutput> device{heard};
  TemporaryData data;
  std::unique_ptr<TestGame> game = std::make_unique<TestGame>();
  // in_place creates the clock at once; without it the optional would start out empty.
  std::optional<TestTime> time{std::in_place};
  const AudioClip* townMusic = nullptr;
};

TEST_F(Lucky666Journey, TheFirstVisitSpinsForFreeAndWins) {
  Enter();
  game->Picture("SlotFree");
  EXPECT_EQ(game->TextOf("TxtCost"), "首次免费");
  EXPECT_FALSE(game->Find("MultPanel"));
  EXPECT_EQ(AudioManager::GetCurrentMusic(), AudioManager::GetUIBgm("PnlLucky666"));
  game->Press("BtnDetail");
  game->Run(0.4);
  game->Picture("SlotRules");
  const std::string rules = game->TextOf("TipSummonDetail/Window/ScrollView/Content");
  EXPECT_TRUE(rules.ends_with("66混沌水晶：1%\n666大奖（666混沌水晶）：0.03%\n未中奖：71.42%\n")) << rules;
  UIManager::FetchPanel<UIBase>("TipSummonDetail")->Close();

  heard.Take();
  game->Press("BtnStart");
  game->Run(0.17);
  game->Picture("SlotPulled");
  game->Tap({0, 900});  // a win cannot be skipped
  game->Run(1.4);
  game->Picture("SlotFirstReel");
  // About a second and a half in, the first reel has landed while the third still turns, so the
  // tap has cut nothing short.
  EXPECT_NE(game->Find("Reel3/Window/Strip")->AnchoredPosition().y, 0);
  game->Run(1.45);
  game->Picture("SlotWin");
  for (int reel = 1; reel <= 3; ++reel) EXPECT_EQ(PayLine(reel), "Assets/Sprites/UI/Item/Item_ChaosCrystal.png");
  EXPECT_TRUE(Shows("0"));
  Finish();
  game->Picture("SlotAfterWin");
  EXPECT_TRUE(heard.Take().starts_with(
      "Lucky666Handle (Lucky666Scrolling) Lucky666Reel Lucky666Reel Lucky666Reel Lucky666SmallWin"));
  // The gold is untouched because the spin was free, and the 66 crystals have been paid out.
  EXPECT_EQ(std::pair(Player().gold, Player().chaosCrystal), std::pair(500000, 66));
  EXPECT_TRUE(Shows("1"));
  EXPECT_EQ(Toast(), Config().winState1Message);
  EXPECT_EQ(game->TextOf("TxtCost"), "投入 10000 金币");

  game->Press("PnlLucky666/TitleBar/BtnClose");
  game->Run(0.2);
  EXPECT_EQ(AudioManager::GetCurrentMusic(), townMusic);
  EXPECT_EQ(VenueBackground::HoldCount(), 0);
}

TEST_F(Lucky666Journey, StakesCardsAndTheClover) {
  // Two cards take 10% each off the full price, so a spin costs 80%. At 10 times the stake that is
  // 100000 * 0.8 = 80000: two spins bring 500000 down to 340000 and the day's total to 160000. At
  // 100 times it would be 800000, more than there is.
  Player().SetMonthlyCardLifetime(true);
  Player().SetMonthlyCardExpiryDay(3, Today() + 3);
  EnterAfterTheFreeSpin();
  Player().gold = 500000;
  EXPECT_EQ(game->TextOf("TxtDiscount"), "星星祝福生效中 价格-10%\n太阳祝福生效中 价格-10%\n");
  game->Press("BtnMult1");
  // This stake is already chosen, so pressing it again makes no sound.
  EXPECT_EQ(heard.Take(), "");
  game->Press("BtnMult100");
  EXPECT_EQ(game->Find("TxtCost")->Get<Text>()->GetColor(), GameColors::Lack);
  game->Press("BtnStart");
  EXPECT_EQ(Toast(), "金币不足");

  game->Press("BtnMult10");
  Start("Icon_Clover", 1);
  game->Run(3.6);
  game->Picture("SlotClovers");
  Finish();
  game->Picture("SlotClover");
  EXPECT_TRUE(game->Find("TxtClover"));
  Start("Icon_GoldBag", 1);
  EXPECT_EQ(game->TextOf("PnlLucky666/TxtGold"), "金币: 340000") << "without the winnings";
  Finish();
  // The clover lasts until the next win, which uses it up.
  EXPECT_FALSE(game->Find("TxtClover"));
  EXPECT_EQ(game->TextOf("PnlLucky666/TxtGold"), "持有金币:1340000");
  EXPECT_EQ(game->TextOf("TxtStatIn"), "今日已投入金币:160000");
  EXPECT_TRUE(Shows("1")) << "one step, although the score of 6 is worth two";
}

// The day starts at a score of -2, so that a single miss is enough to take the machine down to the
// state -1.
TEST_F(Lucky666Journey, ATapCutsAMissShortThatHasBeenSeen) {
  EnterAfterTheFreeSpin(-2);
  Start("");
  game->Run(0.2);
  // This tap comes too early to count. The one after it, about half a second into the spin, stops
  // the reels.
  game->Tap({0, -370});  // a double tap on the start button
  game->Run(0.2);
  EXPECT_NE(game->Find("Reel1/Window/Strip")->AnchoredPosition().y, 0) << "it still turns";
  game->Run(0.1);
  game->Tap({0, -370});
  game->Run(0.1);
  game->Picture("SlotMiss");
  EXPECT_FALSE(PayLine(1) == PayLine(2) && PayLine(2) == PayLine(3));
  game->Run(0.4);
  EXPECT_FALSE(game->Find("ReelPanel"));
  // One reel sound where a full spin has three: the reels have landed together.
  EXPECT_EQ(heard.Take(), "Lucky666Handle (Lucky666Scrolling) Lucky666Reel Lucky666StateMinus1");
  EXPECT_TRUE(Shows("-1"));
  EXPECT_EQ(Toast(), Config().loseState1Message);
}

TEST_F(Lucky666Journey, TheJackpotPlaysItsVideoAndLocksTheDayUntilMidnight) {
  EnterAfterTheFreeSpin(-9);
  game->Picture("SlotLosing");
  const AudioClip* music = AudioManager::GetCurrentMusic();
  Start("Icon_Six");
  const VideoPlayer* video = PlayToTheVideo();
  EXPECT_EQ(AudioManager::GetCurrentMusic(), nullptr);
  game->Run(3.5);
  game->Picture("SlotVideo");
  game->WaitFor([&] { return !video->IsPlaying(); }, 1.8);
  game->WaitForOthers([&] { return !video->IsPlaying(); });
  Finish();
  game->Picture("SlotLocked");
  EXPECT_EQ(AudioManager::GetCurrentMusic(), music);
  EXPECT_EQ(Player().chaosCrystal, 666);
  EXPECT_TRUE(Shows("Stop") && game->Find("TxtStop"));
  EXPECT_FALSE(game->Find("PnlLucky666/BtnStart") || game->Find("MultPanel") || game->Find("StatPanel"));

  game->Press("PnlLucky666/TitleBar/BtnClose");
  game->Run(0.3);
  // After this sleep it is still the same day. The shorter one below crosses midnight while the
  // panel is open, so the machine must unlock without being entered again.
  time->Sleep(11);
  Enter();
  EXPECT_TRUE(Shows("Stop"));
  time->Sleep(1);  // the machine stays open
  game->Frame();
  EXPECT_TRUE(Shows("0"));
  EXPECT_EQ(game->TextOf("TxtCost"), "首次免费");
}

TEST_F(Lucky666Journey, WithoutNetworkTimeItClosesAndTakesNothing) {
  EnterAfterTheFreeSpin();
  // The network goes after the panel has opened, so the check has to happen at the start of the
  // spin, before the stake is taken.
  time->SetOnline(false);
  game->Press("BtnStart");
  game->Run(0.2);
  EXPECT_EQ(Toast(), "需要联网验证时间才能进入，请检查网络");
  EXPECT_FALSE(game->Find("PnlLucky666"));
  EXPECT_EQ(Player().gold, 500000);
  EXPECT_EQ(VenueBackground::HoldCount(), 0);
}

TEST_F(Lucky666Journey, KilledOrClosedDuringASpinItKeepsStakeAndResultTogether) {
  for (const bool killed : {false, true})
    for (const double seconds : {0.02, 1.5, 3.2, 4.2}) {  // the lever, the reels, the win, its reward
      SCOPED_TRACE(Format("{0} after {1} s", killed ? "killed" : "closed", seconds));
      EnterAfterTheFreeSpin();
      // Read afresh in each round, because the eight rounds play on with the same save and what
      // they win and lose adds up.
      const int gold = Player().gold, crystal = Player().crystal;
      Start("Item_Crystal");
      // Taken right after the lever, when the result must already be drawn. If a restart or a late
      // payout drew again, the stream would have moved on by the end of the round.
      const uint64_t stream = Player().rngStates.Get("Lucky666");
      game->Run(seconds);
      if (killed) {
        Restart();
      } else {
        UIManager::FetchPanel<PnlLucky666>()->Close();
        Finish();
        EXPECT_NE(heard.Take().find("(Lucky666Scrolling)"), std::string::npos) << "the sound has been stopped";
      }
      // One stake of 10000 and one prize of 100, both exactly once, whatever the moment of the
      // interruption.
      EXPECT_EQ(std::pair(Player().gold, Player().crystal), std::pair(gold - 10000, crystal + 100));
      EXPECT_EQ(Player().rngStates.Get("Lucky666"), stream);
    }
}

TEST_F(Lucky666Journey, KilledDuringTheVideoItKeepsTheJackpotAndTheLock) {
  EnterAfterTheFreeSpin();
  Start("Icon_Six");
  PlayToTheVideo();
  Restart();
  // The stake is gone and the prize is there although the video was never seen to its end: 500000
  // - 10000 = 490000.
  EXPECT_EQ(std::pair(Player().gold, Player().chaosCrystal), std::pair(490000, 666));
  Enter();
  EXPECT_TRUE(Shows("Stop"));
}

// One way for the video to fail. The name becomes part of the test's name, error is the text the
// panel must log, and whilePlaying tells whether the cause strikes during playback or as soon as
// the video's node exists.
struct VideoFault {
  const char *name, *error;
  bool whilePlaying;
  void (*cause)(VideoPlayer&);
};
class Lucky666JourneyVideo : public Lucky666Journey, public testing::WithParamInterface<VideoFault> {};

TEST_P(Lucky666JourneyVideo, AFaultNeverKeepsTheJackpotFromItsEnd) {
  const VideoFault& fault = GetParam();
  // Announced before the spin, so that the error is already expected when the fault brings it
  // about.
  game->ExpectError(Format("[PnlLucky666] 666大奖视频{0}：", fault.error));
  EnterAfterTheFreeSpin();
  const AudioClip* music = AudioManager::GetCurrentMusic();
  Start("Icon_Six");
  ASSERT_TRUE(game->WaitFor([&] { return game->Find("RawSixVideo"); }));
  if (fault.whilePlaying) PlayToTheVideo();
  fault.cause(*game->Find("RawSixVideo")->Get<VideoPlayer>());

  ASSERT_TRUE(game->WaitFor([&] { return game->Find("PnlItemGain"); }));
  EXPECT_EQ(AudioManager::GetCurrentMusic(), music);
  // The node is still there, but it must be invisible, or the dead video would cover the machine.
  EXPECT_EQ(game->Find("RawSixVideo")->Get<RawImage>()->Alpha(), 0);
  TakeTheJackpotAndLeave();
}

// The moment decides which error this gives: before playback the preparation fails, during
// playback the playing does.
void LoseClip(VideoPlayer& video) {
  video.SetClip(nullptr);
  video.Play();
}
// The video neither gets ready nor reports a failure, so it takes the panel's own time limit to go
// on to the reward.
void NeverGetReady(VideoPlayer& video) {
  StallVideo(video.GetNode());
  video.Stop();
}
// At speed 0 the video goes on playing without coming nearer to its end, which leaves the time
// limit for playback to finish it.
void Freeze(VideoPlayer& video) { video.SetSpeed(0); }

INSTANTIATE_TEST_SUITE_P(Lucky666Journey, Lucky666JourneyVideo,
                         testing::Values(VideoFault{"Unreadable", "准备失败", false, LoseClip},
                                         VideoFault{"NeverReady", "准备超时", false, NeverGetReady},
                                         VideoFault{"BreaksOff", "播放失败", true, LoseClip},
                                         VideoFault{"NeverEnds", "播放超时", true, Freeze}),
                         [](const auto& info) { return info.param.name; });

TEST_F(Lucky666Journey, WithoutItsVideoFileTheJackpotIsPaidAllTheSame) {
  const MissingAsset missing("Assets/Videos/UI/Lucky666.mp4");
  // Two errors for one missing file: the first comes from loading the asset, the second from the
  // panel that wanted it.
  game->ExpectError("加载资源失败：Assets/Videos/UI/Lucky666.mp4");
  game->ExpectError("[PnlLucky666] 666大奖视频加载失败：Assets/Videos/UI/Lucky666.mp4");
  EnterAfterTheFreeSpin();
  const AudioClip* music = AudioManager::GetCurrentMusic();
  Start("Icon_Six");

  ASSERT_TRUE(game->WaitFor([&] { return game->Find("PnlItemGain"); }));
  EXPECT_EQ(AudioManager::GetCurrentMusic(), music);
  EXPECT_FALSE(game->Find("RawSixVideo"));
  TakeTheJackpotAndLeave();
}

TEST_F(Lucky666Journey, ClosedDuringTheVideoItGivesTheMusicBack) {
  EnterAfterTheFreeSpin();
  Start("Icon_Six");
  PlayToTheVideo();
  UIManager::FetchPanel<PnlLucky666>()->Close();
  game->Run(1);
  // The video had silenced the machine's music. Closing must bring back the town's, not the music
  // that played before the video.
  EXPECT_EQ(AudioManager::GetCurrentMusic(), townMusic);
}

}  // namespace
}  // namespace sixfold
