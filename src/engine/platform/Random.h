// Random numbers. Code that needs a repeatable sequence owns a RandomSource; all other code uses Random.
#pragma once
#include <array>
#include <cstdint>
#include <ranges>
#include <utility>

namespace sixfold {

class RandomSource {
 public:
  RandomSource();  // seeded differently each time
  explicit RandomSource(uint64_t seed) { Seed(seed); }
  void Seed(uint64_t seed);

  uint64_t Next();                                          // 64 random bits
  uint64_t Below(uint64_t count);                           // 0 to count - 1, all equally likely; 0 for a count of 0
  int Range(int min, int maxExclusive);                     // min when the range is empty
  float Range(float min, float max);                        // below max, unless they are equal
  float Value() { return float(Next() >> 40) * 0x1p-24f; }  // 0 to 1, 1 excluded
  double DoubleValue() { return double(Next() >> 11) * 0x1p-53; }  // the same, finer

  template <std::ranges::random_access_range R>
  void Shuffle(R&& items) {
    const auto first = std::ranges::begin(items);
    for (auto left = std::ranges::distance(items); left > 1; --left) {
      const auto pick = decltype(left)(Below(uint64_t(left)));
      std::ranges::iter_swap(first + pick, first + (left - 1));
    }
  }

 private:
  std::array<uint64_t, 4> state_;
};

// The game's common source. Main thread only.
class Random {
 public:
  static RandomSource& Source();
  static void Seed(uint64_t seed) { Source().Seed(seed); }
  static int Range(int min, int maxExclusive) { return Source().Range(min, maxExclusive); }
  static float Range(float min, float max) { return Source().Range(min, max); }
  static float Value() { return Source().Value(); }
  template <std::ranges::random_access_range R>
  static void Shuffle(R&& items) {
    Source().Shuffle(items);
  }
};

}  // namespace sixfold
