/*
 * Instantiates ConfigTable with its loader for eight kinds of records, so that other source files
 * can link to the code.
 */
#include "data/configs/ConfigTableLoad.h"

namespace sixfold {

template struct ConfigTable<SummonPoolConfig>;
template struct ConfigTable<ActivityConfig>;
template struct ConfigTable<ChaosShopConfig>;
template struct ConfigTable<BountyConfig>;
template struct ConfigTable<ArenaConfig>;
template struct ConfigTable<MonsterTrialConfig>;
template struct ConfigTable<Lucky666Config>;
template struct ConfigTable<VipConfig>;

}  // namespace sixfold
