#include "battle_ai/RegisterBattleAIs.h"

#include "battle_ai/BattleAIFactory.h"
#include "battle_ai/BeastBattleAIs.h"

namespace sixfold {

void RegisterBattleAIs() {
  BattleAIFactory::Register<BearBattleAI>("Bear");
  BattleAIFactory::Register<BoarBattleAI>("Boar");
  BattleAIFactory::Register<WolfBattleAI>("Wolf");
  BattleAIFactory::Register<DemonHostBattleAI>("DemonHost");
  BattleAIFactory::Register<MouseBattleAI>("Mouse");
  BattleAIFactory::Register<SlimeBattleAI>("Slime");
}

}  // namespace sixfold
