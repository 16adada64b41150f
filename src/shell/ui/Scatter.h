// Random places for sparks, shards and coins.
#pragma once
#include <cmath>
#include <numbers>

#include "engine/core/Geometry.h"
#include "engine/platform/Random.h"

namespace sixfold {

inline Vec2 RandomDirection() {
  const float angle = Random::Range(0.0f, 2 * std::numbers::pi_v<float>);
  return {std::cos(angle), std::sin(angle)};
}

// Evenly spread over the disc.
inline Vec2 RandomInCircle(float radius) {
  const Vec2 direction = RandomDirection();
  return direction * (radius * std::sqrt(Random::Value()));
}

}  // namespace sixfold
