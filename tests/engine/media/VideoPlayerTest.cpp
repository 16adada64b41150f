/*
 * Checks that a video player shows the right picture for the moment, reports its events in order
 * and keeps its sound in step. The world is stepped sixty times a second under a clock the tests
 * control, and the picture number is read back from the brightness of the decoded frame. Each
 * event adds a letter to one string, so a single comparison covers both which events came and in
 * what order. The sound test differs in that it waits in real time for a decoding thread.
 */
#include "engine/media/VideoPlayer.h"

#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <fstream>

#include "engine/core/World.h"
#include "engine/draw/PictureStore.h"
#include "engine/media/MediaSystem.h"
#include "engine/media/VideoClip.h"
#include "engine/platform/SystemClock.h"
#include "support/HeardSounds.h"
#include "support/StalledVideo.h"

namespace sixfold {
namespace {

// The clip shows 40 pictures in two seconds, each a little brighter than the last, and has a low and a high tone.
constexpr int kPictures = 40, kRate = 20;

class VideoPlayerTest : public testing::Test {
 protected:
  VideoPlayerTest() {
    // Some tests provoke failures on purpose, and their messages would clutter the output.
    Log::SetQuiet(true);
    Log::Clear();
    MediaSystem::Install(world);
    clip = Assets::Load<VideoClip>("Assets/Videos/Test/Count.mp4");
  }
  // The letters are e for ended, f for failed and p for prepared. All players of a test write to
  // the same string, so with several it shows their events together.
  VideoPlayer* Player(const VideoClip* played) {
    VideoPlayer* player = Node::Create("Video")->Add<VideoPlayer>();
    player->SetClip(played);
    player->ended.Add([this] { heard += "e"; });
    player->failed.Add([this](const std::string&) { heard += "f"; });
    player->prepared.Add([this] { heard += "p"; });
    return player;
  }
  void Run(double seconds) {
    for (int frames = int(std::lround(seconds * 60)); frames > 0; --frames) world.Step();
  }
  // The number of the picture that is shown, −1 without one.
  static int Shown(const VideoPlayer& player) {
    // Called first so that the texture has the picture due now.
    MediaSystem::ShowPictures();
    const VideoPicture& picture = player.GetTexture()->GetBody().video;
    // Reads the brightness in the middle of the 64 by 96 picture. Number n has 16 + 5n, so a value
    // of 91 is number 15, and rounding absorbs small coding errors.
    return picture.y ? int(std::lround((picture.y[48 * picture.yStride + 32] - 16) / 5.0)) : -1;
  }
  // At 2.1 s this is 42, which wraps to picture 2. The small addition keeps a product such as
  // 0.9999 from being taken for the picture before.
  static int Expected(double moment) { return int(std::floor(moment * kRate + 0.01)) % kPictures; }

