// Evaluates the conditions under which a guide may start.
#pragma once
#include <string>
#include <vector>

#include "data/configs/GuideConfig.h"
#include "engine/core/OrderedMap.h"

namespace sixfold {

class GuideConditions {
 public:
  // The guide that starts on this event for a player who has completed those; null if none does.
  static const GuideConfig* FindGuide(GuideEventType evt, const std::string& param,
                                      const OrderedSet<std::string>& completed);
  // True without groups, or if all conditions of any one group hold.
  static bool EvaluateGroups(const std::vector<GuideConditionGroup>& groups, const std::string& eventParam,
                             const OrderedSet<std::string>& completed);
  static bool EvaluateCondition(const GuideCondition& condition, const std::string& eventParam,
                                const OrderedSet<std::string>& completed);
};

}  // namespace sixfold
