/*
 * Supplies the slime map's region when the base class finds none, and promotes the first enemy if
 * a final boss battle was pending when this object was built.
 */
#include "slime/battles/SlimeBattle.h"

#include "battle/Enemy.h"
#include "data/ConfigManager.h"
#include "explore/ExploreData.h"
#include "slime/SlimeAdventureSystem.h"

namespace sixfold {

SlimeBattle::SlimeBattle() : isFinalBoss(Explore().IsPendingFinalBossBattle()) {}

const RegionConfig* SlimeBattle::StageRegion() const {
  const RegionConfig* region = BattleKind::StageRegion();
  return region ? region : ConfigManager::GetRegionConfig(ExploreData::SlimeAdventureRegionId);
}

void SlimeBattle::PromoteBoss(Enemy* enemy, int index) {
  if (isFinalBoss && index == 0) SlimeAdventureSystem::PromoteFinalBoss(enemy);
}

}  // namespace sixfold
