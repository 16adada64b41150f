/*
 * Checks the HP that damaging buffs cost their bearer, and how buffs that tie a source to a victim
 * begin and end. The fixture sets attributes the losses are reckoned from, and LostBy measures
 * foe's HP around a call. The first tests give buffs, let rounds begin with NextRound and compare
 * the losses. The later ones ask who may hold whom, and what a death undoes.
 */
#include "battle/BuffTest.h"

namespace sixfold {
namespace {

using enum BuffId;

class BuffDamageTest : public BuffTest {
 protected:
  // The shares of these values end in halves, so the expected losses also show rounding down: 50
  // percent of 205 is 102, 150 percent of 41 is 61.
  BuffDamageTest() {
    Set(hero, AttributeKey::PhysicalAttack, 205);
    Set(hero, AttributeKey::MagicAttack, 41);
    Set(foe, AttributeKey::Speed, 57);
  }
  template <class What>
  int LostBy(What what) {
    const int before = Hp(foe);
    what();
    return before - Hp(foe);
  }
};

// The duration doesn't rule every row: Strangle with a duration of 1 goes on for all four rounds,
// while "50:2" ends after two in spite of -1. Seed takes a tenth of what is left, so 1000 HP lose
// 100, then 90, then 81.
TEST_F(BuffDamageTest, HurtsRoundAfterRound) {
  const struct {
    BuffId id;
    const char* param;
    int duration;
    bool isBoss;
    const char* losses;  // when it comes, and at the start of each round
  } cases[] = {{Poison, "", 3, false, "0 20 20 20 0 "},
               {Poison, "12", 1, false, "0 180 0 0 0 "},
               {Poison, "2", 2, true, "0 15 15 0 0 "},
               {Laceration, "", 2, false, "0 10 10 0 0 "},
               {Laceration, "", 2, true, "0 5 5 0 0 "},
               {Bleed, "", 2, false, "0 10 10 0 0 "},
               {SnakeVenom, "", 2, false, "30 30 30 0 0 "},
               {SnakeVenom, "", 2, true, "10 10 10 0 0 "},
               {RedVenom, "", 1, false, "57 57 0 0 0 "},
               {RedVenom, "50", 1, false, "28 28 0 0 0 "},
               {Seed, "", 3, false, "0 100 90 81 0 "},
               {Seed, "", 2, true, "0 30 29 0 0 "},
               {ContinuousDamage, "7", 2, false, "7 7 7 0 0 "},
               {ContinuousDamage, "150%MagicAttack", 1, false, "61 61 0 0 0 "},
               {ContinuousDamage, "150%Nothing", 1, false, "0 0 0 0 0 "},
               {DeathGrip, "50", 2, false, "0 102 102 0 0 "},
               {Garrote, "50", 3, false, "0 102 102 102 0 "},
               {Garrote, "10", 1, true, "0 20 20 20 20 "},
               {Strangle, "50", 1, false, "0 102 102 102 102 "},
               {Strangle, "50:2", -1, false, "0 102 102 0 0 "},
               {Devour, "", 1, false, "0 50 50 50 50 "},
               {Devour, "2", -1, false, "0 50 50 0 0 "},
               {Devour, "", 1, true, "0 10 10 10 10 "}};
  for (const auto& c : cases) {
    foe->Data()->isBoss = c.isBoss;
    foe->BattleAttributes().SetHp(1000);
    std::string losses = ToText(LostBy([&] { Give(foe, c.id, c.duration, c.param); })) + " ";
    for (int round = 0; round < 4; ++round) losses += ToText(LostBy([] { NextRound(); })) + " ";
    EXPECT_EQ(losses, c.losses) << ToName(c.id) << " " << c.param << (c.isBoss ? " on a boss" : "");
    foe->GetBuffController().RemoveAllBuffs();
    // Strangle and Devour put a buff on the holder as well. Removing the victim's must take that
    // one away too, or it would leak into the next row.
    EXPECT_FALSE(Has(hero, c.id)) << ToName(c.id);
  }
}

// One percent of 20 HP is less than a point, yet Bleed still takes 1. With the fixed pool, five
// Bleeds take 75 at an attack of 100, where one percent of the maximum would be 1000.
TEST_F(BuffDamageTest, TakesAtLeastOneHpAndALimitedPartOfAFixedPool) {
  Set(friendOfFoe, AttributeKey::MaxHp, 20);
  Give(friendOfFoe, Bleed);
  NextRound();
  EXPECT_EQ(Hp(friendOfFoe), 19);

  Set(hero, AttributeKey::PhysicalAttack, 100);
  Set(foe, AttributeKey::MaxHp, 100000);
  foe->Data()->isBoss = foe->Data()->usesFixedHpPool = true;
  for (int i = 0; i < 5; ++i) Give(foe, Bleed);
  EXPECT_EQ(LostBy([] { NextRound(); }), 75);
}

TEST_F(BuffDamageTest, AFixedPoolIsSafeFromThoseWhoHaveLeft) {
  Set(foe, AttributeKey::MaxHp, 100000);
  foe->Data()->isBoss = foe->Data()->usesFixedHpPool = true;
  Give(foe, Poison, 9);
  Apply(ElementType::Fire, foe, hero);
  const int loss = LostBy([] { NextRound(); });
  EXPECT_EQ(loss, 46 + 62) << "0.75 and 1 percent, each worth 30 percent of an attack of 205";
  // The same 108 is expected once hero has left the scene, so the worth of his attack must stay
  // available to the buffs without him.
  battle.Scene().RemoveAlly(hero->AsAlly());
  battle.Run(0);
  EXPECT_EQ(LostBy([] { NextRound(); }), loss);
}

// Wounds from one source share a buff but keep their own durations: three cost 30 in the first
// round, then the two of length 1 have closed.
TEST_F(BuffDamageTest, WoundsPileUpAndCloseOneByOne) {
  Give(foe, Laceration, 1);
  Give(foe, Laceration, 3);
  GiveFrom(friendOfHero, foe, Laceration, 1);
  EXPECT_EQ(foe->GetBuffController().GetAll().size(), 2u) << "each source has its own";
  std::string losses;
  for (int round = 0; round < 4; ++round) losses += ToText(LostBy([] { NextRound(); })) + " ";
  EXPECT_EQ(losses, "30 10 10 0 ");

  Give(foe, Poison, 3, "8");
  GiveFrom(friendOfHero, foe, Poison, 1, "3");
  // 8 and 3 would be 11, but the count stops at 9, so just one stack of the shorter poison fits,
  // and it is gone a round later.
  EXPECT_EQ(Stacks(foe, Poison), 9);
  NextRound();
  EXPECT_EQ(Stacks(foe, Poison), 8);
}

TEST_F(BuffDamageTest, BloodAndSeedsFeedTheirSource) {
  hero->BattleAttributes().SetHp(100);
  Give(foe, Bleed);
  Give(foe, Bleed);
  NextRound();
  EXPECT_EQ(Hp(hero), 100);
  Give(hero, BloodThirst);
  NextRound();
  EXPECT_EQ(Hp(hero), 200);

  foe->GetBuffController().RemoveAllBuffs();
  foe->BattleAttributes().SetHp(40);
  Give(foe, Seed);
  Give(foe, Seed);
  EXPECT_EQ(Hp(foe), 40) << "renewing it takes nothing";
  NextRound();
  EXPECT_EQ(Hp(foe), 36);
  EXPECT_EQ(Hp(hero), 204);

  Set(friendOfHero, AttributeKey::MaxHp, 100);
  friendOfHero->BattleAttributes().SetHp(1);
  foe->GetBuffController().RemoveAllBuffs();
  foe->BattleAttributes().SetHp(1000);
  GiveFrom(friendOfHero, foe, Seed);
  NextRound();
  EXPECT_EQ(Hp(friendOfHero), 11) << "not more than a tenth of its own maximum";
}

// The mark of hero leaves foe when he sets it on friendOfFoe. The one buff that remains on foe is
// friendOfHero's, and hero's death must not touch it.
TEST_F(BuffDamageTest, ASourceHasOneVictimAndFreesItByDying) {
  for (const BuffId id : {DeathGrip, Garrote, HuntMark, SpellbreakerMark, DemonMark, SuffocateBind}) {
    Give(foe, id, 5, "10");
    GiveFrom(friendOfHero, foe, id, 5, "10");
    Give(friendOfFoe, id, 5, "10");
    EXPECT_EQ(foe->GetBuffController().GetAll().size(), 1u) << ToName(id);
    if (id == SuffocateBind) continue;
    hero->TakeDamage(5000);
    NextRound();
    EXPECT_FALSE(Has(friendOfFoe, id)) << ToName(id);
    EXPECT_TRUE(Has(foe, id)) << ToName(id);
    hero->Revive(1);
    foe->GetBuffController().RemoveAllBuffs();
  }
}

TEST_F(BuffDamageTest, HoldersAreHeldThemselves) {
  for (const BuffId id : {Strangle, Devour}) {
    const auto isHeld = [](Character* fighter) { return fighter->GetBuffController().ConsumeBlockingAction(); };
    Give(foe, id);
    Give(foe, id);
    EXPECT_TRUE(isHeld(hero) && isHeld(foe)) << ToName(id);
    Give(friendOfFoe, id);
    EXPECT_TRUE(isHeld(friendOfFoe));
    // The second grip blocks friendOfFoe at once and is dropped only when the round begins,
    // because hero still holds foe.
    NextRound();
    EXPECT_FALSE(isHeld(friendOfFoe)) << "there is no hand left for a second one";
    EXPECT_TRUE(isHeld(hero) && isHeld(foe));

    foe->TakeDamage(5000);
    EXPECT_FALSE(isHeld(hero));
    foe->Revive(1);
    Give(foe, id);
    hero->TakeDamage(5000);
    EXPECT_FALSE(isHeld(foe));
    Give(foe, id);
    EXPECT_FALSE(Has(hero, id)) << "the dead hold nobody";
    NextRound();
    EXPECT_FALSE(isHeld(foe));
    hero->Revive(1);
  }
}

TEST_F(BuffDamageTest, AWardDoesNotLoosenItsBearersOwnGrip) {
  for (const BuffId id : {Strangle, Devour}) {
    Give(hero, DebuffWard);
    Give(foe, id);
    NextRound();
    EXPECT_TRUE(Has(hero, id) && Has(foe, id)) << ToName(id);
    Give(hero, ReduceAttack, 3, "10");
    EXPECT_FALSE(Has(hero, ReduceAttack)) << "the ward is still there for a real debuff";
    hero->GetBuffController().RemoveAllBuffs();
    // The flag lives in the character data and survives RemoveAllBuffs; left set, the ward would
    // not work for the next id.
    hero->Data()->debuffWardUsed = false;
  }
}

// ContinuousDamage strikes while it is being given, so the bearer can die before the call is
// finished, as with 10 damage against 5 HP here.
TEST_F(BuffDamageTest, WhoFallsByANewBuffDoesNotCarryIt) {
  foe->BattleAttributes().SetHp(5);
  Give(foe, ContinuousDamage, 3, "10");
  EXPECT_FALSE(foe->IsAlive());
  EXPECT_TRUE(foe->GetBuffController().GetAll().empty());
}

}  // namespace
}  // namespace sixfold
