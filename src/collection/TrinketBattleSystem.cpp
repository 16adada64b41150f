#include "collection/TrinketBattleSystem.h"

namespace sixfold {
namespace {
int currentRound = 0;
}

int TrinketBattleSystem::CurrentRound() { return currentRound; }
void TrinketBattleSystem::SetCurrentRound(int round) { currentRound = round; }
void TrinketBattleSystem::ApplyTeamAttributeEffects(const ExploreData::Party&) {}
void TrinketBattleSystem::ApplyBattleStartEffects(Character*) {}
float TrinketBattleSystem::GetGoldBonusPercent(const CharacterData&) { return 0; }
float TrinketBattleSystem::GetDamageMultiplier(const DamageInfo&) { return 1; }
float TrinketBattleSystem::GetShieldedReductionBonus(const Character*) { return 0; }
float TrinketBattleSystem::GetSpellbreakerBonusPercent(const DamageInfo&) { return 0; }
void TrinketBattleSystem::OnDamageDealt(const DamageInfo&, const DamageResult&) {}
void TrinketBattleSystem::OnSpeedDamageDealt(const DamageInfo&, const DamageResult&) {}
void TrinketBattleSystem::OnSpellbreakerAttacked(const DamageInfo&) {}
void TrinketBattleSystem::OnSpellbreakerHitMarked(const DamageInfo&) {}
void TrinketBattleSystem::OnHealDealt(Character*, Character*, int) {}
void TrinketBattleSystem::OnSkillEnd(Character*) {}
void TrinketBattleSystem::OnTurnEnd() {}

}  // namespace sixfold
