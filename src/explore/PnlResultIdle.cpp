/*
 * Play has no effect, and the merged list is empty.
 */
#include "explore/PnlResultIdle.h"

namespace sixfold {

void PnlResultIdle::Play() {}
std::vector<LootEntry> PnlResultIdle::BuildMergedEntries() { return {}; }

}  // namespace sixfold
