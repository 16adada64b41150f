/*
 * Turns one hit into a final amount, a relation and flags for crit and status. Resolve checks
 * immunity first, then true damage, and only then takes the long path: crit, boss rules, defence,
 * element, percentages, multipliers, a possible doubling and rounding. The local helpers return
 * percentages or yes and no, and accept null for a missing fighter's data. A damage block is
 * consulted last, so a hit that immunity or a boss rule stops doesn't use one up.
 */
#include "battle/DamageResolver.h"

#include <algorithm>

#include "battle/Character.h"
#include "battle/ElementUtil.h"
#include "battle/buffs/Marks.h"
#include "battle/buffs/Passives.h"
#include "battle/buffs/Wards.h"
#include "collection/TrinketBattleSystem.h"
#include "engine/platform/Random.h"
#include "soulgem/SoulGemSetSystem.h"

namespace sixfold {
namespace {

constexpr float kLeastBonusFactor = 0.1f;  // however far the reductions exceed the bonuses

const CharacterData* DataOf(const Character* character) { return character ? character->Data().get() : nullptr; }

bool RollCrit(const DamageInfo& info, const CharacterData* attacker) {
  if (!attacker || !info.CanCrit || info.BaseDamage < 1) return false;
  const float chance = attacker->battleAttributes.CritF();
  // A chance of 0 or less and one of 100 or more need no random draw. At 25, a draw of 0.2 crits
  // and one of 0.3 doesn't.
  return chance > 0 && (chance >= 100 || Random::Value() * 100 < chance);
}

// Some bosses can only be hurt in one way.
bool IsBlockedByRule(const CharacterData* target, const DamageInfo& info, bool isCrit) {
  if (!target || !target->slimeTrialRule) return false;
  // Damage from OfEffect can't crit and has no attribute flags, so all three rules stop it unless
  // its element is Reality, which returns earlier.
  switch (*target->slimeTrialRule) {
    case AttributeKey::Luck:
      return !isCrit;
    case AttributeKey::Intelligence:
      return !info.IsMagic;
    case AttributeKey::Strength:
      return !info.IsPhysical;
    default:
      return false;
  }
}

// And others hit twice as hard whoever falls behind them.
bool IsDoubledByRule(const CharacterData* attacker, const CharacterData* target, const DamageInfo& info, float damage) {
  if (!attacker || !target || !attacker->slimeTrialRule) return false;
  const CharacterAttributes &own = attacker->battleAttributes, &theirs = target->battleAttributes;
  switch (*attacker->slimeTrialRule) {
    case AttributeKey::Agility:
      return own.Speed() > theirs.Speed();
    case AttributeKey::Tenacity:
      return (info.IsMagic ? own.MagicAttack() : own.PhysicalAttack()) > theirs.Defense();
    case AttributeKey::Constitution:
      // This amount includes the crit but not defence: 60 against 50 hp is doubled, even if
      // defence brings it below 50.
      return damage > float(theirs.hp);
    default:
      return false;
  }
}

float GetBonus(const DamageInfo& info, const CharacterData* attacker) {
  float bonus = attacker ? attacker->battleAttributes.DamageBonusF() : 0;
  bonus += buff::HuntMark::GetBonusPercent(info.Attacker, info.Target);
  bonus += buff::PreyMark::GetBonusPercent(info.Attacker, info.Target);
  bonus += buff::GaleBlessing::GetBonusPercent(info);
  return bonus + TrinketBattleSystem::GetSpellbreakerBonusPercent(info);
}

float GetReduction(const DamageInfo& info, const CharacterData* target) {
  float reduction = target ? target->battleAttributes.DamageReductionF() : 0;
  reduction += TrinketBattleSystem::GetShieldedReductionBonus(info.Target);
  if (info.IsPhysical) reduction += buff::HardSkin::GetReductionPercent(info.Target);
  if (info.Element == ElementType::None) reduction += buff::SmoothSkin::GetReductionPercent(info.Target);
  return reduction;
}

}  // namespace

DamageResult DamageResolver::Resolve(const DamageInfo& info) {
  const CharacterData *attacker = DataOf(info.Attacker), *target = DataOf(info.Target);
  const ElementRelation relation =
      ElementUtil::GetRelation(info.Element, target ? target->GetElement() : ElementType::None);
  const bool isImmune =
      info.Element == ElementType::None && !info.IsEffectDamage && target && target->ImmuneToElementless();
  if (isImmune || relation == ElementRelation::Same) return {.Relation = ElementRelation::Same};
  if (info.Element == ElementType::Reality)
    return {.FinalDamage = buff::DamageBlock::TryConsume(info.Target, std::max(1, info.BaseDamage))};

  float damage = float(info.BaseDamage);
  const bool isCrit = RollCrit(info, attacker);
  if (isCrit) damage *= attacker->battleAttributes.CritDamageF() / 100;
  const float beforeDefense = damage;
  if (IsBlockedByRule(target, info, isCrit)) return {.Relation = relation, .IsCrit = isCrit};

  if (target && !info.IgnoreDefense && damage > 0) {
    // Damage 100 against defence 50 leaves 100 * 100 / 150, about 67. Negative defence counts as
    // 0, and the check for positive damage avoids 0 / 0.
    const float defense = std::max(0.0f, target->battleAttributes.GetAttributeValueF(AttributeKey::Defense));
    damage *= damage / (damage + defense);
  }
  if (attacker) damage *= attacker->battleAttributes.GetElementBonusPercent(info.Element) / 100 + 1;
  damage *= ElementUtil::GetDamageMultiplier(relation);
  // A bonus of 20 and a reduction of 50 give 0.7. No bonus and a reduction of 150 would give -0.5,
  // which is raised to 0.1.
  damage *= std::max((GetBonus(info, attacker) - GetReduction(info, target)) / 100 + 1, kLeastBonusFactor);
  damage *= SoulGemSetSystem::GetConditionalMultiplier(info);
  damage *= TrinketBattleSystem::GetDamageMultiplier(info);
  if (IsDoubledByRule(attacker, target, info, beforeDefense)) damage *= 2;

  // Past the early returns even a hit of 0 becomes 1 before the block. So does an infinite or NaN
  // result, as neither can be converted to int.
  const int final = std::isfinite(damage) ? std::max(1, RoundToInt(damage)) : 1;
  return {.FinalDamage = buff::DamageBlock::TryConsume(info.Target, final),
          .Relation = relation,
          .CanApplyStatus = info.IsAttributeAttack && relation != ElementRelation::Weak,
          .IsCrit = isCrit};
}

}  // namespace sixfold
