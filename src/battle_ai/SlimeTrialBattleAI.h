#pragma once
#include <memory>

#include "battle_ai/IBattleAI.h"

namespace sixfold {

// The boss of a slime trial. It fights as the demon host does, but under three of the trial's rules its single attacks
// go to whoever is weakest in the tested attribute, even when it is taunted. It has no key: the trial installs it.
class SlimeTrialBattleAI final : public IBattleAI {
 public:
  SlimeTrialBattleAI();
  std::optional<BattleDecision> Decide(Character* actor, BattleScene* scene) override;

 private:
  std::unique_ptr<IBattleAI> inner;
};

}  // namespace sixfold
