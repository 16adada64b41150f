#pragma once
#include "battle/buffs/Buff.h"

namespace sixfold::buff {

class Bleed final : public Buff {};

class BloodThirst final : public Buff {};  // heals its owner by the bleeding that the owner causes

void RegisterBleeding();

}  // namespace sixfold::buff
