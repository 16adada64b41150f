#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Aims at the weakest; of equals at one without an element, which no colour fails to hurt.
class RainbowSlimeBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* magic = turn.Find("RainbowSlimeMagic");
    turn.Use(turn.FindSp("RainbowSlimeWave"));
    turn.UseOn(magic, turn.Taunter().Or(turn.Selectable(magic).Lowest(Hp).Preferring(HasElement(ElementType::None))));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<RainbowSlimeBattleAI>();

}  // namespace sixfold
