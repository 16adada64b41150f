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
const AudioClip* AudioManager::GetBgm(BgmType) { return nullptr; }
void AudioManager::StopMusic() {}
void AudioManager::PlaySound(const AudioClip*) {}
void AudioManager::PlayHitSound(ElementType, bool, std::string_view) {}
void AudioManager::PlayStatusSound(BuffId) {}
void AudioManager::PlayAllyHurtSound(Gender) {}
void AudioManager::PlayAllyDeathSound(Gender) {}
void AudioManager::PlayEnemyDeathSound() {}
void AudioManager::PlayHealingSound() {}
void AudioManager::PlayGraveSound() {}
void AudioManager::PlayBuffSound() {}
void AudioManager::PlayDebuffSound() {}
void AudioManager::PlayChainSound() {}
void AudioManager::PlaySpSkillSound() {}
void AudioManager::PlayBattleStartSound() {}
void AudioManager::PlayBattleSummonSound() {}
void AudioManager::PlayCatchLoopSound() {}
void AudioManager::StopCatchLoopSound() {}
void AudioManager::PlayCatchSucceedSound() {}
void AudioManager::PlayCatchFailedSound() {}

template <> std::unique_ptr<AudioClip> Assets::Make<AudioClip>(const std::string&, const std::string&) { return nullptr; }
template <> std::unique_ptr<VideoClip> Assets::Make<VideoClip>(const std::string&, const std::string&) { return nullptr; }

}  // namespace sixfold
