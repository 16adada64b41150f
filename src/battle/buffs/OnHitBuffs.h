// Buffs that add to their owner's hits or are used up by them.
#pragma once
#include "battle/buffs/OnHitBuff.h"

namespace sixfold::buff {

// --- Used up by a hit

class Burrow final : public SpentByHit {};  // hides its owner

class Stealth final : public SpentByHit {  // hides its owner, whose next hit is sure to be critical
  void PlayBuff(Character* owner) override;
};

class ThunderCharge final : public SpentByHit {
  void PlayBuff(Character* owner) override;
};

// Each application adds to the damage of the next hit, up to the third.
class NextAttackCharge : public SpentByHit {
 public:
  int StackCount() const final { return stacks; }

 protected:
  virtual float GetBonusPoints(int stacks) const = 0;
  bool ShouldReplace(int, std::string_view) final { return stacks < kMaxStacks; }
  void PlayBuff(Character* owner) final;

 private:
  static constexpr int kMaxStacks = 3;
  int stacks = 0;
};
class ChargeUp final : public NextAttackCharge {
  float GetBonusPoints(int stacks) const override { return float(100 * stacks); }
};
class FoodStash final : public NextAttackCharge {
  float GetBonusPoints(int stacks) const override { return float(100 * ((1 << stacks) - 1)); }
};

// --- With every hit

class OnHitHealSelf final : public OnHitBuff {
 public:
  void OnHit(Character* target, const DamageInfo& info, const DamageResult& result) override;

 protected:
  void SetParam(std::string_view param) override;  // percent of the owner's maximum HP

 private:
  float percent = 0;
};

class OnHitLifesteal final : public OnHitBuff {
 public:
  void OnHit(Character* target, const DamageInfo& info, const DamageResult& result) override;

 protected:
  void SetParam(std::string_view param) override;  // percent of the damage

 private:
  int percent = 0;
};

class OnHitApplyBuff final : public OnHitBuff {
 public:
  void OnHit(Character* target, const DamageInfo& info, const DamageResult& result) override;

 protected:
  void SetParam(std::string_view param) override;  // "30:Poison:3:2": chance, buff, its duration and parameter

 private:
  int chancePercent = 0;  // 0: nothing to apply
  BuffId applyBuffId = {};
  int applyDuration = 0;
  std::string applyParam;
};

// Adds a second, elemental hit.
class WeaponEnchant final : public OnHitBuff {
 public:
  void OnHit(Character* target, const DamageInfo& info, const DamageResult& result) override;

 protected:
  void SetParam(std::string_view param) override;  // "Wood:50%MagicAttack"

 private:
  ElementType element = {};
  std::string expression;
};

void RegisterOnHitBuffs();

}  // namespace sixfold::buff
