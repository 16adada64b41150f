#include "battle/ExpSystem.h"

namespace sixfold {

float ExpSystem::CalcRate(int) { return 1; }
int ExpSystem::CalcGain(int, const std::vector<EnemyExpDrop>&) { return 0; }
std::vector<MemberExpResult> ExpSystem::SettleBattleExp(const std::vector<std::shared_ptr<CharacterData>>&,
                                                        const std::vector<EnemyExpDrop>&) {
  return {};
}

}  // namespace sixfold
