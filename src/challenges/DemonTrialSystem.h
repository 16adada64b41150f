// The demon trial: a boss that comes back stronger with each phase.
#pragma once
#include <optional>
#include <vector>

#include "data/configs/ExploreMapData.h"

namespace sixfold {

struct TrialGradeTier;

class DemonTrialSystem {
 public:
  static bool IsUnlocked();
  static bool HasFreeTicketAvailable();
  static bool HasPendingChallenge();
  static std::vector<EnemySpawn> BuildPendingEnemy();
  static std::optional<ElementType> GetTodayElement();                                  // none while the day is unknown
  static const TrialGradeTier* SettleChallenge(int killedPhases, ElementType element);  // the grade reached, or none
  static void MarkReopenPanel();  // the town shows the trial again after the battle
  static bool ConsumeReopenPanel();
};

}  // namespace sixfold
