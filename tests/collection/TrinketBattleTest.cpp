// Each trinket's effect, reached through the battle's own damage, heals and skills.
#include "battle/BuffTest.h"
#include "battle/HealUtil.h"
#include "collection/TrinketBattleSystem.h"
#include "data/configs/ConfigTables.h"

namespace sixfold {
namespace {

// Gives BuffTest's hero a trinket made from an effect name and a parameter, then lets hits, heals
// and skills run through the ordinary battle code. Strike delivers a bare hit and Cast a whole
// skill, which matters for effects that react to skills. Results are read as HP or attribute
// values.
class TrinketBattleTest : public BuffTest {
 protected:
  // The hero wears it at rank 0, where its value is the parameter's first number.
  void Wear(const char* effect, const char* param) {
    // emplace removes the previous configuration before it installs the new one, so two test
    // trinkets are never in force together.
    trinket.emplace(std::vector<ConfigFile>{
        {"Assets/Configs/TrinketConfigs/Test.json",
         Format(R"({"trinketId": "Worn", "effectType": "{0}", "effectParam": "{1}"})", effect, param)}});
    hero->Data()->trinketId = "Worn";
    hero->Data()->trinketRank = 0;
  }
  // Ignores defence, so that 100 arrives as 100. Returns the HP lost.
  static int Strike(Character* attacker, Character* target, DamageInfo hit = {}) {
    const int before = Hp(target);
    hit.Attacker = attacker, hit.IgnoreDefense = true;
    // 0 stands for "not given", so a test that sets just flags still strikes for 100.
    if (hit.BaseDamage == 0) hit.BaseDamage = 100;
    target->TakeDamage(hit);
    return before - Hp(target);
  }
  // Returns the HP that the target lost.
  int Cast(const char* skillId, Character* target) {
    // HP is set back first, so that several casts in one test do not add up and the target does
    // not fall.
    target->BattleAttributes().SetHp(1000);
    hero->GetSkillController().EnsureSkill(hero, skillId);
    hero->TestForceUseSkill(skillId, {target});
    return 1000 - Hp(target);
  }

