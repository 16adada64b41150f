// A new game's first screen: the player taps a crystal until it shatters, then picks its light or its dark half.
#pragma once
#include <vector>

#include "data/Enums.h"
#include "engine/assets/Assets.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class Image;

class PnlPrologue : public UIBase {
 public:
  enum class State { Tapping, Transition, Choosing, Ending };

  void Open();
  State GetState() const { return state; }
  void Describe(Fields& fields) override;

 private:
  void OnScreenClick();
  void OnBtnLightClick() { Pick(CrystalChoice::Light); }
  void OnBtnDarkClick() { Pick(CrystalChoice::Dark); }
  void Pick(CrystalChoice choice);

  void PlayShake();
  void SpawnParticles();
  Routine AdvanceStage();
  Routine PlayShatterFlash();
  Routine PlayChoice(CrystalChoice choice);
  Routine FlashIn(Color color, float seconds);

  Ref<Node> crystalRoot, shakeRoot, darkRoot, lightRoot, txtChoose;
  Ref<Image> imgCrystal, imgCrystalNext, imgParticle, imgDark, imgLight, imgFlash;
  std::vector<SpriteRef> crystalSprites;  // intact first, shattered last
  AudioClipRef soundShake, soundBreak;
  int clicksPerStage = 3;
  std::vector<float> shakeStrengths{8, 18, 32, 55}, shakeDurations{0.15f, 0.22f, 0.3f, 0.4f};  // by stage
  float crossfadeDuration = 0.25f;
  int particleCount = 8;
  float flashInDuration = 0.15f, flashHoldDuration = 1.5f, flashOutDuration = 1.2f;
  float chosenScale = 1.9f, growDuration = 1.2f, windUpDistance = 140;
  float endFadeInDuration = 1.8f, endHoldDuration = 1;

  State state = State::Transition;
  int stage = 0, clicks = 0;
  bool crystalShinningActive = false;  // until the first tap
};

}  // namespace sixfold
