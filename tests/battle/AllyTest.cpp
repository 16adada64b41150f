/*
 * Plays one ally's turns against three enemies by firing the events of the battle panel, and reads
 * the outcome from the enemies' HP and from the number of turns ended. The fixture opens the first
 * turn in its constructor, so a test can pick at once and calls TakeTurn only for later turns. Hit
 * reports and heals, so that each call tells of what happened since the last one.
 */
#include "battle/Ally.h"

#include <gtest/gtest.h>

#include "battle/BattleEvents.h"
#include "battle/BattleSettings.h"
#include "data/configs/ConfigTables.h"
#include "support/TestBattle.h"

namespace sixfold {
namespace {

// The player's choice, told by the events that the battle panel fires.
class AllyTest : public testing::Test {
 protected:
  AllyTest() {
    // The setting is shared by the whole program, so it is put right before the turn begins.
    BattleSettings::SetAutoBattle(false);
    EventManager::AddListener(BattleEvents::TurnEnd, EventListener([this](const EventParam&) { ++turnsEnded; }));
    hero->TakeTurn();
  }
  void Pick(const char* skill) { EventManager::FireEvent(BattleEvents::SelectSkill, std::string(skill)); }
  void Pick(Character* target) { EventManager::FireEvent(BattleEvents::SelectTarget, Ref<Character>(target)); }
  // Who was hit, by number; it is forgotten then.
  std::string Hit() {
    std::string hit;
    for (const Ref<Character>& foe : battle.Scene().GetEnemies()) {
      CharacterAttributes& numbers = foe->BattleAttributes();
      // The last character of the uid serves as the number: 0 is front, 1 is second and 2 is back.
      // The fallen are neither listed nor healed.
      if (numbers.hp < numbers.MaxHp() && foe->IsAlive()) hit += foe->Uid().back();
      if (foe->IsAlive()) numbers.SetHp(numbers.MaxHp());
    }
    return hit;
  }

  // Declared before the battle, so that the test's skills are in place when the fighters are made.
  ConfigOverride configs{{{"Assets/Configs/SkillConfigs/Test.json", R"([
      {"skillId": "Strike", "skillTargetType": "Ranged", "skillActions": [{"type": "CauseDamage", "param": "5"}]},
      {"skillId": "Sweep", "skillTargetType": "EnemyRow", "skillActions": [{"type": "CauseDamage", "param": "5"}]},
      {"skillId": "Storm", "skillTargetType": "EnemyAll", "skillActions": [{"type": "CauseDamage", "param": "5"}]},
      {"skillId": "Finale", "isSpSkill": true, "skillActions": [{"type": "CauseDamage", "param": "5"}]}])"}}};
  TestBattle battle;
  static constexpr CharacterAttributesConfig kPlain{.Constitution = 100};
  Ally* hero = battle.AddAlly({.aptitude = kPlain, .skills = {{"Strike", "Sweep", "Storm", "Finale"}}});
  Enemy* front = battle.AddEnemy({.aptitude = kPlain});
  Enemy* second = battle.AddEnemy({.aptitude = kPlain});
  Enemy* back = battle.AddEnemy({.aptitude = kPlain});
  int turnsEnded = 0;
};

TEST_F(AllyTest, PicksASkillThenATarget) {
  // Finale is a special skill, and the hero has been given no SP for it. Picking it must neither
  // hit nor end the turn.
  Pick("Finale");
  Pick("Strike");
  EXPECT_EQ(turnsEnded, 0);
  EventManager::FireEvent(BattleEvents::CancelTargetSelection);
  // With the skill cancelled, a target alone does nothing.
  Pick(second);
  EXPECT_EQ(Hit(), "");
  Pick("Strike");
  Pick(second);
  EXPECT_EQ(Hit(), "1");
  EXPECT_EQ(turnsEnded, 1);
  Pick("Storm");
  EXPECT_EQ(Hit(), "") << "its turn is over";
}

TEST_F(AllyTest, WhereThereIsNoChoiceNoneIsAsked) {
  Pick("Storm");
  EXPECT_EQ(Hit(), "012");
  front->TakeDamage(10'000);
  second->TakeDamage(10'000);
  hero->TakeTurn();
  // Only the last enemy is left standing, so the skill finds its target without being told.
  Pick("Strike");
  EXPECT_EQ(Hit(), "2");
  EXPECT_EQ(turnsEnded, 2);
}

TEST_F(AllyTest, ARowIsHitAsAWhole) {
  Pick("Sweep");
  Pick(second);
  // The first two enemies share a row and the third stands in another.
  EXPECT_EQ(Hit(), "01");
}

TEST_F(AllyTest, ATauntDrawsSingleAttacksAndNothingElse) {
  hero->GetBuffController().AddBuff(BuffId::Taunt, hero, back, 3);
  // No target is picked, as the taunt has already decided it. The sweep below still asks for one
  // and misses the taunter.
  Pick("Strike");
  EXPECT_EQ(Hit(), "2");
  hero->TakeTurn();
  Pick("Sweep");
  Pick(front);
  EXPECT_EQ(Hit(), "01");
  back->TakeDamage(10'000);
  hero->TakeTurn();
  Pick("Strike");
  Pick(front);
  EXPECT_EQ(Hit(), "0") << "its taunter has fallen";
}

TEST_F(AllyTest, HiddenEnemiesCannotBeSingledOut) {
  for (Enemy* foe : {front, second, back}) foe->GetBuffController().AddBuff(BuffId::ActCute, foe, foe, 3);
  Pick("Strike");
  EXPECT_EQ(Hit(), "");
  EXPECT_EQ(turnsEnded, 0) << "the player cancels and picks another skill";
  EventManager::FireEvent(BattleEvents::CancelTargetSelection);
  // The skill that aims at everyone still reaches the hidden.
  Pick("Storm");
  EXPECT_EQ(Hit(), "012");
}

TEST_F(AllyTest, SwitchingToAutomaticActsOnce) {
  Pick("Strike");
  BattleSettings::SetAutoBattle(true);
  // The change comes while a target is awaited, and the hero has to act by itself at once.
  EventManager::FireEvent(BattleEvents::AutoBattleChange, true);
  EXPECT_NE(Hit(), "");
  EXPECT_EQ(turnsEnded, 1);
  EventManager::FireEvent(BattleEvents::AutoBattleChange, true);
  EXPECT_EQ(turnsEnded, 1);
}

TEST_F(AllyTest, TheTurnCanBeSkippedOrLeftForASwap) {
  EventManager::FireEvent(BattleEvents::SkipTurn);
  EXPECT_EQ(turnsEnded, 1);
  hero->TakeTurn();
  hero->SuspendInput();
  // Input is suspended, so the skip must not reach the turn that is still open.
  EventManager::FireEvent(BattleEvents::SkipTurn);
  EXPECT_EQ(turnsEnded, 1);
}

}  // namespace
}  // namespace sixfold
