// What a bounty's card says.
#include <algorithm>
#include <span>

#include "challenges/BountySystem.h"
#include "collection/TrinketSystem.h"
#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/ItemConfig.h"

namespace sixfold {
namespace {

constexpr const char* kTaskTypeNames[] = {"讨伐", "收集", "挑战"};
constexpr const char* kDifficultyNames[] = {"简单", "普通", "困难"};

std::string NameAt(std::span<const char* const> names, int index) {
  return index >= 0 && index < std::ssize(names) ? names[size_t(index)] : "";
}

}  // namespace

std::string BountySystem::GetTaskTypeName(int taskType) { return NameAt(kTaskTypeNames, taskType); }
std::string BountySystem::GetDifficultyName(int difficulty) { return NameAt(kDifficultyNames, difficulty); }

std::string BountySystem::GetConditionDesc(const BountySlotSave& slot) {
  const auto type = EnumFromNumber<BountyTaskType>(slot.taskType);
  if (type == BountyTaskType::Challenge)
    return slot.isWanted ? Format("讨伐通缉目标 {0}", slot.wantedName) : "战胜下列敌人";
  if (type == BountyTaskType::Collect) return Format("上交 {0} ×{1}", GetCollectName(slot), slot.requiredCount);
  if (type != BountyTaskType::Hunt) return "";
  if (slot.huntAnyBoss) return Format("讨伐任意首领 ×{0}", slot.requiredCount);
  return Format("讨伐 {0} ×{1}", GetEnemyName(slot.huntEnemyId), slot.requiredCount);
}

std::string BountySystem::GetProgressText(const BountySlotSave& slot) {
  const auto type = EnumFromNumber<BountyTaskType>(slot.taskType);
  if (type != BountyTaskType::Hunt && type != BountyTaskType::Collect) return "";
  const int progress = type == BountyTaskType::Hunt ? slot.progress : GetCollectOwned(slot);
  return Format("{0}/{1}", std::min(progress, slot.requiredCount), slot.requiredCount);
}

std::string BountySystem::GetCollectName(const BountySlotSave& slot) {
  const auto type = EnumFromNumber<BountyCollectType>(slot.collectType);
  if (type == BountyCollectType::SoulGem) return Format("{0}星以上魂晶", slot.collectGemStars);
  if (type == BountyCollectType::BossCore)
    return TrinketSystem::GetCoreName(EnumFromNumber<CoreType>(slot.collectCoreType).value_or(CoreType::None));
  if (type != BountyCollectType::Item) return "";
  const ItemConfig* item = ConfigManager::FindItemConfig(slot.collectItemId);
  return item ? item->itemName : slot.collectItemId;
}

std::string BountySystem::GetEnemyName(const std::string& enemyId) {
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(enemyId);
  return config ? config->characterName : enemyId;
}

}  // namespace sixfold
