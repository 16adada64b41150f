#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Swallows the strongest, curls up when hurt or outnumbered, and bites those smaller than itself.
class HungrySnakeBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const Candidates targets = turn.Targets();
    if (targets.Empty()) return;
    const bool isPressed = turn.Self().Any(HpBelow(0.7f)) || targets.Count() > 2;
    const auto isSmaller = [&](const Character& target) { return MaxHp(target) < MaxHp(turn.Actor()); };

    turn.UseOn(turn.FindSp(), targets.Highest(BestAttack));
    if (isPressed && Speed(turn.Actor()) > 1)
      turn.UseOn(turn.Find("HungrySnakeBelly"), turn.Self().Unless(Carries(BuffId::SpeedToDefense)));
    turn.UseOn(turn.Find("HungrySnakeChomp"), targets.Preferring(isSmaller).Lowest(Hp));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<HungrySnakeBattleAI>();

}  // namespace sixfold
