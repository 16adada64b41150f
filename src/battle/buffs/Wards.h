// Buffs that intervene when their owner is hit, about to die or about to get a debuff. Each works once.
#pragma once
#include "battle/buffs/BuffParams.h"

namespace sixfold::buff {

class DamageBlock final : public Buff {
 public:
  static int TryConsume(Character* target, int damage);  // returns 1 if the hit was blocked, else `damage`
};

// These three stay visible after use, and each saves a fighter only once per battle, however often it is applied.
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

// "25:50": heals 25 percent of maximum HP when HP falls below 50 percent.
class LifeBloom final : public Buff {
 public:
  static void TryTrigger(Character* target);  // after each hit that it survived

 protected:
  void SetParam(std::string_view param) override;

 private:
  void Trigger();
  float healPercent = 25, thresholdPercent = 50;
};

class FeignDeathWatch final : public PercentBuff<30> {
 public:
  static void TryTrigger(Character* target);  // after each hit that it survived

 private:
  void Trigger();
};
class FeignDeath final : public Buff {};  // hides its owner

void RegisterWards();

}  // namespace sixfold::buff
