// What a skill does, in words.
#pragma once
#include <string>

namespace sixfold {

struct SkillConfig;

class SkillDescriptionBuilder {
 public:
  static std::string Build(const SkillConfig* config);
};

}  // namespace sixfold
