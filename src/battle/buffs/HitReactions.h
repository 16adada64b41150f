// What answers a hit: called on each of these buffs of whoever was hit and still lives.
#pragma once
#include "battle/buffs/Buff.h"

namespace sixfold::buff {

class CounterStance final : public Buff {
 public:
  void TriggerCounter(Character* attacker);  // as hard as its parameter says, in terms of the owner's attributes
};

class DamageReflect final : public Buff {
 public:
  void Reflect(Character* attacker, int damage);  // the whole hit, shields not counted
};

class Charged final : public Buff {
 public:
  void TriggerShock(Character* attacker);
};

void RegisterHitReactions();

}  // namespace sixfold::buff
