#include "battle/BattleScene.h"
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

// Its SP skill calls another mouse, so it waits for a free place.
class MouseBattleAI final : public DefaultBattleAI {
  bool CanUseSpSkill(const AITurn& turn, const SkillConfig&) override {
    return turn.Scene().HasSummonVacancy(&turn.Actor());
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<MouseBattleAI>();

}  // namespace sixfold
