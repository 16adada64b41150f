// What trinkets do in battle. The battle calls these hooks for everybody; each does nothing unless the fighter
// concerned wears a trinket with the matching effect.
#pragma once
#include "battle/DamageInfo.h"
#include "explore/ExploreData.h"

namespace sixfold {

class TrinketBattleSystem {
 public:
  static int CurrentRound();  // 0 outside of battles
  static void SetCurrentRound(int round);

  // --- When a battle begins
  static void ApplyTeamAttributeEffects(const ExploreData::Party& party);
  static void ApplyBattleStartEffects(Character* character);
  static float GetGoldBonusPercent(const CharacterData& data);

  // --- In the damage formula
  static float GetDamageMultiplier(const DamageInfo& info);  // 1 without a matching trinket
  static float GetShieldedReductionBonus(const Character* target);
  static float GetSpellbreakerBonusPercent(const DamageInfo& info);

  // --- After each hit, in this order
  static void OnDamageDealt(const DamageInfo& info, const DamageResult& result);
  static void OnSpeedDamageDealt(const DamageInfo& info, const DamageResult& result);
  static void OnSpellbreakerAttacked(const DamageInfo& info);
  static void OnSpellbreakerHitMarked(const DamageInfo& info);

  static void OnHealDealt(Character* healer, Character* target, int healedAmount);
  static void OnSkillEnd(Character* character);  // uses up the spellbreaker mark that the skill has hit
  static void OnTurnEnd();
};

}  // namespace sixfold
