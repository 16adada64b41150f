// A skill's description: the text of its record, or one generated from its actions.
#pragma once
#include <string>

namespace sixfold {

struct SkillConfig;

class SkillDescriptionBuilder {
 public:
  static std::string Build(const SkillConfig* config);
  static std::string BuildAuto(const SkillConfig* config);  // always generated from the actions
};

}  // namespace sixfold
