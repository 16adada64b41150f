#include "battle/buffs/Controls.h"
#include "battle/buffs/Passives.h"
#include "battle_ai/scripted/ScriptedBattleAIs.h"
#include "battle_ai/scripted/ScriptedRules.h"

namespace sixfold {
namespace {

using namespace scripted;

bool IsTaunted(const Character& target) { return target.GetBuffController().Has<buff::Taunt>(); }

// Whoever is taunted, else the weakest.
Character* PickVictim(const CharacterList& candidates) {
  return Tools::Lowest(candidates, [](const Character& target) {
    return IsTaunted(target) ? std::pair(false, 0) : std::pair(true, Tools::Hp(target));
  });
}

Decision TrySelectAttack(Character* actor, BattleScene* scene, const Skills& usable, std::string_view skillId) {
  const Skills found = Tools::Only(usable, HasId(skillId));
  if (found.empty()) return {};
  CharacterList targets = BattleTargetSelector::SelectTargets(actor, found[0], scene);
  if (targets.empty()) return {};
  if (BattleTargetSelector::IsSingleTarget(found[0]->skillTargetType))
    if (Character* victim = PickVictim(BattleTargetSelector::GetSelectableTargets(actor, found[0], scene)))
      targets = {victim};
  return BattleDecision{found[0]->skillId, std::move(targets)};
}

bool NeedFlameInspire(const Character& ally) {
  for (const auto& power : ally.GetBuffController().GetBuffsByType<buff::ElementDamageUp>())
    if (power->GetElement() == ElementType::Fire) return power->Remaining() <= 1;
  return true;
}

}  // namespace

// Kindles her side's fire, then dances around who burns already.
Decision FireDancerBattleAI::Decide(Character* actor, BattleScene* scene) {
  const Skills usable = actor->GetUsableSkills();
  const auto attack = [&](std::string_view skillId) { return TrySelectAttack(actor, scene, usable, skillId); };
  if (Decision decision = attack("CrimsonWarDance")) return decision;
  if (!Only(BattleTargetSelector::GetAliveAllies(actor, scene), NeedFlameInspire).empty())
    if (Decision decision = Tools::TrySkill(actor, scene, usable, "FlameInspire")) return decision;
  if (const Character* victim = PickVictim(BattleTargetSelector::GetAliveOpponents(actor, scene, false))) {
    const bool burns = victim->GetBuffController().HasStatus(ElementType::Fire);
    for (const char* skillId : {burns ? "FireDanceCombo" : "Fireball", "FireDanceCombo", "Fireball"})
      if (Decision decision = attack(skillId)) return decision;
  }
  const Decision decision = Tools::SelectFirstValid(actor, scene, Tools::Only(usable, IsOrdinary));
  return decision ? decision : Tools::SelectFirstValid(actor, scene, usable);
}

}  // namespace sixfold
