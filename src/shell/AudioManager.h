// The one place where the game plays sound.
#pragma once
#include <string>

#include "shell/ManagerSingleton.h"

namespace sixfold {

struct AudioClip;

class AudioManager : public ManagerSingleton<AudioManager> {
 public:
  static void PlayMusic(const AudioClip* clip);  // the one that plays goes on; none stops the music
  static const AudioClip* GetUIBgm(const std::string& uiName);  // a panel's own music, or none
  using BgmPush = int;
  static BgmPush PushUIBgm(const AudioClip* clip);
  static void PopUIBgm(BgmPush push);
  static void ForgetMusicBeforeVideo();
  static void PlayClickSound();
};

}  // namespace sixfold
