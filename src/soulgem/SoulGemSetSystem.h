// What several soul gems of one element give together.
#pragma once
#include <string_view>

#include "data/Enums.h"

namespace sixfold {

class Character;
struct DamageInfo;

class SoulGemSetSystem {
 public:
  static float GetConditionalMultiplier(const DamageInfo& info);  // 1 without a matching set
  static bool TryGetSixSet(std::string_view servantUid, ElementType& element);

  // --- What six of one element do in battle
  static void ApplyBattleStartEffects(Character* character);
  static void OnTurnEnd(Character* character);
  static void OnCharacterDied(Character* dead);
  static bool TryUndying(Character* character);  // true: it survives a lethal hit, once
};

}  // namespace sixfold
