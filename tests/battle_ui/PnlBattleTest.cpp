#include <gtest/gtest.h>

#include "battle_ui/BattleScreen.h"

namespace sixfold {
namespace {

TEST(PnlBattleTest, ShowsAFight) {
  BattleScreen screen;
  Ally* mage = screen.AddAlly("InternMage");
  Ally* guardian = screen.AddAlly("FemaleGuardian");
  screen.AddAlly("HeavyKnight");
  screen.party.push_back(TestBattle::Make({.characterId = "Wolf", .level = 3, .uid = "Rear"}));
  Enemy* wolf = screen.AddEnemy("Wolf");
  Enemy* slime = screen.AddEnemy("Slime");
  Enemy* mouse = screen.AddEnemy("Mouse");
  mage->Data()->SetElement(ElementType::Fire);
  wolf->Data()->SetElement(ElementType::Wood);
  guardian->BattleAttributes().SetSp(guardian->BattleAttributes().MaxSp());
  guardian->BattleAttributes().SetShield(35);
  screen.ShowParty();
  for (Enemy* enemy : {wolf, slime, mouse}) UIManager::ShowEnemyHpBar(enemy);
  EventManager::FireEvent(BattleEvents::RoundStart, 3);
  EventManager::FireEvent(BattleEvents::TurnStart, mage->Uid());
  mage->GetBuffController().AddBuff(BuffId::AddDefense, mage, mage, 2, "30%");
  mage->GetBuffController().AddBuff(BuffId::AddAttack, mage, mage, 2, "30%");
  wolf->GetBuffController().AddBuff(BuffId::Poison, wolf, mage, 2, "10%");
  wolf->GetBuffController().AddBuff(BuffId::ReduceAttack, wolf, mage, 2, "10%");
  screen.panel->ShowInstructions(mage->GetAvailableSkillIds());
  screen.game.Run(1.5);
  screen.game.Picture("rest");
  screen.panel->ShowIndicators(screen.scene->GetAliveEnemies());
  wolf->Character::TakeDamage(20);
  guardian->Character::TakeDamage(40);
  screen.game.Run(0.15);
  screen.game.Picture("hit");
  screen.panel->HideTargetSelection();
  screen.panel->LockForCatch();
  screen.panel->ShowCatchRune(UIManager::GetFloatingAnchor(slime), 45);
  guardian->Character::TakeDamage(4000);
  screen.game.Run(0.5);
  screen.game.Picture("catch");
}

}  // namespace
}  // namespace sixfold
