#include "shell/AudioManager.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <optional>
#include <set>

#include "battle/Skill.h"
#include "engine/media/VideoPlayer.h"
#include "engine/platform/Paths.h"
#include "engine/platform/Preferences.h"
#include "shell/AudioClips.h"
#include "shell/GameManager.h"
#include "shell/GameSettings.h"
#include "shell/MusicPause.h"
#include "support/HeardSounds.h"

namespace sixfold {
namespace {

// Volumes, mutes, the log and the quit flag live beyond a single test, so the constructor resets
// them. The output is replaced before the world is made, and the world goes away before the output
// does.
class AudioManagerTest : public testing::Test {
 protected:
  AudioManagerTest() {
    Log::SetQuiet(true);
    Log::Clear();
    GameManager::SetQuitting(false);
    for (const char* key : {"Setting_MusicVolume", "Setting_SoundVolume", "Setting_MusicMuted", "Setting_SoundMuted"})
      Preferences::Delete(key);
  }
  // What the calls start, each in a frame of its own.
  std::string Hear(const std::vector<std::function<void()>>& calls) {
    // Drops what earlier calls left. The step between calls matters because a clip asked for twice
    // in one frame starts only once.
    heard.Take();
    for (const auto& call : calls) {
      call();
      world.Step();
    }
    return heard.Take();
  }
  static std::string Music() {
    const AudioClip* clip = AudioManager::GetCurrentMusic();
    return clip ? std::string(clip->Name()) : "";
  }
  HeardSounds heard;
  StandIn<SoundOutput> in{heard};
  World world;
  const AudioClip* town = AudioManager::GetBgm(BgmType::Town);
  const AudioClip* shop = AudioManager::GetUIBgm("PnlShop");
  const AudioClip* bar = AudioManager::GetNpcBgm("Tavern");
};

TEST_F(AudioManagerTest, EveryClipIsThere) {
  int count = 0;
  AudioManager::GetClips().EachMember([&](const char* name, const AudioClipRef& clip) {
    EXPECT_TRUE(clip.Get()) << name << " " << clip.Address();
    ++count;
  });
  EXPECT_EQ(count, 106);
  for (const BgmType type : {BgmType::None, BgmType(99)}) EXPECT_FALSE(AudioManager::GetBgm(type));
  EXPECT_EQ(AudioManager::GetUIBgm("PnlSlimeShowdown"), AudioManager::GetBgm(BgmType::BattleArena));
  EXPECT_FALSE(AudioManager::GetUIBgm("pnlShop"));
  EXPECT_FALSE(AudioManager::GetNpcBgm("PnlShop"));
}

TEST_F(AudioManagerTest, MusicGoesOnUntilItChanges) {
  AudioManager::PlayMusic(town);
  AudioManager::PlayMusic(town);
  EXPECT_TRUE(heard.voices.size() == 1 && heard.voices[0].loop);
  AudioManager::PlayMusic(shop);
  EXPECT_EQ(heard.Take(), "(Town) Shop");
  AudioManager::PlayMusic(nullptr);
  EXPECT_EQ(Music(), "");
  AudioManager::PlayMusic(shop);
  EXPECT_EQ(heard.Take(), "Shop") << "set before, but silent";
}

TEST_F(AudioManagerTest, MusicReturnsWhenWhatBroughtItCloses) {
  AudioManager::PlayMusic(town);
  AudioManager::PushUIBgm(shop);
  AudioManager::PushUIBgm(bar);
  AudioManager::PopUIBgm();
  EXPECT_EQ(Music(), "Shop");
  AudioManager::PopUIBgm();
  EXPECT_EQ(Music(), "Town");
  // With nothing left to give back, a further pop leaves the music alone.
  AudioManager::PopUIBgm();
  EXPECT_EQ(Music(), "Town");

  // A dialogue that closes after it has opened a panel.
  const auto dialogue = AudioManager::PushUIBgm(bar);
  const auto panel = AudioManager::PushUIBgm(shop);
  // The dialogue lies under the panel, so closing it changes nothing yet. What its push returned
  // works only once: a second pop must not take the panel's entry. When the panel closes, Town
  // returns rather than the dialogue's Bar.
  AudioManager::PopUIBgm(dialogue);
  EXPECT_EQ(Music(), "Shop");
  AudioManager::PopUIBgm(dialogue);
  AudioManager::PopUIBgm(panel);
  EXPECT_EQ(Music(), "Town");

  AudioManager::StopMusic();
  AudioManager::PushUIBgm(shop);
  AudioManager::PushUIBgm(bar);
  AudioManager::PushUIBgm(town);
  // The two suppressed pops leave the music alone but still use up two of the three entries. The
  // third pop therefore brings back the silence from before the first push, not Bar.
  AudioManager::SuppressNextPop(2);
  AudioManager::PopUIBgm();
  AudioManager::PopUIBgm();
  EXPECT_EQ(Music(), "Town");
  AudioManager::PopUIBgm();
  EXPECT_EQ(Music(), "") << "silence is remembered too";
}

TEST_F(AudioManagerTest, MusicRestsDuringVideos) {
  AudioManager::PlayMusic(town);
  AudioManager::StopMusicForVideo();
  EXPECT_EQ(Music(), "");
  AudioManager::RestoreMusicAfterVideo();
  EXPECT_EQ(Music(), "Town");

  AudioManager::StopMusic();
  AudioManager::StopMusicForVideo();
  AudioManager::PlayMusic(bar);
  AudioManager::RestoreMusicAfterVideo();
  EXPECT_EQ(Music(), "Bar") << "a video that began in silence stops nothing";
}

// A voice goes on when its number is played again.
TEST_F(AudioManagerTest, AfterAVideoTheMusicGoesOnWhereItWas) {
  AudioManager::PlayMusic(town);
  const auto goesOnAfter = [&](const std::function<void()>& meanwhile) {
    const int before = heard.voices.back().number;
    {
      const MusicPause video;
      meanwhile();
    }
    EXPECT_EQ(Music(), "Town");
    return heard.voices.back().number == before;
  };
  EXPECT_TRUE(goesOnAfter([] {})) << "skipped at once";
  EXPECT_TRUE(goesOnAfter([] { const MusicPause another; }));
  EXPECT_TRUE(goesOnAfter([] { AudioManager::SetMusicMuted(true); }));
  EXPECT_EQ(heard.voices.back().volume, 0);
  AudioManager::SetMusicMuted(false);
  EXPECT_EQ(heard.voices.back().volume, 1);
  // Another piece was started during the pause, so Town comes back as a new voice.
  EXPECT_FALSE(goesOnAfter([this] { AudioManager::PopUIBgm(AudioManager::PushUIBgm(shop)); }));
  EXPECT_FALSE(goesOnAfter([this] { AudioManager::PlaySceneMusic(town); })) << "a new scene begins with its music";
}

// Panels and videos start on top of each other and end in any order.
TEST_F(AudioManagerTest, EachGivesBackWhatItTookInAnyOrder) {
  // Each opens one thing and returns what closes it. The pause sits in a shared_ptr because
  // std::function needs a callable it can copy, and the copies must share one pause.
  const std::function<std::function<void()>()> opens[] = {
      [this] { return [push = AudioManager::PushUIBgm(shop)] { AudioManager::PopUIBgm(push); }; },
      [] { return [pause = std::make_shared<MusicPause>()]() mutable { pause.reset(); }; },
      [this] { return [push = AudioManager::PushUIBgm(bar)] { AudioManager::PopUIBgm(push); }; },
      [] { return [pause = std::make_shared<MusicPause>()]() mutable { pause.reset(); }; }};
  const std::string heardWhileOpen[] = {"Shop", "", "Bar", ""};
  // Sorted at the start, as next_permutation goes on from there and reports no further order after
  // the last; all 24 are thus tried.
  std::array order{0, 1, 2, 3};
  do {
    AudioManager::PlayMusic(town);
    std::vector<std::function<void()>> closes;
    for (const auto& open : opens) closes.push_back(open());
    std::set<int> left(order.begin(), order.end());
    for (const int next : order) {
      closes[size_t(next)]();
      left.erase(next);
      // What was opened last among those still open decides. After closing 3, Bar plays for entry
      // 2; closing 2 next brings silence, as the pause at 1 is still there.
      EXPECT_EQ(Music(), left.empty() ? "Town" : heardWhileOpen[*left.rbegin()]) << testing::PrintToString(order);
    }
  } while (std::ranges::next_permutation(order).found);
}

TEST_F(AudioManagerTest, WhatClosesAfterASceneHasStartedRestoresThatScenesMusic) {
  AudioManager::PlayMusic(town);
  std::optional<MusicPause> video(std::in_place);
  const auto panel = AudioManager::PushUIBgm(shop);
  AudioManager::PlaySceneMusic(bar);
  EXPECT_EQ(Music(), "Bar");
  video.reset();
  EXPECT_EQ(Music(), "Bar");
  AudioManager::PlayMusic(shop);
  // The panel is still open from before the scene, but what it gives back is now the scene's Bar,
  // neither the Town it covered nor the Shop played since.
  AudioManager::PopUIBgm(panel);
  EXPECT_EQ(Music(), "Bar");
}

TEST_F(AudioManagerTest, VolumesCountAtOnceAndAreKept) {
  VideoPlayer* video = Node::Create("Video")->Add<VideoPlayer>();
  AudioManager::RegisterVideoPlayer(nullptr);
  AudioManager::RegisterVideoPlayer(video);
  AudioManager::PlayMusic(town);
  AudioManager::PlayVictorySound();
  // Voice 0 is the music and voice 1 the victory sound; the video follows the sound volume, not
  // the music's.
  const auto volumes = [&](float music, float sound) {
    EXPECT_EQ(heard.voices[0].volume, music);
    EXPECT_EQ(heard.voices[1].volume, sound);
    EXPECT_EQ(video->Volume(), sound);
  };
  volumes(1, 1);
  AudioManager::SetMusicVolume(0.25f);
  AudioManager::SetSoundVolume(0.5f);
  volumes(0.25f, 0.5f);
  AudioManager::SetSoundMuted(true);
  volumes(0.25f, 0);
  AudioManager::SetMusicMuted(true);
  AudioManager::SetSoundMuted(false);
  volumes(0, 0.5f);
  AudioManager::SetSoundVolume(7);
  EXPECT_EQ(AudioManager::SoundVolume(), 1);
  AudioManager::SetMusicVolume(-1);
  // The fallback of 1 makes sure that a 0 was really stored, with -1 brought up to the lowest
  // volume.
  EXPECT_EQ(Preferences::GetFloat("Setting_MusicVolume", 1), 0);
  EXPECT_EQ(Preferences::GetInt("Setting_MusicMuted"), 1);

  Preferences::SetInt("Setting_SoundMuted", 2);
  EXPECT_FALSE(AudioManager::SoundMuted());
  // The player was registered, so a later change of volume has to cope with its being gone.
  Destroy(video);
  world.Step();
  AudioManager::SetSoundVolume(0.5f);
}

TEST_F(AudioManagerTest, ASoundStartsOnceAFrameAndTakesAFreeSource) {
  AudioManager::PlayCoinSound();
  AudioManager::PlayCoinSound();
  AudioManager::PlayBuySound();
  world.Step();
  AudioManager::PlayCoinSound();
  EXPECT_EQ(heard.Take(), "Coin Buy Coin");
  const auto sources = [&] { return AudioManager::Instance()->GetNode().GetAllBelow<AudioSource>().size(); };
  const size_t most = sources();
  EXPECT_EQ(most, 4u) << "the music's, and three at once";
  // Four coins, 150 frames apart, each find a source that has finished, so none is added.
  for (int i = 0; i < 600; ++i) {
    world.Step();
    if (i % 150 == 149) AudioManager::PlayCoinSound();
  }
  EXPECT_EQ(sources(), most);

  AudioManager::PlaySound(nullptr);
  Skill::TestModeSynchronous = true;
  AudioManager::PlayCoinSound();
  AudioManager::PlayHitSound(ElementType::Fire, true, "");
  AudioManager::PlayChargingSound();
  Skill::TestModeSynchronous = false;
  // These four are the coins of the loop above. In the synchronous mode the coin, the hit and the
  // charging start nothing, and neither does a null clip.
  EXPECT_EQ(heard.Take(), "Coin Coin Coin Coin");

  for (int i = 0; i < 30; ++i) {  // half a second of dragging
    AudioManager::PlayProgressSound();
    world.Step();
  }
  // Thirty calls leave six voices: calls that follow too closely are dropped, even in different
  // frames.
  EXPECT_EQ(heard.voices.size(), 6u);
}

TEST_F(AudioManagerTest, EachEventHasItsSound) {
  using Manager = AudioManager;
  EXPECT_EQ(Hear({[] { Manager::PlayClickSound(); }, [] { Manager::PlayLucky666ReelSound(); },
                  [] { Manager::PlayStarSound(true); }, [] { Manager::PlayStarSound(false); }}),
            "Click Lucky666Reel StarChaos StarHuman");
  // Reality has no hit sound of its own here and takes the default; the critical hit comes on top,
  // so one call starts two clips.
  EXPECT_EQ(Hear({[] { Manager::PlayHitSound(ElementType::Wood, false, ""); },
                  [] { Manager::PlayHitSound(ElementType::Reality, true, ""); }}),
            "HitWood HitDefault CritHit");
  AudioClipRef& ice = Manager::GetClips().hitSoundIce;
  const AudioClipRef kept = std::exchange(ice, {});
  EXPECT_EQ(Hear({[] { Manager::PlayHitSound(ElementType::Ice, false, ""); }}), "HitDefault");
  ice = kept;
  // None makes no sound when hurt, while a death with Gender(7) takes the female one.
  EXPECT_EQ(Hear({[] { Manager::PlayAllyHurtSound(Gender::None); }, [] { Manager::PlayAllyHurtSound(Gender::Male); },
                  [] { Manager::PlayAllyDeathSound(Gender::Female); }, [] { Manager::PlayAllyDeathSound(Gender(7)); }}),
            "AllyHurtMale AllyDieFemale AllyDieFemale");
  EXPECT_EQ(Hear({[] { Manager::PlayStatusSound(BuffId::SpellbreakerMark); },
                  [] { Manager::PlayStatusSound(BuffId::Burrow); }, [] { Manager::PlayStatusSound(BuffId::AddLuck); }}),
            "TauntApply StealthApply Buff");
  EXPECT_EQ(Hear({[] { Manager::PlayItemUseSound(ItemEffectType::Torch); },
                  [] { Manager::PlayItemUseSound(ItemEffectType(9)); }}),
            "ItemTorch");
  EXPECT_EQ(Hear({[] { Manager::PlayLucky666StateSound(-3); }, [] { Manager::PlayLucky666StateSound(4); },
                  [] { Manager::PlayLucky666StateSound(5); }}),
            "Lucky666StateMinus3 Lucky666StateStop");
  EXPECT_TRUE(Log::Has("幸运666背景状态无对应音效：5", LogLevel::Error));
}

TEST_F(AudioManagerTest, SoundsThatLastAreStoppedButNotThoseOfOthers) {
  EXPECT_EQ(Hear({AudioManager::PlayCatchLoopSound, AudioManager::PlayChargingSound, AudioManager::StopCatchLoopSound}),
            "(CatchLoop) Charging");
  AudioManager::StopChargingSound();
  EXPECT_EQ(Hear({AudioManager::PlayLucky666ScrollingSound, AudioManager::PlayLucky666ScrollingSound,
                  AudioManager::StopLucky666ScrollingSound, AudioManager::StopLucky666ScrollingSound}),
            "(Lucky666Scrolling) (Lucky666Scrolling)");

  AudioManager::PlayCatchLoopSound();
  // The loop has run out by then and Victory takes its source. The late stop has to tell what the
  // source plays now, or Victory would come out in brackets.
  for (int i = 0; i < 1200; ++i) world.Step();  // over by itself
  heard.Take();
  AudioManager::PlayVictorySound();
  AudioManager::StopCatchLoopSound();
  EXPECT_EQ(heard.Take(), "Victory") << "its source plays something else by now";
}

TEST(GameSettingsTest, TheTownsGiftsAreSavedAtOnce) {
  const auto file = Paths::Data() / "preferences.json";
  GameSettings::SetTownGiftsExpanded(false);
  GameSettings::SetSkipSpVideo(true);
  // A file that isn't there yet counts as 0 bytes. The size is read again after the setter, with
  // no frame or saving call between, so a change shows that the setter itself wrote.
  const auto before = std::filesystem::exists(file) ? std::filesystem::file_size(file) : 0;
  EXPECT_TRUE(GameSettings::SkipSpVideo());
  GameSettings::SetTownGiftsExpanded(true);
  EXPECT_TRUE(GameSettings::TownGiftsExpanded());
  EXPECT_NE(std::filesystem::file_size(file), before);
  GameSettings::SetSkipSpVideo(false);
}

}  // namespace
}  // namespace sixfold
