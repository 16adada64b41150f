/*
 * Lets the demon host's AI decide, then changes the targets but never the skill. That happens only
 * if the rule names a weakness and the chosen skill is a single-target attack.
 */
#include "battle_ai/SlimeTrialBattleAI.h"

#include "battle/Character.h"
#include "battle_ai/AITurn.h"
#include "battle_ai/BattleAIFactory.h"
#include "data/ConfigManager.h"

namespace sixfold {
namespace {

ai::Key WeaknessUnder(std::optional<AttributeKey> rule) {
  if (rule == AttributeKey::Constitution) return ai::Hp;
  if (rule == AttributeKey::Tenacity) return ai::Defense;
  if (rule == AttributeKey::Agility) return ai::Speed;
  // No key means no change of target, both for the remaining rules and for an empty one.
  return nullptr;
}

}  // namespace

SlimeTrialBattleAI::SlimeTrialBattleAI() : inner(BattleAIFactory::Create("DemonHost")) {}

std::optional<BattleDecision> SlimeTrialBattleAI::Decide(Character* actor, BattleScene* scene) {
  std::optional<BattleDecision> decision = inner->Decide(actor, scene);
  const ai::Key weakness = WeaknessUnder(actor->Data()->SlimeTrialRule());
  if (!decision || !weakness) return decision;
  const SkillConfig* skill = ConfigManager::FindSkillConfig(decision->SkillId);
  if (!skill || !ai::IsAttack(*skill) || !ai::IsSingleTarget(*skill)) return decision;
  // Asks for Opponents rather than Targets, so the taunter that the inner AI obeyed loses its
  // pull. If nobody is found, the inner targets stay.
  if (Character* weakest = AITurn(actor, scene).Opponents().Lowest(weakness).First()) decision->Targets = {weakest};
  return decision;
}

}  // namespace sixfold
