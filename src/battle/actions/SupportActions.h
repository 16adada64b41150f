// Healing, reviving, SP, sacrifices, summons, sub-skills, extra actions.
#pragma once
#include "battle/actions/SkillAction.h"

namespace sixfold::action {

class SelfSacrifice final : public SkillAction {
 public:
  static int ApplySacrifice(Character* owner, int percent);  // of its maximum HP; the HP lost, at least 1 stays
};

void RegisterSupportActions();

}  // namespace sixfold::action
