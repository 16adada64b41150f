#include "battle/buffs/AttributeBuffs.h"

#include "battle/buffs/BuffRegistry.h"

namespace sixfold {

bool AttributeModifierBuff::IsSameBuff(BuffId id, const Character* from) const {
  return id == GetBuffId() && IsSameSource(from);
}
void AttributeModifierBuff::SetParam(std::string_view param) {
  Buff::SetParam(param);
  amount = ModifierAmount::Parse(param);
}

void AttributeModifierBuff::PlayBuff(Character* owner) {
  if (applied || !owner) return;
  CharacterAttributes& battle = owner->BattleAttributes();
  const AttributeKey key = TargetAttribute();
  const int before = battle.GetAttributeValue(key);
  const float value = amount.Value * float(Sign());
  handle =
      battle.AddModifier(key, ModifierSource::Buff, amount.IsPercent ? 0 : value, amount.IsPercent ? value / 100 : 0);
  appliedAmount = battle.GetAttributeValue(key) - before;
  applied = true;
}

int AttributeModifierBuff::ComputeMagnitude(std::string_view param) const {
  const int base = Owner() ? Owner()->Data()->attributes.GetAttributeValue(TargetAttribute()) : 0;
  return std::abs(ModifierAmount::Parse(param).ComputeAmount(base));
}

bool AttributeModifierBuff::ShouldReplace(int newDuration, std::string_view newParam) {
  const int current = std::abs(appliedAmount), stronger = ComputeMagnitude(newParam);
  return current == stronger ? Buff::ShouldReplace(newDuration, newParam) : stronger > current;
}

void AttributeModifierBuff::OnRefresh() {
  Restore();
  Play();
}

void AttributeModifierBuff::Restore() {
  if (applied && Owner()) Owner()->BattleAttributes().RemoveModifier(handle.Key, handle);
  handle = {};
  applied = false;
  appliedAmount = 0;
}

void buff::RegisterAttributeBuffs() {
  BuffRegistry::Register<AddAttack>(BuffId::AddAttack);
  BuffRegistry::Register<AddMagicAttack>(BuffId::AddMagicAttack);
  BuffRegistry::Register<AddDefense>(BuffId::AddDefense);
  BuffRegistry::Register<AddSpeed>(BuffId::AddSpeed);
  BuffRegistry::Register<AddCrit>(BuffId::AddCrit);
  BuffRegistry::Register<AddCritDamage>(BuffId::AddCritDamage);
  BuffRegistry::Register<AddDamageBonus>(BuffId::AddDamageBonus);
  BuffRegistry::Register<AddDamageReduction>(BuffId::AddDamageReduction);
  BuffRegistry::Register<AddMaxHp>(BuffId::AddMaxHp);
  BuffRegistry::Register<AddLuck>(BuffId::AddLuck);
  BuffRegistry::Register<ReduceAttack>(BuffId::ReduceAttack);
  BuffRegistry::Register<ReduceMagicAttack>(BuffId::ReduceMagicAttack);
  BuffRegistry::Register<ReduceDefense>(BuffId::ReduceDefense);
  BuffRegistry::Register<ReduceSpeed>(BuffId::ReduceSpeed);
  BuffRegistry::Register<MoonEclipse>(BuffId::MoonEclipse);
  BuffRegistry::Register<DragonBreak>(BuffId::DragonBreak);
}

}  // namespace sixfold
