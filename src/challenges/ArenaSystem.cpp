#include "challenges/ArenaSystem.h"

namespace sixfold {

FormationKey ArenaSystem::GetFormationKey(ArenaType type) {
  switch (type) {
    case ArenaType::Human: return FormationKey::ArenaHuman;
    case ArenaType::Monster: return FormationKey::ArenaMonster;
    case ArenaType::Chaos: return FormationKey::ArenaChaos;
    default: return FormationKey::Explore;
  }
}

}  // namespace sixfold
