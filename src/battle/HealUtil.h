#pragma once
#include <string_view>

#include "battle/Character.h"

namespace sixfold {

// A healing skill calls these in order: ResolveAmount, ApplyElementBonus, ApplyBoost, HealTarget.
class HealUtil {
 public:
  static int ResolveAmount(const Character* source, std::string_view param);  // "30%MagicAttack", or a number
  static int ApplyElementBonus(const Character* source, int amount, ElementType element);
  static int ApplyBoost(const Character* source, int baseAmount, bool& isCrit);
  // Returns the HP restored. Never revives. If there is a source, its trinket is notified.
  static int HealTarget(Character* target, int amount, bool isCrit = false, Character* source = nullptr);
  static void PlayHealingEffect(Character* target);
};

}  // namespace sixfold
