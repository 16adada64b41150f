/*
 * Pays out a level without playing it, by walking the tiles of its map. Gold and items are summed
 * up first and paid once after the walk, while soul gems go to the player as they are rolled.
 * Stars, crystals and player levels are left alone.
 */
#include "explore/SweepSystem.h"

#include <algorithm>

#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/LevelUtil.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/LevelConfig.h"
#include "explore/LevelSettlement.h"
#include "soulgem/SoulGemSystem.h"

namespace sixfold {
namespace {

// Adds gold to the result only; Sweep pays it later. Gems are handed over here, and the result
// keeps just their ids. An enemy without a config is passed over.
void DefeatAll(const ExploreTileData& tile, bool isNight, LevelSettleResult& result) {
  PlayerData& player = DataManager::GetPlayerData();
  for (const EnemySpawn& enemy : tile.enemies) {
    const CharacterConfig* config = ConfigManager::FindCharacterConfig(enemy.enemyId);
    if (!config) continue;
    result.RewardGold = AddSaturated(result.RewardGold, LevelSettlement::ScaledDropGold(enemy.level, config->dropGold));
    // The tile decides, so every enemy on a boss tile rolls as a boss.
    const bool isBoss = tile.type == ExploreTileType::Boss;
    const auto gem = SoulGemSystem::RollBattleDrop(enemy.level, config->element, isBoss, isNight, false);
    if (!gem) continue;
    player.AddSoulGem(gem);
    result.RewardSoulGemUids.push_back(gem->UID);
  }
}

}  // namespace

bool SweepSystem::CanSweep(std::string_view levelId) {
  return DataManager::GetPlayerData().GetLevelStarCount(levelId) > 2;
}

std::optional<LevelSettleResult> SweepSystem::Sweep(std::string_view levelId) {
  PlayerData& player = DataManager::GetPlayerData();
  const LevelConfig* config = LevelUtil::ResolveLevelConfig(levelId);
  // The ticket comes last in the chain: it is spent only when all the other conditions hold, so a
  // refused sweep costs nothing.
  if (!CanSweep(levelId) || !config || !config->Map() || !player.SpendSweepTicket(1)) return {};

  LevelSettleResult result;
  result.Success = result.IsSweep = true;
  result.LevelId = levelId;
  result.TotalStarMask = player.GetLevelStarMask(levelId);
  // The level before and after is the same, since a sweep does not raise it.
  result.PlayerResult = {player.PlayerLevel(), player.PlayerLevel()};

  // Collects equal items from different tiles: 2 here and 3 there become one entry of 5, and one
  // call to the warehouse.
  ItemCounts items;
  for (const ExploreTileData& tile : config->Map()->tiles) {
    if (tile.type == ExploreTileType::Enemy || tile.type == ExploreTileType::Boss)
      DefeatAll(tile, LevelUtil::IsNightId(levelId), result);
    if (tile.type != ExploreTileType::Reward) continue;
    // A negative amount in the data counts as 0 and cannot eat into the rest.
    result.RewardGold = AddSaturated(result.RewardGold, std::max(0, tile.reward.gold));
    for (const auto& [itemId, count] : tile.reward.GetItemCounts())
      items.Set(itemId, AddSaturated(items.Get(itemId), count));
  }
  result.RewardGold = AddSaturated(result.RewardGold, std::max(0, config->clearGold));
  player.AddGold(result.RewardGold);
  for (const auto& [itemId, count] : items) {
    player.AddToWarehouse(itemId, count);
    result.RewardItems.push_back({itemId, count});
  }
  LevelSettlement::GrantBossCores(config, result);
  SaveManager::MarkDirty();
  return result;
}

}  // namespace sixfold
