#pragma once
#include "battle/buffs/Buff.h"

namespace sixfold {

// A buff that acts when its owner lands a hit that could crit, was not a counter-attack and dealt damage.
class OnHitBuff : public Buff {
 public:
  virtual void OnHit(Character* target, const DamageInfo& info, const DamageResult& result) = 0;
};

// Removed by the owner's next such hit.
class SpentByHit : public OnHitBuff {
 public:
  void OnHit(Character*, const DamageInfo&, const DamageResult&) final {
    Owner()->GetBuffController().RemoveBuff(this);
  }
};

}  // namespace sixfold
