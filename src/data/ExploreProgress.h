// Which tiles of each level have been seen. Kept from run to run, and saved as it is.
#pragma once
#include "engine/core/Record.h"

namespace sixfold {

struct LevelProgress {
  std::string levelId;
  int width = 0, height = 0;
  std::vector<bool> explored;  // row by row: (x, y) is entry x + y × width
  SIXFOLD_RECORD(levelId, width, height, explored)

  LevelProgress() = default;
  LevelProgress(std::string levelId, int width, int height);
  bool InBounds(int x, int y) const { return x >= 0 && y >= 0 && x < width && y < height; }
  void EnsureSize(int width, int height);  // a changed size clears the marks
  void Resize(int width, int height);
  bool IsExplored(int x, int y) const;
  void SetExplored(int x, int y);
};

struct ExploreProgress {
  std::vector<LevelProgress> levels;
  SIXFOLD_RECORD(levels)

  LevelProgress* Find(std::string_view levelId);  // null if the level has no entry
  const LevelProgress* Find(std::string_view levelId) const;
  void EnsureLevel(std::string_view levelId, int width, int height);
  void ResetLevel(std::string_view levelId, int width, int height);  // all unexplored again
  bool IsExplored(std::string_view levelId, int x, int y) const;
  void SetExplored(std::string_view levelId, int x, int y);
};

}  // namespace sixfold
