#include "battle_ui/PnlLose.h"

#include "battle/BattleScene.h"
#include "data/DataManager.h"
#include "slime/SlimeAdventureSystem.h"

namespace sixfold {
namespace {

bool EndsSlimeRun(const BattleScene& battle) {
  return battle.IsSlimeAdventureBattle() && !battle.IsSlimeAdventureNonFinalBossBattle();
}

}  // namespace

void PnlLose::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("txtInfo", txtInfo);
  fields.On<&PnlLose::OnBtnLoseClick>().On<&PnlLose::OnBtnBackClick>();
}

// The template's text promises a way back to the map, which a lost slime run does not have.
void PnlLose::Awake() {
  if (const BattleScene* battle = BattleScene::Current(); battle && EndsSlimeRun(*battle))
    txtInfo->SetText("胜败乃兵家常事，打起精神来！\n本次冒险到此结束，已获得的积分会保留。");
}

void PnlLose::OnBtnLoseClick() {
  PlayClickSound();
  BattleScene* battle = BattleScene::Current();
  if (!battle || !battle->IsInitOver()) return;
  Close();
  if (EndsSlimeRun(*battle))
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
