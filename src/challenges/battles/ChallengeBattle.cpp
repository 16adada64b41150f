/*
 * Holds the common endings of challenge battles. A lost or abandoned one is settled by the
 * subclass through SettleLostChallenge, marked for saving and left for the town. A win is put
 * together by the subclass from FinishChallengeBattle and, where another fight may follow,
 * FightNextChallenge.
 */
#include "challenges/battles/ChallengeBattle.h"

#include "battle/BattleScene.h"
#include "collection/BlessingSystem.h"
#include "collection/CodexSystem.h"
#include "data/SaveManager.h"
#include "shell/UIManager.h"

namespace sixfold {

const Sprite* ChallengeBattle::ArenaBackground() {
  return Assets::Load<Sprite>("Assets/Sprites/Background/Bg_ArenaBlurred.png");
}

void ChallengeBattle::FinishChallengeBattle() {
  Scene().ClearAllBattleBuffs();
  Explore().RestoreBattleState();
  CodexSystem::RecordBattle(Explore().GetMembers());
  BlessingSystem::ConsumeBattle();
  UIManager::ClearFloatingTexts();  // they would lie over the rewards
}

void ChallengeBattle::FightNextChallenge(const std::string& refusal) {
  // An empty refusal means that the next challenge has already been started, so the battle scene
  // is entered anew for it.
  if (refusal.empty()) return Scene().LeaveTo("Battle");
  UIManager::TellMe(refusal);
  Explore().EnsureExploreFormation();  // a refused arena start leaves the ladder's team active
  Scene().LeaveTo("Town");
}

void ChallengeBattle::Lose() {
  Explore().RestoreBattleState();
  SettleLostChallenge();
  SaveManager::MarkDirty("Town");
  UIManager::TellMe(LostText());
  Scene().LeaveTo("Town");
}

void ChallengeBattle::Retreat() {
  SettleLostChallenge();
  SaveManager::MarkDirty("Town");
  Scene().LeaveTo("Town");
}

}  // namespace sixfold
