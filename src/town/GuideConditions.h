// Evaluates the conditions under which a guide may start.
#pragma once
#include <string>
#include <vector>

#include "data/configs/GuideConfig.h"

namespace sixfold {

class GuideConditions {
 public:
  // True without groups, or if all conditions of any one group hold.
  static bool EvaluateGroups(const std::vector<GuideConditionGroup>& groups, const std::string& eventParam);
  static bool EvaluateCondition(const GuideCondition& condition, const std::string& eventParam);
};

}  // namespace sixfold
