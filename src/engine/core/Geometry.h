// Points, rectangles, colours and transforms, in canvas or world units with y up.
#pragma once
#include <algorithm>
#include <cmath>
#include <cstdint>

namespace sixfold {

// Multiplying two vectors works component by component, so a Vec2 also serves as a pair of scale
// factors. Divisors must not be 0, or the result is infinite or NaN.
struct Vec2 {
  float x = 0, y = 0;
  constexpr bool operator==(const Vec2&) const = default;
  constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  constexpr Vec2 operator*(Vec2 o) const { return {x * o.x, y * o.y}; }
  constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
  constexpr Vec2 operator/(float f) const { return {x / f, y / f}; }
  constexpr Vec2 operator-() const { return {-x, -y}; }
  constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
  constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
  float Length() const { return std::sqrt(x * x + y * y); }
};

// t isn't clamped: from 0 to 10, t = 1.5 gives 15.
constexpr float Lerp(float from, float to, float t) { return from + (to - from) * t; }
constexpr Vec2 Lerp(Vec2 from, Vec2 to, float t) { return {Lerp(from.x, to.x, t), Lerp(from.y, to.y, t)}; }

// A rectangle by its lower left corner and size.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;
  constexpr bool operator==(const Rect&) const = default;
  constexpr float Right() const { return x + width; }
  constexpr float Top() const { return y + height; }
  constexpr Vec2 Min() const { return {x, y}; }
  constexpr Vec2 Max() const { return {x + width, y + height}; }
  constexpr Vec2 Size() const { return {width, height}; }
  constexpr Vec2 Center() const { return {x + width / 2, y + height / 2}; }
  // The left and bottom edges belong to the rectangle, the right and top ones don't, so a point on
  // the edge shared by two neighbours is in only one. A width or height of 0 contains nothing.
  constexpr bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + width && p.y < y + height; }
};

struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  constexpr bool operator==(const Color&) const = default;
  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  // Takes 0xRRGGBB and ignores the top eight bits: 0xFF8000 gives r = 1, g = 128 / 255, b = 0.
  static constexpr Color FromHex(uint32_t rgb, float alpha = 1) {
    return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255, alpha};
  }
};
// Mixes the four channels independently, without weighting by alpha: halfway from kWhite to kClear
// is a half-transparent grey, not white.
constexpr Color Lerp(Color from, Color to, float t) {
  return {Lerp(from.r, to.r, t), Lerp(from.g, to.g, t), Lerp(from.b, to.b, t), Lerp(from.a, to.a, t)};
}
inline constexpr Color kWhite{1, 1, 1, 1}, kBlack{0, 0, 0, 1}, kClear{0, 0, 0, 0};

// An affine transform: x' = a x + c y + tx, y' = b x + d y + ty. `outer * inner` applies inner first.
struct Transform2D {
  float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;
  constexpr bool operator==(const Transform2D&) const = default;
  constexpr Vec2 Apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
  // Leaves out the shift, for directions and sizes, which have no position.
  constexpr Vec2 ApplyVector(Vec2 v) const { return {a * v.x + c * v.y, b * v.x + d * v.y}; }
  // The inner axes go through this linear part and the inner shift through the whole transform.
  // Order matters: Shift({5, 0}) * Scale({2, 2}) takes (1, 0) to (7, 0), the reverse takes it to
  // (12, 0).
  constexpr Transform2D operator*(const Transform2D& i) const {
    return {a * i.a + c * i.b, b * i.a + d * i.b,        a * i.c + c * i.d,
            b * i.c + d * i.d, a * i.tx + c * i.ty + tx, b * i.tx + d * i.ty + ty};
  }
  constexpr float Determinant() const { return a * d - b * c; }
  // A singular transform (scale 0) has no inverse; the result is then the zero transform.
  constexpr Transform2D Inverse() const {
    const float det = Determinant();
    if (det == 0) return {0, 0, 0, 0, 0, 0};
    const Transform2D i{d / det, -b / det, -c / det, a / det, 0, 0};
    // Undoing p' = A p + t gives p = A⁻¹ p' - A⁻¹ t, so the shift goes through the inverted axes
    // first. Scale 2 with shift (6, 0) inverts to scale 0.5 with shift (-3, 0).
    const Vec2 shift = i.ApplyVector({tx, ty});
    return {i.a, i.b, i.c, i.d, -shift.x, -shift.y};
  }
  // The axis-aligned bounds of a transformed rectangle.
  constexpr Rect Bounds(const Rect& rect) const {
    // Each corner is `corner` plus either, both or neither of the two edges, so negative edge
    // parts move the minimum and absolute values add up to the size. A 4 by 2 rectangle at the
    // origin, turned by 90 degrees, has edges (0, 4) and (-2, 0): x = -2, y = 0, width 2, height
    // 4.
    const Vec2 across = ApplyVector({rect.width, 0}), up = ApplyVector({0, rect.height}), corner = Apply(rect.Min());
    return {corner.x + std::min(across.x, 0.f) + std::min(up.x, 0.f),
            corner.y + std::min(across.y, 0.f) + std::min(up.y, 0.f),
            std::max(across.x, -across.x) + std::max(up.x, -up.x),
            std::max(across.y, -across.y) + std::max(up.y, -up.y)};
  }
  static constexpr Transform2D Shift(Vec2 by) { return {1, 0, 0, 1, by.x, by.y}; }
  static constexpr Transform2D Scale(Vec2 by) { return {by.x, 0, 0, by.y, 0, 0}; }
  // Scales first, then turns counterclockwise, then moves to `at`. An angle of 0 skips the sine
  // and cosine.
  static Transform2D Place(Vec2 at, float degrees, Vec2 scale) {
    if (degrees == 0) return {scale.x, 0, 0, scale.y, at.x, at.y};
    const float angle = degrees * 0.01745329252f, cos = std::cos(angle), sin = std::sin(angle);
    return {cos * scale.x, sin * scale.x, -sin * scale.y, cos * scale.y, at.x, at.y};
  }
};

}  // namespace sixfold
