// The save of a player after years of play, for tests and benchmarks of saving and loading.
#pragma once

struct LongPlayedSize {
  int characters = 300, soulGems = 3000, levels = 200;
};

// Fills the live records. The same each time.
void PlayForYears(const LongPlayedSize& size = {});
