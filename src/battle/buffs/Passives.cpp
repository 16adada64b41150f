#include "battle/buffs/Passives.h"

#include "battle/BattleEvents.h"
#include "battle/BattleTargetSelector.h"
#include "battle/ParamFields.h"
#include "battle/SpUtil.h"
#include "battle/buffs/BuffRegistry.h"
#include "engine/core/Log.h"

namespace sixfold::buff {

// --- Asked by others

void GaleBlessing::SetParam(std::string_view param) {
  const ParamFields fields(param, ':');
  divisor = PositiveOr(fields[0], 10.0f);
  capPercent = PositiveOr(fields[1], 15.0f);
}

float GaleBlessing::GetBonusPercent(const DamageInfo& info) {
  if (!info.CanCrit || info.IsCounter || !BattleTargetSelector::IsAlive(info.Attacker)) return 0;
  float sum = 0;
  for (const auto& gale : info.Attacker->GetBuffController().GetBuffsByType<GaleBlessing>()) {
    const float speed = info.Attacker->BattleAttributes().GetAttributeValueF(AttributeKey::Speed);
    sum += std::min(speed / std::max(gale->divisor, 1.0f), gale->capPercent);
  }
  return sum;
}

float HardSkin::GetReductionPercent(const Character* target) { return SumPercent<HardSkin>(target); }
float SmoothSkin::GetReductionPercent(const Character* target) { return SumPercent<SmoothSkin>(target); }
float KillGoldBonus::GetBonusPercent(const Character* killer) { return SumPercent<KillGoldBonus>(killer); }

void DeathHarvest::TryGainSp(Character* killer) {
  int sum = 0;
  for (const auto& harvest : killer->GetBuffController().GetBuffsByType<DeathHarvest>())
    sum = AddSaturated(sum, harvest->spGain);
  SpUtil::GainSp(killer, sum);
}

// --- More damage of an element

void DarkPleasure::PlayBuff(Character* owner) {
  Listen(owner->IsAlly() ? BattleEvents::EnemyDie : BattleEvents::AllyDie, &DarkPleasure::OnOpponentDie);
}

void DarkPleasure::OnOpponentDie(const EventParam&) {
  Character* owner = LivingOwner();
  if (!owner) return;
  ++killCount;
  held.AddElementBonus(owner, ElementType::Dark, percentPerKill);
  owner->GetBuffController().RefreshIcons(owner);
}

bool ElementPower::ShouldReplace(int newDuration, std::string_view newParam) {
  constexpr float kTolerance = 1e-6f;
  const float current = held.Empty() ? 0 : percent, renewed = ReadPercent(newParam);
  const bool isEqual = std::abs(renewed - current) <= kTolerance * std::max(std::abs(renewed), std::abs(current));
  return isEqual ? Buff::ShouldReplace(newDuration, newParam) : renewed > current;
}

float ElementDamageUp::ReadPercent(std::string_view param) const { return ParamFields(param, ':').Float(1, 0); }

void ElementDamageUp::SetParam(std::string_view param) {
  const ParamFields fields(param, ':');
  const auto named = EnumFromName<ElementType>(fields.Trimmed(0), EnumMatch::IgnoreCase);
  const bool isRight = named && ParseFloat(fields[1]);
  element = isRight ? *named : ElementType::None;
  percent = isRight ? ReadPercent(param) : 0;
  if (!isRight) Log::Warning(Format("ElementDamageUp 参数格式错误: {0}（应为 \"Fire:25\"）", param));
}

void ElementDamageUp::PlayBuff(Character* owner) {
  if (held.Empty() && element != ElementType::None) held.AddElementBonus(owner, element, percent);
}

void FrostFlamePower::PlayBuff(Character* owner) {
  if (!held.Empty()) return;
  held.AddElementBonus(owner, ElementType::Fire, percent);
  held.AddElementBonus(owner, ElementType::Ice, percent);
}

void RegisterPassives() {
  BuffRegistry::Register<GaleBlessing>(BuffId::GaleBlessing);
  BuffRegistry::Register<HardSkin>(BuffId::HardSkin);
  BuffRegistry::Register<SmoothSkin>(BuffId::SmoothSkin);
  BuffRegistry::Register<KillGoldBonus>(BuffId::WealthPursuit, BuffId::GoldFortune);
  BuffRegistry::Register<DeathHarvest>(BuffId::DeathHarvest);
  BuffRegistry::Register<DarkPleasure>(BuffId::DarkPleasure);
  BuffRegistry::Register<ElementDamageUp>(BuffId::ElementDamageUp);
  BuffRegistry::Register<FrostFlamePower>(BuffId::FrostFlamePower);
}

}  // namespace sixfold::buff
