// What tweens move, and along which way.
#include <numbers>

#include "engine/platform/Random.h"
#include "engine/tween/TweenState.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/SpriteRenderer.h"

namespace sixfold {
namespace {

// --- Values of an object, as up to four numbers

using Numbers = std::array<float, 4>;

// Describes one animatable value as plain functions over up to four floats, so that a single tween
// class serves alpha, colour, position and the rest. Both functions cast the object without a
// check, so whoever pairs a property with a target must make sure that the target has the type the
// property was made for. Numbers beyond count are left at zero.
struct Property {
  int count;
  Numbers (*read)(const Object& from);
  void (*write)(Object& to, const Numbers& numbers);
  bool turns = false;  // an angle: whole turns may be left out
};

// Copies raw bytes, so V must consist of nothing but floats and at most four of them. A Vec2 takes
// the first two numbers, a float the first one.
template <class V>
V FromNumbers(const Numbers& numbers) {
  V value;
  std::memcpy(&value, numbers.data(), sizeof value);
  return value;
}
template <class V>
Numbers ToNumbers(const V& value) {
  Numbers numbers{};
  std::memcpy(numbers.data(), &value, sizeof value);
  return numbers;
}

// Builds a property from a getter and a setter. The count follows from the size of the value: 1
// for a float, 2 for a Vec2.
template <class T, class V, V (T::*Get)() const, void (T::*Set)(V)>
constexpr Property kOf{sizeof(V) / sizeof(float),
                       [](const Object& from) { return ToNumbers((static_cast<const T&>(from).*Get)()); },
                       [](Object& to, const Numbers& n) { (static_cast<T&>(to).*Set)(FromNumbers<V>(n)); }};

// The write reads the current placement and replaces one axis only. That lets a MoveX and a MoveY
// run on the same node together, each leaving the other's axis alone.
template <float Vec2::* axis>
constexpr Property kAnchored{
    1, [](const Object& from) { return Numbers{static_cast<const Node&>(from).AnchoredPosition().*axis}; },
    [](Object& to, const Numbers& n) {
      Node& node = static_cast<Node&>(to);
      Vec2 at = node.AnchoredPosition();
      at.*axis = n[0];
      node.SetAnchoredPosition(at);
    }};

constexpr Property kSpriteAlpha{
    1, [](const Object& from) { return Numbers{static_cast<const SpriteRenderer&>(from).color.a}; },
    [](Object& to, const Numbers& n) { static_cast<SpriteRenderer&>(to).color.a = n[0]; }};

// The only property here that sets turns, which lets ValueAt drop full circles from an endless
// rotation.
constexpr Property kRotation{1, [](const Object& from) { return Numbers{static_cast<const Node&>(from).Rotation()}; },
                             [](Object& to, const Numbers& n) { static_cast<Node&>(to).SetRotation(n[0]); }, true};

constexpr Property kPosition = kOf<Node, Vec2, &Node::AnchoredPosition, &Node::SetAnchoredPosition>;

struct PropertyTween : TweenState {
  PropertyTween(const Property& property, const Numbers& end) : what(property), to(end) {}

  // Reads the start value now and not when the tween was made, so earlier changes to the object
  // count. From 10, an absolute 30 gives a change of 20, a relative 30 a change of 30. With
  // carried set, only the start is read anew and the change stays as it was.
  void Begin() override {
    const Object* at = Object::Find(target.ref.id);
    if (!at) return;
    from = what.read(*at);
    if (carried) return;
    for (int i = 0; i < what.count; ++i) change[i] = relative ? to[i] : to[i] - from[i];
  }
  // The object is looked up by its id each time, because it may have been destroyed since the last
  // frame; then nothing is written.
  void Show(float part, Calls) override {
    Object* at = Object::Find(target.ref.id);
    if (at) what.write(*at, ValueAt(Ease01(part)));
  }
  // Adds to the start the change of Whole() full rounds and the eased part of the current one:
  // from 10 with a change of 20, Whole() at 2 and way at 0.5 give 10 + 40 + 10 = 60. The sum is
  // made in double and rounded to float only at the end.
  Numbers ValueAt(float way) const {
    if (way == 1 && Whole() == 0 && !relative && !carried) return to;  // to the last bit
    Numbers value{};
    for (int i = 0; i < what.count; ++i) {
      double behind = double(change[i]) * Whole();
      // With a change of 90 and Whole() at 5, the 450 degrees behind become 90. Rotations that end
      // keep their full turns, since the caller may have asked for a number past 360.
      if (what.turns && Endless()) behind = std::fmod(behind, 360);  // a float would lose the degrees after some hours
      value[i] = float(from[i] + behind + double(change[i]) * way);
    }
    return value;
  }

