#include "soulgem/SoulGemSetSystem.h"

namespace sixfold {

float SoulGemSetSystem::GetConditionalMultiplier(const DamageInfo&) { return 1; }
bool SoulGemSetSystem::TryGetSixSet(std::string_view, ElementType& element) {
  element = ElementType::None;
  return false;
}

}  // namespace sixfold
