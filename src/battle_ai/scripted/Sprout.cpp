#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Seeds everybody, the healthiest first. It stops entwining at the stack that turns a victim into wood.
class SproutBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    constexpr int kTurnsIntoWood = 4;
    const Candidates unseeded =
        turn.Targets().Unless(HasElement(ElementType::Fire)).Unless(Carries(turn.OwnByUid(BuffId::Seed)));

    if (turn.Opponents().Any(CanTakeWood(kTurnsIntoWood))) turn.UseOnAll(turn.FindSp(), turn.Opponents());
    turn.UseOn(turn.Find("SproutSeed"), unseeded.Highest(Hp));
    turn.UseOn(turn.Find("GreenLeafBlade"), turn.Targets().MostHurtBy(ElementType::Wood));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<SproutBattleAI>();

}  // namespace sixfold
