#pragma once
#include "engine/core/Record.h"

namespace sixfold {

// A count of one item.
struct ItemStack {
  std::string itemId;
  int count = 0;
  SIXFOLD_RECORD(itemId, count)
};

}  // namespace sixfold
