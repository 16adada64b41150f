// Actions that change what fighters carry: buffs, shields, statuses, attributes.
#pragma once
#include "battle/actions/SkillAction.h"

namespace sixfold::action {

class AddBuffNoShield final : public SkillAction {
 public:
  static bool HasShield(const Character* target);  // one with something left
};

void RegisterBuffActions();

}  // namespace sixfold::action
