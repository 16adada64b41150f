#include "collection/CodexSystem.h"

namespace sixfold {

void CodexSystem::RecordBattle(const std::vector<std::shared_ptr<CharacterData>>&) {}

}  // namespace sixfold
