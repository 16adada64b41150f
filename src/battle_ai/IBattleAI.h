// Decides for a fighter whenever the player doesn't.
#pragma once
#include <optional>
#include <string>

#include "battle/CharacterList.h"

namespace sixfold {

class BattleScene;

struct BattleDecision {
  std::string SkillId;
  CharacterList Targets;
  bool IsValid() const { return !SkillId.empty(); }
};

// One object for each fighter and battle: it may remember turns and targets.
class IBattleAI {
 public:
  virtual ~IBattleAI() = default;
  // A skill that the actor may use now, with targets that it can act on. None: the turn passes.
  virtual std::optional<BattleDecision> Decide(Character* actor, BattleScene* scene) = 0;
};

}  // namespace sixfold
