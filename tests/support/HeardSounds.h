// A sound device that writes down what it is told: StandIn<SoundOutput> in(heard);
#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "engine/media/AudioClip.h"
#include "engine/media/SoundOutput.h"

class HeardSounds : public sixfold::SoundOutput {
 public:
  struct Voice {
    const sixfold::AudioClip* clip;
    float volume;
    bool loop, stopped = false;
  };
  std::vector<Voice> voices;
  std::vector<std::shared_ptr<sixfold::SoundFeed>> feeds;
  bool paused = false;

  // The names of the clips that were started, and what was stopped of them in brackets. Forgets them.
  std::string Take() {
    std::string names;
    for (const Voice& voice : voices) {
      const std::string name(voice.clip->Name());
      names += (names.empty() ? "" : " ") + (voice.stopped ? "(" + name + ")" : name);
    }
    for (Voice& voice : voices) voice.clip = nullptr;
    forgotten_ += int(voices.size());
    voices.clear();
    return names;
  }

  bool Audible() const override { return true; }
  int Play(const sixfold::AudioClip& clip, float volume, bool loop) override {
    voices.push_back({&clip, volume, loop});
    return forgotten_ + int(voices.size());
  }
  void Stop(int voice) override {
    if (Voice* at = Find(voice)) at->stopped = true;
  }
  void SetVolume(int voice, float volume) override {
    if (Voice* at = Find(voice)) at->volume = volume;
  }
  void Pause(bool pauses) override { paused = pauses; }
  void Add(std::shared_ptr<sixfold::SoundFeed> feed) override { feeds.push_back(std::move(feed)); }
  void Remove(const sixfold::SoundFeed* feed) override {
    std::erase_if(feeds, [&](const auto& other) { return other.get() == feed; });
  }

 private:
  Voice* Find(int voice) {
    const int place = voice - forgotten_ - 1;
    return place >= 0 && place < int(voices.size()) ? &voices[size_t(place)] : nullptr;
  }
  int forgotten_ = 0;
};
