// Buffs that raise or lower one attribute by an amount or a percentage.
#pragma once
#include "battle/buffs/Buff.h"
#include "data/ModifierAmount.h"

namespace sixfold {

// Applied once. A new application from the same source replaces it only if it is stronger, or equal and lasts at least
// as long.
class AttributeModifierBuff : public Buff {
 public:
  // Lets BuffController find modifiers by attribute: RemoveAttributeModifiers removes by it and
  // GetAttributeModifierAmount sums by it.
  AttributeKey ModifiedAttribute() const { return TargetAttribute(); }
  int AppliedAmount() const { return appliedAmount; }  // the actual change, after clamping

 protected:
  virtual AttributeKey TargetAttribute() const = 0;
  // Either 1 or -1, fixed by the two classes below, so that a concrete buff has only its attribute
  // left to name.
  virtual int Sign() const = 0;

  void SetParam(std::string_view param) override;
  // The base would only play again. PlayAnew first restores what the buff holds, so a refreshed
  // change does not come on top of the old one.
  void OnRefresh() override { PlayAnew(); }
  // Reapply asks this before it stores anything, so the new application arrives as raw text while
  // the members still describe the current one.
  bool ShouldReplace(int newDuration, std::string_view newParam) override;
  void PlayBuff(Character* owner) override;

 private:
  // Takes the text instead of reading the stored amount, so a strength can be worked out for a
  // parameter the buff has not accepted.
  int ComputeMagnitude(std::string_view param) const;  // based on the owner's permanent attributes
  ModifierAmount amount;
  // Zero until played, so a buff without effect adds nothing to the controller's sum.
  int appliedAmount = 0;
};

class AttributeBuff : public AttributeModifierBuff {
  int Sign() const final { return 1; }
};
// The sign alone does not make a buff count as a debuff. IsDebuff goes by Buff::kDebuffIds, so a
// new reducing buff needs its id there too.
class AttributeDebuff : public AttributeModifierBuff {
  int Sign() const final { return -1; }
};

namespace buff {

class AddAttack final : public AttributeBuff {
  AttributeKey TargetAttribute() const override { return AttributeKey::PhysicalAttack; }
};
class AddMagicAttack final : public AttributeBuff {
  AttributeKey TargetAttribute() const override { return AttributeKey::MagicAttack; }
};
class AddDefense final : public AttributeBuff {
  AttributeKey TargetAttribute() const override { return AttributeKey::Defense; }
};
class AddSpeed final : public AttributeBuff {
  AttributeKey TargetAttribute() const override { return AttributeKey::Speed; }
};
class AddCrit final : public AttributeBuff {
  AttributeKey TargetAttribute() const override { return AttributeKey::Crit; }
};
class AddCritDamage final : public AttributeBuff {
  AttributeKey TargetAttribute() const override { return AttributeKey::CritDamage; }
};
class AddDamageBonus final : public AttributeBuff {
  AttributeKey TargetAttribute() const override { return AttributeKey::DamageBonus; }
};
class AddDamageReduction final : public AttributeBuff {
  AttributeKey TargetAttribute() const override { return AttributeKey::DamageReduction; }
};
class AddMaxHp final : public AttributeBuff {
  AttributeKey TargetAttribute() const override { return AttributeKey::MaxHp; }
};
class AddLuck final : public AttributeBuff {
  AttributeKey TargetAttribute() const override { return AttributeKey::Luck; }
};

class ReduceAttack final : public AttributeDebuff {
  AttributeKey TargetAttribute() const override { return AttributeKey::PhysicalAttack; }
};
class ReduceMagicAttack final : public AttributeDebuff {
  AttributeKey TargetAttribute() const override { return AttributeKey::MagicAttack; }
};
class ReduceDefense final : public AttributeDebuff {
  AttributeKey TargetAttribute() const override { return AttributeKey::Defense; }
};
class ReduceSpeed final : public AttributeDebuff {
  AttributeKey TargetAttribute() const override { return AttributeKey::Speed; }
};
// Lowers the same attribute as DragonBreak but has its own id. IsSameBuff compares ids first, so
// neither refreshes the other and an owner can carry both.
class MoonEclipse final : public AttributeDebuff {
  AttributeKey TargetAttribute() const override { return AttributeKey::DamageReduction; }
};
class DragonBreak final : public AttributeDebuff {
  AttributeKey TargetAttribute() const override { return AttributeKey::DamageReduction; }
};

void RegisterAttributeBuffs();

}  // namespace buff
}  // namespace sixfold
