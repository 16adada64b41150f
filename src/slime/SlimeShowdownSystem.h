// The slime adventure's showdown: as much damage as possible to a boss that grows each round.
#pragma once
#include "engine/core/Flow.h"

namespace sixfold {

class Character;

class SlimeShowdownSystem {
 public:
  static bool HasPendingChallenge();
  static void PromoteBoss(Character* boss);
  static void GrowBossPerRound(Character* boss);
  static Task<> SettleChallenge(int damage);  // shows the result and returns to the town
  static bool ConsumeReopenPanel();
};

}  // namespace sixfold
