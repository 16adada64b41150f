// Soul gems: where they come from, what they give, and how they are called.
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "data/Enums.h"
#include "data/SoulGem.h"

namespace sixfold {

class CharacterAttributes;

class SoulGemSystem {
 public:
  // --- Texts
  static std::string GetElementDisplayName(ElementType element);  // "火"
  static std::string GetAffixName(SoulGemAffixType type);         // "生命"
  static bool IsPercentAffix(SoulGemAffixType type);
  static std::string FormatAffix(SoulGemAffixType type, float value);  // "暴击伤害+9.6%"
  static std::string GetShortDesc(const SoulGem* gem);                 // "火·3号位 3★ 韧性"

  static int GetLevelCap(const SoulGem* gem) { return gem ? gem->StarCap * 5 : 0; }
  static float GetMainAffixValue(const SoulGem* gem);
  static void ApplyToAttributes(CharacterAttributes* attributes, std::string_view servantUid);

  // A new gem that nobody owns yet, or none.
  static std::shared_ptr<SoulGem> RollBattleDrop(int enemyLevel, ElementType element, bool isBoss, bool isNight,
                                                 bool forceDrop);

  // Affixes of saves from before their kinds and ranges changed.
  static SoulGemAffixType MigrateLegacyMainAffix(SoulGemAffixType type);
  static SoulGemSubAffix MigrateLegacySubAffix(SoulGemSubAffix sub);
};

}  // namespace sixfold
