// Buffs that step in when their owner is hit, about to fall or about to get a debuff. Each works once.
#pragma once
#include "battle/buffs/Buff.h"

namespace sixfold::buff {

class DamageBlock final : public Buff {
 public:
  static int TryConsume(Character* target, int damage);  // 1 when a block took the hit, else the damage
};

class DeathWard final : public Buff {
 public:
  static bool TryConsume(Character* target);  // true: the lethal hit leaves 1 HP
};

class ReviveWard final : public Buff {
 public:
  static constexpr float kReviveHpPercent = 0.1f;
  static bool TryConsume(Character* target);  // true: the lethal hit leaves that share of the maximum
};

class LifeBloom final : public Buff {
 public:
  static void TryTrigger(Character* target);  // after each hit that it survived
};

class FeignDeathWatch final : public Buff {
 public:
  static void TryTrigger(Character* target);  // after each hit that it survived
};

void RegisterWards();

}  // namespace sixfold::buff
