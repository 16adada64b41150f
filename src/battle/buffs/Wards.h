// Buffs that step in when their owner is hit, about to fall or about to get a debuff. Each works once.
#pragma once
#include "battle/buffs/BuffParams.h"

namespace sixfold::buff {

class DamageBlock final : public Buff {
 public:
  static int TryConsume(Character* target, int damage);  // 1 when a block took the hit, else the damage
};

// These three stay to be seen, but save a fighter once in a battle, however many it gets.
class DeathWard final : public Buff {
 public:
  static bool TryConsume(Character* target);  // true: the lethal hit leaves 1 HP
};
class ReviveWard final : public Buff {
 public:
  static constexpr float kReviveHpPercent = 0.1f;
  static bool TryConsume(Character* target);  // true: the lethal hit leaves that share of the maximum
};
class DebuffWard final : public Buff {
 public:
  bool BlocksBuff(BuffId incoming) override;
};

// "25:50" heals a quarter of the maximum HP below the half of it.
class LifeBloom final : public Buff {
 public:
  static void TryTrigger(Character* target);  // after each hit that it survived

 protected:
  void SetParam(std::string_view param) override;

 private:
  void Trigger();
  float healPercent = 25, thresholdPercent = 50;
  bool used = false;
};

class FeignDeathWatch final : public PercentBuff<30> {
 public:
  static void TryTrigger(Character* target);  // after each hit that it survived

 private:
  void Trigger();
  bool used = false;
};
class FeignDeath final : public Buff {};  // hides its owner

void RegisterWards();

}  // namespace sixfold::buff
