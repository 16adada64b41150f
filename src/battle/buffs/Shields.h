#pragma once
#include "battle/buffs/OnHitBuff.h"
#include "data/ModifierAmount.h"

namespace sixfold::buff {

// Absorbs damage until it is used up. Each source gives a separate shield.
class AddShield final : public Buff {
 public:
  int ShieldAmount() const { return shieldAmount; }  // the points left
  int AbsorbDamage(int damage);                      // returns the damage absorbed

 protected:
  void OnRefresh() override;
  bool ShouldReplace(int newDuration, std::string_view newParam) override;
  void PlayBuff(Character* owner) override;
  void OnDispose() override { Restore(); }

 private:
  int ComputeShieldAmount(std::string_view param) const;
  void Restore();
  int shieldAmount = 0;
  bool applied = false;  // plays once per application, regardless of the record's `Once`
};

// The owner is hidden and takes less damage until it lands a hit.
class ActCute final : public SpentByHit {
  bool ShouldReplace(int, std::string_view) override { return true; }
  void PlayBuff(Character* owner) override;
};

void RegisterShields();

}  // namespace sixfold::buff
