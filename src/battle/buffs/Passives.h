// Passive buffs that the damage formula and the settlement query, and buffs that raise elemental damage.
#pragma once
#include "battle/buffs/BuffParams.h"

namespace sixfold::buff {

// --- Queried by other code

// "10:15": 1 percent more damage for each 10 points of speed, up to 15 percent.
class GaleBlessing final : public Buff {
 public:
  static float GetBonusPercent(const DamageInfo& info);  // applies to direct hits only

 protected:
  void SetParam(std::string_view param) override;

 private:
  float divisor = 0, capPercent = 0;
};

class HardSkin final : public PercentBuff<20> {
 public:
  static float GetReductionPercent(const Character* target);  // applies to physical hits
};

class SmoothSkin final : public PercentBuff<20> {
 public:
  static float GetReductionPercent(const Character* target);  // applies to hits without an element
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

// --- Elemental damage bonuses

class DarkPleasure final : public Buff {  // dark damage grows with each opponent that dies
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

// A new application from the same source replaces it only if it is stronger, or equal and lasts at least as long.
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
