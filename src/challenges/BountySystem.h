// The tavern's bounties.
#pragma once
#include <string>
#include <vector>

#include "data/saves/BountySlotSave.h"

namespace sixfold {

class BountySystem {
 public:
  static const BountySlotSave* GetPendingChallengeSlot();  // whose battle waits to be fought; none without one
  static void SettleChallenge(bool win);
  static bool HasClaimable();
  static void MarkReopenPanel();  // the town shows the board again after the battle
  static bool ConsumeReopenPanel();
  static void ReportKills(const std::vector<std::string>& enemyIds);
};

}  // namespace sixfold
