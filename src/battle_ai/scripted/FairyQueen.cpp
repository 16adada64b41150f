#include "battle/Character.h"
#include "battle/buffs/Buff.h"
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Heals and cleanses the ally in the worst state, else drains the opponent with the most SP.
class FairyQueenBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* heal = turn.Find("FairyQueenHeal");
    const Candidates allies = turn.Allies();
    const auto hasDebuff = [](const Character& ally) { return !ally.GetBuffController().GetDebuffs().empty(); };

    turn.Use(turn.FindSp());
    turn.UseOn(heal, allies.Where(HpRateBelow(0.8f)).Preferring(hasDebuff).Lowest(HpRate));
    turn.UseOn(heal, allies.Where(hasDebuff).Lowest(HpRate));
    turn.UseOn(turn.Find("FairyQueenAttack"), turn.Targets().Highest(Factor(ElementType::Wood)).Highest(Sp).Lowest(Hp));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<FairyQueenBattleAI>();

}  // namespace sixfold
