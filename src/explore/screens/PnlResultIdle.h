#pragma once
#include <vector>

#include "explore/screens/ResultPanel.h"

namespace sixfold {

// What all rounds of an idle run gave together.
class PnlResultIdle : public ResultPanel {
 public:
  void Play();  // ends the run
  void OnBtnConfirmClick();
  static std::vector<LootEntry> BuildMergedEntries();
  void Describe(Fields& fields) override;

 private:
  Routine PlayRoutine();
};

}  // namespace sixfold
