#include "battle_ai/RegisterBattleAIs.h"

#include "battle_ai/BattleAIFactory.h"
#include "battle_ai/BeastBattleAIs.h"
#include "battle_ai/scripted/ScriptedBattleAIs.h"

namespace sixfold {

void RegisterBattleAIs() {
  BattleAIFactory::Register<BearBattleAI>("Bear");
  BattleAIFactory::Register<BoarBattleAI>("Boar");
  BattleAIFactory::Register<WolfBattleAI>("Wolf");
  BattleAIFactory::Register<DemonHostBattleAI>("DemonHost");
  BattleAIFactory::Register<MouseBattleAI>("Mouse");
  BattleAIFactory::Register<SlimeBattleAI>("Slime");

  BattleAIFactory::Register<BatBattleAI>("Bat");
  BattleAIFactory::Register<BushBattleAI>("Bush");
  BattleAIFactory::Register<DemonBattleAI>("Demon");
  BattleAIFactory::Register<EvilEyeMageBattleAI>("EvilEyeMage");
  BattleAIFactory::Register<FairyBattleAI>("Fairy");
  BattleAIFactory::Register<FemaleAxeWarriorBattleAI>("FemaleAxeWarrior");
  BattleAIFactory::Register<FemaleGuardianBattleAI>("FemaleGuardian");
  BattleAIFactory::Register<FireDancerBattleAI>("FireDancer");
  BattleAIFactory::Register<HeavyKnightBattleAI>("HeavyKnight");
  BattleAIFactory::Register<InternMageBattleAI>("InternMage");
  BattleAIFactory::Register<MushroomBattleAI>("Mushroom");
}

}  // namespace sixfold
