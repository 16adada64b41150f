#include "battle_ui/CelExpBar.h"

namespace sixfold {

void CelExpBar::Setup(MemberExpResult) {}
Routine CelExpBar::PlayAnim() { co_return; }
void CelExpBar::CompleteInstant() {}

}  // namespace sixfold
