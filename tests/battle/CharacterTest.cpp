/*
 * Checks what a fighter goes through in battle: shields, death, revival, the phases of a trial
 * boss, waking, and turns lost to blocking buffs. The fixture sets one ally against one enemy and
 * listens to four battle events, adding a word to one string for each. Tests compare that string,
 * which shows both the order of the events and that none came twice. The later tests put a buff
 * class of their own into the registry to watch how hits and blocking reach a buff.
 */
#include "battle/Character.h"

#include <gtest/gtest.h>

#include "battle/BattleEvents.h"
#include "battle/buffs/BuffRegistry.h"
#include "battle/buffs/OnHitBuff.h"
#include "battle/buffs/Passives.h"
#include "engine/core/Log.h"
#include "support/TestBattle.h"

namespace sixfold {
namespace {

class CharacterTest : public testing::Test {
 protected:
  // The listeners write into this fixture, so they may only be called while it exists.
  CharacterTest() {
    for (const auto& [event, name] : {std::pair(BattleEvents::EnemyDie, "dies "),
                                      {BattleEvents::AllyDie, "falls "},
                                      {BattleEvents::TrialBossPhaseChanged, "rises "},
                                      {BattleEvents::TurnEnd, "ends "}})
      EventManager::AddListener(event, EventListener([this, name](const EventParam&) { told += name; }));
  }
  static int Hp(const Character* character) { return character->BattleAttributes().hp; }
  static void Give(Character* to, BuffId buff, int duration, std::string_view param = {}) {
    to->GetBuffController().AddBuff(buff, to, nullptr, duration, param);
  }

