#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Gathers power when the burst is near; a cold wind for many, a fireball for few.
class InternMageBattleAI final : public RuleBattleAI {
  void ApplyRules(AITurn& turn) override {
    const SkillConfig* wind = turn.FindSpOrNot("FrostWind");
    const int sp = Sp(turn.Actor()), maxSp = MaxSp(turn.Actor());

    turn.Use(turn.FindSpOrNot("ElementBurst"));
    if (sp < maxSp && float(sp) / float(maxSp) >= 0.5f) turn.Use(turn.FindSpOrNot("ElementChant"));
    if (turn.OpponentsWithHidden().Count() > 2) turn.Use(wind);
    turn.Use(turn.FindSpOrNot("Fireball"));
    turn.Use(wind);
    turn.UseAnything();
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<InternMageBattleAI>();

}  // namespace sixfold
