// Buffs that react when their owner is hit and survives.
#pragma once
#include "battle/buffs/Buff.h"

namespace sixfold::buff {

class CounterStance final : public Buff {
 public:
  void TriggerCounter(Character* attacker);  // the parameter gives the damage in terms of the owner's attributes
};

class DamageReflect final : public Buff {
 public:
  void Reflect(Character* attacker, int damage);  // the full damage, before shields
};

class Charged final : public Buff {
 public:
  void TriggerShock(Character* attacker);
};

void RegisterHitReactions();

}  // namespace sixfold::buff
