/*
 * Changes one attribute of a fighter while a buff lasts and decides whether a new buff of the same
 * kind may take its place. Subclasses supply the attribute and the sign, so gains and reductions
 * share this code. PlayBuff records the change it really made, which ShouldReplace later compares
 * with the newcomer's strength.
 */
#include "battle/buffs/AttributeBuffs.h"

#include <algorithm>

#include "battle/buffs/BuffRegistry.h"

namespace sixfold {

void AttributeModifierBuff::SetParam(std::string_view param) { amount = ModifierAmount::Parse(param); }

void AttributeModifierBuff::PlayBuff(Character* owner) {
  // A modifier already held must not be added a second time when the buff is played again.
  if (!held.Empty()) return;
  const AttributeKey key = TargetAttribute();
  const int before = owner->BattleAttributes().GetAttributeValue(key);
  const float value = amount.Value * float(Sign());
  amount.IsPercent ? held.AddPercent(owner, key, value) : held.AddFlat(owner, key, value);
  // Measured as a difference, and negative for reductions, hence the std::abs in ShouldReplace.
  appliedAmount = owner->BattleAttributes().GetAttributeValue(key) - before;
}

int AttributeModifierBuff::ComputeMagnitude(std::string_view param) const {
  // Uses the base attribute instead of the battle one, so other buffs don't distort the
  // comparison.
  const int base = Owner() ? Owner()->Data()->attributes.GetAttributeValue(TargetAttribute()) : 0;
  return std::abs(ModifierAmount::Parse(param).ComputeAmount(base));
}

// Other gains also raise what the buff has added. They don't count, or they would keep its own renewal out.
bool AttributeModifierBuff::ShouldReplace(int newDuration, std::string_view newParam) {
  // If 20% of a base of 100 added 26 thanks to other gains, 20 counts. A renewal with the same 20%
  // is then a tie, which the base class decides.
  const int current = std::min(std::abs(appliedAmount), ComputeMagnitude(ParamStr()));
  const int stronger = ComputeMagnitude(newParam);
  return current == stronger ? Buff::ShouldReplace(newDuration, newParam) : stronger > current;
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
