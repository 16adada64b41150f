#pragma once
#include <string_view>

#include "battle/Character.h"

namespace sixfold {

// A heal skill goes through them in this order: amount, element, critical heal and bonus, and the heal itself.
class HealUtil {
 public:
  static int ResolveAmount(const Character* source, std::string_view param);  // "30%MagicAttack", or a number
  static int ApplyElementBonus(const Character* source, int amount, ElementType element);
  static int ApplyBoost(const Character* source, int baseAmount, bool& isCrit);
  // The HP restored. The dead stay dead. With a source, its trinket hears of it.
  static int HealTarget(Character* target, int amount, bool isCrit = false, Character* source = nullptr);
  static void PlayHealingEffect(Character* target);
};

}  // namespace sixfold
