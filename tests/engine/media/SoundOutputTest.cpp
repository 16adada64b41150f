#include "engine/media/SoundOutput.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/core/World.h"
#include "engine/media/AudioClip.h"
#include "engine/platform/Module.h"

namespace sixfold {
namespace {

struct Hum : SoundFeed {
  void Read(int16_t* samples, size_t count) override { std::fill_n(samples, count, int16_t(1000)); }
};

// The real device's code, into a file instead of a loudspeaker, twenty times as fast.
TEST(SoundOutputTest, ShortAndLongClipsAndFeedsAreMixed) {
  const std::string file = std::filesystem::temp_directory_path() / ("sound-" + std::to_string(getpid()));
  const std::string usual = std::getenv("SDL_AUDIODRIVER");
  setenv("SDL_AUDIODRIVER", "disk", 1);
  setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
  setenv("SDL_DISKAUDIODELAY", "1", 1);
  SDL_LogSetOutputFunction(nullptr, nullptr);  // it warns of the file
  const auto open = reinterpret_cast<SoundOutput* (*)()>(FindInModule("sound", "OpenSoundOutput"));
  ASSERT_TRUE(open);
  std::unique_ptr<SoundOutput> output(open());
  ASSERT_TRUE(output);

  constexpr size_t kSettled = 8192;
  size_t read = 0;
  // The loudest sample of the next fifth of a second that the device takes.
  const auto loudest = [&] {
    constexpr size_t kPart = SoundOutput::kRate / 5 * 2;
    std::vector<int16_t> samples(kPart);
    const auto written = [&] { return std::filesystem::file_size(file) / 2; };
    read = written() + kSettled;  // what lies in the device's buffer is over
    for (int i = 0; i < 60000 && written() < read + kPart; ++i)
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    std::ifstream from(file, std::ios::binary);
    from.seekg(std::streamoff(read * 2)).read(reinterpret_cast<char*>(samples.data()), kPart * 2);
    int most = 0;
    for (const int16_t sample : samples) most = std::max(most, std::abs(int(sample)));
    return most;
  };
  // How loud a sound was in the last millisecond before the silence that loudest() found.
  const auto ending = [&] {
    std::vector<int16_t> samples(kSettled);
    std::ifstream from(file, std::ios::binary);
    from.seekg(std::streamoff((read - samples.size()) * 2)).read(reinterpret_cast<char*>(samples.data()), kSettled * 2);
    while (!samples.empty() && samples.back() == 0) samples.pop_back();
    int most = 0;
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
    output->Play(++voice, *clip, 1, true);
    EXPECT_GT(loudest(), 1000);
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
  for (int i = 0; i < 5; ++i) {
    output->Play(++voice, *sound, 1, true);
    EXPECT_GT(loudest(), 1000);
    output->Stop(voice);
    EXPECT_EQ(loudest(), 0);
    EXPECT_LT(ending(), 400) << "it clicks";
  }
  for (int i = 0; i < 50; ++i) output->Play(++voice, *sound, 0.01f, false);  // more than there are channels at first

  const auto hum = std::make_shared<Hum>();
  output->Add(hum);
  EXPECT_GE(loudest(), 1000);
  output->Remove(hum);
  output.reset();
  setenv("SDL_AUDIODRIVER", usual.c_str(), 1);
  std::filesystem::remove(file);
}

}  // namespace
}  // namespace sixfold
