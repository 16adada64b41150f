#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Keeps her shield and her enchantment up, and cuts at the weakest.
class FlowerKnightBattleAI final : public RuleBattleAI {
  void ApplyRules(AITurn& turn) override {
    const auto attack = [&](std::string_view skillId) {
      const SkillConfig* skill = turn.FindSpOrNot(skillId);
      turn.UseAimed(skill, turn.Selectable(skill).TauntedOrWeakest());
    };
    attack("SwordDanceCombo");
    if (turn.Self().Any(RunsOut(BuffId::AddShield))) turn.Use(turn.FindSpOrNot("MagicShield"));
    if (turn.Self().Any(RunsOut(BuffId::WeaponEnchant))) turn.Use(turn.FindSpOrNot("WoodEnchant"));
    attack("PirateSlash");
    turn.UseAnything();
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<FlowerKnightBattleAI>();

}  // namespace sixfold
