#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Blesses herself when she is hurt, and slashes everybody while her banner is raised.
class JeanneBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const bool seesOpponents = !turn.Opponents().Empty();
    if (seesOpponents) turn.UseEvenWithoutTargets(turn.FindSp());
    turn.UseOn(turn.Find("JeanneDivineBlessing"), turn.Self().Where(HpRateBelow(0.6f)));
    if (seesOpponents) turn.UseEvenWithoutTargets(turn.Find("JeanneHolySlashAll"));
    turn.UseOn(turn.Find("JeanneHolySlash"), turn.FrontTargets().MostHurtBy(ElementType::Light));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<JeanneBattleAI>();

}  // namespace sixfold
