// Stops the music for a video, and gives it back on every way out, also when a routine is ended from outside.
#pragma once
#include "shell/AudioManager.h"

namespace sixfold {

struct MusicPause {
  MusicPause() { AudioManager::StopMusicForVideo(); }
  MusicPause(const MusicPause&) = delete;
  ~MusicPause() { AudioManager::RestoreMusicAfterVideo(); }
};

}  // namespace sixfold
