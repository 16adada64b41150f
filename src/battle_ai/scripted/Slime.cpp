#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Saves its SP skill for half its health.
class SlimeBattleAI final : public DefaultBattleAI {
  bool CanUseSpSkill(const AITurn& turn, const SkillConfig&) override {
    return Hp(turn.Actor()) <= MaxHp(turn.Actor()) / 2;
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<SlimeBattleAI>();

}  // namespace sixfold
