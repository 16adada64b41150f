#include "battle/buffs/AttributeBuffs.h"
#include "battle/buffs/Shields.h"
#include "battle_ai/scripted/ScriptedBattleAIs.h"
#include "battle_ai/scripted/ScriptedRules.h"

namespace sixfold {
namespace {

using namespace scripted;

auto NeedsShield(const Character* actor) {
  return [actor](const Character& ally) {
    for (const auto& shield : ally.GetBuffController().GetBuffsByType<buff::AddShield>())
      if (shield->Source() == actor) return shield->ShieldAmount() <= 0;
    return true;
  };
}

// The weakest whom the skill may hit; when taunted, the taunter or nobody.
Character* SelectTarget(Character* actor, BattleScene* scene, const SkillConfig& skill,
                        const std::function<bool(const Character&)>& which) {
  const Character* taunter = Tools::GetValidTaunter(actor);
  const CharacterList candidates = BattleTargetSelector::GetSelectableTargets(actor, &skill, scene);
  return Tools::Lowest(
      Only(candidates, [&](const Character& target) { return (!taunter || &target == taunter) && which(target); }),
      Tools::Hp);
}

}  // namespace

// Holds its cap over the front row, softens armour and slaps the weakest.
Decision MushroomBattleAI::Decide(Character* actor, BattleScene* scene) {
  const Skills usable = actor->GetUsableSkills();
  if (const SkillConfig* sp = FindSpSkill(usable)) {
    const CharacterList open = Only(BattleTargetSelector::GetAliveAllies(actor, scene), NeedsShield(actor));
    if (Character* ally = Tools::Lowest(
            open, [](const Character& one) { return std::pair(one.Row() != BattleRow::Front, Tools::HpRate(one)); }))
      return Tools::Decide(*sp, ally);
  }
  if (const SkillConfig* spray = Tools::FindSkill(usable, "MushroomSlimeSpray"))
    if (Character* target = SelectTarget(actor, scene, *spray, NeedsOwn<buff::ReduceDefense>(actor)))
      return Tools::Decide(*spray, target);
  if (const SkillConfig* slap = Tools::FindSkill(usable, "MushroomSlap"))
    if (Character* target = SelectTarget(actor, scene, *slap, [](const Character&) { return true; }))
      return Tools::Decide(*slap, target);
  return FallBack(actor, scene);
}

}  // namespace sixfold
