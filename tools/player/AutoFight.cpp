#include "player/AutoFight.h"

#include "battle/BattleEvents.h"
#include "battle/BattleSettings.h"
#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "engine/core/Log.h"
#include "player/Listening.h"

namespace sixfold {
namespace {

constexpr int kPatience = 60;       // rounds, after which the player gives up
constexpr int kMostTurns = 10'000;  // a battle that takes more is hanging

Enemy* ChooseCatch(const BattleScene& scene, const std::function<bool(const CharacterData&)>& wantsToCatch) {
  if (!scene.CurrentAlly()) return nullptr;
  for (const Ref<Character>& enemy : scene.GetAliveEnemies())
    if (!enemy->Data()->IsSummon() && wantsToCatch(*enemy->Data())) return enemy->AsEnemy();
  return nullptr;
}

std::string Survivors(const BattleScene& scene) {
  const auto names = [](const CharacterList& side) {
    std::vector<std::string> names;
    for (const Ref<Character>& fighter : side)
      if (fighter->IsAlive()) names.push_back(fighter->Data()->CharacterId());
    return Join(names, ", ");
  };
  return names(scene.GetAllies()) + " against " + names(scene.GetEnemies());
}

}  // namespace

FightOutcome AutoFight(TestBattle& battle, const std::function<bool(const CharacterData&)>& wantsToCatch) {
  FightOutcome outcome;
  BattleScene& scene = battle.Scene();
  const Listening rounds(BattleEvents::RoundStart, [&](const EventParam&) { ++outcome.rounds; });
  const Listening stalemate(BattleEvents::RoundEnd, [&](const EventParam&) {
    if (outcome.rounds == kPatience) outcome.stalemate = Survivors(scene), scene.Surrender();
  });
  const Listening end(BattleEvents::BattleEnd, [&](const EventParam& win) { outcome.win = std::any_cast<bool>(win); });

  BattleSettings::SetAutoBattle(false);
  scene.StartWithoutPanel();
  bool mayCatch = wantsToCatch && !scene.IsBossBattle() && !scene.IsTutorialBattle();
  for (int turn = 0; World::Get().RunReady(), scene.IsFighting(); ++turn) {
    if (turn == kMostTurns) {
      Log::Error("a battle hangs on level " + DataManager::GetExploreData().CurrentLevelId());
      scene.Surrender();
    } else if (Enemy* target = mayCatch ? ChooseCatch(scene, wantsToCatch) : nullptr) {
      mayCatch = false;
      scene.ExecuteCatch(target);
    } else {
      EventManager::FireEvent(BattleEvents::AutoBattleChange, true);  // for this turn only
    }
  }
  if (scene.IsTrialBattle()) outcome.phases = scene.GetEnemies()[0]->Data()->TrialPhaseKillCount();
  battle.RenewScene();
  return outcome;
}

}  // namespace sixfold
