// The sound device through SDL2_mixer. Short clips are kept decoded; a long one is read while it plays.
#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <mutex>
#include <unordered_map>
#include <vector>

#include "engine/media/AudioClip.h"
#include "engine/media/SoundOutput.h"

namespace sixfold {
namespace {

// Rounds to the mixer's steps: 0.3 of 128 is 38.4, which gives 38.
int MixerVolume(float volume) { return int(volume * MIX_MAX_VOLUME + 0.5f); }

// Plays long clips through the mixer's single music stream and the others on channels, and adds
// the feeds to the finished mix. The game's calls and the device's callback meet at paused_ and
// feeds_, which is what the mutex is for.
class Mixer final : public SoundOutput {
 public:
  bool Open() {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    constexpr int kSamples = 1024;  // 21 ms
    opened_ = Mix_OpenAudioDevice(kRate, AUDIO_S16SYS, kChannels, kSamples, nullptr, 0) == 0;
    if (!opened_) return false;
    voices_.resize(size_t(Mix_AllocateChannels(32)));
    // The callback runs on the device's thread and holds a plain pointer to this object, so the
    // device has to be closed before the object is gone.
    Mix_SetPostMix([](void* self, Uint8* samples, int bytes) { static_cast<Mixer*>(self)->MixFeeds(samples, bytes); },
                   this);
    return true;
  }

  ~Mixer() override {
    if (opened_) {
      Mix_HaltChannel(-1);
      Mix_FreeMusic(music_);
      for (const auto& [clip, chunk] : chunks_) Mix_FreeChunk(chunk);
      Mix_CloseAudio();
    }
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }

  bool Audible() const override { return true; }

  void Play(int voice, const AudioClip& clip, float volume, bool loop) override {
    constexpr float kLong = 5;  // seconds. The mixer reads one clip at a time: a second long one is kept decoded, too
    if (clip.length > kLong && !Mix_PlayingMusic()) {
      // When the voice of the loaded music is played again, the file stays open and goes on at the
      // position the mixer reports, with a short fade.
      const bool goesOn = music_ && voice == musicVoice_;
      if (!goesOn) {
        Mix_FreeMusic(music_);
        music_ = Mix_LoadMUS(clip.path.c_str());
        musicVoice_ = voice;
      }
      Mix_VolumeMusic(MixerVolume(volume));
      const double from = goesOn ? Mix_GetMusicPosition(music_) : 0;
      const int fadeIn = goesOn ? 400 : 0;  // ms. In the middle of a wave it would click
      if (music_ && Mix_FadeInMusicPos(music_, loop ? -1 : 1, fadeIn, from) == 0 && paused_) Mix_PauseMusic();
      return;
    }
    Mix_Chunk* chunk = Decoded(clip);
    // During a pause a single sound is dropped, while a loop is started and paused at once, so
    // that it is there when the pause ends.
    if (!chunk || (paused_ && !loop)) return;
    const int channel = FreeChannel();
    Mix_UnregisterAllEffects(channel);  // a sound may have ended by itself just before it was faded out
    Mix_Volume(channel, MixerVolume(volume));
    voices_[size_t(channel)] = voice;
    if (Mix_PlayChannel(channel, chunk, loop ? -1 : 0) >= 0 && paused_) Mix_Pause(channel);
  }

  void Stop(int voice) override {
    if (voice == musicVoice_) Mix_HaltMusic();
    if (const int channel = ChannelOf(voice); channel >= 0) FadeOut(channel);
  }

  void SetVolume(int voice, float volume) override {
    if (voice == musicVoice_) Mix_VolumeMusic(MixerVolume(volume));
    if (const int channel = ChannelOf(voice); channel >= 0) Mix_Volume(channel, MixerVolume(volume));
  }

  void Pause(bool paused) override {
    // These calls come before the lock on purpose: the mixer holds its own lock while it calls
    // MixFeeds, which then takes mutex_. Taking the two in the opposite order here could block
    // both threads.
    paused ? Mix_Pause(-1) : Mix_Resume(-1);
    paused ? Mix_PauseMusic() : Mix_ResumeMusic();
    const std::lock_guard lock(mutex_);
    paused_ = paused;
  }

