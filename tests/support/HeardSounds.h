// A sound device that records what it is told to play: StandIn<SoundOutput> in(heard);
#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "engine/core/World.h"
#include "engine/media/AudioClip.h"
#include "engine/media/SoundOutput.h"

class HeardSounds : public sixfold::SoundOutput {
 public:
  struct Voice {
    int number;
    const sixfold::AudioClip* clip;
    float volume;
    bool loop, stopped = false;
    bool silent = false;  // stopped in the frame in which it began
    int64_t from = sixfold::Time::Frame();
  };
  std::vector<Voice> voices;
  std::vector<std::shared_ptr<sixfold::SoundFeed>> feeds;
  bool paused = false;

  // Returns and clears the names of the clips started so far. Stopped clips appear in brackets.
  std::string Take() {
    std::string names;
    for (const Voice& voice : voices) {
      const std::string name(voice.clip->Name());
      names += (names.empty() ? "" : " ") + (voice.stopped ? "(" + name + ")" : name);
    }
    voices.clear();
    return names;
  }

  // The same of the music that could be heard, for however short a moment: "Town Shop".
  std::string TakeMusic() {
    constexpr float kLongestSound = 5;
    std::erase_if(voices, [](const Voice& voice) { return voice.silent || voice.clip->length < kLongestSound; });
    for (Voice& voice : voices) voice.stopped = false;
    return Take();
  }

  bool Audible() const override { return true; }
  void Play(int voice, const sixfold::AudioClip& clip, float volume, bool loop) override {
    voices.push_back({voice, &clip, volume, loop});
  }
  void Stop(int voice) override {
    if (Voice* at = Find(voice)) at->stopped = true, at->silent = at->from == sixfold::Time::Frame();
  }
  void SetVolume(int voice, float volume) override {
    if (Voice* at = Find(voice)) at->volume = volume;
  }
  void Pause(bool pauses) override { paused = pauses; }
  void Add(std::shared_ptr<sixfold::SoundFeed> feed) override { feeds.push_back(std::move(feed)); }
  void Remove(std::shared_ptr<sixfold::SoundFeed> feed) override { std::erase(feeds, feed); }

 private:
  Voice* Find(int number) {
    const auto newest =
        std::find_if(voices.rbegin(), voices.rend(), [=](const Voice& v) { return v.number == number; });
    return newest == voices.rend() ? nullptr : &*newest;
  }
};
