// Display texts of gems and affixes.
#include "battle/SkillTypeUtil.h"
#include "soulgem/Affixes.h"
#include "soulgem/SoulGemSystem.h"

namespace sixfold {

// There are no gems of reality.
std::string SoulGemSystem::GetElementDisplayName(ElementType element) {
  // An element of Reality is shown under the name of None, so a caller needs no special case for
  // it.
  return SkillTypeUtil::GetElementName(element == ElementType::Reality ? ElementType::None : element);
}

std::string SoulGemSystem::GetRarityDisplayName(SoulGemRarity rarity) {
  // The position in this table is the numeric value of the rarity, so the names must keep the
  // order of the enum. A value outside the table, including a negative one that turns huge as
  // size_t, gets the first name.
  constexpr const char* kNames[] = {"普通", "优秀", "稀有", "史诗", "传说", "神话", "巅峰"};
  return kNames[size_t(rarity) < std::size(kNames) ? size_t(rarity) : 0];
}

// Slots count from 0 in the code and from 1 on screen, so slot 0 reads "1号位".
std::string SoulGemSystem::GetSlotName(int slot) { return Format("{0}号位", slot + 1); }

// The flat and the percent form of an affix share one name. Only the "%" that FormatAffixValue
// appends tells them apart.
std::string SoulGemSystem::GetAffixName(Affix type) {
  switch (type) {
    case Affix::HpFlat:
    case Affix::HpPercent:
      return "生命";
    case Affix::DefenseFlat:
    case Affix::DefensePercent:
      return "防御";
    case Affix::SpeedFlat:
    case Affix::SpeedPercent:
      return "速度";
    case Affix::PhysicalAttackFlat:
    case Affix::PhysicalAttackPercent:
      return "物理攻击力";
    case Affix::MagicAttackFlat:
    case Affix::MagicAttackPercent:
      return "魔法攻击力";
    case Affix::CritRate:
      return "暴击率";
    case Affix::CritDamage:
      return "暴击伤害";
    case Affix::DamageBonus:
      return "增伤率";
    case Affix::DamageReduction:
      return "减伤率";
    case Affix::ElementNone:
      return "无元素伤害";
    case Affix::ElementFire:
      return "火元素伤害";
    case Affix::ElementIce:
      return "冰元素伤害";
    case Affix::ElementElectric:
      return "雷元素伤害";
    case Affix::ElementWood:
      return "木元素伤害";
    case Affix::ElementLight:
      return "光元素伤害";
    case Affix::ElementDark:
      return "暗元素伤害";
    case Affix::Strength:
    case Affix::StrengthPercent:
      return "力量";
    case Affix::Intelligence:
    case Affix::IntelligencePercent:
      return "智力";
    case Affix::Constitution:
    case Affix::ConstitutionPercent:
      return "体质";
    case Affix::Tenacity:
    case Affix::TenacityPercent:
      return "韧性";
    case Affix::Agility:
    case Affix::AgilityPercent:
      return "敏捷";
    case Affix::Luck:
    case Affix::LuckPercent:
      return "幸运";
  }
  // An affix without a case above shows its number rather than an empty name.
  return ToText(int(type));
}

bool SoulGemSystem::IsPercentAffix(Affix type) {
  switch (type) {
    case Affix::HpFlat:
    case Affix::DefenseFlat:
    case Affix::SpeedFlat:
    case Affix::PhysicalAttackFlat:
    case Affix::MagicAttackFlat:
      return false;
    default:
      // This rests on the order of the enum. What lies from HpFlat to LuckPercent is a percentage,
      // except the five cases above and the plain attributes from Strength to Luck. An affix added
      // inside that range counts as a percentage unless it gets a case of its own.
      return IsBetween(type, Affix::HpFlat, Affix::LuckPercent) && !IsBetween(type, Affix::Strength, Affix::Luck);
  }
}

std::string SoulGemSystem::FormatAffixValue(Affix type, float value) {
  // The value is already in percent and isn't multiplied by 100: a crit rate of 5 is stored as 5,
  // not as 0.05.
  return "+" + ToTextRounded(value) + (IsPercentAffix(type) ? "%" : "");
}

std::string SoulGemSystem::FormatAffix(Affix type, float value) {
  return GetAffixName(type) + FormatAffixValue(type, value);
}

// Without a gem the text is empty.
std::string SoulGemSystem::GetShortDesc(const SoulGem* gem) {
  if (!gem) return {};
  return Format("{0}·{1} {2}★ {3}", GetElementDisplayName(gem->Element), GetSlotName(gem->Slot), gem->StarCap,
                GetAffixName(gem->MainAffix));
}

// Names the most valuable upgraded gem of the list, and adds the number of upgraded gems if there
// are several. The list must not hold null pointers. The text is empty if no gem is upgraded.
std::string SoulGemSystem::NameUpgraded(const SoulGemList& gems) {
  const SoulGem* best = nullptr;
  int count = 0;
  for (const SoulGemPtr& gem : gems) {
    if (!IsUpgraded(*gem)) continue;
    ++count;
    // Pairs compare their first part first, so the star cap only decides between equal experience.
    // Of (50, 5), (80, 2) and (80, 4) the last one wins, and the text ends with "等3颗". On a full
    // tie the earlier gem stays.
    const auto worth = [](const SoulGem& upgraded) { return std::pair(upgraded.InvestedExp, upgraded.StarCap); };
    if (!best || worth(*gem) > worth(*best)) best = gem.get();
  }
  if (!best) return {};
  const std::string name = Format("{0} Lv.{1}", GetShortDesc(best), best->Level);
  return count > 1 ? Format("{0} 等{1}颗", name, count) : name;
}

}  // namespace sixfold
