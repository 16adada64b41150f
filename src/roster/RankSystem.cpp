#include "roster/RankSystem.h"

#include "data/Servant.h"

namespace sixfold {

int RankSystem::GetRank(const Servant* servant) { return servant ? servant->rank : 0; }
int RankSystem::GetEffectiveAptitude(const Servant* servant, AttributeKey key, bool) {
  return servant ? servant->GetAptitude(key) : 0;
}
int RankSystem::GetMonsterEligibleRank(const Servant*) { return 0; }
int RankSystem::GetMonsterRankSuppressionCap(int) { return 3; }
float RankSystem::GetMonsterSuppressionRatio(const Servant*) { return 1; }
int RankSystem::GetRankForLevel(int) { return 0; }

}  // namespace sixfold
