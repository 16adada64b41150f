#include "soulgem/SoulGemDevourSystem.h"

namespace sixfold {

void SoulGemDevourSystem::ApplyToAttributes(CharacterAttributes*, std::string_view) {}

}  // namespace sixfold
