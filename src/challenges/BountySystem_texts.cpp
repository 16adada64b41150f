// What a bounty's card says.
#include <algorithm>

#include "challenges/BountySystem.h"
#include "collection/TrinketSystem.h"
#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/ItemConfig.h"

namespace sixfold {
namespace {

// Indexed by the enum's value, so the names must follow the order of its declaration. A value
// without a name here would show as empty text.
constexpr std::string_view kTaskTypeNames[EnumCount<BountyTaskType>()] = {"讨伐", "收集", "挑战"};
constexpr std::string_view kDifficultyNames[EnumCount<BountyDifficulty>()] = {"简单", "普通", "困难"};

}  // namespace

std::string BountySystem::GetTaskTypeName(BountyTaskType type) { return std::string(kTaskTypeNames[size_t(type)]); }
std::string BountySystem::GetDifficultyName(BountyDifficulty difficulty) {
  return std::string(kDifficultyNames[size_t(difficulty)]);
}

// Wanted challenges name their target, while others refer to the enemies listed with the card. For
// hunts the any-boss case is tested first, as huntEnemyId plays no part in it.
std::string BountySystem::GetConditionDesc(const BountySlotSave& slot) {
  if (slot.taskType == BountyTaskType::Challenge)
    return slot.isWanted ? Format("讨伐通缉目标 {0}", slot.wantedName) : "战胜下列敌人";
  if (slot.taskType == BountyTaskType::Collect)
    return Format("上交 {0} ×{1}", GetCollectName(slot), slot.requiredCount);
  if (slot.huntAnyBoss) return Format("讨伐任意首领 ×{0}", slot.requiredCount);
  return Format("讨伐 {0} ×{1}", GetEnemyName(slot.huntEnemyId), slot.requiredCount);
}

// A challenge has no counter, only won or not. The figure is capped at the target, so owning 7 of
// 5 items reads 5/5.
std::string BountySystem::GetProgressText(const BountySlotSave& slot) {
  if (slot.taskType == BountyTaskType::Challenge) return "";
  const int progress = slot.taskType == BountyTaskType::Hunt ? slot.progress : GetCollectOwned(slot);
  return Format("{0}/{1}", std::min(progress, slot.requiredCount), slot.requiredCount);
}

// RollSlot also calls this for the client's text, so the target must be set by then. An item
// without a config shows its id.
std::string BountySystem::GetCollectName(const BountySlotSave& slot) {
  if (slot.collectType == BountyCollectType::SoulGem) return Format("{0}星以上魂晶", slot.collectGemStars);
  if (slot.collectType == BountyCollectType::BossCore) return TrinketSystem::GetCoreName(slot.collectCoreType);
  const ItemConfig* item = ConfigManager::FindItemConfig(slot.collectItemId);
  return item ? item->itemName : slot.collectItemId;
}

std::string BountySystem::GetEnemyName(const std::string& enemyId) {
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(enemyId);
  // An unknown enemy shows its id, so the card still names a target.
  return config ? config->characterName : enemyId;
}

}  // namespace sixfold
