/*
 * Plays clips and feeds through the real sound device code and judges the result by the samples it
 * writes. SDL's disk driver puts them into a file that grows while the tests run, so each check
 * notes how long the file is, acts, and waits for enough samples to follow. Positions and counts
 * are in samples, two to a frame, unless said otherwise. The device runs on its own, so the exact
 * place at which an action takes effect has to be found in the recording.
 */
#include "engine/media/SoundOutput.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <limits>
#include <thread>

#include "engine/core/World.h"
#include "engine/media/AudioClip.h"
#include "engine/platform/Module.h"

namespace sixfold {
namespace {

// A steady 1000 is easy to find again in the mix.
struct Hum : SoundFeed {
  void Read(int16_t* samples, size_t count) override { std::fill_n(samples, count, int16_t(1000)); }
};

// The real device's code, into a file instead of a loudspeaker, twenty times as fast.
class SoundOutputTest : public testing::Test {
 protected:
  SoundOutputTest() {
    // The driver reads these variables when the device is opened, so they must be set before the
    // call below.
    setenv("SDL_AUDIODRIVER", "disk", 1);
    setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
    setenv("SDL_DISKAUDIODELAY", "1", 1);
    SDL_LogSetOutputFunction(nullptr, nullptr);  // it warns of the file
    const auto open = reinterpret_cast<SoundOutput* (*)()>(FindInModule("sound", "OpenSoundOutput"));
    output.reset(open ? open() : nullptr);
  }
  ~SoundOutputTest() override {
    // The device goes first, because it writes to the file that is removed here.
    output.reset();
    setenv("SDL_AUDIODRIVER", usual.c_str(), 1);
    std::filesystem::remove(file);
  }
  // A fatal assertion needs a function that returns nothing, which rules out the constructor, so a
  // device that did not open is reported here.
  void SetUp() override { ASSERT_TRUE(output); }

