// Buffs that the damage formula and the settlement ask, and those that make some hits stronger.
#pragma once
#include "battle/buffs/BuffParams.h"

namespace sixfold::buff {

// --- Asked by others

// "10:15": a percent more damage for each 10 points of speed, up to 15.
class GaleBlessing final : public Buff {
 public:
  static float GetBonusPercent(const DamageInfo& info);  // of direct hits only

 protected:
  void SetParam(std::string_view param) override;

 private:
  float divisor = 0, capPercent = 0;
};

class HardSkin final : public PercentBuff<20> {
 public:
  static float GetReductionPercent(const Character* target);  // of physical hits
};

class SmoothSkin final : public PercentBuff<20> {
 public:
  static float GetReductionPercent(const Character* target);  // of hits without an element
};

class KillGoldBonus final : public PercentBuff<40> {
 public:
  static float GetBonusPercent(const Character* killer);
};

class DeathHarvest final : public Buff {
 public:
  static void TryGainSp(Character* killer);

 protected:
  void SetParam(std::string_view param) override { spGain = PositiveOr(param, 50); }

 private:
  int spGain = 0;
};

// --- More damage of an element

class DarkPleasure final : public Buff {  // of darkness, with each opponent that falls
 public:
  int StackCount() const override { return killCount; }

 protected:
  void SetParam(std::string_view param) override { percentPerKill = PositiveOr(param, percentPerKill); }
  void PlayBuff(Character* owner) override;

 private:
  void OnOpponentDie(const EventParam& uid);
  float percentPerKill = 30;
  int killCount = 0;
};

// From one source only a stronger one replaces it, or an equal one that lasts as long.
class ElementPower : public Buff {
 protected:
  virtual float ReadPercent(std::string_view param) const = 0;
  void SetParam(std::string_view param) override { percent = ReadPercent(param); }
  bool ShouldReplace(int newDuration, std::string_view newParam) final;
  void OnRefresh() final { PlayAnew(); }
  float percent = 0;
};

class ElementDamageUp final : public ElementPower {  // "Fire:25"
 public:
  ElementType GetElement() const { return element; }

 protected:
  void SetParam(std::string_view param) override;
  float ReadPercent(std::string_view param) const override;
  void PlayBuff(Character* owner) override;

 private:
  ElementType element = {};
};

class FrostFlamePower final : public ElementPower {
 protected:
  float ReadPercent(std::string_view param) const override { return ParseFloat(param).value_or(25); }
  void PlayBuff(Character* owner) override;
};

void RegisterPassives();

}  // namespace sixfold::buff
