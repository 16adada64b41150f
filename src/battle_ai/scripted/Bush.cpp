#include "battle/ElementUtil.h"
#include "battle/buffs/StatusBuff.h"
#include "battle_ai/scripted/ScriptedBattleAIs.h"
#include "battle_ai/scripted/ScriptedRules.h"

namespace sixfold {
namespace {

using namespace scripted;

constexpr int kFullyEntwined = 7;

int WoodLayer(const Character& target) {
  const StatusBuff* status = target.GetBuffController().FindStatus(ElementType::Wood);
  return status ? status->StackCount() : 0;
}

bool CanTakeWood(const Character& target) {
  if (target.GetBuffController().HasStatus(ElementType::Wood)) return WoodLayer(target) < kFullyEntwined;
  const ElementRelation relation = ElementUtil::GetRelation(ElementType::Wood, target.Data()->GetElement());
  return relation == ElementRelation::Normal || relation == ElementRelation::Strong;
}

float WoodFactor(const Character& target) { return Tools::GetElementFactor(ElementType::Wood, &target); }

}  // namespace

// Entwines everybody in turn, and drinks from them when it wilts.
Decision BushBattleAI::Decide(Character* actor, BattleScene* scene) {
  const CharacterList opponents = BattleTargetSelector::GetAliveOpponents(actor, scene, false);
  if (opponents.empty()) return FallBack(actor, scene);
  const Skills usable = actor->GetUsableSkills();
  if (const SkillConfig* sp = FindSpSkill(usable)) return BattleDecision{sp->skillId, opponents};

  const CharacterList candidates = WithoutTaunt(actor, opponents);
  const SkillConfig* drain = Tools::FindSkill(usable, "LifeDrain");
  const CharacterAttributes& own = actor->BattleAttributes();
  if (drain && float(own.MaxHp()) * 0.7f > float(own.Hp()))
    return Tools::Decide(*drain, Tools::Highest(candidates, [](const Character& target) {
      return std::pair(WoodFactor(target), Tools::Hp(target));
    }));
  if (const SkillConfig* ray = Tools::FindSkill(usable, "GreenLeafRay")) {
    const CharacterList open = Only(candidates, CanTakeWood);
    return Tools::Decide(
        *ray, open.empty() ? PickPrey(ElementType::Wood, candidates) : Tools::Lowest(open, [](const Character& target) {
          return std::pair(WoodLayer(target), -WoodFactor(target));
        }));
  }
  if (drain) return Tools::Decide(*drain, PickPrey(ElementType::Wood, candidates));
  return FallBack(actor, scene);
}

}  // namespace sixfold
