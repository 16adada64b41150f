// Battles run in the real scene's code, from set-up to settlement. Every turn is left to the fighter's AI, as in
// automatic battle, unless the player spends it on a catch.
#include "battle/BattleEvents.h"
#include "battle/BattleSettings.h"
#include "challenges/BountySystem.h"
#include "challenges/DemonTrialSystem.h"
#include "data/CharacterData.h"
#include "player/Listening.h"
#include "player/SimulatedPlayer.h"

namespace sixfold {
namespace {

constexpr int kPatience = 60;       // rounds, after which the player surrenders
constexpr int kMostTurns = 10'000;  // a battle that takes more is hanging
constexpr int kFairCatchRate = 70;  // percent

}  // namespace

SimulatedPlayer::Outcome SimulatedPlayer::Fight() {
  Outcome outcome;
  BattleScene& scene = battle.Scene();
  const Listening rounds(BattleEvents::RoundStart, [&](const EventParam&) { ++outcome.rounds; });
  const Listening stalemate(BattleEvents::RoundEnd, [&](const EventParam&) {
    if (outcome.rounds == kPatience) ++diary.surrenders, scene.Surrender();
  });
  const Listening end(BattleEvents::BattleEnd, [&](const EventParam& win) { outcome.win = std::any_cast<bool>(win); });

  BattleSettings::SetAutoBattle(false);
  scene.StartWithoutPanel();
  bool mayCatch = catchesLeft > 0 && !scene.IsBossBattle() && !scene.IsTutorialBattle();
  for (int turn = 0; World::Get().RunReady(), scene.IsFighting(); ++turn) {
    if (turn == kMostTurns) {
      diary.problems.push_back("a battle hangs on level " + Explore().CurrentLevelId());
      scene.Surrender();
    } else if (Enemy* target = mayCatch ? ChooseCatch() : nullptr) {
      mayCatch = false;
      --catchesLeft;
      scene.ExecuteCatch(target);
    } else {
      EventManager::FireEvent(BattleEvents::AutoBattleChange, true);  // for this turn only
    }
  }
  if (scene.IsTrialBattle()) outcome.phases = scene.GetEnemies()[0]->Data()->TrialPhaseKillCount();

  ++diary.battles;
  battle.RenewScene();
  BountySystem::ConsumeReopenPanel();
  DemonTrialSystem::ConsumeReopenPanel();
  return outcome;
}

Enemy* SimulatedPlayer::ChooseCatch() {
  const BattleScene& scene = battle.Scene();
  if (!scene.CurrentAlly()) return nullptr;
  for (const Ref<Character>& enemy : scene.GetAliveEnemies()) {
    const CharacterData& data = *enemy->Data();
    const bool isLikely = scene.CalcCatchRate(data, scene.CurrentAlly()->Data().get()) >= kFairCatchRate;
    if (isLikely && !data.IsSummon() && IsWorthCatching(data.CharacterId())) return enemy->AsEnemy();
  }
  return nullptr;
}

}  // namespace sixfold
