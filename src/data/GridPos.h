#pragma once

namespace sixfold {

// A tile of an exploration map: column and row.
struct GridPos {
  int x = 0, y = 0;
  bool operator==(const GridPos&) const = default;
};

}  // namespace sixfold
