// Some bosses of trials can only be hurt by one kind of attack. On automatic, the party uses that kind.
#include <gtest/gtest.h>

#include "battle_ai/IBattleAI.h"
#include "support/TestBattle.h"

namespace sixfold {
namespace {

// Each call adds another ally to the same battle before asking its AI. If the AI gives no
// decision, the SkillId of a default BattleDecision is compared, so the test fails there and not
// on an empty optional.
std::string FirstSkill(TestBattle& battle, TestBattle::Fighter fighter) {
  Ally* ally = battle.AddAlly(std::move(fighter));
  return ally->BattleAI()->Decide(ally, &battle.Scene()).value_or(BattleDecision()).SkillId;
}

std::string FirstSkillAgainstTheHostOf(AttributeKey trial) {
  TestBattle battle;
  battle.AddEnemy({.characterId = "DemonHost"})->Data()->PromoteToSlimeTrialBoss(trial, 1, false);
  return FirstSkill(battle, {.characterId = "BlueSlime"});
}

TEST(SlimeTrial, OnAutomaticSlimesUseTheAttackThatHurts) {
  EXPECT_EQ(FirstSkillAgainstTheHostOf(AttributeKey::Strength), "SlimeBump");
  EXPECT_EQ(FirstSkillAgainstTheHostOf(AttributeKey::Intelligence), "BlueSlimeChill");
}

TEST(DemonTrial, OnTheDayWithoutAnElementAttacksHaveOne) {
  TestBattle battle;
  // The calls below copy this fighter, so both archers bring the same skills.
  const TestBattle::Fighter archer{.characterId = "ElfArcher", .skills = {{"SwiftShot", "ElfArrow"}}};
  const Enemy* boss = battle.AddEnemy({.characterId = "DemonGodTrial"});
  EXPECT_EQ(FirstSkill(battle, archer), "SwiftShot");
  // The enemy stays the same and its flag alone changes, but the second answer comes from a second
  // archer.
  boss->Data()->immuneToElementless = true;
  EXPECT_EQ(FirstSkill(battle, archer), "ElfArrow");
}

}  // namespace
}  // namespace sixfold
