/*
 * Shows the volumes, the mutes and the choice to skip SP videos, and writes each change straight
 * to AudioManager or GameSettings. Those two hold the values and the panel keeps no copy: a click
 * flips the stored value, and RefreshMuteMarks reads it back. Open has to be called to fill the
 * controls and fade the panel in.
 */
#include "shell/screens/PnlSetting.h"

#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "shell/AudioManager.h"
#include "shell/GameSettings.h"
#include "shell/ui/OptionalParts.h"

namespace sixfold {

void PnlSetting::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("canvasGroup", canvasGroup, ".")("fadeInDuration", fadeInDuration);
  fields("sliderMusic", sliderMusic, "ImgWindow/SliderMusic")("sliderSound", sliderSound, "ImgWindow/SliderSound");
  fields("imgMusicCheck", imgMusicCheck, "ImgWindow/BtnMusicMute/ImgMusicCheck");
  fields("imgSoundCheck", imgSoundCheck, "ImgWindow/BtnSoundMute/ImgSoundCheck");
  fields("imgSkipSpCheck", imgSkipSpCheck, "ImgWindow/BtnSkipSp/ImgSkipSpCheck");
  fields.On<&PnlSetting::OnBtnMusicMuteClick>().On<&PnlSetting::OnBtnSoundMuteClick>();
  fields.On<&PnlSetting::OnBtnSkipSpClick>().On<&PnlSetting::OnBtnCloseClick>();
}

void PnlSetting::Awake() {
  EnsureBound();
  if (sliderMusic) sliderMusic->changed.Add(this, [this](float value) { OnMusicVolumeChanged(value); });
  if (sliderSound) sliderSound->changed.Add(this, [this](float value) { OnSoundVolumeChanged(value); });
}

// The fade may still be running when the panel goes.
void PnlSetting::BeforeDestroy() { Tweens::Kill(canvasGroup.Get()); }

void PnlSetting::Open() {
  EnsureBound();
  Refresh();
  if (!canvasGroup) return;
  canvasGroup->SetAlpha(0);
  Tweens::Alpha(canvasGroup.Get(), 1, fadeInDuration);
}

void PnlSetting::Refresh() {
  // Without the flag, a change event from SetValue would store the value again and play the
  // progress sound each time the panel opens.
  refreshing = true;
  if (sliderMusic) sliderMusic->SetValue(AudioManager::MusicVolume());
  if (sliderSound) sliderSound->SetValue(AudioManager::SoundVolume());
  refreshing = false;
  RefreshMuteMarks();
}

void PnlSetting::RefreshMuteMarks() {
  // A visible mark means muted, not audible.
  Show(imgMusicCheck, AudioManager::MusicMuted());
  Show(imgSoundCheck, AudioManager::SoundMuted());
  Show(imgSkipSpCheck, GameSettings::SkipSpVideo());
}

void PnlSetting::OnMusicVolumeChanged(float value) {
  if (!refreshing) AudioManager::SetMusicVolume(value);
}

void PnlSetting::OnSoundVolumeChanged(float value) {
  if (refreshing) return;
  AudioManager::SetSoundVolume(value);
  // Played after the new volume is set, so the player hears the level just chosen.
  AudioManager::PlayProgressSound();
}

void PnlSetting::OnBtnMusicMuteClick() {
  PlayClickSound();
  AudioManager::SetMusicMuted(!AudioManager::MusicMuted());
  RefreshMuteMarks();
}

void PnlSetting::OnBtnSoundMuteClick() {
  // Requested before the switch, so the click follows the old setting: it comes before a mute
  // takes effect.
  PlayClickSound();
  AudioManager::SetSoundMuted(!AudioManager::SoundMuted());
  RefreshMuteMarks();
}

void PnlSetting::OnBtnSkipSpClick() {
  PlayClickSound();
  GameSettings::SetSkipSpVideo(!GameSettings::SkipSpVideo());
  RefreshMuteMarks();
}

void PnlSetting::OnBtnCloseClick() {
  PlayClickSound();
  Close();
}

}  // namespace sixfold
