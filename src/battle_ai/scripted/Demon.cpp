#include "battle/ElementUtil.h"
#include "battle_ai/scripted/ScriptedBattleAIs.h"
#include "battle_ai/scripted/ScriptedRules.h"

namespace sixfold {
namespace {

using namespace scripted;

bool Burns(const Character& target) { return target.GetBuffController().HasStatus(ElementType::Fire); }

bool CanIgnite(const Character& target) {
  const ElementRelation relation = ElementUtil::GetRelation(ElementType::Fire, target.Data()->GetElement());
  return !Burns(target) && (relation == ElementRelation::Normal || relation == ElementRelation::Strong);
}

CharacterList ResolveSingleCandidates(Character* actor, BattleScene* scene, const SkillConfig& skill) {
  const Character* taunter = Tools::GetValidTaunter(actor);
  return Only(BattleTargetSelector::GetSelectableTargets(actor, &skill, scene),
              [&](const Character& target) { return !taunter || &target == taunter; });
}

}  // namespace

// Sets the sturdiest on fire and claws at those who burn.
Decision DemonBattleAI::Decide(Character* actor, BattleScene* scene) {
  const CharacterList opponents = BattleTargetSelector::GetAliveOpponents(actor, scene, false);
  if (opponents.empty()) return FallBack(actor, scene);
  const Skills usable = actor->GetUsableSkills();
  if (const SkillConfig* sp = FindSpSkill(usable)) return BattleDecision{sp->skillId, opponents};

  const auto maxHp = [](const Character& target) { return target.BattleAttributes().MaxHp(); };
  if (const SkillConfig* claw = Tools::FindSkill(usable, "DemonFlameClaw"))
    if (Character* burning = Tools::Highest(Only(ResolveSingleCandidates(actor, scene, *claw), Burns), maxHp))
      return Tools::Decide(*claw, burning);
  if (const SkillConfig* fireball = Tools::FindSkill(usable, "Fireball")) {
    const CharacterList candidates = ResolveSingleCandidates(actor, scene, *fireball);
    Character* target = Tools::Highest(Only(candidates, CanIgnite), [&](const Character& one) {
      return std::pair(Tools::GetElementFactor(ElementType::Fire, &one), maxHp(one));
    });
    if (!target) target = PickPrey(ElementType::Fire, candidates);
    if (target) return Tools::Decide(*fireball, target);
  }
  return FallBack(actor, scene);
}

}  // namespace sixfold
