#include "battle/Character.h"
#include "battle_ai/DefaultBattleAI.h"
#include "collection/TrinketBattleSystem.h"
#include "data/ConfigManager.h"
#include "data/configs/MonsterTrialConfig.h"

namespace sixfold {

using namespace ai;

// Follows the rounds: it roars first in each, marks somebody in odd rounds, claws at the marked in even ones, and ends
// the trial at its limit. It does not check its skills, so its record must list all four.
class DemonGodTrialBattleAI final : public RuleBattleAI {
  void ApplyRules(AITurn& turn) override {
    constexpr int kUsualRounds = 10;
    const int round = TrinketBattleSystem::CurrentRound();
    const bool isFirstAction = std::exchange(lastRound, round) != round;
    const MonsterTrialConfig* trial = ConfigManager::GetMonsterTrialConfig();

    if (round >= (trial ? trial->maxRounds : kUsualRounds)) {
      turn.Decide({"DemonGodFinale", turn.OpponentsWithHidden().ToList()});
    } else if (isFirstAction) {
      turn.Decide({"DemonGodRoar", turn.OpponentsWithHidden().ToList()});
    } else if (round % 2 == 1) {
      const Candidates victim = turn.Opponents().RandomOne();
      if (!victim.Empty()) markedTarget = victim.First();
      turn.Decide({"DemonGodMarkCast", victim.ToList()});
    } else {
      const Candidates victim(turn.Opponents().Preferring(Is(markedTarget.Get())).First());
      turn.Decide({"DemonGodClaw", victim.ToList()});
    }
  }

  int lastRound = -1;
  Ref<Character> markedTarget;
};

template std::unique_ptr<IBattleAI> MakeBattleAI<DemonGodTrialBattleAI>();

}  // namespace sixfold
