#include "battle/buffs/AttributeBuffs.h"
#include "battle/buffs/Controls.h"
#include "battle_ai/scripted/ScriptedBattleAIs.h"
#include "battle_ai/scripted/ScriptedRules.h"

namespace sixfold {
namespace {

using namespace scripted;

bool IsSleeping(const Character& target) { return target.GetBuffController().Has<buff::Sleep>(); }
bool IsAwake(const Character& target) { return !IsSleeping(target); }

Character* PickHighestAttack(const CharacterList& candidates) {
  return Tools::Highest(candidates, [](const Character& target) {
    return int64_t(target.BattleAttributes().PhysicalAttack()) + target.BattleAttributes().MagicAttack();
  });
}

}  // namespace

// Puts the strongest to sleep, one at a time, and never wakes them by an attack while others stand.
Decision EvilEyeMageBattleAI::Decide(Character* actor, BattleScene* scene) {
  const CharacterList opponents = BattleTargetSelector::GetAliveOpponents(actor, scene, false);
  if (opponents.empty()) return FallBack(actor, scene);
  const Skills usable = actor->GetUsableSkills();
  const CharacterList candidates = WithoutTaunt(actor, opponents);
  const CharacterList awake = Only(candidates, IsAwake);

  if (const SkillConfig* sp = FindSpSkill(usable); sp && !awake.empty())
    return Tools::Decide(*sp, PickHighestAttack(awake));
  const SkillConfig* hypnosis = Tools::FindSkill(usable, "EvilEyeHypnosis");
  if (hypnosis && !awake.empty() && Only(opponents, IsSleeping).empty())
    return Tools::Decide(*hypnosis, PickHighestAttack(awake));
  const SkillConfig* dazzle = Tools::FindSkill(usable, "EvilEyeDazzle");
  if (dazzle && !Only(opponents, NeedsOwn<buff::ReduceAttack>(actor)).empty())
    return BattleDecision{dazzle->skillId, opponents};
  if (const SkillConfig* wave = Tools::FindSkill(usable, "ShadowWave"))
    return Tools::Decide(*wave,
                         awake.empty() ? Tools::Lowest(candidates, Tools::Hp) : PickPrey(ElementType::Dark, awake));
  return FallBack(actor, scene);
}

}  // namespace sixfold
