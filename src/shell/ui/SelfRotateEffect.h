// A sprite that spins while it grows, stays and shrinks. Its creator destroys it after Duration.
#pragma once
#include "engine/tween/Tween.h"
#include "engine/ui/SpriteRenderer.h"

namespace sixfold {

class SelfRotateEffect : public Component {
 public:
  float Duration() const { return duration; }
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;
  void Start() override;
  void OnDestroy() override;

  float rotateSpeed = 120;  // degrees per second
  float duration = 1.5f, fadeInTime = 0.3f, fadeOutTime = 0.3f;

 private:
  Ref<SpriteRenderer> spriteRenderer;
  Tween rotateTween, introOutroSequence;
};

}  // namespace sixfold
