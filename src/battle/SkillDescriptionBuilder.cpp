/*
 * Writes a Chinese sentence about a skill from its configuration. Each action yields a segment, or
 * an empty string if there is nothing to say; the segments are joined with commas and put behind a
 * prefix for the target. Texts come from tables indexed by enumerator, so the order of their
 * entries must follow the enumerations. The parameters are read leniently, with defaults in place
 * of errors, so a description can be built even from incomplete ones.
 */
#include "battle/SkillDescriptionBuilder.h"

#include "battle/AttributeExpressionUtil.h"
#include "battle/ParamFields.h"
#include "data/AttributeKeyUtil.h"
#include "data/ConfigManager.h"
#include "data/configs/BuffConfig.h"
#include "data/configs/SkillConfig.h"

namespace sixfold {
namespace {

// By the numbers of their enumerations. A new enumerator has no text.
constexpr std::string_view kTargetPrefixes[EnumCount<SkillTargetType>()] = {"",
                                                                            "对近战单体目标",
                                                                            "对单体目标",
                                                                            "为我方单体",
                                                                            "对任意单体",
                                                                            "对前排所有敌人",
                                                                            "对敌方一排",
                                                                            "对所有敌人",
                                                                            "为我方全体",
                                                                            "对场上所有角色",
                                                                            ""};
constexpr std::string_view kElementTexts[EnumCount<ElementType>()] = {"",       "火元素", "冰元素", "木元素",
                                                                      "雷元素", "光元素", "暗元素", "真实元素"};
// An empty entry means that the element brings no status, and StatusText then returns nothing.
constexpr std::string_view kStatusNames[EnumCount<ElementType>()] = {"", "点燃", "寒冷", "缠绕", "感电", "", "", ""};
// For an empty entry Amount shows the key's own name instead.
constexpr std::string_view kAttributeNames[EnumCount<AttributeKey>()] = {
    "生命", "生命", "能量", "能量", "",           "力量",       "智力", "体质", "韧性", "敏捷",
    "幸运", "防御", "速度", "暴击", "物理攻击力", "魔法攻击力", "暴伤", "",     ""};

// "魔法攻击力150%" or "120点". Of several terms only the first one is shown.
std::string Amount(std::string_view text) {
  text = Trim(text);
  if (text.empty()) return "";
  std::string_view rest = text;
  // NextTerm moves rest forward, so a term with an unknown name is skipped and the next one is
  // tried.
  while (const auto term = AttributeExpressionUtil::NextTerm(rest)) {
    AttributeKey key;
    if (!AttributeKeyUtil::TryParse(term->Name, key)) continue;
    const std::string_view name = kAttributeNames[size_t(key)];
    return Format("{0}{1}%", name.empty() ? ToName(key) : name, term->Percent);
  }
  // No term named a known attribute, so the text is taken as a flat number of points.
  return Format("{0}点", text);
}

// The fields are buff, turns and value, but the format takes them as name {0}, value {1} and turns
// {2}. With 2 and 30 behind the buff, the text shows a value of 30 for 2 turns.
std::string BuffText(const ParamFields& params, std::string_view format) {
  const auto buff = EnumFromName<BuffId>(params.Trimmed(0));
  // A text without a field for the turns, or with an unknown buff, gives no segment.
  if (params.Count() < 2 || !buff) return "";
  return Format(format, ConfigManager::GetBuffConfig(*buff).Name, params.Trimmed(2), params.Int(1, 0));
}

std::string StatusText(std::string_view param, ElementType element) {
  // An element named in the parameter overrides the skill's own; a blank or unknown one falls back
  // to it.
  element = EnumFromName<ElementType>(Trim(param), EnumMatch::IgnoreCase).value_or(element);
  const std::string_view name = kStatusNames[size_t(element)];
  return name.empty() ? "" : Format("并附加{0}", name);
}

std::string DamageText(std::string_view amount, int times, std::string_view element) {
  // A count of 1 or less gets the wording without a number of hits.
  return times > 1 ? Format("连续造成{0}次{1}的{2}伤害", times, amount, element)
                   : Format("造成{0}的{1}伤害", amount, element);
}

std::string ByChanceText(const ParamFields& params, ElementType element) {
  // The fields are amount, hits and chance. "30%MagicAttack,3,50" tells of three hits at 30% magic
  // attack, each with a 50% chance. Without a chance 100 is assumed, and the note in brackets is
  // left out.
  const int chance = params.Int(2, 100);
  return Format("连续造成{0}次{1}的{2}伤害", params.Int(1, 1), Amount(params.Trimmed(0)),
                kElementTexts[size_t(element)]) +
         (chance < 100 ? Format("（每次{0}%概率命中）", chance) : "");
}

std::string SpText(std::string_view param, std::string_view format) {
  const int amount = ParseInt(param).value_or(0);
  // A missing, unreadable or non-positive amount is described as a full charge.
  return amount > 0 ? Format(format, amount) : "能量充满";
}

// Declared ahead because Segment and Segments call each other.
std::string Segments(const SkillConfig& config, bool nested);

std::string Segment(const SkillActionConfig& action, ElementType element, bool nested) {
  const ParamFields params(action.param);
  switch (action.type) {
    case SkillActionType::CauseDamage:
      return DamageText(Amount(action.param), 1, kElementTexts[size_t(element)]);
    case SkillActionType::AddBuff:
      return BuffText(params, "{0}{1}，持续{2}回合");
    case SkillActionType::AddBuffToSelf:
      return BuffText(params, "自身{0}{1}，持续{2}回合");
    case SkillActionType::ApplyStatus:
      return StatusText(action.param, element);
    case SkillActionType::ChargeSp:
      return SpText(action.param, "自身恢复{0}点能量");
    case SkillActionType::ChargeSpTargets:
      return SpText(action.param, "恢复{0}点能量");
    case SkillActionType::CauseDamageByChance:
      return ByChanceText(params, element);
    case SkillActionType::CauseDamageRandomElement:
      return DamageText(Amount(params.Trimmed(0)), params.Int(1, 1), "随机元素");
    case SkillActionType::Heal:
      return Format("恢复{0}的生命", Amount(action.param));
    case SkillActionType::Revive:
      // Without a readable number the text says 50%.
      return Format("复活一名阵亡的我方角色，恢复{0}%生命上限", ParseInt(action.param).value_or(50));
    case SkillActionType::FireBurst:
      return "引发一次爆发伤害";
    case SkillActionType::CastSkill: {
      // Only one level is expanded. If A casts B and B casts A, B's other actions are described
      // but its cast is not, so the recursion ends.
      const SkillConfig* skill = nested ? nullptr : ConfigManager::FindSkillConfig(Trim(action.param));
      return skill ? Segments(*skill, true) : "";
    }
    // Other action types add nothing to the text.
    default:
      return "";
  }
}

std::string Segments(const SkillConfig& config, bool nested) {
  std::vector<std::string> segments;
  for (const SkillActionConfig& action : config.skillActions)
    if (std::string segment = Segment(action, config.element, nested); !segment.empty())
      segments.push_back(std::move(segment));
  return Join(segments, "，");
}

}  // namespace

std::string SkillDescriptionBuilder::Build(const SkillConfig* config) {
  if (!config) return "";
  // A description of nothing but whitespace counts as missing.
  return Trim(config->description).empty() ? BuildAuto(config) : config->description;
}

std::string SkillDescriptionBuilder::BuildAuto(const SkillConfig* config) {
  if (!config) return "";
  const std::string segments = Segments(*config, false);
  // With nothing to describe, the bare name is returned, without passive tag, target prefix or
  // full stop.
  if (segments.empty()) return config->skillName;
  return Format("{0}{1}{2}。", config->isPassive ? "【被动】" : "", kTargetPrefixes[size_t(config->skillTargetType)],
                segments);
}

}  // namespace sixfold
