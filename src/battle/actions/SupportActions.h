// Healing, reviving, SP, sacrifices, summons, sub-skills, extra actions.
#pragma once
#include "battle/actions/SkillAction.h"

namespace sixfold::action {

class SelfSacrifice final : public SkillAction {
 public:
  void Execute(Character* owner, const CharacterList& targets) override;
  // Pays a percentage of maximum HP, leaving at least 1; returns the HP paid.
  static int ApplySacrifice(Character* owner, int percent);

 protected:
  void SetParam(std::string_view param) override;

 private:
  int percent = 0;
};

void RegisterSupportActions();

}  // namespace sixfold::action
