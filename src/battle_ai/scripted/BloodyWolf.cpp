#include "battle/actions/BuffActions.h"
#include "battle_ai/DefaultBattleAI.h"
#include "data/configs/SkillConfig.h"

namespace sixfold {

using namespace ai;

// Makes everybody bleed and feasts when it is hurt. Its SP skill feeds on bleeding, so it bites first if nobody bleeds.
class BloodyWolfBattleAI final : public ScriptedBattleAI {
  void ApplyRules(AITurn& turn) override {
    const Candidates targets = turn.Targets();
    if (targets.Empty()) return;
    const SkillConfig* bite = turn.Find("BloodyBite");
    const SkillConfig* feast = turn.Find("BloodyFeast");
    const auto isShielded = [](const Character& target) { return action::AddBuffNoShield::HasShield(&target); };
    const BuffKind bleeding = turn.OwnByUid(BuffId::Bleed);
    const Candidates toBite = targets.Unless(isShielded).Lowest(Stacks(bleeding)).Highest(MaxHp);

    if (const SkillConfig* sp = turn.FindSp()) {
      if (!targets.Any(Carries(bleeding))) turn.UseOn(bite, toBite);
      turn.Decide({sp->skillId, {}});
    }
    if (turn.Self().Any(HpBelow(0.4f))) turn.UseOn(feast, targets.Lowest(Defense));
    turn.UseOn(bite, toBite);
    turn.UseOn(feast, targets.Lowest(Defense));
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<BloodyWolfBattleAI>();

}  // namespace sixfold
