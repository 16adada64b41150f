// What a skill does, in words.
#pragma once
#include <string>

namespace sixfold {

struct SkillConfig;

class SkillDescriptionBuilder {
 public:
  static std::string Build(const SkillConfig* config);      // the record's own text where it has one
  static std::string BuildAuto(const SkillConfig* config);  // made from its actions
};

}  // namespace sixfold
