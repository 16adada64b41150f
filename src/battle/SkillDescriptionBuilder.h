// What a skill does, in words: as somebody wrote it, or made from its actions.
#pragma once
#include <string>

namespace sixfold {

struct SkillConfig;

class SkillDescriptionBuilder {
 public:
  static std::string Build(const SkillConfig* config);
  static std::string BuildAuto(const SkillConfig* config);  // from the actions in any case
};

}  // namespace sixfold
