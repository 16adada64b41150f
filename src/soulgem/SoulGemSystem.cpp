#include "soulgem/SoulGemSystem.h"

#include <algorithm>

#include "battle/SkillTypeUtil.h"
#include "engine/core/Numbers.h"

namespace sixfold {
namespace {

using Affix = SoulGemAffixType;

constexpr bool IsBetween(Affix type, Affix first, Affix last) { return type >= first && type <= last; }

struct Range {
  int min = 0, max = 0;
};

// What a sub-affix of this kind can be worth. The others are never rolled.
Range SubRange(Affix type) {
  if (IsBetween(type, Affix::ElementNone, Affix::ElementDark)) return {3, 7};
  if (IsBetween(type, Affix::StrengthPercent, Affix::AgilityPercent)) return {3, 7};
  switch (type) {
    case Affix::LuckPercent:
    case Affix::PhysicalAttackFlat:
    case Affix::MagicAttackFlat:
    case Affix::DefenseFlat:
    case Affix::SpeedFlat:
      return {6, 14};
    case Affix::HpFlat:
      return {18, 42};
    case Affix::CritRate:
      return {3, 7};
    case Affix::CritDamage:
      return {5, 10};
    case Affix::DamageBonus:
    case Affix::DamageReduction:
      return {2, 4};
    default:
      return {};
  }
}

// What a sub-affix of an older save has become, and the range from which it was rolled then.
struct Legacy {
  Affix from, to;
  Range range;
};
constexpr Legacy kLegacySubs[] = {
    {Affix::Strength, Affix::StrengthPercent, {2, 4}},
    {Affix::Intelligence, Affix::IntelligencePercent, {2, 4}},
    {Affix::Constitution, Affix::ConstitutionPercent, {2, 4}},
    {Affix::Tenacity, Affix::TenacityPercent, {2, 4}},
    {Affix::Agility, Affix::AgilityPercent, {2, 4}},
    {Affix::Luck, Affix::LuckPercent, {2, 4}},
    {Affix::HpPercent, Affix::HpFlat, {5, 10}},
    {Affix::DefensePercent, Affix::DefenseFlat, {5, 10}},
    {Affix::SpeedPercent, Affix::SpeedFlat, {3, 7}},
    {Affix::PhysicalAttackPercent, Affix::PhysicalAttackFlat, {4, 9}},
    {Affix::MagicAttackPercent, Affix::MagicAttackFlat, {4, 9}},
    {Affix::HpFlat, Affix::HpFlat, {30, 70}},
    {Affix::DefenseFlat, Affix::DefenseFlat, {4, 10}},
    {Affix::SpeedFlat, Affix::SpeedFlat, {2, 5}},
    {Affix::PhysicalAttackFlat, Affix::PhysicalAttackFlat, {6, 14}},
    {Affix::MagicAttackFlat, Affix::MagicAttackFlat, {6, 14}},
    {Affix::CritRate, Affix::CritRate, {3, 7}},
    {Affix::CritDamage, Affix::CritDamage, {6, 14}},
    {Affix::DamageBonus, Affix::DamageBonus, {3, 6}},
    {Affix::DamageReduction, Affix::DamageReduction, {3, 6}},
    {Affix::ElementNone, Affix::ElementNone, {4, 9}},
    {Affix::ElementFire, Affix::ElementFire, {4, 9}},
    {Affix::ElementIce, Affix::ElementIce, {4, 9}},
    {Affix::ElementElectric, Affix::ElementElectric, {4, 9}},
    {Affix::ElementWood, Affix::ElementWood, {4, 9}},
    {Affix::ElementLight, Affix::ElementLight, {4, 9}},
    {Affix::ElementDark, Affix::ElementDark, {4, 9}},
};

}  // namespace

// There are no gems of reality.
std::string SoulGemSystem::GetElementDisplayName(ElementType element) {
  return SkillTypeUtil::GetElementName(element == ElementType::Reality ? ElementType::None : element);
}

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
      return IsBetween(type, Affix::HpFlat, Affix::LuckPercent) && !IsBetween(type, Affix::Strength, Affix::Luck);
  }
}

std::string SoulGemSystem::FormatAffix(Affix type, float value) {
  return GetAffixName(type) + "+" + ToTextRounded(value) + (IsPercentAffix(type) ? "%" : "");
}

std::string SoulGemSystem::GetShortDesc(const SoulGem* gem) {
  if (!gem) return {};
  return Format("{0}·{1} {2}★ {3}", GetElementDisplayName(gem->Element), Format("{0}号位", gem->Slot + 1), gem->StarCap,
                GetAffixName(gem->MainAffix));
}

float SoulGemSystem::GetMainAffixValue(const SoulGem*) { return 0; }
void SoulGemSystem::ApplyToAttributes(CharacterAttributes*, std::string_view) {}
std::shared_ptr<SoulGem> SoulGemSystem::RollBattleDrop(int, ElementType, bool, bool, bool) { return nullptr; }

Affix SoulGemSystem::MigrateLegacyMainAffix(Affix type) {
  switch (type) {
    case Affix::HpFlat:
      return Affix::Constitution;
    case Affix::DefenseFlat:
      return Affix::Tenacity;
    case Affix::SpeedFlat:
      return Affix::Agility;
    case Affix::PhysicalAttackFlat:
      return Affix::Strength;
    case Affix::MagicAttackFlat:
      return Affix::Intelligence;
    default:
      return type;
  }
}

// The value keeps its place within the range.
SoulGemSubAffix SoulGemSystem::MigrateLegacySubAffix(SoulGemSubAffix sub) {
  const auto* legacy = std::ranges::find(kLegacySubs, sub.Type, &Legacy::from);
  if (legacy == std::end(kLegacySubs)) return sub;
  const auto [oldMin, oldMax] = legacy->range;
  const auto [newMin, newMax] = SubRange(legacy->to);
  const float place = std::clamp((float(sub.Value) - float(oldMin)) / float(oldMax - oldMin), 0.f, 1.f);
  return {legacy->to, RoundToInt(place * float(newMax - newMin) + float(newMin))};
}

}  // namespace sixfold
