#include "collection/TrinketSystem.h"

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/configs/TrinketConfig.h"
#include "engine/platform/Random.h"

namespace sixfold {

std::string TrinketSystem::GetCoreName(CoreType type) {
  switch (type) {
    case CoreType::CrimsonEye:
      return "猩红之眼";
    case CoreType::HardShell:
      return "坚硬甲壳";
    case CoreType::LightFeather:
      return "轻盈羽毛";
    case CoreType::None:
      return "无";
  }
  return ToText(int(type));
}

bool TrinketSystem::IsStoryUnlocked(const TrinketConfig& config) {
  return DataManager::GetPlayerData().HighestClearedLevel() >= config.unlockLevel;
}
float TrinketSystem::GetEffectValue(const TrinketConfig*, int) { return 0; }
bool TrinketSystem::GetLuckRange(const TrinketConfig*, int, int& min, int& max) {
  min = max = 0;
  return false;
}
int TrinketSystem::RollCoreDropCount() { return Random::Range(3, 6); }

}  // namespace sixfold
