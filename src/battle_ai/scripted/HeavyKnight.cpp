#include "battle/buffs/HitReactions.h"
#include "battle_ai/scripted/ScriptedBattleAIs.h"
#include "battle_ai/scripted/ScriptedRules.h"

namespace sixfold {
namespace {

using namespace scripted;

Decision TrySelectGuard(Character* actor, BattleScene* scene, const Skills& usable) {
  const Skills guard = Tools::Only(usable, HasId("Guard"));
  if (guard.empty()) return {};
  const CharacterList exposed =
      Only(BattleTargetSelector::GetSelectableTargets(actor, guard[0], scene), [](const Character& ally) {
        return ally.IsAlive() && ally.BattleAttributes().Shield() <= 0 && Tools::HpRate(ally) <= 0.6f;
      });
  if (exposed.empty()) return {};
  return Tools::Decide(*guard[0], Tools::Lowest(exposed, Tools::HpRate));
}

}  // namespace

// Takes his stance, shields the wounded, and only then strikes.
Decision HeavyKnightBattleAI::Decide(Character* actor, BattleScene* scene) {
  const Skills usable = actor->GetUsableSkills();
  const auto choose = [&](auto which) { return Tools::SelectFirstValid(actor, scene, Tools::Only(usable, which)); };
  Decision decision = choose(IsSpSkill);
  if (!decision && !actor->GetBuffController().Has<buff::CounterStance>()) decision = choose(HasId("CounterStance"));
  if (!decision) decision = TrySelectGuard(actor, scene, usable);
  if (!decision) decision = choose([](const SkillConfig& skill) { return skill.intent == SkillIntent::Attack; });
  return decision ? decision : Tools::SelectFirstValid(actor, scene, usable);
}

}  // namespace sixfold
