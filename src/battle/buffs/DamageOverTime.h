// Debuffs that hurt their owner round after round.
#pragma once
#include "battle/buffs/BuffParams.h"

namespace sixfold::buff {

// --- Stacking wounds. Each stack has its own duration; the buff ends with the last one.

class Wounds : public Buff {
 public:
  int StackCount() const final { return int(roundsLeft.size()); }
  bool UpdateBuff() final;

 protected:
  virtual void Hurt(Character* owner, int stacks) = 0;
  bool ShouldReplace(int, std::string_view) final { return true; }
  void PlayBuff(Character*) override { roundsLeft.push_back(Duration()); }
  void Cut(Character* owner, int stacks);

 private:
  std::vector<int> roundsLeft;
};

class Laceration final : public Wounds {
  void Hurt(Character* owner, int stacks) override { Cut(owner, stacks); }
};

class Bleed final : public Wounds {
  void Hurt(Character* owner, int stacks) override;
};
class BloodThirst final : public Buff {};  // heals its owner by the bleeding that the owner causes

class Poison final : public Wounds {  // all sources share one buff
  void SetParam(std::string_view param) override { newStacks = PositiveOr(param, 1); }
  void PlayBuff(Character* owner) override;
  void Hurt(Character* owner, int stacks) override;
  int newStacks = 1;
};

// --- Damage over time with a fixed duration

class ContinuousDamage final : public Buff {
  void SetParam(std::string_view param) override;  // "150%MagicAttack" of the source, or a number
  void PlayBuff(Character* owner) override;
  int damage = 0;
};

class SnakeVenom final : public Buff {
  void PlayBuff(Character* owner) override;
};

class RedVenom final : public Buff {  // damage scales with the owner's speed
  void SetParam(std::string_view param) override { speedPercent = PositiveOr(param, speedPercent); }
  void PlayBuff(Character* owner) override;
  float speedPercent = 100;
};

class Seed final : public Buff {  // after a delay, drains the owner to heal the source
  void OnRefresh() override {}
  void PlayBuff(Character* owner) override;
  bool rooted = false;
};

// --- One victim per source; the buff ends when the source dies

class DeathGrip final : public Buff {
 public:
  bool UpdateBuff() override;

 protected:
  void SetParam(std::string_view param) override { attackPercent = PositiveOr(param, attackPercent); }
  void PlayBuff(Character*) override { KeepOnePerSource(); }

 private:
  float attackPercent = 100;
};

class Garrote final : public Buff {
 public:
  int StackCount() const override { return std::max(0, ticksLeft); }
  bool UpdateBuff() override;

 protected:
  void SetParam(std::string_view param) override { attackPercent = PositiveOr(param, attackPercent); }
  void PlayBuff(Character* owner) override;

 private:
  float attackPercent = 100;
  int ticksLeft = 0;
};

void RegisterDamageOverTime();

}  // namespace sixfold::buff
