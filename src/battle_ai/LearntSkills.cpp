/*
 * Judges whether a fighter still fits the skills and attributes of its configured kind, and
 * whether a skill is worth a turn. The public WouldHelp lets attacks through and puts the actions
 * of other skills to the private overload, which answers yes, no or unknown. One yes is enough,
 * and a skill is turned down only if some action got a no and none a yes.
 */
#include "battle_ai/LearntSkills.h"

#include <algorithm>

#include "battle/BattleScene.h"
#include "battle/ParamFields.h"
#include "battle/SkillTypeUtil.h"
#include "battle_ai/AITurn.h"
#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/SkillConfig.h"

namespace sixfold::ai {
namespace {

bool LacksSp(const Character& fighter) { return Sp(fighter) < MaxSp(fighter); }

// Sleep doesn't count: the next attack would end it.
bool LacksBuff(const Candidates& receivers, std::string_view name) {
  // A name that gives no id counts as nothing lacking. Otherwise one receiver without the buff is
  // enough.
  const auto id = EnumFromName<BuffId>(name);
  return id && *id != BuffId::Sleep && !receivers.All(Carries(*id));
}

// Nothing for what tells neither way.
std::optional<bool> WouldHelp(const AITurn& turn, const Candidates& targets, const SkillActionConfig& action) {
  const ParamFields fields(action.param);
  using enum SkillActionType;
  switch (action.type) {
    case AddBuff:
      return LacksBuff(targets, fields.Trimmed(0));
    case AddBuffExcludeElement:
      // Here the element comes first and the buff second. Fighters of that element are left out
      // before the question, or their missing buff would make the skill look useful for ever.
      return LacksBuff(targets.Unless(HasElement(fields.NeedName<ElementType>(0))), fields.Trimmed(1));
    case AddBuffToSelf:
      return LacksBuff(turn.Self(), fields.Trimmed(0));
    case Heal:
      return targets.Any(HpRateBelow(0.6f));
    case ChargeSpTargets:
      return targets.Any(LacksSp);
    case Summon:
      return turn.Scene().HasSummonVacancy(&turn.Actor());
    case SacrificeHpForSp:
      return false;  // it leaves no HP to fight with
    default:
      return {};
  }
}

}  // namespace

bool HasLearnt(const CharacterData& fighter) {
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(fighter.CharacterId());
  // Finds skills that were added to the kind's list, not ones that were merely given up. Without a
  // config the answer is no.
  return config && std::ranges::any_of(fighter.BaseSkillIds(), [&](const std::string& id) {
           return std::ranges::count(config->skills, id, &ConfigRef<SkillConfig>::Id) == 0;
         });
}

bool IsTrainedAnew(const CharacterData& fighter) {
  using enum AttributeKey;
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(fighter.CharacterId());
  const CharacterAttributesConfig* kind = config ? config->Aptitude() : nullptr;
  const CharacterAttributes& own = fighter.Attributes();
  // Compares which attribute leads, not by how much. A tie counts as strength not leading, so a
  // kind with 12 strength and 8 intelligence differs from a fighter with 10 and 10.
  return kind && (kind->Get(Strength) > kind->Get(Intelligence)) !=
                     (own.GetAttributeValue(Strength) > own.GetAttributeValue(Intelligence));
}

bool WouldHelp(const AITurn& turn, const SkillConfig& skill) {
  if (IsAttack(skill)) return true;
  const Candidates targets = turn.AutomaticTargets(&skill);
  bool isKnown = false;
  for (const SkillActionConfig& action : skill.skillActions) {
    const std::optional<bool> helps = WouldHelp(turn, targets, action);
    if (helps.value_or(false)) return true;
    isKnown |= helps.has_value();
  }
  // A needless heal alone gives false, but a skill made only of unknown actions gives true, and so
  // does one without actions.
  return !isKnown;
}

bool IsGoodAt(const AITurn& turn, const SkillConfig& attack) {
  const SkillType type = SkillTypeUtil::Classify(&attack);
  const int physical = PhysicalAttack(turn.Actor()), magic = MagicAttack(turn.Actor());
  // Equal attacks suit both types, and a type that is neither physical nor magic passes.
  return type == SkillType::Physical ? physical >= magic : type != SkillType::Magic || magic >= physical;
}

}  // namespace sixfold::ai
