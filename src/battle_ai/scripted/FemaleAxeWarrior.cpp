#include "battle_ai/scripted/ScriptedBattleAIs.h"
#include "battle_ai/scripted/ScriptedRules.h"

namespace sixfold {
namespace {

using namespace scripted;

size_t CountAliveEnemies(Character* actor, BattleScene* scene, const Skills& usable, std::string_view skillId) {
  const Skills found = Tools::Only(usable, HasId(skillId));
  return found.empty() ? 0 : BattleTargetSelector::SelectTargets(actor, found[0], scene).size();
}

}  // namespace

// Works herself into a rage before she sweeps; in her other form she strikes at once, at one or at all.
Decision FemaleAxeWarriorBattleAI::Decide(Character* actor, BattleScene* scene) {
  const Skills usable = actor->GetUsableSkills();
  const auto choose = [&](auto which) { return Tools::SelectFirstValid(actor, scene, Tools::Only(usable, which)); };
  if (Decision decision = choose(IsSpSkill)) return decision;

  std::string_view chosen = "Sweep";
  if (std::ranges::count(actor->Data()->SkillIds(), "SweepAll") > 0)
    chosen = CountAliveEnemies(actor, scene, usable, "SweepAll") > 1 ? "SweepAll" : "FrenzyCombo";
  else if (actor->GetBuffController().GetAttributeModifierAmount(AttributeKey::PhysicalAttack) <= 0)
    if (Decision decision = choose(HasId("Frenzy"))) return decision;
  if (Decision decision = choose(HasId(chosen))) return decision;
  return Tools::SelectFirstValid(actor, scene, usable);
}

}  // namespace sixfold
