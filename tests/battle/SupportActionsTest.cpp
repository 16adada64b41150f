/*
 * Checks the skill actions that move SP and HP, heal, revive, summon, burn and cast further
 * skills, by their effect on fighters with set numbers. Do creates one action and runs it on the
 * hero without a skill around it; the effect is there when Do returns. With sets HP and SP, which
 * carry over from one Do to the next, so the order of the steps matters.
 */
#include "battle/actions/SupportActions.h"

#include <gtest/gtest.h>

#include "battle/buffs/Shields.h"
#include "data/CurrentPlayer.h"
#include "data/configs/ConfigTables.h"
#include "engine/core/Log.h"
#include "support/TestBattle.h"

namespace sixfold {
namespace {

using enum SkillActionType;

class SupportActionsTest : public testing::Test {
 protected:
  void Do(SkillActionType type, const char* param, const CharacterList& targets = {}) {
    hero->Run(SkillAction::Create(type, param, 0, ElementType::None)->Run(hero, targets));
  }
  // The maximum is set before the HP, so that the new HP is measured against the new limit.
  // Leaving out sp empties it rather than keeping it.
  static Character* With(Character* fighter, int hp, int maxHp, int sp = 0) {
    CharacterAttributes& battle = fighter->BattleAttributes();
    battle.SetMaxHp(maxHp);
    battle.SetHp(hp);
    battle.SetSp(sp);
    return fighter;
  }
  static int Hp(const Character* fighter) { return fighter->BattleAttributes().Hp(); }
  static int Sp(const Character* fighter) { return fighter->BattleAttributes().Sp(); }

