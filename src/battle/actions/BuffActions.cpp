#include "battle/actions/BuffActions.h"

#include "battle/buffs/Shields.h"

namespace sixfold::action {

bool AddBuffNoShield::HasShield(const Character* target) {
  if (!target) return false;
  const auto shields = target->GetBuffController().GetBuffsByType<buff::AddShield>();
  return std::ranges::any_of(shields, [](const auto& shield) { return shield->ShieldAmount() > 0; });
}

void RegisterBuffActions() {}

}  // namespace sixfold::action
