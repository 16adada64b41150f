// The crystal scene, the story panel and the scripts, each on its own. StoryJourney plays them in the game.
#include <gtest/gtest.h>

#include "engine/media/VideoPlayer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "support/HeardSounds.h"
#include "support/StalledVideo.h"
#include "support/TestGame.h"
#include "town/PrologueFlags.h"
#include "town/ScriptLines.h"
#include "town/StorySystem.h"
#include "town/screens/PnlPrologue.h"
#include "town/screens/PnlPrologueStory.h"

namespace sixfold {
namespace {

// Plays the scenes without the rest of the game and checks them by what is on screen and by the
// sounds and music that were asked for.
class PrologueTest : public testing::Test {
 protected:
  void Tap() { game.Tap({0, 900}); }
  // Until the dialogue that is open, or about to open, has closed.
  void ReadLines() {
    // A failed ASSERT leaves only this helper, not the test that called it.
    ASSERT_TRUE(game.WaitFor([&] { return game.Find("PnlDialogue"); }));
    while (game.Find("PnlDialogue")) {
      // Taps only while a speaker's side is shown; in between it just lets frames pass.
      if (game.Find("LeftRoot") || game.Find("RightRoot") || game.Find("CenterRoot")) Tap();
      game.Frame();
    }
  }
  VideoPlayer& Video() { return *game.Find("RawVideo")->Get<VideoPlayer>(); }
  void WaitForVideo() {
    ASSERT_TRUE(game.WaitForOthers([&] { return Video().IsPlaying(); }));
  }

