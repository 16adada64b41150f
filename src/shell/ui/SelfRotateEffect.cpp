/*
 * Runs two tweens side by side: an endless spin begun in Awake, and a grow, hold and shrink
 * sequence begun in Start, which uses the renderer that Awake stored.
 */
#include "shell/ui/SelfRotateEffect.h"

namespace sixfold {

void SelfRotateEffect::Describe(Fields& fields) {
  fields("rotateSpeed", rotateSpeed)("duration", duration)("fadeInTime", fadeInTime)("fadeOutTime", fadeOutTime);
}

void SelfRotateEffect::Awake() {
  spriteRenderer = Get<SpriteRenderer>();
  // One turn takes 360 / rotateSpeed seconds, 3 at the default 120; the floor of 1 rules out a
  // division by zero.
  rotateTween = Tweens::RotateBy(&GetNode(), -360, 360 / std::max(rotateSpeed, 1.0f))
                    .SetEase(Ease::Linear)
                    .SetLoops(-1, LoopType::Incremental);
}

void SelfRotateEffect::Start() {
  Node* node = &GetNode();
  SpriteRenderer* sprite = spriteRenderer.Get();
  // Read before the node is set to 0, since this is the size to grow back to.
  const Vec2 scale = node->Scale();
  node->SetScale(0);
  if (sprite) sprite->SetColor(sprite->GetColor().WithAlpha(0));
  // With the defaults: 0.3 s in, 0.9 s at full size, 0.3 s out.
  introOutroSequence = Sequence()
                           .Append(Tweens::ScaleTo(node, scale, fadeInTime).SetEase(Ease::OutQuad))
                           .Join(Tweens::Alpha(sprite, 1, fadeInTime))
                           .AppendInterval(duration - fadeInTime - fadeOutTime)
                           .Append(Tweens::ScaleTo(node, 0, fadeOutTime).SetEase(Ease::InQuad))
                           .Join(Tweens::Alpha(sprite, 0, fadeOutTime));
}

void SelfRotateEffect::OnDestroy() {
  rotateTween.Kill();
  introOutroSequence.Kill();
}

}  // namespace sixfold
