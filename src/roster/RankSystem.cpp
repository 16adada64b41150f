#include "roster/RankSystem.h"

#include "data/ConfigManager.h"
#include "data/Servant.h"
#include "data/configs/CharacterConfig.h"

namespace sixfold {

int RankSystem::GetRank(const Servant* servant) { return servant ? servant->rank : 0; }
int RankSystem::GetEffectiveAptitude(const Servant* servant, AttributeKey key, bool) {
  return servant ? servant->GetAptitude(key) : 0;
}

// Rank r asks for 100 + 20 × r percent of the species' baseline.
int RankSystem::GetMonsterEligibleRank(const Servant* servant) {
  if (!servant) return 0;
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(servant->characterId);
  const int64_t baseline = config && config->rankBaselineAptSum > 0 ? config->rankBaselineAptSum : servant->initialAptSum;
  int64_t sum = 0;
  for (const AttributeKey key : Servant::PrimaryKeys) sum += servant->GetAptitude(key);
  return baseline <= 0 ? 0 : Saturate(std::max<int64_t>(0, sum - baseline) * 5 / baseline);
}

int RankSystem::GetMonsterRankSuppressionCap(int) { return 3; }
float RankSystem::GetMonsterSuppressionRatio(const Servant*) { return 1; }
int RankSystem::GetRankForLevel(int) { return 0; }

}  // namespace sixfold