  // Declared before the game, so the recorder is in place for the first sound and outlives the
  // last one.
  HeardSounds heard;
  StandIn<SoundOutput> output{heard};
  TestGame game{TestGame::Start::Empty};
};

TEST_F(PrologueTest, FourTapsBreakTheCrystalAndTheChoiceIsStoredOnce) {
  using State = PnlPrologue::State;
  const Ref<PnlPrologue> panel = static_cast<PnlPrologue*>(UIManager::OpenNow("PnlPrologue"));
  panel->Open();
  game.Run(4);
  EXPECT_EQ(heard.Take(), "CrystalShinning CrystalShinning");

  for (int stage = 0; stage < 4; ++stage) {
    ASSERT_TRUE(game.WaitFor([&] { return panel->GetState() == State::Tapping; }));
    for (int taps = 0; taps < 3; ++taps) Tap();  // the last two fall into the cross-fade
    // Three taps give one sound, so only the first of them counted. The fourth stage also breaks
    // the crystal, which adds eight nodes to the two under ShakeRoot.
    EXPECT_EQ(heard.Take(), std::string("CrystalTap") + (stage == 3 ? " CrystalBreak" : ""));
    EXPECT_EQ(game.Find("ShakeRoot")->Children().size(), stage == 3 ? 2u + 8 : 2u);
  }
  game.Picture("CrystalShatters");
  game.Run(1.2);
  // The buttons are already there but not yet open for a choice, so this tap must change nothing.
  game.Tap(Screen::Bounds(*game.Find("BtnLight")).Center());
  EXPECT_EQ(panel->GetState(), State::Transition);
  game.Run(0.8);
  ASSERT_EQ(panel->GetState(), State::Choosing);

  game.Picture("CrystalChoice");
  game.Press("BtnDark");
  // Comes after the choice has been made. The stored choice stays Dark.
  game.Press("BtnLight");
  game.Run(6);
  EXPECT_EQ(heard.Take(), "Click CrystalGrow Click CrystalImpact");
  EXPECT_EQ(PrologueFlags::Choice(), CrystalChoice::Dark);
  EXPECT_TRUE(PrologueFlags::ShouldResumeTrial());
  EXPECT_FALSE(PrologueFlags::AwakeningDone());
  EXPECT_EQ(game.Find("ImgFlash")->Get<Image>()->GetColor(), kBlack);
}

TEST_F(PrologueTest, TheFinaleWaitsForTapsAndHoldsItsLastVideo) {
  // The scene runs as a task while the test plays the viewer, so each wait below is one that the
  // scene itself makes.
  const Task<bool> scene = PnlPrologueStory::Play(PnlPrologueStory::TryOpen(), &PnlPrologueStory::PlayFinale);
  WaitForVideo();
  EXPECT_EQ(AudioManager::GetCurrentMusic(), nullptr);
  EXPECT_EQ(heard.TakeMusic(), "");
  game.Run(1);
  game.Picture("FinaleBattle");
  // A tap cuts the video short: its clip is released and the next music begins.
  Tap();
  EXPECT_EQ(Video().Clip(), nullptr);
  EXPECT_EQ(AudioManager::GetCurrentMusic(), AudioManager::GetBgm(BgmType::Mao));
  ReadLines();
  // Ten seconds without a tap must not bring the next dialogue; the tap that follows does.
  game.Run(10);
  EXPECT_FALSE(game.Find("PnlDialogue"));
  Tap();
  ReadLines();

  WaitForVideo();
  game.Run(1);
  Tap();
  game.Run(0.5);
  game.Picture("FinaleRedFlood");
  game.Run(2.5);
  // Three seconds after the tap the scene is still holding, and the video stands near second 1,
  // where the tap stopped it. Half a second later the scene is over.
  EXPECT_FALSE(scene.Done());
  EXPECT_NEAR(Video().Position(), 1, 0.2);
  game.Run(0.5);
  EXPECT_TRUE(scene.Done());
}

TEST_F(PrologueTest, AStoryKeepsTheMusicStoppedThroughItsVideo) {
  AudioManager::PlayMusic(AudioManager::GetBgm(BgmType::Town));
  const Task<bool> scene = PnlPrologueStory::Play(PnlPrologueStory::TryOpen(), &PnlPrologueStory::PlayLevel8);
  ReadLines();
  WaitForVideo();
  ReadLines();
  // The music must stay off after the video too, and come back only when the scene ends.
  EXPECT_EQ(AudioManager::GetCurrentMusic(), nullptr);
  game.Run(0.7);
  EXPECT_TRUE(scene.Done());
  EXPECT_EQ(AudioManager::GetCurrentMusic(), AudioManager::GetBgm(BgmType::Town));
}

TEST_F(PrologueTest, AStoryGoesOnWithoutAVideoThatNeverGetsReady) {
  AudioManager::PlayMusic(AudioManager::GetBgm(BgmType::Town));
  const Task<bool> scene = PnlPrologueStory::Play(PnlPrologueStory::TryOpen(), &PnlPrologueStory::PlayLevel8);
  // Has to happen before the lines are read, while the video is still to come.
  StallVideo(*game.Find("RawVideo"));
  ReadLines();
  ASSERT_TRUE(game.WaitFor([&] { return Video().Clip(); }));
  // The scene gives up after about 6 seconds, drops the clip and goes on with the lines that
  // follow.
  EXPECT_NEAR(SecondsUntilWarning(game, "序幕视频准备超时，跳过：Assets/Videos/"), 6, 0.1);
  EXPECT_EQ(Video().Clip(), nullptr);
  ReadLines();
  game.Run(0.7);
  EXPECT_TRUE(scene.Done() && !scene.Failed());
  EXPECT_EQ(AudioManager::GetCurrentMusic(), AudioManager::GetBgm(BgmType::Town));
}

TEST_F(PrologueTest, ClosingThePanelEndsItsScene) {
  const Ref<PnlPrologueStory> story = PnlPrologueStory::TryOpen();
  const Task<bool> scene = PnlPrologueStory::Play(story, &PnlPrologueStory::PlayAwakening);
  game.Run(2);
  story->Close();
  // Long enough for a scene that had not really ended to open its dialogue.
  game.Run(5);
  // Closing is an ordinary end and must not surface as an error.
  EXPECT_TRUE(scene.Done() && !scene.Failed());
  EXPECT_FALSE(game.Find("PnlDialogue"));
}

TEST_F(PrologueTest, WhatIsMissingIsLeftOutOfALine) {
  game.ExpectError("Sound_Missing");
  // Neither the speaker nor the sound exists. The name is used as it is, without a portrait, and
  // of the two effects only the shake remains.
  const DialogueLine line = script::WithShakeAndSound(script::Left(script::Speaker("Nobody"), "……"), "Missing");
  EXPECT_EQ(line.speakerName, "Nobody");
  EXPECT_FALSE(line.avatar);
  EXPECT_EQ(line.effects.size(), 1u);
}

TEST_F(PrologueTest, OnlyTheKnownStoryBattleHasEnemies) {
  for (const auto& [storyId, enemies] : {std::pair{"Story20", 1u}, {"Story99", 0u}, {"", 0u}}) {
    // An id that is not known yields an empty list and no error.
    StorySystem::SetPendingBattle(storyId);
    EXPECT_EQ(StorySystem::BuildPendingEnemies().size(), enemies) << storyId;
  }
}

}  // namespace
}  // namespace sixfold
