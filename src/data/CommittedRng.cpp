/*
 * Each draw advances a 64-bit state inside the saved map and returns a scrambled copy; a stream is
 * seeded at its first draw, not when a handle is made.
 */
#include "data/CommittedRng.h"

#include <bit>

#include "engine/platform/Crypto.h"

namespace sixfold {

// SplitMix64.
uint64_t CommittedRng::Next() {
  uint64_t* known = states->Find(key);
  uint64_t& state = known ? *known : (*states)[key] = NewSeed();
  uint64_t z = state += 0x9E3779B97F4A7C15;
  z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
  z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
  return z ^ (z >> 31);
}

// The top 24 bits fit a float exactly, so the largest result is 1 - 2^-24.
float CommittedRng::Value() { return float(Next() >> 40) * 0x1p-24f; }

int CommittedRng::Range(int min, int maxExclusive) {
  if (min >= maxExclusive) return min;
  // Widened because the span of two ints can exceed INT_MAX. From -2 to 3 it is 5, giving -2 to 2.
  const uint64_t span = uint64_t(int64_t(maxExclusive) - min);
  return int(min + int64_t(Next() % span));
}

float CommittedRng::Range(float min, float max) { return (max - min) * Value() + min; }

static std::optional<uint64_t> nextTestSeed;

void CommittedRng::SeedNewStreams(std::optional<uint64_t> seed) { nextTestSeed = seed; }

uint64_t CommittedRng::NewSeed() {
  return nextTestSeed ? (*nextTestSeed)++ : std::bit_cast<uint64_t>(Crypto::RandomBytes<8>());
}

}  // namespace sixfold
