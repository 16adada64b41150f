#include "battle_ai/DefaultBattleAI.h"

namespace sixfold {

using namespace ai;

// Keeps her speed up, and picks the arrow that hurts her target more.
class ElfArcherBattleAI final : public RuleBattleAI {
  void ApplyRules(AITurn& turn) override {
    turn.Use(turn.FindSpOrNot("ArrowRain"));
    if (turn.Self().Any(RunsOut(BuffId::AddSpeed))) turn.Use(turn.FindSpOrNot("SpeedSurge"));
    if (const Character* target = turn.Opponents().TauntedOrWeakest().First())
      for (const char* skillId : {ChooseAttackSkill(turn.Actor(), *target), "SwiftShot", "ElfArrow"}) {
        const SkillConfig* arrow = turn.FindSpOrNot(skillId);
        turn.UseAimed(arrow, turn.Selectable(arrow).Where(Is(target)));
      }
    turn.UseAnything();
  }

  // The two sums repeat the damage in the skills' records.
  static const char* ChooseAttackSkill(const Character& archer, const Character& target) {
    if (IsWeakTo(ElementType::Wood)(target)) return "ElfArrow";
    if (!IsOpenTo(ElementType::Wood)(target)) return "SwiftShot";
    const float swift = 0.9f * float(PhysicalAttack(archer)) + float(Speed(archer));
    const float elven = 0.8f * float(PhysicalAttack(archer)) + 0.7f * float(MagicAttack(archer));
    return swift >= elven ? "SwiftShot" : "ElfArrow";
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<ElfArcherBattleAI>();

}  // namespace sixfold
