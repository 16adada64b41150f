// Fire burns, ice slows and freezes, electricity builds up to a burst, wood entangles.
#pragma once
#include "battle/buffs/StatusBuff.h"

namespace sixfold::buff {

class ElectricStatus final : public StatusBuff {
 public:
  ElementType GetElement() const override { return ElementType::Electric; }
  int Layer() const { return layer; }

 private:
  int layer = 1;
};

void RegisterStatuses();

}  // namespace sixfold::buff
