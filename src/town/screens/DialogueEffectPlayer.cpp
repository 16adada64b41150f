/*
 * Turns a dialogue line's effect into a shake of the target node, a fade of the flash image or a
 * sound. Flash and white-out share one image through FlashTo, so either cuts the other short,
 * while a shake runs beside them. Without a node or an image the effects that need it are skipped.
 */
#include "town/screens/DialogueEffectPlayer.h"

#include "engine/media/AudioClip.h"
#include "engine/tween/Tween.h"
#include "shell/AudioManager.h"

namespace sixfold {
namespace {

constexpr float kDefaultShakeDuration = 0.4f, kShakeStrength = 24;
constexpr int kShakeVibrato = 18;
constexpr float kDefaultFlashDuration = 0.18f, kFlashPeakAlpha = 0.8f;
constexpr float kDefaultWhiteOutDuration = 1;

}  // namespace

void DialogueEffectPlayer::Play(const DialogueEffectRef& effect) {
  switch (effect.type) {
    case DialogueEffectType::Shake:
      return PlayShake(effect.param);
    case DialogueEffectType::Flash:
      return PlayFlash(effect.param, effect.color);
    case DialogueEffectType::WhiteOut:
      return PlayWhiteOut(effect.param);
    case DialogueEffectType::Sound:
      return AudioManager::PlaySound(effect.clip.Get());
    case DialogueEffectType::None:
      return;
  }
}

void DialogueEffectPlayer::PlayShake(float duration) {
  if (!shakeTarget) return;
  // Finishes a running shake first, or the new one would start from a displaced position.
  Tweens::Complete(shakeTarget.Get());
  Tweens::ShakePosition(shakeTarget.Get(), duration > 0 ? duration : kDefaultShakeDuration,
                        {kShakeStrength, kShakeStrength}, kShakeVibrato);
}

void DialogueEffectPlayer::PlayFlash(float duration, Color color) {
  if (duration <= 0) duration = kDefaultFlashDuration;
  if (flashImage) flashImage->SetColor(color);
  // Rises faster than it fades: the default 0.18 seconds split into 0.072 in and 0.108 out.
  FlashTo(kFlashPeakAlpha, 0.4f * duration, 0.6f * duration);
}

void DialogueEffectPlayer::PlayWhiteOut(float duration) {
  if (duration <= 0) duration = kDefaultWhiteOutDuration;
  FlashTo(1, duration / 2, duration / 2);
}

void DialogueEffectPlayer::FlashTo(float peakAlpha, float inDuration, float outDuration) {
  Image* image = flashImage.Get();
  if (!image) return;
  // Killing is enough here, unlike for the shake, because the alpha is reset to 0 right after.
  Tweens::Kill(image);
  image->SetAlpha(0);
  Sequence().Append(Tweens::Alpha(image, peakAlpha, inDuration)).Append(Tweens::Alpha(image, 0, outDuration));
}

}  // namespace sixfold
