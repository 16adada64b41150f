#include "engine/media/AudioSource.h"

#include <gtest/gtest.h>

#include "engine/core/World.h"
#include "support/HeardSounds.h"

namespace sixfold {
namespace {

class AudioSourceTest : public testing::Test {
 protected:
  // Half a second is the length the play times below are measured against.
  AudioSourceTest() { clip.length = 0.5f; }
  void Run(double seconds) {
    // Adding 0.5 rounds to the nearest frame, so 0.4 s is 24 steps even if the product falls just
    // short.
    for (int frames = int(seconds * 60 + 0.5); frames > 0; --frames) world.Step();
  }
  HeardSounds output;
  // Declared after the output it points to and before the world, so it is in place for the world's
  // whole life.
  StandIn<SoundOutput> in{output};
  World world;
  AudioClip clip;
};

TEST_F(AudioSourceTest, PlaysForAsLongAsItsClipLasts) {
  AudioSource* source = Node::Create("Source")->Add<AudioSource>();
  source->Play();
  EXPECT_FALSE(source->IsPlaying()) << "nothing to play";
  source->SetClip(&clip);
  source->SetVolume(0.5f);
  source->Play();
  Time::SetScale(10);  // sounds take real time
  Run(0.4);
  EXPECT_TRUE(source->IsPlaying());
  source->SetVolume(2);
  ASSERT_EQ(output.voices.size(), 1u);
  // A volume of 2 is cut to 1, and the change reaches the voice already playing.
  EXPECT_EQ(output.voices[0].volume, 1);
  // 0.6 s in all, past the clip's half second.
  Run(0.2);
  EXPECT_FALSE(source->IsPlaying());

  source->SetLoop(true);
  source->Play();
  EXPECT_FALSE(output.voices[0].stopped) << "its last samples are still in the device";
  Run(100);
  EXPECT_TRUE(source->IsPlaying());
  // Setting the clip it already has must not interrupt it.
  source->SetClip(&clip);
  EXPECT_TRUE(source->IsPlaying());
  source->GetNode().SetActive(false);
  EXPECT_FALSE(source->IsPlaying());
  EXPECT_TRUE(output.voices[1].loop && output.voices[1].stopped);
}

TEST_F(AudioSourceTest, MusicGoesOnWhereItWasStoppedAndSoundsBeginAnew) {
  AudioSource* source = Node::Create("Source")->Add<AudioSource>();
  AudioClip other = clip;
  source->SetClip(&clip);
  // True if the voice started by Continue() has the same number as the one before it, which is how
  // the device is asked to resume instead of beginning anew.
  const auto goesOn = [&] {
    source->Stop();
    source->Continue();
    const size_t count = output.voices.size();
    return count > 1 && output.voices[count - 1].number == output.voices[count - 2].number;
  };
  source->Play();
  EXPECT_FALSE(goesOn());
  source->SetLoop(true);
  source->Play();
  EXPECT_TRUE(goesOn());
  source->SetClip(&other);
  EXPECT_FALSE(goesOn()) << "another piece has its own beginning";
  // The new piece has played once by now, so it can be resumed in its turn.
  EXPECT_TRUE(goesOn() && source->IsPlaying());
}

TEST_F(AudioSourceTest, NothingIsHeardWhileTheGameIsPaused) {
  Node::Create("Ears")->Add<AudioListener>();
  world.NotifyPause(true);
  EXPECT_TRUE(output.paused);
  world.NotifyPause(false);
  EXPECT_FALSE(output.paused);
}

}  // namespace
}  // namespace sixfold
