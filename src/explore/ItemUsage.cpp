/*
 * Runs one use of an item from start to end: checks, effect, synchronising the party, consumption,
 * save and sound. Every refusal comes before the effect and returns a default Result, so a failed
 * use changes nothing and costs no item.
 */
#include "explore/ItemUsage.h"

#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/configs/ItemConfig.h"
#include "explore/ExploreData.h"
#include "explore/ItemEffect.h"
#include "shell/AudioManager.h"
#include "slime/SlimeAdventureSystem.h"

namespace sixfold {

ItemUsage::Result ItemUsage::Use(std::string_view itemId, const std::shared_ptr<CharacterData>& target) {
  PlayerData& player = DataManager::GetPlayerData();
  if (itemId.empty() || player.GetBackpackCount(itemId) <= 0) return {};
  const ItemConfig* config = ConfigManager::FindItemConfig(itemId);
  if (!config || (config->RequireTarget() && !target)) return {};
  const ItemEffectContext context{target, &player};
  // Throws for an unknown type, at a point where nothing has been changed yet.
  const ItemEffect& effect = ItemEffect::Of(config->EffectType());
  if (!effect.CanApply(*config, context)) return {};

  const int amount = effect.Apply(*config, context);
  // Only an effect on a member changes the party's state; torches and maps used without a target
  // skip this.
  if (target) {
    ExploreData& explore = DataManager::GetExploreData();
    explore.SyncBattleResult();                                // or leaving the next battle would undo it
    if (SlimeRunState* run = SlimeAdventureSystem::LiveRun())  // its party is rebuilt from these states
      SlimeAdventureSystem::SyncTeamStatesFromSlots(*run, explore.GetSlots());
  }
  player.ConsumeBackpackItem(itemId, 1);
  SaveManager::MarkDirty();
  AudioManager::PlayItemUseSound(config->EffectType());
  return {true, amount};
}

}  // namespace sixfold
