// The slime adventure's trials: bosses with a rule that only some attacks satisfy.
#pragma once
#include <optional>

#include "data/Enums.h"
#include "engine/core/Flow.h"

namespace sixfold {

class Character;

class SlimeTrialSystem {
 public:
  static bool HasPendingChallenge();
  static void PromoteBoss(Character* boss);                 // and gives it the trial's AI
  static Task<> SettleChallenge(bool win);                  // shows the result and returns to the town
  static std::optional<AttributeKey> ConsumeReopenPanel();  // of which trial
};

}  // namespace sixfold
