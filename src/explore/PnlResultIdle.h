#pragma once
#include <vector>

#include "data/LootEntry.h"
#include "shell/UIBase.h"

namespace sixfold {

// What all rounds of an idle run gave together.
class PnlResultIdle : public UIBase {
 public:
  void Play();  // ends the run
  static std::vector<LootEntry> BuildMergedEntries();
};

}  // namespace sixfold