  // Dash and SpDash differ in isSpSkill alone, so a different result comes from that flag. Twice
  // hits two times within one skill.
  const ConfigOverride skills{{{"Assets/Configs/SkillConfigs/Test.json", R"([
      {"skillId": "Dash", "skillActions": [{"type": "CauseDamage", "param": "100%Speed"}]},
      {"skillId": "SpDash", "isSpSkill": true, "skillActions": [{"type": "CauseDamage", "param": "100%Speed"}]},
      {"skillId": "Twice", "skillActions": [{"type": "CauseDamage", "param": "100"}, {"type": "CauseDamage", "param": "100"}]}])"}}};
  // Declared after skills and therefore destroyed before it, so the overrides are undone in the
  // reverse order.
  std::optional<ConfigOverride> trinket;
};

TEST_F(TrinketBattleTest, FirstRoundDamageRaisesRealHitsOfRoundOne) {
  Wear("FirstRoundDamage", "30,0");
  TrinketBattleSystem::SetCurrentRound(1);
  EXPECT_EQ(Strike(hero, foe), 130);
  // A hit that cannot be critical does not count as a real hit and gets no bonus, even in round 1.
  EXPECT_EQ(Strike(hero, foe, {.CanCrit = false}), 100);
  EXPECT_EQ(Strike(friendOfHero, foe), 100);
  TrinketBattleSystem::SetCurrentRound(2);
  EXPECT_EQ(Strike(hero, foe), 100);
}

TEST_F(TrinketBattleTest, ShieldedReductionLastsAsLongAsTheShield) {
  Wear("ShieldedReduction", "25,0");
  Give(hero, BuffId::AddShield, 3, "5");
  // 100 is reduced by 25% to 75, and the shield takes 5 of it. The shield is then used up, so the
  // next hit arrives in full.
  EXPECT_EQ(Strike(foe, hero), 70);
  EXPECT_EQ(Strike(foe, hero), 100);
}

TEST_F(TrinketBattleTest, CritLifestealHealsAShareOfCriticalHits) {
  Wear("CritLifesteal", "10,0");
  hero->BattleAttributes().SetHp(500);
  Strike(hero, foe);
  EXPECT_EQ(Hp(hero), 500);
  Set(hero, AttributeKey::Crit, 100);
  Set(hero, AttributeKey::CritDamage, 100);
  // With CritDamage at 100 a critical hit keeps its base damage. 10% of 37 is 3.7, which heals 4;
  // 10% of 5 is 0.5, which heals 0.
  Strike(hero, foe, {.BaseDamage = 37});
  Strike(hero, foe, {.BaseDamage = 5});  // half rounds to even: nothing
  EXPECT_EQ(Hp(hero), 504);
}

TEST_F(TrinketBattleTest, TauntShieldDrawsEveryLivingEnemy) {
  Wear("BattleStartTauntShield", "2.5,2");
  // One enemy is dead, so the taunt has to pass over it. The wearer is dead for the first call as
  // well, which must have no effect.
  friendOfFoe->BattleAttributes().SetHp(0);
  hero->BattleAttributes().SetHp(0);
  hero->ActivatePassiveSkills();
  EXPECT_FALSE(Has(foe, BuffId::Taunt)) << "by a fallen wearer";
  hero->BattleAttributes().SetHp(1000);
  hero->ActivatePassiveSkills();
  EXPECT_EQ(hero->BattleAttributes().Shield(), 2);
  EXPECT_EQ(foe->GetTaunter(), hero);
  EXPECT_FALSE(Has(friendOfFoe, BuffId::Taunt) || Has(friendOfHero, BuffId::Taunt));
}

TEST_F(TrinketBattleTest, FirstRoundLuckCoversItsWholeRange) {
  Wear("FirstRoundLuck", "2,4,0,0");
  std::set<int> drawn;
  for (int i = 0; i < 100; ++i) {
    // The start effects are applied once per battle and this flag records it. Without the reset
    // here and the removal of the buffs below, later rounds would draw nothing new or add up.
    hero->Data()->startEffectsTaken = false;  // another battle
    hero->ActivatePassiveSkills();
    drawn.insert(Get(hero, AttributeKey::Luck));
    hero->GetBuffController().RemoveAllBuffs();
  }
  EXPECT_EQ(drawn, (std::set{2, 3, 4}));
}

TEST_F(TrinketBattleTest, ShatterStacksUpToItsLimit) {
  Wear("ShatterOnHit", "2,0");
  Set(foe, AttributeKey::PhysicalAttack, 1000);
  // A hit takes 30 off the attack. The limit is two stacks, so the third hit changes nothing.
  for (const int attack : {970, 940, 940}) {
    Strike(hero, foe);
    EXPECT_EQ(Get(foe, AttributeKey::PhysicalAttack), attack);
  }
}

TEST_F(TrinketBattleTest, HealReturnGivesBackAShareOfWhatOthersReceived) {
  Wear("HealReturn", "50,0");
  hero->BattleAttributes().SetHp(500);
  friendOfHero->BattleAttributes().SetHp(960);
  // The target has room for 40 of the 100, and half of what arrived comes back: 500 + 20 = 520.
  HealUtil::HealTarget(friendOfHero, 100, false, hero);
  EXPECT_EQ(Hp(hero), 520);
  // The target is full now, so nothing is returned. Healing oneself returns nothing either and
  // gives just the 100.
  HealUtil::HealTarget(friendOfHero, 100, false, hero);
  HealUtil::HealTarget(hero, 100, false, hero);
  EXPECT_EQ(Hp(hero), 620);
}

TEST_F(TrinketBattleTest, SpeedAppendHitFollowsSpeedHitsOnceButNoSpSkill) {
  Set(hero, AttributeKey::Speed, 100);
  // Cast uses the skill's normal damage, which respects defence, unlike Strike.
  Set(foe, AttributeKey::Defense, 0);
  Wear("SpeedAppendHit", "100,0");
  // The speed skill deals 100 and the appended hit 60. That hit must not append another one. A
  // bare hit outside a skill, as in the last check, appends nothing.
  EXPECT_EQ(Cast("Dash", foe), 160);
  EXPECT_EQ(Cast("SpDash", foe), 100);
  EXPECT_EQ(Strike(hero, foe, {.IsPhysical = true}), 100);
}

TEST_F(TrinketBattleTest, TheSpellbreakerMarkFeedsOneWholeSkill) {
  Wear("MarkOnMagicHit", "50,0");
  // None of these leaves a mark: a physical hit, a magic counter, and a magic hit from the
  // wearer's own side.
  Strike(foe, hero, {.IsPhysical = true});
  Strike(foe, hero, {.IsCounter = true, .IsMagic = true});
  Strike(friendOfHero, hero, {.IsMagic = true});
  EXPECT_FALSE(Has(foe, BuffId::SpellbreakerMark) || Has(friendOfHero, BuffId::SpellbreakerMark));

  Strike(friendOfFoe, hero, {.IsMagic = true});
  Strike(foe, hero, {.IsMagic = true});  // moves the mark
  // The mark has moved on to foe, so this target takes the plain 2 * 100 and the mark is not used
  // up.
  EXPECT_EQ(Cast("Twice", friendOfFoe), 200);
  // Both hits of the skill are raised by 50%, 2 * 150, and the mark ends with the skill and not
  // with its first hit.
  EXPECT_EQ(Cast("Twice", foe), 300);
  EXPECT_EQ(Cast("Twice", foe), 200);
}

TEST_F(TrinketBattleTest, TheLaurelCountsSlimesInBothRows) {
  Wear("SlimeTeamPrimaryStats", "4,10");
  const auto slime = [](const char* id) { return CharacterData::Create(id, 1, id); };
  // Three slimes stand around an empty place, which must be skipped: 3 * 4% raises 100 to 112.
  ExploreData::Party party{hero->Data(), slime("Slime"), nullptr, slime("RedSlime"), slime("BlackSlime")};
  TrinketBattleSystem::ApplyTeamAttributeEffects(party);
  // The second call must replace the bonus and not add to it. A party without slimes later takes
  // it away again.
  TrinketBattleSystem::ApplyTeamAttributeEffects(party);
  EXPECT_EQ(Get(hero, AttributeKey::Strength), 112);
  TrinketBattleSystem::ApplyTeamAttributeEffects({hero->Data()});
  EXPECT_EQ(Get(hero, AttributeKey::Strength), 100);
}

}  // namespace
}  // namespace sixfold