  ManualClock clock;
  // Stands before the world, so the world never runs on the system's own clock.
  StandIn<SystemClock> standIn{clock};
  World world;
  const VideoClip* clip;
  std::string heard;
};

TEST_F(VideoPlayerTest, ClipsKnowTheirSizeAndLength) {
  ASSERT_TRUE(clip);
  EXPECT_EQ(clip->width, 64);
  EXPECT_EQ(clip->height, 96);
  EXPECT_FLOAT_EQ(clip->length, 2);
}

TEST_F(VideoPlayerTest, ShowsThePictureOfTheMomentAndLoopsWithoutAGap) {
  VideoPlayer* player = Player(clip);
  player->SetLoop(true);
  EXPECT_EQ(player->GetTexture()->Size(), Vec2(64, 96));
  player->Prepare();
  Run(0.1);
  EXPECT_TRUE(player->IsPrepared());
  EXPECT_EQ(Shown(*player), 0) << "ready to be seen before it plays";

  player->Play();
  // 300 frames are five seconds, or two and a half rounds: hence one p and two e below.
  for (int frame = 1; frame <= 300; ++frame) {
    world.Step();
    ASSERT_EQ(Shown(*player), Expected(frame / 60.0)) << "frame " << frame;
  }
  EXPECT_EQ(heard, "pee");

  // Unseen for a while, then again: what lies between is not decoded.
  Run(1000.5);
  // 1005.5 s is picture 20110, and 502 whole rounds of 40 leave number 30.
  EXPECT_EQ(Shown(*player), Expected(1005.5));
}

// The second key picture belongs at 1.5 s and is decoded some pictures earlier.
TEST_F(VideoPlayerTest, CatchesUpAfterAStallOfAnyLength) {
  // From 1.05 s to 1.95 s in steps of one picture, on both sides of the key picture. Nothing asks
  // for a picture during the run, so the player has to catch up in one go.
  for (int frames = 63; frames < 120; frames += 3) {
    VideoPlayer* player = Player(clip);
    player->Play();
    Run(frames / 60.0);
    ASSERT_EQ(Shown(*player), Expected(frames / 60.0)) << "after frame " << frames;
    player->Stop();
  }
}

TEST_F(VideoPlayerTest, ADelayedClipStartsWhenItIsReady) {
  DelayVideos(0.5);
  VideoPlayer *player = Player(clip), *stopped = Player(clip);
  player->Play();
  stopped->Play();
  Run(0.4);
  EXPECT_EQ(Shown(*player), -1);
  // Stopped while still waiting, so it may not report that it is ready: one p is expected for the
  // two players.
  stopped->Stop();
  Run(0.4);
  EXPECT_EQ(heard, "p");
  // Ready after 0.5 of 0.8 s, so 0.3 s have played, give or take a frame.
  EXPECT_NEAR(player->Position(), 0.3, 0.02);
  EXPECT_EQ(Shown(*player), Expected(player->Position()));
}

TEST_F(VideoPlayerTest, FollowsGameTimeAndItsSpeed) {
  VideoPlayer* player = Player(clip);
  player->Play();
  Run(0.5);
  EXPECT_NEAR(player->Position(), 0.5, 1e-6);
  player->SetSpeed(1.5f);
  Time::SetScale(2);
  Run(0.2);
  // 0.5 + 0.2 * 1.5 * 2 = 1.1: the player's speed and the game's multiply.
  EXPECT_NEAR(player->Position(), 1.1, 1e-6);
  player->GetNode().SetActive(false);
  Run(5);
  EXPECT_NEAR(player->Position(), 1.1, 1e-6);
  player->GetNode().SetActive(true);
  world.NotifyPause(true);  // the window is minimised
  Run(5);
  EXPECT_NEAR(player->Position(), 1.1, 1e-6);
  world.NotifyPause(false);

  player->Pause();
  EXPECT_EQ(Shown(*player), Expected(1.1));
  Run(5);
  EXPECT_EQ(Shown(*player), Expected(1.1)) << "the picture stays";
  player->Play();
  // At three times the speed the remaining 0.9 s are over well within this second.
  Run(1);
  EXPECT_FALSE(player->IsPlaying());
  EXPECT_EQ(Shown(*player), kPictures - 1) << "and so does the last one";
  EXPECT_EQ(heard, "pe");

  player->SetSpeed(1);
  Time::SetScale(1);
  // Playing after the end starts from 0 again, unlike playing after a pause.
  player->Play();
  Run(0.25);
  EXPECT_EQ(Shown(*player), Expected(0.25)) << "from the beginning";
  player->Stop();
  // Stopping takes the picture away, where pausing and ending leave it.
  EXPECT_EQ(Shown(*player), -1);
  EXPECT_FALSE(player->IsPrepared());
  EXPECT_EQ(player->Position(), 0);
}

TEST_F(VideoPlayerTest, WhatCannotBePlayedFailsAndEnds) {
  const std::string folder = std::filesystem::temp_directory_path() / ("videos-" + std::to_string(getpid()));
  std::filesystem::create_directories(folder);
  // Puts the bytes into a file and makes a clip from it; the result is null if the clip cannot be
  // made.
  const auto write = [&](const std::string& name, const std::string& bytes) {
    std::ofstream(folder + "/" + name, std::ios::binary) << bytes;
    return Assets::Make<VideoClip>("", folder + "/" + name);
  };
  std::ifstream file(clip->path, std::ios::binary);
  const std::string whole((std::istreambuf_iterator<char>(file)), {});
  // In an MP4 file the box called mdat holds the coded pictures and sound. Cutting there leaves a
  // readable description with nothing to play.
  const size_t pictures = whole.find("mdat");
  ASSERT_NE(pictures, std::string::npos);
  const std::unique_ptr<VideoClip> headOnly = write("head.mp4", whole.substr(0, pictures));
  // Keeps the file's length and description, but every byte of the coded data is the same letter.
  const std::unique_ptr<VideoClip> noise =
      write("noise.mp4", whole.substr(0, pictures + 4) + std::string(whole.size() - pictures - 4, 'x'));
  // Filled in by hand, because there is no file from which a clip could be made.
  VideoClip gone;
  gone.length = 1;
  gone.path = folder + "/gone.mp4";

  // The list needs a single type for all its elements, hence the cast of the null pointer and the
  // const views.
  for (const VideoClip* broken : {static_cast<const VideoClip*>(nullptr), &std::as_const(gone),
                                  &std::as_const(*headOnly), &std::as_const(*noise)}) {
    SCOPED_TRACE(broken ? broken->path : "no clip");
    heard.clear();
    VideoPlayer* player = Player(broken);
    player->Play();
    Run(0.1);
    // A failure is followed by the end, so whoever waits for the end is not left waiting; p never
    // comes.
    EXPECT_EQ(heard, "fe");
    EXPECT_TRUE(player->Failed());
    EXPECT_FALSE(player->IsPlaying());
    EXPECT_NE(player->Error(), "");
  }

  // A download that broke off: it plays as far as it goes.
  heard.clear();
  const std::unique_ptr<VideoClip> half = write("half.mp4", whole.substr(0, pictures + (whole.size() - pictures) / 2));
  VideoPlayer* player = Player(half.get());
  player->Play();
  Run(3);
  EXPECT_EQ(heard, "pe");

  for (const char* bytes : {"", "no video", "\0\0\0\1moov\xff\xff\xff\xff\xff\xff\xff\xff"})
    EXPECT_FALSE(write("nothing.mp4", bytes));
  std::filesystem::remove_all(folder);
}

TEST_F(VideoPlayerTest, SeveralPlayAtOnceAndMayGoAtAnyMoment) {
  std::vector<VideoPlayer*> players;
  for (int i = 0; i < 4; ++i) {
    players.push_back(Player(clip));
    players.back()->Play();
    Run(0.2);
  }
  // Started 0.2 s apart, they have played 0.8, 0.6, 0.4 and 0.2 s, which makes pictures 16, 12, 8
  // and 4.
  for (int i = 0; i < 4; ++i) EXPECT_EQ(Shown(*players[size_t(i)]), Expected(0.8 - i * 0.2));
  const std::shared_ptr<Texture> texture = players[0]->GetTexture();
  // Destroys one player from inside another's event, while the players are being run.
  players[1]->ended.Add([&] { Destroy(&players[2]->GetNode()); });
  Destroy(&players[0]->GetNode());
  Run(1.4);
  // The second player reaches 0.6 + 1.4 = 2 s and ends. The first and third are destroyed before
  // their end and the fourth is at 1.6 s, so there is one e.
  EXPECT_EQ(heard, "ppppe");
  Player(clip)->Prepare();  // still opening when the world ends
  EXPECT_FALSE(texture->GetBody().video.y) << "released with its player, whoever holds the texture";
}

// How strong a tone is in what the feeds play next.
double Strength(HeardSounds& output, double pitch, double seconds = 0.1) {
  std::vector<int16_t> samples(size_t(seconds * SoundOutput::kRate) * 2);
  for (const auto& feed : output.feeds) feed->Read(samples.data(), samples.size());
  double a = 0, b = 0;
  for (size_t i = 0; i < samples.size(); i += 2) {
    // Every second sample is used, so i / 2 is the frame and one channel is measured. Over 0.1 s
    // the tones of 440 and 880 make 44 and 88 whole turns, so neither shows up in the other's
    // result.
    const double turn = 2 * 3.14159265 * pitch * double(i / 2) / SoundOutput::kRate;
    a += samples[i] * std::cos(turn), b += samples[i] * std::sin(turn);
  }
  // Divides by half the number of frames, so that a pure tone gives its own amplitude.
  return std::hypot(a, b) / double(samples.size() / 4);
}

TEST_F(VideoPlayerTest, TheSoundFollowsThePictures) {
  HeardSounds output;
  const StandIn<SoundOutput> in(output);
  VideoPlayer* player = Player(clip);
  player->SetLoop(true);
  // With these volumes the low tone is heard and the high one is not.
  player->SetVolume(1, 0);
  player->Play();
  const auto settle = [&] {  // until the thread has decoded all of it
    // Asks for two seconds, the whole clip, at each try and gives up after 6000 pauses of 5 ms, or
    // about 30 s.
    for (int i = 0; i < 6000 && Strength(output, 440, 2) < 1000; ++i)
      std::this_thread::sleep_for(std::chrono::milliseconds(5));
    world.Step();
  };
  Run(0.1);
  ASSERT_EQ(output.feeds.size(), 1u);
  settle();
  EXPECT_GT(Strength(output, 440), 2000);
  EXPECT_LT(Strength(output, 880), 100) << "each track has its volume";

  player->SetVolume(0.5f);
  world.Step();
  EXPECT_NEAR(Strength(output, 880), Strength(output, 440), 200);
  // Twice the speed doubles the pitch, so the low tone of 440 is now looked for at 880.
  player->SetSpeed(2);
  player->SetVolume(1, 0);
  world.Step();
  EXPECT_GT(Strength(output, 880), 1000) << "faster is higher";
  EXPECT_LT(Strength(output, 440), 200);

  player->SetMuted(true);
  world.Step();
  EXPECT_EQ(Strength(output, 880), 0);
  player->SetMuted(false);
  player->Pause();
  // Without a step in between: pausing must silence the feed at once.
  EXPECT_EQ(Strength(output, 880), 0);
  player->Stop();
  EXPECT_TRUE(output.feeds.empty());
}

}  // namespace
}  // namespace sixfold
