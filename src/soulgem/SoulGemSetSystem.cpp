#include "soulgem/SoulGemSetSystem.h"

namespace sixfold {

float SoulGemSetSystem::GetConditionalMultiplier(const DamageInfo&) { return 1; }
bool SoulGemSetSystem::TryGetSixSet(std::string_view, ElementType& element) {
  element = ElementType::None;
  return false;
}
void SoulGemSetSystem::ApplyBattleStartEffects(Character*) {}
void SoulGemSetSystem::OnTurnEnd(Character*) {}
void SoulGemSetSystem::OnCharacterDied(Character*) {}
bool SoulGemSetSystem::TryUndying(Character*) { return false; }

}  // namespace sixfold