  // Stands before the battle because members are built in order: both skills are in the tables by
  // the time the fighters are made.
  ConfigOverride configs{{{"Assets/Configs/SkillConfigs/Test.json", R"([
    {"skillId": "Strike", "isSpSkill": true, "skillActions": [{"type": "CauseDamage", "param": "100"}]},
    {"skillId": "Echo", "skillActions": [{"type": "CauseDamage", "param": "1"}, {"type": "CastSkill", "param": "Echo"}]}])"}}};
  TestBattle battle;
  static TestBattle::Fighter Plain(const char* id, int level = 1) {
    return {.characterId = id, .level = level, .aptitude = CharacterAttributesConfig{.MaxSp = 100}};
  }
  Character* hero = battle.AddAlly(Plain("InternMage", 12));
  Character* friendly = battle.AddAlly(Plain("Mouse"));
  Character* foe = battle.AddEnemy(Plain("Mouse"));
  Character* second = battle.AddEnemy(Plain("Mouse"));
};

// An empty parameter fills the hero up from 50 to 100. The transfer then offers 100, of which the
// friend with 70 takes 30.
TEST_F(SupportActionsTest, MoveSp) {
  With(hero, 10, 10, 30);
  Do(ChargeSp, "20,50");
  EXPECT_EQ(Sp(hero), 50) << "it is day";
  Do(ChargeSp, "");
  EXPECT_EQ(Sp(hero), 100);
  With(friendly, 10, 10, 70);
  Do(TransferSp, "", {hero, friendly});
  EXPECT_EQ(Sp(friendly), 100);
  EXPECT_EQ(Sp(hero), 0) << "what the other has no room for is lost";
  Do(DrainSp, "60", {friendly});
  EXPECT_EQ(Sp(friendly), 40);
  Do(ChargeSpTargets, "10", {friendly});
  EXPECT_EQ(Sp(friendly), 50);
}

// Keeping 1% of 1000 leaves 10 HP, and the 290 given up bring 29 SP on top of 40. The 30% counts
// from the maximum, so it asks for 300 of the 100 there are and stops at 1.
TEST_F(SupportActionsTest, PayWithHp) {
  With(hero, 300, 1000, 40);
  Do(SacrificeHpForSp, "1");
  EXPECT_EQ(Hp(hero), 10);
  EXPECT_EQ(Sp(hero), 69);
  With(hero, 100, 1000);
  Do(SelfSacrifice, "30%");
  EXPECT_EQ(Hp(hero), 1);
  Do(SelfSacrifice, "30");
  EXPECT_EQ(Hp(hero), 1) << "the last point stays";
}

TEST_F(SupportActionsTest, HealAndRevive) {
  With(hero, 900, 1000);
  // 900 and 500 make 1400, so 400 go into the shield.
  Do(HealSelfOverflowShield, "500");
  EXPECT_EQ(Hp(hero), 1000);
  EXPECT_EQ(hero->BattleAttributes().Shield(), 400);

  Do(Revive, "80", {friendly});
  With(friendly, 0, 1000);
  Character* summon = With(battle.AddAlly(), 0, 1000);
  summon->Data()->MarkAsSummon();
  Do(Revive, "80", {friendly, summon});
  EXPECT_EQ(Hp(friendly), 800);
  EXPECT_EQ(Hp(summon), 0) << "summons stay dead";

  With(friendly, 0, 1000);
  Do(ReviveAllies, "100");
  EXPECT_EQ(Hp(friendly), 200) << "revived, then healed with the others";
}

TEST_F(SupportActionsTest, SummonOthersOrOneself) {
  With(hero, 70, 100, 50);
  const size_t before = battle.Scene().GetAllies().size();
  Player().SetSelectedSkinId("InternMage", "InternMage_Skin1");
  hero->Data()->ApplySkinVisual();
  Do(Summon, "character,Mouse,selfLevel,50");
  Do(Summon, "copy");
  // The choice is cleared before the checks, so the skin found on the copy is the one the hero
  // wore when it was copied.
  Player().SetSelectedSkinId("InternMage", "");
  ASSERT_EQ(battle.Scene().GetAllies().size(), before + 2);
  const CharacterData& mouse = *battle.Scene().GetAllies()[before]->Data();
  EXPECT_TRUE(mouse.IsSummon());
  EXPECT_EQ(mouse.Level(), 12);
  EXPECT_EQ(mouse.BattleAttributes().Hp(), 600);
  EXPECT_EQ(mouse.BattleAttributes().MaxHp(), 600);
  const CharacterData& copy = *battle.Scene().GetAllies()[before + 1]->Data();
  EXPECT_EQ(copy.CharacterId(), "InternMage");
  EXPECT_EQ(copy.AppliedSkinId(), "InternMage_Skin1");
  EXPECT_EQ(copy.BattleAttributes().Hp(), 70);
  EXPECT_EQ(copy.BattleAttributes().MaxHp(), 100);
  EXPECT_EQ(copy.BattleAttributes().Sp(), 0);
}

// The foe loses 300 of 1000, the boss 2000 of 20000. The detonation then takes each mouse down to
// 1 HP, 499 from one and nothing from the other, and the foe loses that sum.
TEST_F(SupportActionsTest, BurnAndDetonate) {
  With(foe, 1000, 1000);
  With(second, 20000, 20000)->Data()->isBoss = true;
  Do(FireBurst, "", {foe, second});
  EXPECT_EQ(Hp(foe), 700);
  EXPECT_EQ(Hp(second), 18000);

  With(friendly, 500, 500);
  Character* weak = With(battle.AddAlly(Plain("Mouse")), 1, 500);
  Do(SpiderDetonate, "mouse", {foe});
  EXPECT_EQ(Hp(friendly), 1);
  EXPECT_EQ(Hp(weak), 1);
  EXPECT_EQ(Hp(foe), 700 - 499);
}

// The strikes leave the hero's 80 SP alone although Strike is an SP skill. Opponents replaces the
// given target by one from the other side. Echo hits for 1 in each of 8 nested casts, then the
// limit stops it.
TEST_F(SupportActionsTest, CastOtherSkills) {
  With(hero, 10, 10, 80);
  With(foe, 100, 100);
  With(second, 250, 250);
  Do(CastSkillRandomTarget, "Strike,6", {foe, second});
  EXPECT_FALSE(foe->IsAlive() || second->IsAlive()) << "the survivor takes the rest";
  EXPECT_EQ(Sp(hero), 80);

  With(friendly, 100, 100);
  With(second, 100, 100);
  Do(CastSkillRandomTarget, "Strike,1,Opponents", {friendly});
  EXPECT_LT(Hp(second), 100) << "the other is dead";
  EXPECT_EQ(Hp(friendly), 100);

  Do(CastSkill, "Echo", {friendly});
  EXPECT_EQ(Hp(friendly), 100 - 8) << "skills that cast each other come to an end";
  EXPECT_TRUE(Log::Has("嵌套过深"));
}

}  // namespace
}  // namespace sixfold
