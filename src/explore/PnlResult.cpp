/*
 * Play does nothing with its arguments, and both builders return empty lists.
 */
#include "explore/PnlResult.h"

namespace sixfold {

void PnlResult::Play(LevelSettleResult, std::function<Task<>()>) {}
std::vector<LootEntry> PnlResult::BuildRewardEntries(const LevelSettleResult&) { return {}; }
std::vector<LootEntry> PnlResult::BuildSoulGemEntries(const std::vector<std::string>&) { return {}; }

}  // namespace sixfold
