#pragma once
#include "battle/buffs/OnHitBuff.h"
#include "data/ModifierAmount.h"

namespace sixfold::buff {

// Takes damage before HP does, until it is used up. Each source gives a shield of its own.
class AddShield final : public Buff {
 public:
  int ShieldAmount() const { return shieldAmount; }  // what still stands
  int AbsorbDamage(int damage);                      // what it took

 protected:
  void OnRefresh() override;
  bool ShouldReplace(int newDuration, std::string_view newParam) override;
  void PlayBuff(Character* owner) override;
  void OnDispose() override { Restore(); }

 private:
  int ComputeShieldAmount(std::string_view param) const;
  void Restore();
  int shieldAmount = 0;
  bool applied = false;  // once for each application, whatever the record says
};

// Hidden and less vulnerable until it strikes.
class ActCute final : public SpentByHit {
  bool ShouldReplace(int, std::string_view) override { return true; }
  void PlayBuff(Character* owner) override;
};

void RegisterShields();

}  // namespace sixfold::buff
