#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {
namespace {

auto IsOrdinary(SkillIntent intent) {
  return [intent](const SkillConfig& skill) { return !skill.isSpSkill && skill.intent == intent; };
}

}  // namespace

std::optional<BattleDecision> DefaultBattleAI::Decide(Character* actor, BattleScene* scene) {
  const BattleAITools::Skills usable = actor->GetUsableSkills();
  const auto choose = [&](auto which) {
    return BattleAITools::SelectFirstValid(actor, scene, BattleAITools::Only(usable, which));
  };
  const auto someoneIsWounded = [&] {
    return BattleTargetSelector::SelectMostWounded(BattleTargetSelector::GetAliveAllies(actor, scene)) != nullptr;
  };
  // One opponent: an attack on one. Several: an attack on many.
  const auto chooseAttackByNumber = [&] {
    const bool single = BattleTargetSelector::GetAliveOpponents(actor, scene, true).size() == 1;
    return choose([&](const SkillConfig& skill) {
      return IsOrdinary(SkillIntent::Attack)(skill) &&
             BattleTargetSelector::IsSingleTarget(skill.skillTargetType) == single;
    });
  };

  const bool isFirstTurn = !std::exchange(hasTakenTurn, true);
  auto decision =
      choose([&](const SkillConfig& skill) { return skill.isSpSkill && CanUseSpSkill(actor, scene, skill); });
  if (!decision && isFirstTurn) decision = choose(IsOrdinary(SkillIntent::Buff));
  if (!decision && someoneIsWounded()) decision = choose(IsOrdinary(SkillIntent::Heal));
  if (!decision) decision = choose(IsOrdinary(SkillIntent::Debuff));
  if (!decision) decision = chooseAttackByNumber();
  if (!decision) decision = choose(IsOrdinary(SkillIntent::Attack));
  if (!decision) decision = choose([](const SkillConfig& skill) { return !skill.isSpSkill; });
  return decision;
}

bool DefaultBattleAI::CanUseSpSkill(Character*, BattleScene*, const SkillConfig&) { return true; }

}  // namespace sixfold
