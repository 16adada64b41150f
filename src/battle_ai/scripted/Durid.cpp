/*
 * Tells the two forms apart by whether the actor knows DruidBearForm, and gives each its own
 * ranked rules. UseAnything follows both, so a turn isn't lost when none of the listed skills can
 * be used.
 */
#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Calls on the spirits of beasts until he can turn into a bear. Neither form heeds a taunt.
class DruidBattleAI final : public RuleBattleAI {
  void ApplyRules(AITurn& turn) override {
    if (turn.Knows("DruidBearForm"))
      DecideHumanForm(turn);
    else
      DecideBearForm(turn);
    turn.UseAnything();
  }

  static void DecideHumanForm(AITurn& turn) {
    const SkillConfig* fang = turn.FindSpOrNot("DruidSnakeFang");
    const SkillConfig* claw = turn.FindSpOrNot("DruidEagleClaw");
    turn.Use(turn.FindSpOrNot("DruidBearForm"));
    // A single ally without a lasting buff of the druid's own is reason enough to howl; one from
    // somebody else doesn't count.
    if (!turn.Allies().All(HasLasting(turn.Own(BuffId::AddAttack)))) turn.Use(turn.FindSpOrNot("DruidWolfHowl"));
    // Spreads the venom: a target with 2 or more rounds of it left is passed over, one with 1
    // round is due again.
    turn.UseOn(fang, turn.Selectable(fang).Unless(HasLasting(turn.Own(BuffId::SnakeVenom))).Highest(MaxHp));
    turn.UseOn(claw, turn.Selectable(claw).Lowest(Hp));
  }

  static void DecideBearForm(AITurn& turn) {
    const SkillConfig* frenzy = turn.FindSpOrNot("FrenziedClaws");
    const SkillConfig* hug = turn.FindSpOrNot("BearHug");
    const SkillConfig* strike = turn.FindSpOrNot("ClawStrike");
    turn.UseOn(frenzy, turn.Selectable(frenzy).Lowest(Hp));
    // Goes for the strongest physical attacker whom his own ReduceAttack doesn't already hold for
    // 2 rounds or more.
    turn.UseOn(hug, turn.Selectable(hug).Unless(HasLasting(turn.Own(BuffId::ReduceAttack))).Highest(PhysicalAttack));
    turn.UseOn(strike, turn.Selectable(strike).Lowest(Hp));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<DruidBattleAI>();

}  // namespace sixfold
