// Marks that one fighter puts on another, to affect its later attacks on that target.
#pragma once
#include "battle/buffs/BuffParams.h"

namespace sixfold::buff {

// One at a time from each source, for as long as the source lives.
template <class Mark>
class LastingMark : public Mark {
 public:
  bool UpdateBuff() override { return !this->LivingSource(); }

 protected:
  void PlayBuff(Character*) override { this->KeepOnePerSource(); }
};

// --- More damage from whoever set the mark

class PreyMark final : public PercentBuff<25> {
 public:
  static float GetBonusPercent(const Character* attacker, const Character* target);
};

class HuntMark final : public LastingMark<PercentBuff<50>> {
 public:
  static float GetBonusPercent(const Character* attacker, const Character* target);
};

class SpellbreakerMark final : public LastingMark<PercentBuff<10>> {
 public:
  static float GetBonusPercent(const Character* attacker, const Character* target);
};

// --- Marks that skills check for

class DemonMark final : public LastingMark<Buff> {
 public:
  // Null unless this attacker has marked the target.
  static DemonMark* FindMark(const Character* attacker, const Character* target);
};

void RegisterMarks();

}  // namespace sixfold::buff
