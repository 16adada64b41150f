#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Keeps her shield and her enchantment up, and cuts at the weakest.
class FlowerKnightBattleAI final : public RuleBattleAI {
  void ApplyRules(AITurn& turn) override {
    turn.UseOnTauntedOrWeakest(turn.FindSpOrNot("SwordDanceCombo"));
    if (turn.Self().Any(RunsOut(BuffId::AddShield))) turn.Use(turn.FindSpOrNot("MagicShield"));
    if (turn.Self().Any(RunsOut(BuffId::WeaponEnchant))) turn.Use(turn.FindSpOrNot("WoodEnchant"));
    turn.UseOnTauntedOrWeakest(turn.FindSpOrNot("PirateSlash"));
    turn.UseAnything();
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<FlowerKnightBattleAI>();

}  // namespace sixfold
