#include "battle_ui/PnlSpCutin.h"

#include "battle/Character.h"

namespace sixfold {

Routine PnlSpCutin::Play(Ref<Character>, std::string, std::string, std::string) { co_return; }
Routine PnlSpCutin::PlayReveal(std::string, std::string, std::string, std::function<void()>) { co_return; }
void PnlSpCutin::SkipCurrent() {}

}  // namespace sixfold
