#include "battle/buffs/Controls.h"
#include "battle_ai/scripted/ScriptedBattleAIs.h"
#include "battle_ai/scripted/ScriptedRules.h"

namespace sixfold {
namespace {

using namespace scripted;

// A provocation is wasted on who is provoked already, while there is somebody else.
Decision SelectDebuff(Character* actor, BattleScene* scene, const Skills& usable) {
  for (const SkillConfig* skill : usable) {
    if (skill->intent != SkillIntent::Debuff) continue;
    Decision decision = Tools::CreateDecision(actor, scene, *skill);
    if (!decision) continue;
    if (BattleTargetSelector::IsSingleTarget(skill->skillTargetType) && !decision->Targets.empty()) {
      const CharacterList calm =
          Only(BattleTargetSelector::GetSelectableTargets(actor, skill, scene),
               [](const Character& target) { return !target.GetBuffController().Has<buff::Taunt>(); });
      if (!calm.empty()) decision->Targets = {calm[0]};
    }
    return decision;
  }
  return {};
}

}  // namespace

Decision FemaleGuardianBattleAI::Decide(Character* actor, BattleScene* scene) {
  const Skills usable = actor->GetUsableSkills();
  const auto attack = [&] {
    return Tools::SelectFirstValid(actor, scene, Tools::Only(usable, [](const SkillConfig& skill) {
                                     return skill.intent == SkillIntent::Attack;
                                   }));
  };
  if (Decision decision = Tools::SelectFirstValid(actor, scene, Tools::Only(usable, IsSpSkill))) {
    useAttackNext = false;
    return decision;
  }
  const bool attackFirst = std::exchange(useAttackNext, !useAttackNext);
  Decision decision = attackFirst ? attack() : SelectDebuff(actor, scene, usable);
  if (!decision) decision = attackFirst ? SelectDebuff(actor, scene, usable) : attack();
  return decision ? decision : Tools::SelectFirstValid(actor, scene, usable);
}

}  // namespace sixfold