  void Add(std::shared_ptr<SoundFeed> feed) override {
    const std::lock_guard lock(mutex_);
    feeds_.push_back(std::move(feed));
  }

  void Remove(std::shared_ptr<SoundFeed> feed) override {
    // MixFeeds holds this lock for its whole run, so once Remove returns, the feed is no longer
    // read.
    const std::lock_guard lock(mutex_);
    std::erase(feeds_, feed);
  }

 private:
  Mix_Chunk* Decoded(const AudioClip& clip) {
    // Clips are told apart by their address, so a clip must stay where it is. A failed load is
    // remembered as null and not tried again.
    const auto [known, added] = chunks_.try_emplace(&clip);
    if (added) known->second = Mix_LoadWAV(clip.path.c_str());
    return known->second;
  }

  // A sound that breaks off clicks. The mixer's own fades change the volume only once in 21 ms.
  void FadeOut(int channel) const {
    static constexpr int kFrames = kRate * 30 / 1000;
    // In a pause the effect would not be run, and a sound that has ended needs no fade.
    if (paused_ || !Mix_Playing(channel)) {
      Mix_HaltChannel(channel);
      return;
    }
    const auto fade = [](int, void* stream, int bytes, void* left) {
      int16_t* samples = static_cast<int16_t*>(stream);
      int& frames = *static_cast<int*>(left);
      for (int i = 0; i < bytes / int(sizeof(int16_t)); i += kChannels) {
        // The volume falls in a straight line: with half of the frames left, a sample of 1000
        // becomes 500.
        for (int j = i; j < i + kChannels; ++j) samples[j] = int16_t(samples[j] * frames / kFrames);
        // Stays at zero, which keeps the channel silent until it expires.
        frames = std::max(frames - 1, 0);
      }
    };
    // The counter lives on the heap because the fade outlasts this call. The mixer calls the
    // second function when the effect is removed, and that frees it.
    Mix_RegisterEffect(channel, fade, [](int, void* left) { delete static_cast<int*>(left); }, new int(kFrames));
    Mix_ExpireChannel(channel, 100);  // it is silent by then
  }

  int FreeChannel() {
    const int count = int(voices_.size());
    for (int i = 0; i < count; ++i)
      if (!Mix_Playing(i)) return i;
    // When all channels are busy their number doubles: from 32 to 64, and the first new one is 32,
    // the old count.
    voices_.resize(size_t(Mix_AllocateChannels(2 * count)));
    return count;
  }

  int ChannelOf(int voice) const {
    // An entry stays after its sound has ended, so a result does not mean that the channel still
    // plays.
    const auto found = std::find(voices_.begin(), voices_.end(), voice);
    return found == voices_.end() ? -1 : int(found - voices_.begin());
  }

  void MixFeeds(Uint8* samples, int bytes) {
    const std::lock_guard lock(mutex_);
    if (paused_) return;
    for (const auto& feed : feeds_) {
      read_.resize(size_t(bytes) / sizeof(int16_t));
      // The buffer is shared by all feeds and still holds the samples of the one before, so a feed
      // must write all of it, with zeros where it is silent.
      feed->Read(read_.data(), read_.size());
      SDL_MixAudioFormat(samples, reinterpret_cast<const Uint8*>(read_.data()), AUDIO_S16SYS, Uint32(bytes),
                         SDL_MIX_MAXVOLUME);
    }
  }

  bool opened_ = false;
  std::unordered_map<const AudioClip*, Mix_Chunk*> chunks_;
  std::vector<int> voices_;  // by channel
  Mix_Music* music_ = nullptr;
  int musicVoice_ = 0;

  std::mutex mutex_;  // for what the device's thread uses, too
  bool paused_ = false;
  std::vector<std::shared_ptr<SoundFeed>> feeds_;
  std::vector<int16_t> read_;
};

}  // namespace
}  // namespace sixfold

// None without a device.
extern "C" sixfold::SoundOutput* OpenSoundOutput() {
  auto mixer = std::make_unique<sixfold::Mixer>();
  // The caller owns the result. If opening fails, the mixer is destroyed here.
  return mixer->Open() ? mixer.release() : nullptr;
}
