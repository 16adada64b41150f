#include "battle_ui/PnlLevelUp.h"

namespace sixfold {

void PnlLevelUp::Show(std::string, int, int, std::function<void()> done) {
  if (done) done();
  Close();
}
void PnlLevelUp::SkipNow() {}

}  // namespace sixfold
