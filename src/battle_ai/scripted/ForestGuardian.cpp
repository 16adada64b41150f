#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Lends its side the forest's will. It sends a wave when that affects two or more, else it charges.
class ForestGuardianBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* wave = turn.Find("GreenWave");
    const Candidates& opponents = turn.Opponents();
    const bool isWaveWorthIt =
        opponents.Unless(HasElement(ElementType::Wood)).Count() >= 2 || opponents.Count(CanTakeWood()) >= 2;

    if (!turn.Self().Any(Carries(turn.OwnByUid(BuffId::ForestWill)))) turn.UseOnAll(turn.FindSp(), turn.Allies());
    if (isWaveWorthIt) turn.UseOnAll(wave, opponents);
    turn.UseOn(turn.Find("ForestCharge"), turn.FrontTargets().MostHurtBy(ElementType::Wood));
    turn.UseOnAll(wave, opponents);
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<ForestGuardianBattleAI>();

}  // namespace sixfold
