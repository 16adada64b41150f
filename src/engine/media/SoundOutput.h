// The sound device, opened by the first sound. Without a device or a window, this silent base class is used.
#pragma once
#include <cstddef>
#include <cstdint>
#include <memory>

#include "engine/platform/Service.h"

namespace sixfold {

struct AudioClip;

// A sound that is generated while it plays, such as a video's.
class SoundFeed {
 public:
  virtual ~SoundFeed() = default;
  // Fills in the next samples, left and right interleaved. Called on the device's thread.
  virtual void Read(int16_t* samples, size_t count) = 0;
};

class SoundOutput : public Service<SoundOutput> {
 public:
  static constexpr int kRate = 48000, kChannels = 2;  // of feeds
  static SoundOutput& Real();
  static void Close();  // the next sound opens it again

  virtual ~SoundOutput() = default;
  virtual bool Audible() const { return false; }
  // The caller gives each voice a number of its own. A voice ends by itself unless it loops. Music that was stopped
  // goes on where it was when it is played with the same number, unless other music has played since.
  virtual void Play(int voice, const AudioClip& clip, float volume, bool loop) {
    (void)voice, (void)clip, (void)volume, (void)loop;
  }
  virtual void Stop(int voice) { (void)voice; }
  virtual void SetVolume(int voice, float volume) { (void)voice, (void)volume; }
  virtual void Pause(bool paused) { (void)paused; }
  virtual void Add(std::shared_ptr<SoundFeed> feed) { (void)feed; }
  virtual void Remove(std::shared_ptr<SoundFeed> feed) { (void)feed; }
};

}  // namespace sixfold
