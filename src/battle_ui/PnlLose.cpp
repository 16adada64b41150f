/*
 * Offers two ways out of a lost battle and leaves their meaning to the battle's Kind.
 */
#include "battle_ui/PnlLose.h"

#include "battle/BattleScene.h"
#include "data/DataManager.h"

namespace sixfold {

void PnlLose::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("txtInfo", txtInfo);
  fields.On<&PnlLose::OnBtnLoseClick>().On<&PnlLose::OnBtnBackClick>();
}

void PnlLose::Awake() {
  const BattleScene* battle = BattleScene::Current();
  // Without a battle or a text of its own, the label keeps what it already shows.
  if (const char* text = battle ? battle->Kind().DefeatText() : nullptr) txtInfo->SetText(text);
}

void PnlLose::OnBtnLoseClick() {
  PlayClickSound();
  const Ref<BattleScene> battle = BattleScene::Current();
  // Until the battle has finished its setup the tap is ignored and the panel stays open.
  if (!battle || !battle->IsInitOver()) return;
  Close();
  battle->Kind().AcceptDefeat();
}

void PnlLose::OnBtnBackClick() {
  PlayClickSound();
  const BattleScene* battle = BattleScene::Current();
  Close();
  if (battle) return battle->Kind().ReturnToTown();
  // With no battle to ask, the panel resets the party and changes the scene itself.
  DataManager::GetExploreData().ResetMembers();
  GameManager::SwitchScene("Town");
}

}  // namespace sixfold
