#pragma once
#include <vector>

#include "explore/screens/ResultPanel.h"

namespace sixfold {

// The total rewards of all rounds of an idle run.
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
