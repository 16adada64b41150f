// Fighters with a mind of their own, with the skills they have in the game.
#include <gtest/gtest.h>

#include "battle_ai/BattleAIFactory.h"
#include "support/TestBattle.h"

namespace sixfold {
namespace {

class ScriptedBattleAITest : public testing::Test {
 protected:
  Character* AddActor(const char* id) {
    actor = battle.AddEnemy({.characterId = id, .uid = "Me"});
    actor->BattleAttributes().SetSp(0);
    ai = BattleAIFactory::Create(id);
    return actor;
  }
  Character* AddFoe(int hp, CharacterAttributesConfig aptitude = {}, ElementType element = ElementType::None) {
    aptitude.Constitution = 100;
    const std::string uid = "A" + std::to_string(battle.Scene().GetAllies().size());
    Character* foe = battle.AddAlly({.aptitude = aptitude, .element = element, .uid = uid});
    foe->BattleAttributes().SetHp(hp);
    return foe;
  }
  // "BatSonicWave A1"
  std::string Decide() {
    const auto decision = ai->Decide(actor, &battle.Scene());
    if (!decision) return "";
    std::string text = decision->SkillId;
    for (const Ref<Character>& target : decision->Targets) text += " " + target->Uid();
    return text;
  }
  void Give(Character* to, BuffId buff, int duration, const char* param = "", Character* from = nullptr) {
    to->GetBuffController().AddBuff(buff, to, from ? from : actor, duration, param);
  }
  void FillSp() { actor->BattleAttributes().SetSp(100); }

