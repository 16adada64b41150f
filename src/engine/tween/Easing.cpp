#include "engine/tween/Easing.h"

#include <numbers>

namespace sixfold {
namespace {

using Curve = float (*)(float part, float overshoot);

float Linear(float t, float) { return t; }
float InQuad(float t, float) { return t * t; }
float InCubic(float t, float) { return t * t * t; }
float InSine(float t, float) { return 1 - std::cos(t * std::numbers::pi_v<float> / 2); }
float InBack(float t, float overshoot) { return t * t * ((overshoot + 1) * t - overshoot); }

// The same curve seen from its end, and both halves in one.
template <Curve in>
float Out(float t, float overshoot) {
  return 1 - in(1 - t, overshoot);
}
template <Curve in>
float InOut(float t, float overshoot) {
  return t < 0.5f ? in(2 * t, overshoot) / 2 : 1 - in(2 - 2 * t, overshoot) / 2;
}

// Runs to the end value once for each flash and falls back in between, each time less far.
float OutFlash(float t, float overshoot) {
  const int flashes = std::max(1, int(overshoot));
  const float way = t * float(2 * flashes - 1);
  const int leg = int(way);
  const float low = float((leg + 1) / 2) / float(flashes), part = Out<InQuad>(way - float(leg), 0);
  return leg % 2 ? Lerp(1, low, part) : Lerp(low, 1, part);
}

constexpr Curve kCurves[] = {Linear,       InQuad,         Out<InQuad>, InOut<InQuad>, InCubic,
                             Out<InCubic>, InOut<InCubic>, InSine,      Out<InSine>,   InOut<InSine>,
                             InBack,       Out<InBack>,    OutFlash};
static_assert(std::size(kCurves) == EnumCount<Ease>());

}  // namespace

float Eased(Ease ease, float overshoot, float part) {
  if (part <= 0) return 0;
  if (part >= 1) return 1;
  return kCurves[int(ease)](part, overshoot);
}

}  // namespace sixfold
