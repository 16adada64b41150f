// Buffs that the damage formula and the settlement ask, and those that profit from what happens in the battle.
#pragma once
#include "battle/buffs/Buff.h"

namespace sixfold::buff {

class GaleBlessing final : public Buff {
 public:
  static float GetBonusPercent(const DamageInfo& info);
};

class HardSkin final : public Buff {
 public:
  static float GetReductionPercent(const Character* target);  // of physical hits
};

class SmoothSkin final : public Buff {
 public:
  static float GetReductionPercent(const Character* target);  // of hits without an element
};

class KillGoldBonus final : public Buff {
 public:
  static float GetBonusPercent(const Character* killer);
};

class DeathHarvest final : public Buff {
 public:
  static void TryGainSp(Character* killer);
};

void RegisterPassives();

}  // namespace sixfold::buff
