// What class of skill the player sees, by what its damage is made of.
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