  TestBattle battle;
  static constexpr CharacterAttributesConfig kPlain{.Constitution = 100};
  Ally* hero = battle.AddAlly({.aptitude = kPlain});
  Enemy* foe = battle.AddEnemy({.aptitude = kPlain});
  // Declared after foe because it is read from him. It serves for the hero too, as both are built
  // from the same aptitude.
  const int maxHp = foe->BattleAttributes().MaxHp();
  std::string told;
};

TEST_F(CharacterTest, ShieldsTakeDamageFirst) {
  Give(foe, BuffId::AddShield, 3, "30");
  foe->TakeDamage(20);
  EXPECT_EQ(Hp(foe), maxHp);
  // The first hit took 20 of the shield's 30. Of these 50 the remaining 10 are absorbed, and 40
  // reach the hp.
  foe->TakeDamage(50);
  EXPECT_EQ(Hp(foe), maxHp - 40);
}

TEST_F(CharacterTest, TheDeadHaveNothingLeftAndFallOnce) {
  Give(foe, BuffId::AddDefense, 3, "10");
  foe->BattleAttributes().SetSp(50);
  foe->TakeDamage({.Attacker = hero, .BaseDamage = maxHp});
  // He is already dead, so neither this hit nor the next may announce his death again.
  foe->TakeDamage({.Attacker = hero, .BaseDamage = maxHp});
  foe->TakeDamage(1);
  hero->TakeDamage(maxHp);
  EXPECT_EQ(told, "dies falls ");
  EXPECT_FALSE(foe->IsAlive());
  EXPECT_EQ(foe->BattleAttributes().sp, 0);
  EXPECT_TRUE(foe->GetBuffController().GetAll().empty());
}

TEST_F(CharacterTest, TheDeadGetNothingAsABattleBegins) {
  hero->Data()->hasSoulGemSixSet = true;
  hero->Data()->soulGemSixSetElement = ElementType::Ice;
  for (const bool lives : {false, true}) {
    // The bool becomes 0 or 1 hp. The dead case has to come first, since a shield gained while
    // alive would still be there for the other check.
    hero->BattleAttributes().SetHp(lives);
    hero->ActivatePassiveSkills();
    EXPECT_EQ(hero->BattleAttributes().shield > 0, lives);
  }
}

TEST_F(CharacterTest, TheRevivedTakePartInRoundsAgain) {
  // A share of 0 still leaves 1 hp, and a share above 1 stops at the maximum.
  const std::pair<float, int> cases[] = {{0, 1}, {0.5f, maxHp / 2}, {1.5f, maxHp}};
  for (const auto& [share, hp] : cases) {
    hero->TakeDamage(maxHp);
    hero->Revive(share);
    EXPECT_EQ(Hp(hero), hp);
  }
  // A buff for one round is gone after the next round start only if the revived fighter hears that
  // event again.
  Give(hero, BuffId::AddDefense, 1, "10");
  EventManager::FireEvent(BattleEvents::RoundStart, 2);
  EXPECT_FALSE(hero->GetBuffController().HasBuff(BuffId::AddDefense));

  hero->TakeDamage(maxHp);
  hero->ReviveWithFlatHp(0);
  EXPECT_EQ(Hp(hero), 1);
}

TEST_F(CharacterTest, TheTrialsBossEntersItsNextPhaseInsteadOfDying) {
  foe->Data()->PromoteToTrialBoss(1000, 0, 0);
  Give(foe, BuffId::AddDefense, 3, "10");
  // The 300 points beyond his hp carry over into the next phase: 1000 - 300 = 700. His death is
  // announced before the new phase is, yet he keeps his buffs, unlike a fighter who really dies.
  foe->TakeDamage(Hp(foe) + 300);
  EXPECT_EQ(Hp(foe), 700);
  EXPECT_EQ(told, "dies rises ");
  EXPECT_TRUE(foe->GetBuffController().HasBuff(BuffId::AddDefense));
  // Far more than the 700 he has left, but the excess cannot take him below 1 hp.
  foe->TakeDamage(5000);
  EXPECT_EQ(Hp(foe), 1);
}

TEST_F(CharacterTest, OnlyAHitThatHurtsWakes) {
  Give(foe, BuffId::Sleep, 3);
  // Makes the attacker's next hit come to nothing, as it has no element. The bare amount after it
  // has no attacker. Neither may wake him, while the fire hit gets past the immunity and does.
  foe->Data()->immuneToElementless = true;
  foe->TakeDamage({.Attacker = hero, .BaseDamage = 5});
  foe->TakeDamage(5);
  EXPECT_TRUE(foe->GetBuffController().HasBuff(BuffId::Sleep));
  foe->TakeDamage({.Attacker = hero, .BaseDamage = 5, .Element = ElementType::Fire});
  EXPECT_FALSE(foe->GetBuffController().HasBuff(BuffId::Sleep));
}

TEST_F(CharacterTest, AMissingSkillEndsTheTurn) {
  // The turn has to end although no skill runs, or the battle would wait for it; the unknown name
  // goes to the log.
  foe->UseSkill("Unheard", {hero});
  EXPECT_EQ(told, "ends ");
  EXPECT_TRUE(Log::Has("Unheard"));
}

// Takes one action of its owner, and tells its hits. Several may lie on one fighter; "last" sends the others away.
class Burden final : public OnHitBuff {
 public:
  // Static because the registry creates the buffs and the test holds none of them. It outlives a
  // test, so the fixture clears it.
  static inline std::string heard;
  // Never the same as another, so that giving it twice adds a second one instead of renewing the
  // first.
  bool IsSameBuff(BuffId, const Character*) const override { return false; }
  bool BlocksAction() const override { return true; }
  bool ConsumeAction() override { return true; }
  void OnHit(Character*, const DamageInfo&, const DamageResult&) override {
    heard += ParamStr() + " ";
    // Empties the controller's list while the hit is still going through the buffs, this one among
    // them. Nothing of this object is touched afterwards.
    if (ParamStr() == "last") Owner()->GetBuffController().RemoveAllBuffs();
  }
};

// One kind of buff is a burden for as long as the test runs.
class BurdenTest : public CharacterTest {
 protected:
  static constexpr BuffId kBurden = BuffId::WealthPursuit;
  BurdenTest() {
    // Replaces whatever class the registry had for this id, for the whole process.
    BuffRegistry::Register<Burden>(kBurden);
    Burden::heard.clear();
  }
  // Registers the passives anew, or tests that run later would still get a Burden under this id.
  ~BurdenTest() override { buff::RegisterPassives(); }
};

TEST_F(BurdenTest, OnHitBuffsActNewestFirstAndOnlyOnRealHits) {
  Give(hero, kBurden, 3, "old");
  Give(hero, kBurden, 3, "new");
  // A counter, a hit that cannot crit and damage without an attacker: none of these reaches the
  // buffs.
  foe->TakeDamage({.Attacker = hero, .BaseDamage = 5, .IsCounter = true});
  foe->TakeDamage({.Attacker = hero, .BaseDamage = 5, .CanCrit = false});
  foe->TakeDamage({.BaseDamage = 5});
  EXPECT_EQ(Burden::heard, "");
  foe->TakeDamage({.Attacker = hero, .BaseDamage = 5});
  EXPECT_EQ(Burden::heard, "new old ");
  // Being the newest, it is told first and then removes the other two, so only one word joins "new
  // old ".
  Give(hero, kBurden, 3, "last");
  foe->TakeDamage({.Attacker = hero, .BaseDamage = 5});
  EXPECT_EQ(Burden::heard, "new old last ");
}

TEST_F(BurdenTest, WhatBlocksCostsATurnOrABossSomeActions) {
  foe->Data()->actionCount = 3;
  Give(foe, kBurden, 3);
  Give(foe, kBurden, 3);
  // For an ordinary fighter the number of actions stays 3; what blocks him costs the whole turn
  // instead, as the next line shows.
  EXPECT_EQ(foe->ResolveTurnActions(), 3);
  EXPECT_TRUE(foe->TryConsumeBlockingAction());
  foe->Data()->isBoss = true;
  EXPECT_FALSE(foe->TryConsumeBlockingAction());
  // A boss does not lose the turn. Two burdens take two of his three actions.
  EXPECT_EQ(foe->ResolveTurnActions(), 1);
  Give(foe, kBurden, 3);
  Give(foe, kBurden, 3);
  EXPECT_EQ(foe->ResolveTurnActions(), 1) << "never none";
}

}  // namespace
}  // namespace sixfold
