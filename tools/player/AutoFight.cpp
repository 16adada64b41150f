/*
 * Plays one battle by firing the events that the scene listens to, and gathers the outcome from
 * events that the scene fires back. Listeners count the rounds, compare health at the first round
 * with health at the end, and give up a fight that drags on. Meanwhile a loop makes one decision
 * per turn: a catch, the first skill, or the automatic choice. The listeners must exist before the
 * scene starts, or the first round would be missed.
 */
#include "player/AutoFight.h"

#include "battle/BattleEvents.h"
#include "battle/BattleSettings.h"
#include "battle/BattleTargetSelector.h"
#include "data/CharacterData.h"
#include "data/DataManager.h"
#include "engine/core/Log.h"
#include "player/Listening.h"

namespace sixfold {
namespace {

constexpr int kPatience = 60;       // rounds, after which the player gives up
constexpr int kMostTurns = 10'000;  // a battle that takes more is hanging

// Without an ally whose turn it is there is no catch, so the single attempt is not spent on an
// enemy's turn.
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

// The mean share of health over all allies, the fallen included: 50 of 100 and 80 of 80 give 0.75.
// The divisor is at least 1, so an empty side gives 0.
double HealthOf(const BattleScene& scene) {
  double health = 0;
  for (const Ref<Character>& ally : scene.GetAllies())
    health += double(ally->BattleAttributes().Hp()) / ally->BattleAttributes().MaxHp();
  return health / double(std::max<size_t>(1, scene.GetAllies().size()));
}

void PressFirstSkill(const BattleScene& scene) {
  Ally* ally = scene.CurrentAlly();
  if (!ally) return;
  const auto skills = ally->GetUsableSkills();
  if (skills.empty()) return EventManager::FireEvent(BattleEvents::SkipTurn);
  const SkillConfig& first = *skills.front();
  CharacterList targets;
  // Targets are looked up only for a skill that lets the player choose; for others the list stays
  // empty and no target is sent.
  if (BattleTargetSelector::IsInteractive(first.skillTargetType))
    targets = BattleTargetSelector::GetSelectableTargets(ally, &first, &scene);
  EventManager::FireEvent(BattleEvents::SelectSkill, first.skillId);
  // A lone target gets no event of its own; only a real choice is answered, with the first in the
  // list.
  if (targets.size() > 1) EventManager::FireEvent(BattleEvents::SelectTarget, targets.front());
}

}  // namespace

FightOutcome AutoFight(TestBattle& battle, const std::function<bool(const CharacterData&)>& wantsToCatch,
                       Tactics tactics) {
  FightOutcome outcome;
  BattleScene& scene = battle.Scene();
  double healthBefore = 0;
  const Listening rounds(BattleEvents::RoundStart, [&](const EventParam&) {
    if (outcome.rounds++ == 0) healthBefore = HealthOf(scene);
  });
  const Listening stalemate(BattleEvents::RoundEnd, [&](const EventParam&) {
    // The survivors are noted before the surrender, while the fight is still as it was.
    if (outcome.rounds == kPatience) outcome.stalemate = Survivors(scene), scene.Surrender();
  });
  const Listening end(BattleEvents::BattleEnd, [&](const EventParam& win) {
    outcome.win = std::any_cast<bool>(win);
    outcome.healthLost = healthBefore - HealthOf(scene);
    for (const Ref<Character>& ally : scene.GetAllies()) outcome.fallen += !ally->IsAlive();
  });

  BattleSettings::SetAutoBattle(false);
  scene.StartWithoutPanel();
  // An empty function makes this false at once, so ChooseCatch never calls it.
  bool mayCatch = wantsToCatch && !scene.IsBossBattle() && !scene.IsTutorialBattle();
  // Work that is ready runs before each look at whether the fight goes on, also before the first
  // turn.
  for (int turn = 0; World::Get().RunReady(), scene.IsFighting(); ++turn) {
    if (turn == kMostTurns) {
      Log::Error("a battle hangs on level " + DataManager::GetExploreData().CurrentLevelId());
      scene.Surrender();
    } else if (Enemy* target = mayCatch ? ChooseCatch(scene, wantsToCatch) : nullptr) {
      mayCatch = false;
      scene.ExecuteCatch(target);
    } else if (tactics == Tactics::FirstSkill) {
      PressFirstSkill(scene);
    } else {
      EventManager::FireEvent(BattleEvents::AutoBattleChange, true);  // for this turn only
    }
  }
  // The phases are read before the scene is renewed, since they belong to the battle just fought.
  if (scene.IsTrialBattle()) outcome.phases = scene.GetEnemies()[0]->Data()->TrialPhaseKillCount();
  battle.RenewScene();
  return outcome;
}

}  // namespace sixfold