  TestBattle battle;
  Character* actor = nullptr;
  std::unique_ptr<IBattleAI> ai;
};

TEST_F(ScriptedBattleAITest, BatsScreamAtArmourOnce) {
  AddActor("Bat");
  Character* soft = AddFoe(50, {.Tenacity = 5});
  Character* hard = AddFoe(90, {.Tenacity = 50});
  EXPECT_EQ(Decide(), "BatSonicWave A1");
  Give(hard, BuffId::ReduceDefense, 3, "20%");
  EXPECT_EQ(Decide(), "BatSonicWave A0");
  Give(soft, BuffId::ReduceDefense, 3, "20%");
  EXPECT_EQ(Decide(), "ShadowWave A0");
  Give(actor, BuffId::Taunt, 2, "", hard);
  EXPECT_EQ(Decide(), "ShadowWave A1");
  FillSp();
  EXPECT_EQ(Decide(), "BatSwarm A0 A1");
}

TEST_F(ScriptedBattleAITest, BushesEntwineEverybodyAndDrinkWhenTheyWilt) {
  AddActor("Bush");
  Character* first = AddFoe(50);
  AddFoe(90, {}, ElementType::Fire);  // wood does not take there
  AddFoe(40, {}, ElementType::Electric);
  EXPECT_EQ(Decide(), "GreenLeafRay A2");
  first->GetBuffController().TryApplyStatus(ElementType::Wood, actor, first);
  battle.Scene().GetAllies()[2]->BattleAttributes().SetHp(0);
  EXPECT_EQ(Decide(), "GreenLeafRay A0");
  actor->BattleAttributes().SetHp(actor->BattleAttributes().MaxHp() / 2);
  EXPECT_EQ(Decide(), "LifeDrain A0");
}

TEST_F(ScriptedBattleAITest, DemonsClawAtWhoBurns) {
  AddActor("Demon");
  Character* wood = AddFoe(50, {}, ElementType::Wood);
  AddFoe(40);
  EXPECT_EQ(Decide(), "Fireball A0");
  wood->GetBuffController().TryApplyStatus(ElementType::Fire, actor, wood);
  EXPECT_EQ(Decide(), "DemonFlameClaw A0");
}

TEST_F(ScriptedBattleAITest, EvilEyesKeepOneAsleep) {
  AddActor("EvilEyeMage");
  AddFoe(50, {.Strength = 10});
  Character* strong = AddFoe(90, {.Intelligence = 50});
  EXPECT_EQ(Decide(), "EvilEyeHypnosis A1");
  Give(strong, BuffId::Sleep, 2);
  EXPECT_EQ(Decide(), "EvilEyeDazzle A0 A1");
  for (const auto& foe : battle.Scene().GetAllies()) Give(foe.Get(), BuffId::ReduceAttack, 3, "20%");
  EXPECT_EQ(Decide(), "ShadowWave A0") << "the sleeper is left alone";
  FillSp();
  EXPECT_EQ(Decide(), "EvilEyeGaze A0");
}

TEST_F(ScriptedBattleAITest, MushroomsWeakenTheWeakestFirst) {
  AddActor("Mushroom");
  AddFoe(50);
  Character* weak = AddFoe(40);
  EXPECT_EQ(Decide(), "MushroomSlimeSpray A1");
  Give(weak, BuffId::ReduceDefense, 3, "20%");
  EXPECT_EQ(Decide(), "MushroomSlimeSpray A0");
  FillSp();
  EXPECT_EQ(Decide(), "MushroomUmbrella Me");
  Give(actor, BuffId::AddShield, 3, "20");
  EXPECT_EQ(Decide(), "MushroomSlimeSpray A0");
}

TEST_F(ScriptedBattleAITest, FairiesCareForTheirSide) {
  AddActor("Fairy");
  AddFoe(50);
  Enemy* friendly = battle.AddEnemy({.uid = "Friend"});
  EXPECT_EQ(Decide(), "GroupRegen Me Friend");
  Give(friendly, BuffId::Regeneration, 3, "5");
  EXPECT_EQ(Decide(), "GroupInspire Me Friend") << "one without it is not enough";
  friendly->BattleAttributes().SetHp(1);
  EXPECT_EQ(Decide(), "Heal Friend");
  FillSp();
  EXPECT_EQ(Decide(), "FairyStarfall A0");
}

TEST_F(ScriptedBattleAITest, TheAxeWarriorHasTwoForms) {
  AddActor("FemaleAxeWarrior");
  AddFoe(50);
  EXPECT_EQ(Decide(), "Frenzy Me");
  Give(actor, BuffId::AddAttack, 3, "30%");
  EXPECT_EQ(Decide(), "Sweep A0");
  Give(actor, BuffId::SkillOverride, 3, "Sweep:SweepAll|Frenzy:FrenzyCombo");
  EXPECT_EQ(Decide(), "FrenzyCombo A0");
  AddFoe(60);
  EXPECT_EQ(Decide(), "SweepAll A0 A1");
  FillSp();
  EXPECT_EQ(Decide(), "BerserkSoul Me");
}

TEST_F(ScriptedBattleAITest, TheGuardianProvokesAndStrikesInTurn) {
  AddActor("FemaleGuardian");
  Give(AddFoe(50), BuffId::Taunt, 2);
  AddFoe(60);
  EXPECT_EQ(Decide(), "Provoke A1") << "the other one is provoked already";
  EXPECT_EQ(Decide(), "ShieldBash A0");
  FillSp();
  EXPECT_EQ(Decide(), "GuardianOath Me");
  actor->BattleAttributes().SetSp(0);
  EXPECT_EQ(Decide(), "Provoke A1") << "after an SP skill it starts over";
}

TEST_F(ScriptedBattleAITest, TheFireDancerInspiresThenBurns) {
  AddActor("FireDancer");
  Character* first = AddFoe(50);
  AddFoe(60);
  EXPECT_EQ(Decide(), "FlameInspire Me");
  Give(actor, BuffId::ElementDamageUp, 3, "Fire:25");
  EXPECT_EQ(Decide(), "Fireball A0");
  first->GetBuffController().TryApplyStatus(ElementType::Fire, actor, first);
  EXPECT_EQ(Decide(), "FireDanceCombo A0");
  FillSp();
  EXPECT_EQ(Decide(), "CrimsonWarDance A0 A1");
}

TEST_F(ScriptedBattleAITest, TheKnightGuardsTheWounded) {
  AddActor("HeavyKnight");
  AddFoe(50);
  Enemy* friendly = battle.AddEnemy({.uid = "Friend"});
  EXPECT_EQ(Decide(), "CounterStance Me");
  Give(actor, BuffId::CounterStance, 2, "100%Defense");
  EXPECT_EQ(Decide(), "HeavyCleave A0");
  friendly->BattleAttributes().SetHp(1);
  EXPECT_EQ(Decide(), "Guard Friend");
  Give(friendly, BuffId::AddShield, 2, "5");
  EXPECT_EQ(Decide(), "HeavyCleave A0");
}

TEST_F(ScriptedBattleAITest, TheMageCountsEnemiesAndPower) {
  AddActor("InternMage");
  AddFoe(50), AddFoe(60);
  EXPECT_EQ(Decide(), "Fireball A0");
  AddFoe(70);
  EXPECT_EQ(Decide(), "FrostWind A0 A1 A2");
  actor->BattleAttributes().SetSp(50);
  EXPECT_EQ(Decide(), "ElementChant Me");
  FillSp();
  EXPECT_EQ(Decide(), "ElementBurst A0 A1 A2");
}

}  // namespace
}  // namespace sixfold
