// A game as it stands after years: for tests of saving and loading, and to measure them.
#pragma once

struct LongPlayedSize {
  int characters = 300, soulGems = 3000, levels = 200;
};

// Fills the live records. The same each time.
void PlayForYears(const LongPlayedSize& size = {});