  size_t Written() const { return std::filesystem::file_size(file) / 2; }  // in samples, two for each frame
  void WaitUntilWritten(size_t count) const {
    // Gives up after about a minute, so that a device that has stopped writing fails a check
    // instead of hanging the program.
    for (int i = 0; i < 60000 && Written() < count; ++i) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  std::vector<int16_t> Samples(size_t from, size_t count) const {
    WaitUntilWritten(from + count);
    // Starts as zeros: whatever the file does not yet hold reads as silence.
    std::vector<int16_t> samples(count);
    std::ifstream in(file, std::ios::binary);
    in.seekg(std::streamoff(from * 2)).read(reinterpret_cast<char*>(samples.data()), std::streamsize(count * 2));
    return samples;
  }

  const std::string file = std::filesystem::temp_directory_path() / ("sound-" + std::to_string(getpid()));
  // Members are set up before the constructor's body runs, so this still sees the variable's
  // earlier value.
  const std::string usual = std::getenv("SDL_AUDIODRIVER");
  std::unique_ptr<SoundOutput> output;
};

TEST_F(SoundOutputTest, ShortAndLongClipsAndFeedsAreMixed) {
  constexpr size_t kSettled = 8192;
  size_t read = 0;
  // The loudest sample of the next fifth of a second that the device takes.
  const auto loudest = [&] {
    read = Written() + kSettled;  // what lies in the device's buffer is over
    const std::vector<int16_t> samples = Samples(read, SoundOutput::kRate / 5 * 2);
    int most = 0;
    for (const int16_t sample : samples) most = std::max(most, std::abs(int(sample)));
    return most;
  };
  // How loud a sound was in the last millisecond before the silence that loudest() found.
  const auto ending = [&] {
    // Goes back to where the file ended when loudest() was called, so the stretch it skipped is
    // searched, in which the sound died away.
    std::vector<int16_t> samples = Samples(read - kSettled, kSettled);
    while (!samples.empty() && samples.back() == 0) samples.pop_back();
    int most = 0;
    // The last 96 samples, or 48 frames. The smaller of the two lengths is taken away because an
    // unsigned difference below zero would wrap.
    for (size_t i = samples.size() - std::min<size_t>(samples.size(), 96); i < samples.size(); ++i)
      most = std::max(most, std::abs(int(samples[i])));
    return most;
  };
  EXPECT_EQ(loudest(), 0);

  const AudioClip* sound = Assets::Load<AudioClip>("Assets/Audio/Sound/Victory.ogg");
  const AudioClip* music = Assets::Load<AudioClip>("Assets/Audio/Music/Title.ogg");
  ASSERT_TRUE(sound && music);
  EXPECT_GT(music->length, 20);
  int voice = 0;
  for (const AudioClip* clip : {sound, music}) {
    SCOPED_TRACE(clip->Name());
    // Looped, so that even the short clip is still sounding at the later checks.
    output->Play(++voice, *clip, 1, true);
    EXPECT_GT(loudest(), 1000);
    // Silent but not stopped: the same voice must come back when its volume does.
    output->SetVolume(voice, 0);
    EXPECT_EQ(loudest(), 0);
    output->SetVolume(voice, 1);
    output->Pause(true);
    EXPECT_EQ(loudest(), 0);
    output->Pause(false);
    EXPECT_GT(loudest(), 1000);
    output->Stop(voice);
    EXPECT_EQ(loudest(), 0);
  }
  // Each stop may fall on another part of the wave, so one quiet ending would prove little.
  for (int i = 0; i < 5; ++i) {
    output->Play(++voice, *sound, 1, true);
    EXPECT_GT(loudest(), 1000);
    output->Stop(voice);
    EXPECT_EQ(loudest(), 0);
    EXPECT_LT(ending(), 400) << "it clicks";
  }
  // Each is quiet and none is stopped, so the feed below has to be heard on top of them.
  for (int i = 0; i < 50; ++i) output->Play(++voice, *sound, 0.01f, false);  // more than there are channels at first

  const auto hum = std::make_shared<Hum>();
  output->Add(hum);
  EXPECT_GE(loudest(), 1000);
  output->Remove(hum);
}

TEST_F(SoundOutputTest, AButtonsClickIsHeardToItsEnd) {
  const AudioClip* click = Assets::Load<AudioClip>("Assets/Audio/Sound/Click.ogg");
  ASSERT_TRUE(click);
  const size_t from = Written();
  output->Play(1, *click, 1, false);
  // At two samples to a frame this is half a second.
  std::vector<int16_t> samples = Samples(from, SoundOutput::kRate);
  while (!samples.empty() && samples.back() == 0) samples.pop_back();
  ASSERT_FALSE(samples.empty());
  // The last sample that is not zero must already be faint; a large one would mean the sound was
  // cut.
  EXPECT_LT(std::abs(int(samples.back())), 400) << "it breaks off";
}

// Plays for three seconds, stops, plays the same voice again, and then records the piece from its
// beginning as another voice. The resumed part is looked for in that recording by its loudness,
// since exact samples need not line up.
TEST_F(SoundOutputTest, MusicGoesOnWhereItWasStopped) {
  constexpr size_t kSecond = SoundOutput::kRate * 2, kPart = kSecond / 100;  // in samples
  const AudioClip* music = Assets::Load<AudioClip>("Assets/Audio/Music/Title.ogg");
  ASSERT_TRUE(music);
  const auto isHeard = [](int16_t sample) { return sample != 0; };
  // Both return the place in the recording.
  const auto play = [&](int voice) {
    const size_t from = Written();
    output->Play(voice, *music, 1, true);
    // Reads until one second after Play() returned, however far the file grew during the call.
    const std::vector<int16_t> samples = Samples(from, Written() + kSecond - from);
    return from + size_t(std::ranges::find_if(samples, isHeard) - samples.begin());
  };
  const auto stop = [&](int voice) {
    const size_t from = Written();
    output->Stop(voice);
    const std::vector<int16_t> samples = Samples(from, Written() + kSecond - from);
    // The base of a reverse iterator is one past the element found, so this is the end of the last
    // heard sample.
    return from + size_t(std::find_if(samples.rbegin(), samples.rend(), isHeard).base() - samples.begin());
  };
  // How loud it is in each hundredth of a second.
  const auto loudness = [&](size_t from, size_t count) {
    std::vector<double> parts(count / kPart);
    const std::vector<int16_t> samples = Samples(from, count);
    // A remainder shorter than a hundredth of a second is left out, as it would look too quiet.
    for (size_t i = 0; i < parts.size() * kPart; ++i) parts[i / kPart] += std::abs(int(samples[i]));
    return parts;
  };

  const size_t begun = play(1);
  WaitUntilWritten(begun + 3 * kSecond);
  const size_t played = stop(1) - begun;
  // Leaves out the first second after resuming and keeps the next two, as 200 parts.
  const std::vector<double> later = loudness(play(1) + kSecond, 2 * kSecond);
  stop(1);
  // Long enough to hold the stretch sought, which ends three seconds after the stopping place,
  // with a second to spare.
  const std::vector<double> piece = loudness(play(2), played + 4 * kSecond);

  size_t place = 0;
  double least = std::numeric_limits<double>::max();
  // Lays the resumed part over the piece at each hundredth of a second and keeps the place where
  // the loudness differs least.
  for (size_t at = 0; at + later.size() < piece.size(); ++at) {
    double difference = 0;
    for (size_t i = 0; i < later.size(); ++i) difference += std::abs(later[i] - piece[at + i]);
    if (difference < least) least = difference, place = at;
  }
  // The sample began one second after resuming. If 3.1 s had been played, it should be found near
  // part 410, at 4.1 s.
  EXPECT_NEAR(double(place * kPart) / kSecond, double(played) / kSecond + 1, 0.3);
}

}  // namespace
}  // namespace sixfold
