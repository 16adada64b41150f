// Plays the screen effects of a dialogue line. Effects never wait: a new one takes over from a running one of its kind.
#pragma once
#include "data/configs/DialogueConfig.h"
#include "engine/ui/Graphic.h"

namespace sixfold {

class DialogueEffectPlayer {
 public:
  DialogueEffectPlayer() = default;
  DialogueEffectPlayer(Ref<Node> shakeTarget, Ref<Image> flashImage)
      : shakeTarget(shakeTarget), flashImage(flashImage) {}

  void Play(const DialogueEffectRef& effect);
  // A duration of 0 or less selects the effect's default.
  void PlayShake(float duration);
  void PlayFlash(float duration, Color color);
  void PlayWhiteOut(float duration);  // in the colour of the last flash

 private:
  void FlashTo(float peakAlpha, float inDuration, float outDuration);

  Ref<Node> shakeTarget;
  Ref<Image> flashImage;
};

}  // namespace sixfold