  // Held by reference, so a property must outlive its tweens. Those in this file are constants of
  // static lifetime; a temporary would dangle.
  const Property& what;
  Numbers to, from{}, change{};
  bool relative = false;
};

// Moves like a position tween and adds the height of a hop on top, recomputed from the eased way
// in each Show.
struct JumpTween final : PropertyTween {
  JumpTween(Vec2 end, float height, int hops) : PropertyTween(kPosition, ToNumbers(end)), power(height), jumps(hops) {}
  void Show(float part, Calls) override {
    Node* at = static_cast<Node*>(Object::Find(target.ref.id));
    if (!at) return;
    // The fraction of the current hop, from 0 to 1. The parabola 4 * hop * (1 - hop) is 0 at both
    // ends and 1 in the middle: with two jumps, a way of 0.25 gives hop 0.5 and the full power,
    // and a way of 0.5 touches the ground. At a way of 1 hop is 0 again, so it lands on the end
    // value.
    const float way = Ease01(part), hop = way * float(jumps) - std::floor(way * float(jumps));
    at->SetAnchoredPosition(FromNumbers<Vec2>(ValueAt(way)) + Vec2{0, 4 * power * hop * (1 - hop)});
  }
  float power;
  int jumps;
};

// --- A smooth curve through points, at even speed

struct PathTween final : TweenState {
  static constexpr int kPieces = 16;  // straight ones between two points, to measure the way

  // The inserted first point is a placeholder for the node's own position, which Begin fills in.
  // The table gets one entry for each border between pieces: three given points make four in all,
  // three stretches and 3 * 16 + 1 = 49 entries. The list must not be empty, which Tweens::Path
  // sees to.
  explicit PathTween(std::vector<Vec2> way) : points(std::move(way)) {
    points.insert(points.begin(), Vec2());
    behind.resize((points.size() - 1) * kPieces + 1);
  }
  // Makes the points relative to the start and then measures the curve, in this order, since At
  // works on the converted points. With carried set it stops after reading the new start:
  // converting the points again would shift them a second time.
  void Begin() override {
    const Node* at = static_cast<const Node*>(Object::Find(target.ref.id));
    if (!at) return;
    from = at->AnchoredPosition();
    if (carried) return;
    points[0] = from;
    for (Vec2& point : points) point -= from;
    for (size_t i = 1; i < behind.size(); ++i) behind[i] = behind[i - 1] + (At(i) - At(i - 1)).Length();
  }
  // Each full round shifts the curve by its whole displacement, which is the last point because
  // the points are relative to the start.
  void Show(float part, Calls) override {
    Node* at = static_cast<Node*>(Object::Find(target.ref.id));
    if (at) at->SetAnchoredPosition(from + points.back() * Whole() + Along(Ease01(part)));
  }

  Vec2 At(size_t piece) const { return Curve(float(piece) / kPieces); }
  // A Catmull-Rom spline: it passes through b at t = 0 and c at t = 1, and the outer neighbours a
  // and d shape the tangents. At either end the missing neighbour is mirrored from the two points
  // there. The clamp puts the very end into the last stretch with t = 1. With three points, 1.25
  // means a quarter of the way from the second to the third.
  Vec2 Curve(float at) const {  // 0 is the first point, 1 the second
    const int last = int(points.size()) - 1, i = std::clamp(int(at), 0, last - 1);
    const float t = at - float(i);
    const Vec2 b = points[i], c = points[i + 1];
    const Vec2 a = i > 0 ? points[i - 1] : b * 2 - c, d = i + 1 < last ? points[i + 2] : c * 2 - b;
    return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) / 2;
  }
  // Turns a fraction of the length into a place on the curve, which keeps the speed even however
  // far apart the points are. An ease that overshoots is held at the first or last point here.
  Vec2 Along(float way) const {
    if (way >= 1) return points.back();
    const float wanted = behind.back() * std::max(way, 0.0f);
    // Finds the first border beyond the wanted length. The table starts at 0 and wanted is not
    // negative, so next is at least 1. That border is strictly greater than wanted, so the length
    // below can't be zero even where points coincide; a path without any length has no such border
    // and returns its last point.
    const size_t next = size_t(std::upper_bound(behind.begin(), behind.end(), wanted) - behind.begin());
    if (next == behind.size()) return points.back();
    const float length = behind[next] - behind[next - 1];
    // Interpolates within the piece: with borders at 0, 2 and 6 and 3 wanted, next is 2 and the
    // place is 1 + 1/4 pieces.
    return Curve((float(next - 1) + (wanted - behind[next - 1]) / length) / kPieces);
  }

