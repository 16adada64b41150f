#include "battle/buffs/OnHitBuffs.h"

#include "battle/AttributeExpressionUtil.h"
#include "battle/ElementUtil.h"
#include "battle/HealUtil.h"
#include "battle/ParamFields.h"
#include "battle/buffs/BuffRegistry.h"
#include "engine/core/Log.h"
#include "engine/platform/Random.h"

namespace sixfold::buff {

// --- Used up by a hit

void Stealth::PlayBuff(Character* owner) {
  constexpr float kGuaranteedCritBonus = 1000;
  if (held.Empty()) held.AddFlat(owner, AttributeKey::Crit, kGuaranteedCritBonus);
}

void ThunderCharge::PlayBuff(Character* owner) {
  if (!held.Empty()) return;
  held.AddPercent(owner, AttributeKey::PhysicalAttack, 50);
  held.AddElementBonus(owner, ElementType::Electric, 50);
}

void NextAttackCharge::PlayBuff(Character* owner) {
  if (stacks >= kMaxStacks) return;
  held.Restore(owner);
  held.AddFlat(owner, AttributeKey::DamageBonus, GetBonusPoints(++stacks));
}

// --- With every hit

void OnHitHealSelf::SetParam(std::string_view param) {
  percent = std::max(0.0f, ParseFloat(param).value_or(0));
  if (percent == 0) Log::Warning(Format("OnHitHealSelf 参数无法解析：{0}", param));
}
void OnHitHealSelf::OnHit(Character*, const DamageInfo&, const DamageResult&) {
  const float heal = percent * float(Owner()->BattleAttributes().MaxHp()) / 100;
  if (percent > 0) HealUtil::HealTarget(Owner(), std::max(1, RoundToInt(heal)));
}

void OnHitLifesteal::SetParam(std::string_view param) {
  percent = std::max(0, ParseInt(param).value_or(0));
  if (percent == 0) Log::Warning(Format("OnHitLifesteal 参数无法解析：{0}", param));
}
void OnHitLifesteal::OnHit(Character*, const DamageInfo&, const DamageResult& result) {
  const float heal = float(int64_t(percent) * result.FinalDamage) / 100;
  if (percent > 0) HealUtil::HealTarget(Owner(), std::max(1, RoundToInt(heal)));
}

void OnHitApplyBuff::SetParam(std::string_view param) {
  chancePercent = 0;
  if (Trim(param).empty()) return Log::Warning("OnHitApplyBuff 缺少参数");
  const ParamFields fields(param, ':');
  const std::string_view kind = fields.Trimmed(1);
  const auto number = ParseInt(kind);
  const auto id = number ? EnumFromNumber<BuffId>(*number) : EnumFromName<BuffId>(kind);
  const auto chance = ParseInt(fields[0]), rounds = ParseInt(fields[2]);
  if (!id || !chance || !rounds) return Log::Warning(Format("OnHitApplyBuff 参数无法解析：{0}", param));
  chancePercent = *chance;
  applyBuffId = *id;
  applyDuration = *rounds;
  applyParam = fields.Trimmed(3);
}
void OnHitApplyBuff::OnHit(Character* target, const DamageInfo&, const DamageResult&) {
  if (!target->IsAlive() || (chancePercent < 100 && Random::Value() * 100 >= float(chancePercent))) return;
  target->GetBuffController().AddBuff(applyBuffId, target, Owner(), applyDuration, applyParam);
}

void WeaponEnchant::SetParam(std::string_view param) {
  const ParamFields fields(param, ':');
  const auto named = EnumFromName<ElementType>(fields.Trimmed(0), EnumMatch::IgnoreCase);
  const bool isRight = named && fields.Count() > 1;
  element = isRight ? *named : ElementType::None;
  expression = isRight ? fields.Trimmed(1) : std::string_view();
  if (!isRight) Log::Warning(Format("WeaponEnchant 参数无法解析：{0}（应为 \"Wood:50%MagicAttack\"）", param));
}
void WeaponEnchant::OnHit(Character* target, const DamageInfo&, const DamageResult&) {
  int damage;
  if (element == ElementType::None || !target->IsAlive() ||
      !AttributeExpressionUtil::TryCompute(Owner(), expression, damage) || damage <= 0)
    return;
  target->TakeDamage({.Attacker = Owner(),
                      .BaseDamage = damage,
                      .Element = element,
                      .IsAttributeAttack = ElementUtil::IsRestrainable(element),
                      .CanCrit = false});
}

void RegisterOnHitBuffs() {
  BuffRegistry::Register<Burrow>(BuffId::Burrow);
  BuffRegistry::Register<Stealth>(BuffId::Stealth);
  BuffRegistry::Register<ThunderCharge>(BuffId::ThunderCharge);
  BuffRegistry::Register<ChargeUp>(BuffId::ChargeUp);
  BuffRegistry::Register<FoodStash>(BuffId::FoodStash);
  BuffRegistry::Register<OnHitHealSelf>(BuffId::OnHitHealSelf);
  BuffRegistry::Register<OnHitLifesteal>(BuffId::OnHitLifesteal);
  BuffRegistry::Register<OnHitApplyBuff>(BuffId::OnHitApplyBuff);
  BuffRegistry::Register<WeaponEnchant>(BuffId::WeaponEnchant);
}

}  // namespace sixfold::buff
