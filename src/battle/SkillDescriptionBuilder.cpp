#include "battle/SkillDescriptionBuilder.h"

#include "data/configs/SkillConfig.h"

namespace sixfold {

std::string SkillDescriptionBuilder::Build(const SkillConfig* config) {
  if (!config) return {};
  return Trim(config->description).empty() ? BuildAuto(config) : config->description;
}
std::string SkillDescriptionBuilder::BuildAuto(const SkillConfig* config) { return config ? config->skillName : ""; }

}  // namespace sixfold
