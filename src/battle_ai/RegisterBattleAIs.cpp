#include "battle_ai/RegisterBattleAIs.h"

#include <utility>

#include "battle_ai/BattleAIFactory.h"
#include "data/configs/CharacterConfig.h"
#include "data/configs/ConfigCheck.h"

namespace sixfold {

// At run time a misspelt key would silently give the default AI.
void RegisterBattleAIs() {
  static bool isRegistered = false;  // tests start the game many times
  if (std::exchange(isRegistered, true)) return;
  ConfigCheck::Rules<CharacterConfig>().push_back(
      [](const CharacterConfig& fighter, const ConfigCheck::Report& report) {
        if (!BattleAIFactory::HasKey(fighter.aiId)) report("no AI has the key \"" + fighter.aiId + "\"");
      });
}

}  // namespace sixfold
