// Small effects that panels share. Tweens die with their targets, so no panel has to stop them.
#pragma once
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "shell/ui/RedDotWidget.h"

namespace sixfold::effects {

// From transparent to opaque, in place of any fade that is running. For a canvas group or a graphic.
template <class T>
Tween FadeIn(const Ref<T>& target, float seconds) {
  Tweens::Kill(target.Get());
  target->SetAlpha(0);
  return Tweens::Alpha(target.Get(), 1, seconds);
}

// Leaves a fading veil in the place of a dark panel that goes. Otherwise the page would flash before another dark
// panel, which is still fading in.
inline void LeaveVeil(const Node& panel, Color color) {
  constexpr float kFade = 0.15f;
  if (color.a <= 0 || color.a >= 1) return;  // behind an opaque one there was no page: it would leave a black screen
  Node* node = Node::Create("LeftVeil", panel.Parent());
  node->Stretch();
  node->MoveBefore(panel);
  Image* veil = node->Add<Image>();
  veil->SetColor(color);
  veil->SetTapTarget(false);
  Tweens::Alpha(veil, 0, kFade);
  Destroy(node, kFade);
}

inline void ResetScale(Node& node, float scale = 1) {
  Tweens::Kill(&node);
  node.SetScale(scale);
}

// From that scale back to the natural size.
inline void ZoomFrom(Node& node, float scale, float seconds) {
  ResetScale(node, scale);
  Tweens::ScaleTo(&node, 1, seconds).SetEase(Ease::OutQuad);
}

inline void Punch(Node& node, float strength, float seconds) {
  ResetScale(node);
  Tweens::PunchScale(&node, {strength, strength}, seconds);
}

// Something is ready: the node swells, back and forth, until this is called with `on` false.
inline void SetBreathing(Node& node, float scale, float seconds, bool on) {
  ResetScale(node);
  if (on) Tweens::ScaleTo(&node, scale, seconds).SetEase(Ease::InOutSine).SetLoops(-1, LoopType::Yoyo);
}

// The same, with a glow that brightens.
struct Breath {
  float scale, glowAlpha, seconds;
};
inline void SetBreathing(Node& node, Graphic& glow, Breath breath, bool on) {
  SetBreathing(node, breath.scale, breath.seconds, on);
  Tweens::Kill(&glow);
  glow.SetAlpha(0);
  if (!on) return;
  Tweens::Alpha(&glow, breath.glowAlpha, breath.seconds).SetEase(Ease::InOutSine).SetLoops(-1, LoopType::Yoyo);
}

// Attaches the dot to the parent's upper right corner the first time it is shown.
inline void ShowRedDot(Ref<Node>& dot, Node& parent, Vec2 offset, bool show, float size = 48) {
  if (show && !dot) dot = RedDotWidget::Attach(&parent, offset, size);
  if (dot) dot->SetActive(show);
}

}  // namespace sixfold::effects
