// The church: donations raise the devotion level, which sets the strength and price of the blessings.
#pragma once
#include <string>

#include "data/Enums.h"

namespace sixfold {

class CharacterAttributes;

class BlessingSystem {
 public:
  // --- Devotion
  static int GetDevotionUpgradeCost(int devotionLevel);  // gold to the next level; 0 at the highest
  static bool TryDonate(int amount, bool& leveledUp);    // takes no more than the next level still needs

  // --- Blessings
  static std::string GetName(BlessingType type);
  static std::string GetEffectDesc(BlessingType type, int devotionLevel);  // rich text
  static int GetBonusPercent(BlessingType type, int devotionLevel);
  static bool TryGetElement(BlessingType type, ElementType& element);
  static int GetBlessingCost(int devotionLevel);
  static bool TryActivateBlessing(BlessingType type);  // an active one starts again, at the full price

  // --- In battle
  static void ApplyToBattleAttributes(CharacterAttributes& battle);  // replaces what an earlier call added
  static void ConsumeBattle();
};

}  // namespace sixfold
