// Buffs that take their owner's actions away or steer them.
#pragma once
#include "battle/buffs/Buff.h"

namespace sixfold::buff {

class Taunt final : public Buff {  // the source is whom the owner must attack
 protected:
  void SetParam(std::string_view) override {}
};

class Sleep final : public Buff {};  // a hit that hurts wakes the owner

class Strangle final : public Buff {};  // holds the strangler as well as its victim

void RegisterControls();

}  // namespace sixfold::buff
