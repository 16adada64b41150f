/*
 * Ranks skills by the share of HP left, read once before the rules. Sacrifice and thorns come
 * early only above their thresholds, and again at the end without them.
 */
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Pays with his HP while he can afford it, then drains the weakest.
class BloodMageBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    // Several rules below go ahead without targets, so an empty field has to stop them here.
    if (turn.Opponents().Empty()) return;
    const SkillConfig* sacrifice = turn.Find("BloodMageCrimsonSacrifice");
    const SkillConfig* thorns = turn.Find("BloodMageBloodThorns");
    const float health = HpRate(turn.Actor());

    turn.UseEvenWithoutTargets(turn.FindSp("BloodMageBloodVengeance"));
    // An AddMagicAttack buff from anybody holds the sacrifice back.
    if (health >= 0.5f && !turn.Self().Any(Carries(BuffId::AddMagicAttack))) turn.UseEvenWithoutTargets(sacrifice);
    if (health >= 0.35f && turn.Opponents().Count() > 1) turn.UseEvenWithoutTargets(thorns);
    turn.UseOn(turn.Find("BloodMageBloodMagic"), turn.Targets().Lowest(Hp));
    turn.UseEvenWithoutTargets(thorns);
    turn.UseEvenWithoutTargets(sacrifice);
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<BloodMageBattleAI>();

}  // namespace sixfold
