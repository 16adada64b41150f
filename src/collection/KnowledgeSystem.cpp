#include "collection/KnowledgeSystem.h"

namespace sixfold {

bool KnowledgeSystem::IsUnlocked(const KnowledgeConfig&) { return false; }

}  // namespace sixfold
