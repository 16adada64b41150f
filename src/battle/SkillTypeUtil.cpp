/*
 * Sorts a skill into a type and supplies the Chinese names of types and elements. A passive flag
 * or a declared intent settles the type at once; otherwise the attributes named in the damage
 * parameters are counted and the more frequent side wins.
 */
#include "battle/SkillTypeUtil.h"

#include "data/configs/SkillConfig.h"

namespace sixfold {
namespace {

int CountOccurrences(std::string_view text, std::string_view token) {
  int count = 0;
  // Continues behind each match, so matches do not overlap. The token must not be empty, or the
  // search would stay in place.
  for (size_t at = text.find(token); at != text.npos; at = text.find(token, at + token.size())) ++count;
  return count;
}

// Where an action's parameter tells its damage; empty for actions that deal none.
std::string_view ResolveDamageParam(const SkillActionConfig& action) {
  const std::string_view param = action.param;
  switch (action.type) {
    case SkillActionType::CauseDamage:
    case SkillActionType::CauseDamageByChance:
    case SkillActionType::CauseDamageLifesteal:
    case SkillActionType::CauseDamageIfMaxHpHigher:
    case SkillActionType::CauseDamageByHpTimes:
    case SkillActionType::CauseDamageChainOnKill:
    case SkillActionType::CauseDamageScaledByLevel:
    case SkillActionType::CauseDamageOrHeal:
    case SkillActionType::CauseDamageBySacrifice:
    case SkillActionType::CauseDamageNoCrit:
    case SkillActionType::CauseDamageOwnerElement:
    case SkillActionType::CauseDamageRandomElement:
      return param;
    case SkillActionType::CauseDamageCritIfBuff:
    case SkillActionType::CauseDamageBonusIfBuff:
      // Keeps what follows the last comma, so a buff's name is not searched for attributes:
      // "BuffId,X,50%Strength" becomes "50%Strength".
      return param.starts_with("BuffId,") ? param.substr(param.rfind(',') + 1) : param;
    default:
      return {};
  }
}

}  // namespace

SkillType SkillTypeUtil::Classify(const SkillConfig* config) {
  if (!config) return SkillType::Other;
  // The order matters: a passive skill stays Passive even if its intent is Buff or Debuff.
  if (config->isPassive) return SkillType::Passive;
  if (config->intent == SkillIntent::Buff) return SkillType::Buff;
  if (config->intent == SkillIntent::Debuff) return SkillType::Debuff;

  int physical = 0, magic = 0;
  for (const SkillActionConfig& action : config->skillActions) {
    const std::string_view param = ResolveDamageParam(action);
    // Counts mentions, not percentages: 30% Strength weighs as much as 200% MagicAttack. Actions
    // without damage give an empty text and add 0.
    physical += CountOccurrences(param, "PhysicalAttack") + CountOccurrences(param, "Strength");
    magic += CountOccurrences(param, "MagicAttack") + CountOccurrences(param, "Intelligence");
  }
  // Skills without damage end up here, and so do those with flat damage only.
  if (physical == 0 && magic == 0) return SkillType::Other;
  // A tie counts as physical.
  return physical < magic ? SkillType::Magic : SkillType::Physical;
}

std::string SkillTypeUtil::GetTypeName(SkillType type) {
  switch (type) {
    case SkillType::Physical:
      return "物理";
    case SkillType::Magic:
      return "魔法";
    case SkillType::Buff:
      return "增益";
    case SkillType::Debuff:
      return "减益";
    case SkillType::Passive:
      return "被动";
    // Covers Other and values without a case of their own.
    default:
      return "其它";
  }
}

std::string SkillTypeUtil::GetElementName(ElementType element) {
  switch (element) {
    case ElementType::Fire:
      return "火";
    case ElementType::Ice:
      return "冰";
    case ElementType::Wood:
      return "木";
    case ElementType::Electric:
      return "雷";
    case ElementType::Light:
      return "光";
    case ElementType::Dark:
      return "暗";
    case ElementType::Reality:
      return "真实";
    // None has no case of its own and gets its name here.
    default:
      return "无";
  }
}

}  // namespace sixfold
