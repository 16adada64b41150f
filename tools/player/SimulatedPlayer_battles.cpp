// One battle, and whom it catches.
#include "challenges/BountySystem.h"
#include "challenges/DemonTrialSystem.h"
#include "data/CharacterData.h"
#include "player/SimulatedPlayer.h"

namespace sixfold {

// Hands the battle to AutoFight, then notes it and any stalemate in the diary. An enemy is worth
// an attempt only while catches are left, at a rate of 70 percent or more, and if IsWorthCatching
// agrees.
FightOutcome SimulatedPlayer::Fight() {
  constexpr int kFairCatchRate = 70;  // percent
  const auto wantsToCatch = [&](const CharacterData& enemy) {
    const BattleScene& scene = battle.Scene();
    const bool tries = catchesLeft > 0 &&
                       scene.CalcCatchRate(enemy, scene.CurrentAlly()->Data().get()) >= kFairCatchRate &&
                       IsWorthCatching(enemy.CharacterId());
    // The bool counts as 1 or 0, so an attempt uses up a catch even if it fails.
    catchesLeft -= tries;
    return tries;
  };
  const FightOutcome outcome = AutoFight(battle, wantsToCatch, options.tactics);
  ++diary.battles;
  if (!outcome.stalemate.empty()) diary.stalemates.push_back(outcome.stalemate);
  BountySystem::ConsumeReopenPanel();
  DemonTrialSystem::ConsumeReopenPanel();
  return outcome;
}

}  // namespace sixfold
