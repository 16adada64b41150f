#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Chills a crowd with her wind, then freezes them one after another.
class YukinaBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    if (turn.Opponents().Empty()) return;
    const SkillConfig* wind = turn.Find("FrostWind");
    const SkillConfig* thorn = turn.Find("FrostbaneIceThorn");
    const Candidates targets = turn.Targets();
    const Candidates warm = targets.Unless(HasElement(ElementType::Ice)).Unless(Carries(BuffId::IceStatus));

    turn.UseEvenWithoutTargets(turn.FindSp("YukinaSnowBurial"));
    if (warm.Count() > 1) turn.UseEvenWithoutTargets(wind);  // never while taunted: there is one target then
    turn.UseOn(thorn, targets.Where(CanTakeIce).Highest(StatusStacks(ElementType::Ice)).MostHurtBy(ElementType::Ice));
    turn.UseOn(thorn, targets.Lowest(Hp));
    turn.UseEvenWithoutTargets(wind);
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<YukinaBattleAI>();

}  // namespace sixfold
