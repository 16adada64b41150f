#include "engine/platform/Random.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "engine/platform/Crypto.h"

namespace sixfold {

RandomSource::RandomSource() { Seed(std::bit_cast<uint64_t>(Crypto::RandomBytes<8>())); }

// The state is filled by SplitMix64, so that similar seeds give unlike sequences.
void RandomSource::Seed(uint64_t seed) {
  for (uint64_t& word : state_) {
    uint64_t mixed = seed += 0x9E3779B97F4A7C15;
    mixed = (mixed ^ mixed >> 30) * 0xBF58476D1CE4E5B9;
    mixed = (mixed ^ mixed >> 27) * 0x94D049BB133111EB;
    word = mixed ^ mixed >> 31;
  }
}

uint64_t RandomSource::Next() {  // xoshiro256**
  auto& [a, b, c, d] = state_;
  const uint64_t result = std::rotl(b * 5, 7) * 9;
  const uint64_t shifted = b << 17;
  c ^= a;
  d ^= b;
  b ^= c;
  a ^= d;
  c ^= shifted;
  d = std::rotl(d, 45);
  return result;
}

uint64_t RandomSource::Below(uint64_t count) {
  if (count == 0) return 0;
  const uint64_t uneven = (0 - count) % count;  // 2^64 mod count: so many numbers would come up once too often
  uint64_t drawn = Next();
  while (drawn < uneven) drawn = Next();
  return drawn % count;
}

int RandomSource::Range(int min, int maxExclusive) {
  if (maxExclusive <= min) return min;
  return int(min + int64_t(Below(uint64_t(int64_t(maxExclusive) - min))));
}

float RandomSource::Range(float min, float max) {
  const float drawn = min + (max - min) * Value();
  return drawn == max ? std::nextafter(max, min) : drawn;  // rounding may reach the end
}

RandomSource& Random::Source() {
  static RandomSource source;
  return source;
}

}  // namespace sixfold
