// Marks that one fighter puts on another, for what it deals to it later.
#pragma once
#include "battle/buffs/Buff.h"

namespace sixfold::buff {

class HuntMark final : public Buff {
 public:
  static float GetBonusPercent(const Character* attacker, const Character* target);
};

class PreyMark final : public Buff {
 public:
  static float GetBonusPercent(const Character* attacker, const Character* target);
};

class SpellbreakerMark final : public Buff {
 public:
  static float GetBonusPercent(const Character* attacker, const Character* target);
};

class DemonMark final : public Buff {
 public:
  static DemonMark* FindMark(const Character* attacker, const Character* target);  // none without one of this attacker
};

void RegisterMarks();

}  // namespace sixfold::buff
