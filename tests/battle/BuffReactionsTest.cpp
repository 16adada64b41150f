/*
 * Checks buffs that step in when something happens: a hit taken or dealt, a death, an action about
 * to be made. The fixture takes defense and the critical bonus out of the sums, so damage can be
 * compared with the base damage directly. The tests give the buffs, provoke the event and then
 * look at damage, HP, SP or whether the buff is still there.
 */
#include "battle/BuffTest.h"
#include "battle/buffs/Marks.h"
#include "battle/buffs/Passives.h"

namespace sixfold {
namespace {

using enum BuffId;

class BuffReactionsTest : public BuffTest {
 protected:
  BuffReactionsTest() {
    // Critical damage of 100 percent leaves the amount as it is. That is why a hit out of Stealth
    // can be critical and still take just 10.
    for (Character* fighter : {hero, friendOfHero, foe, friendOfFoe}) {
      Set(fighter, AttributeKey::Defense, 0);
      Set(fighter, AttributeKey::CritDamage, 100);
    }
  }
};

// --- Wards

TEST_F(BuffReactionsTest, ABlockTakesOneHit) {
  Give(foe, DamageBlock);
  EXPECT_EQ(Hit(hero, foe, 500), 1);
  EXPECT_EQ(Hit(hero, foe, 500), 500);
}

TEST_F(BuffReactionsTest, EachWardSavesOnceABattle) {
  // A spent ward stays on its bearer, so its presence doesn't tell whether it still works: with
  // both there, the next deadly hit kills.
  const std::pair<BuffId, int> wards[] = {{DeathWard, 1}, {ReviveWard, 100}};
  for (const auto& [ward, hp] : wards) {
    Give(foe, ward);
    Hit(hero, foe, 5000);
    EXPECT_EQ(Hp(foe), hp) << ToName(ward);
    EXPECT_TRUE(Has(foe, ward));
  }
  Hit(hero, foe, 5000);
  EXPECT_EQ(Hp(foe), 0);

  Give(hero, DebuffWard);
  // AddAttack is no debuff and must pass without using up the ward, which then stops the first
  // ReduceAttack but not the second.
  Give(hero, AddAttack, 3, "10");
  Give(hero, ReduceAttack, 3, "10");
  EXPECT_FALSE(Has(hero, ReduceAttack));
  Give(hero, ReduceAttack, 3, "10");
  EXPECT_TRUE(Has(hero, AddAttack) && Has(hero, ReduceAttack));
}

TEST_F(BuffReactionsTest, LowHpTriggersHelpOnce) {
  // Help comes only below the limit: 500 of 1000 is not yet under 50 percent, 499 is, and
  // LifeBloom adds 250 for 749. After 350 more, 399 lies under the 40 percent of FeignDeathWatch,
  // and LifeBloom doesn't help again.
  Give(foe, LifeBloom, 9, "25:50");
  Give(foe, FeignDeathWatch, 9, "40");
  Hit(hero, foe, 500);
  EXPECT_EQ(Hp(foe), 500);
  Hit(hero, foe, 1);
  EXPECT_EQ(Hp(foe), 749);
  EXPECT_FALSE(foe->IsUntargetableBySingle());
  Hit(hero, foe, 350);
  EXPECT_EQ(Hp(foe), 399);
  EXPECT_TRUE(foe->IsFeignDead());
  NextRound();
  Hit(hero, foe, 1);
  EXPECT_FALSE(foe->IsFeignDead());
}

// --- Answers to a hit

TEST_F(BuffReactionsTest, HitsAreAnswered) {
  Set(foe, AttributeKey::Defense, 85);
  const struct {
    BuffId id;
    const char* param;
    int answer;
  } cases[] = {{CounterStance, "", 85},
               {CounterStance, "200%Defense", 170},
               {CounterStance, "0%Defense", 0},
               {DamageReflect, "", 40}};
  for (const auto& c : cases) {
    Give(foe, c.id, 3, c.param);
    hero->BattleAttributes().SetHp(1000);
    // Without IgnoreDefense the defense of 85 would cut into the 40 that DamageReflect is to send
    // back.
    foe->TakeDamage({.Attacker = hero, .BaseDamage = 40, .IgnoreDefense = true});
    EXPECT_EQ(Hp(hero), 1000 - c.answer) << ToName(c.id) << " " << c.param;
    foe->GetBuffController().RemoveAllBuffs();
  }
  Give(foe, Charged);
  Hit(hero, foe);
  EXPECT_TRUE(Has(hero, ElectricStatus));
}

// --- The owner's own hits

TEST_F(BuffReactionsTest, ChargesAreSpentByTheFirstHitThatHurts) {
  const struct {
    BuffId id;
    int times, damage;
  } cases[] = {{ChargeUp, 1, 20}, {ChargeUp, 4, 40}, {FoodStash, 2, 40},     {FoodStash, 3, 80},
               {Stealth, 1, 10},  {Burrow, 1, 10},   {ThunderCharge, 1, 15}, {ActCute, 2, 10}};
  for (const auto& c : cases) {
    for (int i = 0; i < c.times; ++i) Give(hero, c.id);
    // The hit that the immunity swallows must not spend the charge; the next one, which hurts,
    // does.
    foe->Data()->immuneToElementless = true;
    Hit(hero, foe, 10);
    EXPECT_TRUE(Has(hero, c.id)) << ToName(c.id);
    foe->Data()->immuneToElementless = false;
    EXPECT_EQ(Hit(hero, foe, 10, c.id == ThunderCharge ? ElementType::Electric : ElementType::None), c.damage)
        << ToName(c.id);
    EXPECT_FALSE(Has(hero, c.id));
    EXPECT_EQ(Hit(hero, foe, 10), 10);
  }
  Give(hero, Stealth);
  for (const bool isHidden : {true, false})
    EXPECT_EQ(foe->TakeDamage({.Attacker = hero, .BaseDamage = 10}).IsCrit, isHidden);
}

TEST_F(BuffReactionsTest, HitsBringSomethingAlong) {
  // Lifesteal rounds halves to the even number, so 1.5 and 2.5 both heal 2, and it heals at least
  // 1, though a tenth of 4 is less. OnHitHealSelf doesn't go by the damage: 2.5 percent of 1000 HP
  // is 25.
  const struct {
    BuffId id;
    const char* param;
    int damage, heal;
  } cases[] = {{OnHitLifesteal, "10", 15, 2}, {OnHitLifesteal, "10", 25, 2},  {OnHitLifesteal, "10", 4, 1},
               {OnHitLifesteal, "-3", 15, 0}, {OnHitHealSelf, "2.5", 15, 25}, {OnHitHealSelf, "x", 15, 0}};
  for (const auto& c : cases) {
    hero->BattleAttributes().SetHp(500);
    Give(hero, c.id, 3, c.param);
    Hit(hero, foe, c.damage);
    EXPECT_EQ(Hp(hero), 500 + c.heal) << ToName(c.id) << " " << c.param;
    hero->GetBuffController().RemoveAllBuffs();
  }

  Set(hero, AttributeKey::MagicAttack, 50);
  Give(hero, WeaponEnchant, 3, "wood: 50%MagicAttack");
  const int before = Hp(foe);
  Hit(hero, foe, 10);
  // The enchantment adds half of the magic attack of 50, so 25 come on top of the 10.
  EXPECT_EQ(before - Hp(foe), 35);
  hero->GetBuffController().RemoveAllBuffs();
  for (const BuffId id : {WeaponEnchant, OnHitApplyBuff}) {
    Give(hero, id, 3, "Wood");
    EXPECT_TRUE(Log::Has(Format("{0} 参数无法解析：Wood", ToName(id))));
  }
  // There is nothing to compare: the hit only has to get through with two buffs on hero whose
  // parameters could not be read.
  Hit(hero, foe, 10);
}

TEST_F(BuffReactionsTest, HitsGiveBuffsByChance) {
  // The parameter begins with chance, buff and duration. A number can stand for the buff, as 35
  // does for Poison, while a name must match in case. At 30 percent, 60 of 200 are expected with a
  // standard deviation of about 6.5, so the bounds lie over four deviations away.
  const struct {
    const char* param;
    int least, most;  // of 200
  } cases[] = {{"100:Poison:3:2", 200, 200}, {"0:Poison:3", 0, 0}, {"30:35:3", 30, 90}, {"100:poison:3", 0, 0}};
  Set(foe, AttributeKey::MaxHp, 1000000);
  for (const auto& c : cases) {
    Give(hero, OnHitApplyBuff, 3, c.param);
    int times = 0;
    for (int i = 0; i < 200; ++i) {
      Hit(hero, foe, 1);
      times += Has(foe, Poison);
      foe->GetBuffController().RemoveAllBuffs();
    }
    EXPECT_TRUE(times >= c.least && times <= c.most) << c.param << ": " << times;
    hero->GetBuffController().RemoveAllBuffs();
  }
}

// --- What the damage formula asks

TEST_F(BuffReactionsTest, MarksCountForWhoeverSetThem) {
  // An attacker gets the bonus of his own mark only: 25 for hero, 40 for friendOfHero, nothing for
  // friendOfFoe. The negative HuntMark doesn't lower the 140.
  Give(foe, PreyMark, 3, "25");
  GiveFrom(friendOfHero, foe, PreyMark, 3, "40");
  GiveFrom(friendOfHero, foe, HuntMark, 3, "-40");
  EXPECT_EQ(Hit(hero, foe, 100), 125);
  EXPECT_EQ(Hit(friendOfHero, foe, 100), 140);
  EXPECT_EQ(Hit(friendOfFoe, foe, 100), 100);
  Give(foe, SpellbreakerMark, -1, "");
  EXPECT_EQ(buff::SpellbreakerMark::GetBonusPercent(hero, foe), 10);
  GiveFrom(foe, hero, DemonMark);
  EXPECT_TRUE(buff::DemonMark::FindMark(foe, hero));
  EXPECT_FALSE(buff::DemonMark::FindMark(friendOfFoe, hero));
}

TEST_F(BuffReactionsTest, PassivesChangeSomeHits) {
  const struct {
    BuffId id;
    const char* param;
    bool onTarget;
    DamageInfo hit;
    int damage;  // of 100
  } cases[] = {{HardSkin, "20", true, {.IsPhysical = true}, 80},
               {HardSkin, "20", true, {.IsMagic = true}, 100},
               {SmoothSkin, "", true, {}, 80},
               {SmoothSkin, "", true, {.Element = ElementType::Fire}, 100},
               {GaleBlessing, "", false, {}, 115},
               {GaleBlessing, "20:50", false, {}, 109},
               {GaleBlessing, "", false, {.CanCrit = false}, 100},
               {ElementDamageUp, "Fire:25", false, {.Element = ElementType::Fire}, 125},
               {ElementDamageUp, "Fire", false, {.Element = ElementType::Fire}, 100},
               {FrostFlamePower, "", false, {.Element = ElementType::Ice}, 125}};
  // GaleBlessing goes by this speed: with "20:50" it is worth 180 / 20, or 9 percent, hence 109.
  Set(hero, AttributeKey::Speed, 180);
  for (auto c : cases) {
    Give(c.onTarget ? foe : hero, c.id, 3, c.param);
    c.hit.Attacker = hero;
    c.hit.BaseDamage = 100;
    foe->BattleAttributes().SetHp(1000);
    EXPECT_EQ(foe->TakeDamage(c.hit).FinalDamage, c.damage) << ToName(c.id) << " " << c.param;
    for (Character* fighter : {hero, foe}) fighter->GetBuffController().RemoveAllBuffs();
  }
  Give(hero, WealthPursuit);
  Give(hero, GoldFortune, 3, "30");
  EXPECT_EQ(buff::KillGoldBonus::GetBonusPercent(hero), 70);
}

TEST_F(BuffReactionsTest, SomeProfitFromDeaths) {
  Give(hero, DarkPleasure, 5, "25");
  Give(hero, DeathHarvest);
  hero->BattleAttributes().SetSp(0);
  NextRound();
  Hit(hero, foe, 5000);
  Hit(foe, friendOfHero, 5000);
  friendOfFoe->TakeDamage(5000);
  // Three fighters have fallen, yet DarkPleasure counts two: 2 x 25 gives the 50 percent.
  EXPECT_EQ(hero->BattleAttributes().sp, 50);
  EXPECT_EQ(hero->BattleAttributes().GetElementBonusPercent(ElementType::Dark), 50);
  EXPECT_EQ(Stacks(hero, DarkPleasure), 2);
}

// --- Actions

TEST_F(BuffReactionsTest, ControlsTakeActions) {
  BuffController& buffs = foe->GetBuffController();
  Give(foe, Stun, 1);
  // Two rounds outlast the duration of 1, yet Stun stays until it has taken an action, and goes
  // with the round after that.
  NextRound(), NextRound();
  EXPECT_TRUE(buffs.ConsumeBlockingAction()) << "it waits for the action that it takes";
  EXPECT_FALSE(buffs.ConsumeBlockingAction());
  NextRound();
  EXPECT_FALSE(Has(foe, Stun));
  Give(foe, StunImmunity);
  Give(foe, Stun);
  EXPECT_FALSE(Has(foe, Stun));

  foe->Data()->isBoss = true;
  // The two controls cost the boss one of his 4 actions each. The hit that wakes him does 30
  // percent more, and afterwards only Paralysis counts.
  foe->Data()->actionCount = 4;
  Give(foe, Paralysis);
  Give(foe, Sleep, 3, "30");
  EXPECT_EQ(foe->ResolveTurnActions(), 2);
  EXPECT_EQ(Hit(hero, foe, 100), 130);
  EXPECT_EQ(foe->ResolveTurnActions(), 3) << "awake again";
}

TEST_F(BuffReactionsTest, TheFirstTauntCountsWhileItsSourceLives) {
  GiveFrom(foe, hero, Taunt, 2);
  // The second taunt leaves foe as the taunter and only lends its longer duration, 3 instead of 2.
  GiveFrom(friendOfFoe, hero, Taunt, 3);
  EXPECT_EQ(hero->GetTaunter(), foe);
  EXPECT_EQ(Find(hero, Taunt)->Remaining(), 3);
  foe->TakeDamage(5000);
  GiveFrom(friendOfFoe, hero, Taunt, 2);
  EXPECT_EQ(hero->GetTaunter(), friendOfFoe);
  EXPECT_EQ(hero->GetBuffController().GetAll().size(), 1u);

  // A source that has left the scene without dying must count as gone too, or newcomer could not
  // take over.
  battle.Scene().RemoveEnemy(friendOfFoe->AsEnemy());
  battle.Run(0);
  Character* newcomer = battle.AddEnemy();
  GiveFrom(newcomer, hero, Taunt, 1);
  EXPECT_EQ(hero->GetTaunter(), newcomer);
}

}  // namespace
}  // namespace sixfold