  std::vector<Vec2> points;   // from where it begins
  std::vector<float> behind;  // the way up to each piece
  Vec2 from;
};

// --- Punches and shakes: swings on top of the placement

enum class Swung { Position, Scale, Rotation };

// Adds its offset to the node's wobble and leaves the placement itself alone, so it can run
// together with a tween that moves the same node.
struct WobbleTween final : TweenState {
  // The number of swings is vibrato per second: 10 over half a second makes 5. At least two are
  // needed, because the offset is zero at the first and last border and only a border between them
  // can have a peak.
  WobbleTween(Swung field, Vec2 size, float seconds, int vibrato)
      : what(field), strength(size), swings(std::clamp(int(float(vibrato) * seconds), 2, 10'000)) {
    ease = Ease::OutQuad;  // of each swing
  }
  void Show(float part, Calls) override {
    // While they fade they slow down, to half their speed in the end.
    const float way = (fading ? part * (4 - part) / 3 : part) * float(swings);
    // The whole part picks the two peaks to blend, the rest is eased between them. Halfway through
    // 5 fading swings, way is about 2.92, so the offset is close to Peak(3).
    const int swing = int(way);
    Put(part >= 1 ? Vec2() : Lerp(Peak(swing), Peak(swing + 1), Ease01(way - float(swing))));
  }
  // Putting zero takes back exactly what this tween has added so far, wherever it was stopped.
  void Leave() override { Put({}); }

  // Zero at both ends, so that the motion starts and finishes at rest. A punch goes forward on odd
  // swings and back on even ones, the latter scaled by elasticity: strength 10, elasticity 0.5 and
  // 5 swings give 10, -4, 6 and -2.
  Vec2 Peak(int swing) const {  // where a swing begins
    if (swing <= 0 || swing >= swings) return {};
    const float fade = fading ? 1 - float(swing - 1) / float(swings) : 1;
    if (!shaking) return strength * (swing % 2 ? fade : -fade * elasticity);
    // Each swing turns back, by 180 degrees give or take the randomness.
    const float angle = firstAngle + 180 * float(swing) + randomness / 2 * Chance(swing);
    // A randomness of 90 turns each peak by up to 45 degrees either way. A rotation uses only x
    // and starts at angle 0, so it keeps at least 0.7 of its faded strength at that setting.
    return Vec2{std::cos(angle * kDegree), std::sin(angle * kDegree)} * strength * fade;
  }
  // Mixes the seed and the swing number instead of drawing a new random number, because Show asks
  // for the same peak in many frames and the peak must not jump in between.
  float Chance(int swing) const {  // −1 to 1, the same whenever it is asked
    uint32_t x = (seed + uint32_t(swing)) * 0x9E3779B9u;
    x = (x ^ x >> 16) * 0x85EBCA6Bu;
    x = (x ^ x >> 13) * 0xC2B2AE35u;
    // The upper 24 bits fit a float exactly. Scaled they run from 0 to just under 2, so the result
    // runs from -1 to just under 1.
    return float((x ^ x >> 16) >> 8) * 0x1p-23f - 1;
  }
  // Several may add to one wobble. Steps of 1/4096 add up without rounding, so what all of them take back leaves zero.
  void Put(Vec2 offset) {
    Node* at = static_cast<Node*>(Object::Find(target.ref.id));
    if (!at) return;
    offset = {std::nearbyint(offset.x * 4096) / 4096, std::nearbyint(offset.y * 4096) / 4096};
    // Only the difference to the last offset is applied: after 3, an offset of 5 adds 2. This
    // leaves the shares of other wobbles untouched.
    const Vec2 change = offset - std::exchange(added, offset);
    if (what == Swung::Position)
      at->wobble.position += change;
    else if (what == Swung::Scale)
      at->wobble.scale += change;
    else
      at->wobble.rotation += change.x;
  }

  static constexpr float kDegree = std::numbers::pi_v<float> / 180;
  Swung what;
  // For a rotation, x holds the degrees and y is not used. The field added is this tween's present
  // share of the node's wobble, already rounded.
  Vec2 strength, added;
  int swings;
  // Elasticity matters only for punches, the other two only for shakes.
  float elasticity = 1, randomness = 0, firstAngle = 0;
  uint32_t seed = 0;
  bool fading = true, shaking = false;
};

// --- A plain number

struct ValueTween final : TweenState {
  ValueTween(float begin, float end, std::function<void(float)> call) : from(begin), to(end), set(std::move(call)) {}
  bool Moves() const override { return true; }
  void Show(float part, Calls) override {
    const float way = Ease01(part);
    // The end value is passed on as given, since from + (to - from) may be off by a rounding
    // error.
    const float value = way == 1 && Whole() == 0 ? to : from + (to - from) * (Whole() + way);
    bool done = false;
    Guard(owner.Where(), "tween", [&] {
      set(value);
      done = true;
    });
    if (!done) End(false);  // else it would fail again in each frame
  }
  // Drops the closure, so that what it captured is released even while a handle still keeps this
  // state alive.
  void Clear() override {
    TweenState::Clear();
    set = nullptr;
  }
  float from, to;
  std::function<void(float)> set;
};

// --- Starting them

template <class T>
Tween Go(T* target, std::shared_ptr<TweenState> tween, float seconds) {
  // Without a target the prepared tween is dropped for an empty one. The caller still gets a valid
  // handle and can set options or wait on it as usual.
  if (!target) {
    tween = std::make_shared<TweenState>();
    tween->empty = true;
  } else {
    tween->target = target;
    tween->duration = std::max(seconds, 0.0f);
  }
  return StartTween(std::move(tween));
}

// The property must fit T, and V must have as many floats as the property counts; neither is
// checked.
template <class T, class V>
Tween Move(T* target, const Property& property, const V& to, float seconds) {
  return Go(target, std::make_shared<PropertyTween>(property, ToNumbers(to)), seconds);
}

Tween Punch(Node* node, Swung what, Vec2 punch, float seconds, int vibrato, float elasticity) {
  auto tween = std::make_shared<WobbleTween>(what, punch, seconds, vibrato);
  tween->elasticity = elasticity;
  return Go(node, std::move(tween), seconds);
}

Tween Shake(Node* node, Swung what, Vec2 strength, float seconds, int vibrato, float randomness, bool fadeOut) {
  auto tween = std::make_shared<WobbleTween>(what, strength, seconds, vibrato);
  tween->shaking = true, tween->fading = fadeOut, tween->randomness = randomness;
  // Gives each shake its own series of angles.
  tween->seed = uint32_t(Random::Source().Next());
  // It swings along its stronger axis, or it would not reach that strength; with equal strengths in any direction.
  const float across = std::abs(strength.x), up = std::abs(strength.y);
  tween->firstAngle = across > up ? 0 : across < up ? 90 : Random::Range(0.0f, 360.0f);
  return Go(node, std::move(tween), seconds);
}

}  // namespace

Tween Tweens::Alpha(Graphic* graphic, float to, float seconds) {
  // The namespace has to be named, here and below, because within the class Move would mean
  // Tweens::Move.
  return sixfold::Move(graphic, kOf<Graphic, float, &Graphic::Alpha, &Graphic::SetAlpha>, to, seconds);
}
Tween Tweens::Alpha(CanvasGroup* group, float to, float seconds) {
  return sixfold::Move(group, kOf<CanvasGroup, float, &CanvasGroup::Alpha, &CanvasGroup::SetAlpha>, to, seconds);
}
Tween Tweens::Alpha(SpriteRenderer* sprite, float to, float seconds) {
  return sixfold::Move(sprite, kSpriteAlpha, to, seconds);
}
Tween Tweens::ColorTo(Graphic* graphic, Color to, float seconds) {
  return sixfold::Move(graphic, kOf<Graphic, Color, &Graphic::GetColor, &Graphic::SetColor>, to, seconds);
}
Tween Tweens::ColorTo(SpriteRenderer* sprite, Color to, float seconds) {
  return sixfold::Move(sprite, kOf<SpriteRenderer, Color, &SpriteRenderer::GetColor, &SpriteRenderer::SetColor>, to,
                       seconds);
}
Tween Tweens::Fill(Image* image, float to, float seconds) {
  return sixfold::Move(image, kOf<Image, float, &Image::FillAmount, &Image::SetFillAmount>, to, seconds);
}

Tween Tweens::Move(Node* node, Vec2 anchoredPosition, float seconds) {
  return sixfold::Move(node, kPosition, anchoredPosition, seconds);
}
Tween Tweens::MoveX(Node* node, float x, float seconds) { return sixfold::Move(node, kAnchored<&Vec2::x>, x, seconds); }
Tween Tweens::MoveY(Node* node, float y, float seconds) { return sixfold::Move(node, kAnchored<&Vec2::y>, y, seconds); }
Tween Tweens::MoveLocal(Node* node, Vec2 localPosition, float seconds) {
  return sixfold::Move(node, kOf<Node, Vec2, &Node::LocalPosition, &Node::SetLocalPosition>, localPosition, seconds);
}
Tween Tweens::MoveWorld(Node* node, Vec2 worldPosition, float seconds) {
  return sixfold::Move(node, kOf<Node, Vec2, &Node::WorldPosition, &Node::SetWorldPosition>, worldPosition, seconds);
}
Tween Tweens::SizeTo(Node* node, Vec2 sizeDelta, float seconds) {
  return sixfold::Move(node, kOf<Node, Vec2, &Node::SizeDelta, &Node::SetSizeDelta>, sizeDelta, seconds);
}
Tween Tweens::ScaleTo(Node* node, Vec2 scale, float seconds) {
  return sixfold::Move(node, kOf<Node, Vec2, &Node::Scale, &Node::SetScale>, scale, seconds);
}
// Takes no shortcut across 360: from 350 to 10 the change is -340, so it turns back almost a full
// circle.
Tween Tweens::RotateTo(Node* node, float degrees, float seconds) {
  return sixfold::Move(node, kRotation, degrees, seconds);
}
// As a relative tween it adds the degrees to the rotation found at the start: 350 turned by 20
// ends at 370.
Tween Tweens::RotateBy(Node* node, float degrees, float seconds) {
  auto tween = std::make_shared<PropertyTween>(kRotation, ToNumbers(degrees));
  tween->relative = true;
  return Go(node, std::move(tween), seconds);
}

Tween Tweens::PunchPosition(Node* node, Vec2 punch, float seconds, int vibrato, float elasticity) {
  return Punch(node, Swung::Position, punch, seconds, vibrato, elasticity);
}
Tween Tweens::PunchScale(Node* node, Vec2 punch, float seconds, int vibrato, float elasticity) {
  return Punch(node, Swung::Scale, punch, seconds, vibrato, elasticity);
}
Tween Tweens::PunchRotation(Node* node, float degrees, float seconds, int vibrato, float elasticity) {
  return Punch(node, Swung::Rotation, {degrees, 0}, seconds, vibrato, elasticity);
}
Tween Tweens::ShakePosition(Node* node, float seconds, Vec2 strength, int vibrato, float randomness, bool fadeOut) {
  return Shake(node, Swung::Position, strength, seconds, vibrato, randomness, fadeOut);
}
Tween Tweens::ShakeScale(Node* node, float seconds, Vec2 strength, int vibrato, float randomness, bool fadeOut) {
  return Shake(node, Swung::Scale, strength, seconds, vibrato, randomness, fadeOut);
}
Tween Tweens::ShakeRotation(Node* node, float seconds, float degrees, int vibrato, float randomness, bool fadeOut) {
  return Shake(node, Swung::Rotation, {degrees, 0}, seconds, vibrato, randomness, fadeOut);
}

// At least one hop, because with none the height would stay zero all the way.
Tween Tweens::Jump(Node* node, Vec2 anchoredPosition, float power, int jumps, float seconds) {
  return Go(node, std::make_shared<JumpTween>(anchoredPosition, power, std::max(jumps, 1)), seconds);
}
// An empty list is treated like a missing node, since a curve needs at least one point besides the
// start.
Tween Tweens::Path(Node* node, std::vector<Vec2> anchoredPoints, float seconds) {
  if (anchoredPoints.empty()) node = nullptr;
  return Go(node, std::make_shared<PathTween>(std::move(anchoredPoints)), seconds);
}

// There is no target object, so this doesn't go through Go and limits the duration itself.
Tween Tweens::Value(float from, float to, float seconds, std::function<void(float)> set) {
  auto tween = std::make_shared<ValueTween>(from, to, std::move(set));
  tween->duration = std::max(seconds, 0.0f);
  return StartTween(std::move(tween));
}
// The callback takes the place of onStep. A later OnComplete therefore comes in addition to it,
// while a later OnStep replaces it.
Tween Tweens::Delayed(float seconds, std::function<void()> callback) {
  auto tween = std::make_shared<TweenState>();
  tween->duration = std::max(seconds, 0.0f);
  tween->onStep = std::move(callback);
  return StartTween(std::move(tween));
}

}  // namespace sixfold
