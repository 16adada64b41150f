// Classifies a skill for display by the attributes that its damage scales with.
#pragma once
#include <string>

#include "data/Enums.h"

namespace sixfold {

struct SkillConfig;

class SkillTypeUtil {
 public:
  static SkillType Classify(const SkillConfig* config);
  static std::string GetTypeName(SkillType type);          // "物理"
  static std::string GetElementName(ElementType element);  // "火"
};

}  // namespace sixfold
