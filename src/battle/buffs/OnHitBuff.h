#pragma once
#include "battle/buffs/Buff.h"

namespace sixfold {

// A buff that acts when its owner lands a hit: one that could crit, was no counter and dealt damage.
class OnHitBuff : public Buff {
 public:
  virtual void OnHit(Character* target, const DamageInfo& info, const DamageResult& result) = 0;
};

// Lasts until then.
class SpentByHit : public OnHitBuff {
 public:
  void OnHit(Character*, const DamageInfo&, const DamageResult&) final {
    Owner()->GetBuffController().RemoveBuff(this);
  }
};

}  // namespace sixfold
