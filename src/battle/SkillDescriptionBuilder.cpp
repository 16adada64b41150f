#include "battle/SkillDescriptionBuilder.h"

#include "data/configs/SkillConfig.h"

namespace sixfold {

std::string SkillDescriptionBuilder::Build(const SkillConfig* config) { return config ? config->description : ""; }

}  // namespace sixfold
