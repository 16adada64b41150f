#include "battle/buffs/Shields.h"

#include "battle/buffs/BuffRegistry.h"

namespace sixfold::buff {

void AddShield::PlayBuff(Character* owner) {
  if (applied) return;
  applied = true;
  shieldAmount = ComputeShieldAmount(ParamStr());
  owner->BattleAttributes().SetShield(AddSaturated(owner->BattleAttributes().shield, shieldAmount));
}

int AddShield::ComputeShieldAmount(std::string_view param) const {
  return std::max(0, ModifierAmount::Parse(param).ComputeAmount(Owner() ? Owner()->Data()->attributes.MaxHp() : 0));
}

bool AddShield::ShouldReplace(int newDuration, std::string_view newParam) {
  const int renewed = ComputeShieldAmount(newParam);
  return renewed == shieldAmount ? Buff::ShouldReplace(newDuration, newParam) : renewed > shieldAmount;
}

void AddShield::OnRefresh() {
  Restore();
  Play();
}

void AddShield::Restore() {
  if (Owner()) Owner()->BattleAttributes().SetShield(Owner()->BattleAttributes().shield - shieldAmount);
  shieldAmount = 0;
  applied = false;
}

int AddShield::AbsorbDamage(int damage) {
  const int taken = Owner() ? std::min(shieldAmount, std::max(0, damage)) : 0;
  if (taken == 0) return 0;
  shieldAmount -= taken;
  Owner()->BattleAttributes().SetShield(Owner()->BattleAttributes().shield - taken);
  return taken;
}

void ActCute::PlayBuff(Character* owner) {
  constexpr float kReductionPoints = 50;
  if (held.Empty()) held.AddFlat(owner, AttributeKey::DamageReduction, kReductionPoints);
}

void RegisterShields() {
  BuffRegistry::Register<AddShield>(BuffId::AddShield);
  BuffRegistry::Register<ActCute>(BuffId::ActCute);
}

}  // namespace sixfold::buff
