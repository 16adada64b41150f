// What six worn soul gems of one element do in battle. The battle calls these hooks for every fighter.
#pragma once
#include <string>
#include <string_view>

#include "data/Enums.h"

namespace sixfold {

class Character;
struct DamageInfo;

class SoulGemSetSystem {
 public:
  static bool TryGetSixSet(std::string_view servantUid, ElementType& element);
  static bool HasSixSet(const Character* character, ElementType element);
  static std::string GetSixSetName(ElementType element);

  static float GetConditionalMultiplier(const DamageInfo& info);  // none, fire, electric; 1 when no set applies
  static void ApplyBattleStartEffects(Character* character);      // ice: a shield
  static void OnTurnEnd(Character* character);                    // wood: a heal
  static void OnCharacterDied(Character* dead);                   // dark: SP for the other side
  static void GrantDarkSp(Character* character);
  static bool TryUndying(Character* character);  // light: true if it survives this lethal hit, once a battle

  static void ShowSetTip(Character* character, const std::string& text, ElementType element);
};

}  // namespace sixfold
