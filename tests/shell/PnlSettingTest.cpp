/*
 * Works the settings panel the way a player does, with presses and drags, and checks after each
 * step that AudioManager or GameSettings already holds the new value and that the tick marks agree
 * with it. The sound output is replaced by a recorder before the game is built, so clicks and
 * slider ticks can be counted. The values set before the panel opens are the ones the later checks
 * start from.
 */
#include "shell/screens/PnlSetting.h"

#include <gtest/gtest.h>

#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "shell/AudioManager.h"
#include "shell/GameSettings.h"
#include "shell/UIManager.h"
#include "support/HeardSounds.h"
#include "support/TestGame.h"

namespace sixfold {
namespace {

TEST(PnlSettingTest, EveryChangeCountsAtOnce) {
  HeardSounds heard;
  const StandIn<SoundOutput> in(heard);
  TestGame game(TestGame::Start::Empty);
  AudioManager::SetMusicVolume(0.75f);
  AudioManager::SetSoundVolume(0.5f);
  AudioManager::SetMusicMuted(false);
  AudioManager::SetSoundMuted(true);
  GameSettings::SetSkipSpVideo(false);

  auto* panel = static_cast<PnlSetting*>(UIManager::OpenNow("PnlSetting"));
  panel->Open();
  EXPECT_EQ(panel->Get<CanvasGroup>()->Alpha(), 0);
  game.Run(0.3);
  EXPECT_EQ(panel->Get<CanvasGroup>()->Alpha(), 1);
  EXPECT_EQ(heard.Take(), "") << "opening it changes nothing";
  EXPECT_EQ(AudioManager::SoundVolume(), 0.5f);
  game.Picture("PnlSetting");

  // A node that is not shown is not found, so finding the check image means that the box is
  // ticked.
  const auto tick = [&](const std::string& button) { return game.Find(button + "/ImgCheckBox/ImgCheck") != nullptr; };
  EXPECT_FALSE(tick("BtnMusicMute"));
  EXPECT_TRUE(tick("BtnSoundMute"));
  game.Press("BtnMusicMute");
  game.Press("BtnSoundMute");
  game.Press("BtnSkipSp");
  EXPECT_TRUE(AudioManager::MusicMuted() && !AudioManager::SoundMuted() && GameSettings::SkipSpVideo());
  EXPECT_TRUE(tick("BtnMusicMute") && !tick("BtnSoundMute") && tick("BtnSkipSp"));
  // The first press comes while sounds are still muted, yet its click is recorded like the others.
  EXPECT_EQ(heard.Take(), "Click Click Click");
  game.Press("BtnSkipSp");
  EXPECT_FALSE(GameSettings::SkipSpVideo() || tick("BtnSkipSp"));
  EXPECT_EQ(AudioManager::MusicVolume(), 0.75f) << "muting keeps the volume";

  heard.Take();
  for (const std::string row : {"SliderMusic", "SliderSound"}) {
    const Node* knob = game.Find(row + "/Slider/Rail/Knob");
    ASSERT_TRUE(knob);
    const Vec2 from = Screen::Bounds(*knob).Center();
    game.Drag(from, from + Vec2(-1000, 0), 1);
  }
  EXPECT_EQ(AudioManager::MusicVolume(), 0);
  EXPECT_EQ(AudioManager::SoundVolume(), 0);
  // The music row is dragged first, with the sound volume still at 0.5, and the sound row second,
  // so the last tick has to be quieter than the first.
  ASSERT_GT(heard.voices.size(), 2u);
  EXPECT_LT(heard.voices.size(), 7u) << "a tick every 0.08 s at most";
  EXPECT_LT(heard.voices.back().volume, heard.voices.front().volume);

  game.Press("PnlSetting/ImgWindow/BtnClose");
  EXPECT_FALSE(UIManager::FetchPanel<PnlSetting>());
}

}  // namespace
}  // namespace sixfold
