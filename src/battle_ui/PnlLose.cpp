#include "battle_ui/PnlLose.h"

#include "battle/BattleScene.h"
#include "data/DataManager.h"
#include "slime/SlimeAdventureSystem.h"

namespace sixfold {

void PnlLose::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields.On<&PnlLose::OnBtnLoseClick>().On<&PnlLose::OnBtnBackClick>();
}

void PnlLose::OnBtnLoseClick() {
  PlayClickSound();
  BattleScene* battle = BattleScene::Current();
  if (!battle || !battle->IsInitOver()) return;
  Close();
  if (battle->IsSlimeAdventureBattle() && !battle->IsSlimeAdventureNonFinalBossBattle())
    SlimeAdventureSystem::FinishRunInteractive(false);
  else
    battle->Retreat();
}

void PnlLose::OnBtnBackClick() {
  PlayClickSound();
  const BattleScene* battle = BattleScene::Current();
  Close();
  if (battle && battle->IsInitOver() && battle->IsSlimeAdventureBattle()) {
    SlimeAdventureSystem::FinishRunInteractive(false);
    return;
  }
  DataManager::GetExploreData().ResetMembers();
  GameManager::SwitchScene("Town");
}

}  // namespace sixfold
