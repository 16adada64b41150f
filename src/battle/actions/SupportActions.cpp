#include "battle/actions/SupportActions.h"

namespace sixfold::action {

int SelfSacrifice::ApplySacrifice(Character*, int) { return 0; }

void RegisterSupportActions() {}

}  // namespace sixfold::action
