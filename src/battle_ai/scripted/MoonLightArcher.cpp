/*
 * The SP skill is tried first in one of two ways, depending on whether it hits all enemies.
 * Gathering follows, and the arrow is the regular attack.
 */
#include "battle/BattleScene.h"
#include "battle_ai/DefaultBattleAI.h"
#include "data/configs/SkillConfig.h"

namespace sixfold {

using namespace ai;

// Gathers moonlight when that fills her SP, eclipses the sturdiest, and shoots at the eclipsed.
class MoonLightArcherBattleAI final : public RuleBattleAI {
  void ApplyRules(AITurn& turn) override {
    const Test isEclipsed = Carries(BuffId::MoonEclipse);
    const SkillConfig* sp = turn.FindSp();
    const SkillConfig* arrow = turn.FindSpOrNot("MoonArrow");

    if (sp && sp->skillTargetType == SkillTargetType::EnemyAll) {
      turn.Use(sp);
    } else {
      const Candidates inRange = turn.SelectableTaunterFirst(sp);
      // If everyone in range is eclipsed, the full list returns, so the skill is not held back.
      turn.UseOn(sp, inRange.Unless(isEclipsed).Or(inRange).Highest(MaxHp));
    }
    if (ShouldGather(turn)) turn.UseOn(turn.FindSpOrNot("MoonGather"), turn.Self());
    // An eclipse outweighs a weakness to ice, and HP decides only among those still equal.
    turn.UseOn(arrow, turn.SelectableTaunterFirst(arrow)
                          .Preferring(isEclipsed)
                          .Preferring(IsWeakTo(ElementType::Ice))
                          .Lowest(HpRate));
    turn.UseAnything();
  }

  static bool ShouldGather(const AITurn& turn) {
    constexpr int kDayGain = 50, kNightGain = 75;  // as in the skill's record
    const int missing = MaxSp(turn.Actor()) - Sp(turn.Actor());
    // Gathers only if no gain is wasted: with 60 SP missing it waits by day, since 60 exceeds 50,
    // but gathers at night. Full SP gives 0 and never gathers.
    return missing > 0 && missing <= (turn.Scene().IsNightBattle() ? kNightGain : kDayGain);
  }
};

template std::unique_ptr<IBattleAI> MakeBattleAI<MoonLightArcherBattleAI>();

}  // namespace sixfold
