// Sets the slot's random stream so that the next spin at that stake draws the symbol, or a miss for an empty id.
#pragma once
#include "data/ConfigManager.h"
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/configs/Lucky666Config.h"
#include "lucky666/Lucky666System.h"

inline void RigSlot(const std::string& symbolId, int stake = 0) {
  using namespace sixfold;
  PlayerData& player = DataManager::GetPlayerData();
  const Lucky666Config& config = *ConfigManager::GetLucky666Config();
  CommittedRng rng = player.GetRng("Lucky666");
  for (uint64_t state = 1; state < 1000000; ++state) {
    player.rngStates.Set("Lucky666", state);
    const int drawn = Lucky666System::DrawSymbolIndex(config, stake, player.Lucky666CloverActive(), false, rng);
    if (drawn == config.FindSymbolIndex(symbolId)) return void(player.rngStates.Set("Lucky666", state));
  }
  throw std::logic_error("the slot cannot draw " + symbolId);
}
