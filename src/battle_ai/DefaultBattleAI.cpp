#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {
namespace {

bool IsAttack(const SkillConfig& skill) { return !skill.isSpSkill && skill.intent == SkillIntent::Attack; }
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
  const auto fitsNumber = [&, single = BattleTargetSelector::GetAliveOpponents(actor, scene, true).size() ==
                                       1](const SkillConfig& skill) {
    return IsAttack(skill) && BattleTargetSelector::IsSingleTarget(skill.skillTargetType) == single;
  };

  const bool isFirstTurn = !std::exchange(hasTakenTurn, true);
  auto decision =
      choose([&](const SkillConfig& skill) { return skill.isSpSkill && CanUseSpSkill(actor, scene, skill); });
  if (!decision && isFirstTurn) decision = choose(IsOrdinary(SkillIntent::Buff));
  if (!decision && someoneIsWounded()) decision = choose(IsOrdinary(SkillIntent::Heal));
  if (!decision) decision = choose(IsOrdinary(SkillIntent::Debuff));
  if (!decision) decision = choose(fitsNumber);
  if (!decision) decision = choose(IsAttack);
  if (!decision) decision = choose([](const SkillConfig& skill) { return !skill.isSpSkill; });
  return decision;
}

bool DefaultBattleAI::CanUseSpSkill(Character*, BattleScene*, const SkillConfig&) { return true; }

}  // namespace sixfold
