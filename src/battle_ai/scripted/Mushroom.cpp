/*
 * Shield and armour rules look at this mushroom's own effects, so another caster's do not hold it
 * back.
 */
#include "battle/Character.h"
#include "battle/buffs/Shields.h"
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Holds its cap over the front row, softens armour and slaps the weakest.
class MushroomBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* spray = turn.Find("MushroomSlimeSpray");
    const SkillConfig* slap = turn.Find("MushroomSlap");
    const auto needsShield = [&](const Character& ally) {
      // The first shield from this actor decides, and one worn down to 0 counts as missing
      // although the buff is still there.
      for (const auto& shield : ally.GetBuffController().GetBuffsByType<buff::AddShield>())
        if (shield->Source() == &turn.Actor()) return shield->ShieldAmount() <= 0;
      return true;
    };

    // Filtering before taking the row lets the shield pass to those behind once the front is
    // covered.
    turn.UseOn(turn.FindSp(), turn.Allies().Where(needsShield).FrontRow().Lowest(HpRate));
    turn.UseOn(spray, turn.SelectableTaunterOnly(spray).Where(RunsOut(turn.Own(BuffId::ReduceDefense))).Lowest(Hp));
    turn.UseOn(slap, turn.SelectableTaunterOnly(slap).Lowest(Hp));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<MushroomBattleAI>();

}  // namespace sixfold
