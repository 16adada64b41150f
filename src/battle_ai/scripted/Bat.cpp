#include "battle/buffs/AttributeBuffs.h"
#include "battle_ai/scripted/ScriptedBattleAIs.h"
#include "battle_ai/scripted/ScriptedRules.h"

namespace sixfold {

using namespace scripted;

// Screams at the best armour first, then bites whom darkness hurts most.
Decision BatBattleAI::Decide(Character* actor, BattleScene* scene) {
  const CharacterList opponents = BattleTargetSelector::GetAliveOpponents(actor, scene, false);
  if (opponents.empty()) return FallBack(actor, scene);
  const Skills usable = actor->GetUsableSkills();
  if (const SkillConfig* sp = FindSpSkill(usable)) return BattleDecision{sp->skillId, opponents};

  const auto defense = [](const Character& target) { return target.BattleAttributes().Defense(); };
  const CharacterList candidates = WithoutTaunt(actor, opponents);
  const CharacterList armoured = Only(candidates, NeedsOwn<buff::ReduceDefense>(actor));
  const SkillConfig* scream = Tools::FindSkill(usable, "BatSonicWave");
  if (scream && !armoured.empty()) return Tools::Decide(*scream, Tools::Highest(armoured, defense));
  if (const SkillConfig* wave = Tools::FindSkill(usable, "ShadowWave"))
    return Tools::Decide(*wave, PickPrey(ElementType::Dark, candidates));
  if (scream) return Tools::Decide(*scream, Tools::Highest(candidates, defense));
  return FallBack(actor, scene);
}

}  // namespace sixfold
