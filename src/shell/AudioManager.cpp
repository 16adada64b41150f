#include "shell/AudioManager.h"

#include "engine/media/AudioClip.h"
#include "engine/media/VideoClip.h"

namespace sixfold {

void AudioManager::PlayMusic(const AudioClip*) {}
const AudioClip* AudioManager::GetUIBgm(const std::string&) { return nullptr; }
AudioManager::BgmPush AudioManager::PushUIBgm(const AudioClip*) { return 0; }
void AudioManager::PopUIBgm(BgmPush) {}
void AudioManager::ForgetMusicBeforeVideo() {}
void AudioManager::PlayClickSound() {}

template <> std::unique_ptr<AudioClip> Assets::Make<AudioClip>(const std::string&, const std::string&) { return nullptr; }
template <> std::unique_ptr<VideoClip> Assets::Make<VideoClip>(const std::string&, const std::string&) { return nullptr; }

}  // namespace sixfold
