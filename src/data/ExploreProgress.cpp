/*
 * Keeps one explored flag per map cell for each level, stored row by row. ExploreProgress finds a
 * level by its id, and LevelProgress checks bounds and indexes the flags. For a level that isn't
 * in the list, reading gives false and marking does nothing, so it must be added first.
 */
#include "data/ExploreProgress.h"

#include <algorithm>

namespace sixfold {
namespace {

// A negative side counts as 0; cast directly, it would become a huge size.
size_t CellCount(int width, int height) { return size_t(std::max(0, width)) * size_t(std::max(0, height)); }

}  // namespace

LevelProgress::LevelProgress(std::string levelId, int width, int height) : levelId(std::move(levelId)) {
  Resize(width, height);
}

// Marks survive only if both the size and the flag count match. A 10 by 5 level with 30 flags
// instead of 50 is cleared.
void LevelProgress::EnsureSize(int newWidth, int newHeight) {
  if (width != newWidth || height != newHeight || explored.size() != CellCount(width, height))
    Resize(newWidth, newHeight);
}

void LevelProgress::Resize(int newWidth, int newHeight) {
  width = newWidth;
  height = newHeight;
  explored.assign(CellCount(width, height), false);
}

// A file may hold fewer marks than its size says.
bool LevelProgress::IsExplored(int x, int y) const {
  // With width 10, cell (3, 2) is at 23. Negative coordinates wrap here, but the index is used
  // only after InBounds.
  const size_t at = size_t(x) + size_t(y) * size_t(width);
  return InBounds(x, y) && at < explored.size() && explored[at];
}

void LevelProgress::SetExplored(int x, int y) {
  const size_t at = size_t(x) + size_t(y) * size_t(width);
  if (InBounds(x, y) && at < explored.size()) explored[at] = true;
}

LevelProgress* ExploreProgress::Find(std::string_view levelId) {
  const auto found = std::ranges::find(levels, levelId, &LevelProgress::levelId);
  return found == levels.end() ? nullptr : &*found;
}

const LevelProgress* ExploreProgress::Find(std::string_view levelId) const {
  return const_cast<ExploreProgress*>(this)->Find(levelId);
}

void ExploreProgress::EnsureLevel(std::string_view levelId, int width, int height) {
  if (LevelProgress* level = Find(levelId))
    level->EnsureSize(width, height);
  else
    levels.emplace_back(std::string(levelId), width, height);
}

// Unlike EnsureLevel, drops the marks even if the size is the same.
void ExploreProgress::ResetLevel(std::string_view levelId, int width, int height) {
  std::erase_if(levels, [&](const LevelProgress& level) { return level.levelId == levelId; });
  levels.emplace_back(std::string(levelId), width, height);
}

bool ExploreProgress::IsExplored(std::string_view levelId, int x, int y) const {
  const LevelProgress* level = Find(levelId);
  return level && level->IsExplored(x, y);
}

void ExploreProgress::SetExplored(std::string_view levelId, int x, int y) {
  if (LevelProgress* level = Find(levelId)) level->SetExplored(x, y);
}

}  // namespace sixfold
