/*
 * Turns the result of an attempted start into a message or a scene change, and opens the formation
 * editor for a given key.
 */
#include "challenges/screens/ChallengePanel.h"

#include "battle_ui/PnlFormation.h"
#include "shell/AudioManager.h"
#include "shell/GameManager.h"
#include "shell/UIManager.h"

namespace sixfold {

bool ChallengePanel::EnterBattle(const std::string& refusal) {
  if (!refusal.empty()) {
    UIManager::TellMe(refusal);
    return false;
  }
  // Must come before Close, whose pop it is meant to silence.
  AudioManager::SuppressNextPop(1);
  Close();
  GameManager::SwitchScene("Battle");
  return true;
}

Task<> ChallengePanel::EditFormation(FormationKey key) {
  const Ref<PnlFormation> editor = co_await UIManager::OpenPanel<PnlFormation>();
  editor->OpenWithContext(key);
}

}  // namespace sixfold
