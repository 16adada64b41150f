// Stops the music for a video, and gives it back on every way out, also when a routine is ended from outside.
#pragma once
#include "shell/AudioManager.h"

namespace sixfold {

class MusicPause {
 public:
  MusicPause() : push(AudioManager::StopMusicForVideo()) {}
  MusicPause(const MusicPause&) = delete;
  ~MusicPause() { AudioManager::RestoreMusicAfterVideo(push); }
  void LastUntilNextScene() { push = 0; }

 private:
  AudioManager::BgmPush push;
};

}  // namespace sixfold
