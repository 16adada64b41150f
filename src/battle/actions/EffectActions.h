// Actions that show and sound. They change nothing in the battle.
#pragma once
#include "battle/actions/SkillAction.h"

namespace sixfold::action {

// Data may name an effect or a sound without folder and extension.
class PlayEffect : public SkillAction {
 public:
  static std::string NormalizeEffectPath(std::string_view pathOrName);
};

class PlaySound final : public SkillAction {
 public:
  static std::string NormalizeSoundPath(std::string_view pathOrName);
};

void RegisterEffectActions();

}  // namespace sixfold::action
