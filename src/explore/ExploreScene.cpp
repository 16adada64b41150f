/*
 * Finds the region of the level that the run is on, and takes the background music from it. A
 * level or region that cannot be found is passed on as null, so ResolveBgm then returns no clip.
 * CreateSceneUI completes at once.
 */
#include "explore/ExploreScene.h"

#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/configs/LevelConfig.h"
#include "data/configs/RegionConfig.h"
#include "engine/media/AudioClip.h"
#include "explore/ExploreData.h"
#include "explore/LevelUtil.h"

namespace sixfold {

const RegionConfig* ExploreScene::GetCurrentRegion() {
  const LevelConfig* level = LevelUtil::ResolveLevelConfig(DataManager::GetExploreData().CurrentLevelId());
  return level ? ConfigManager::GetRegionConfig(level->regionId) : nullptr;
}

Task<> ExploreScene::CreateSceneUI() { co_return; }
const AudioClip* ExploreScene::ResolveBgm() {
  const RegionConfig* region = GetCurrentRegion();
  return region ? region->bgm.Get() : nullptr;
}
void ExploreScene::OnInitOver() { isInitOver = true; }

}  // namespace sixfold
