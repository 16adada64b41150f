/*
 * Checks how a fighter's buffs are renewed, stacked, worn down and removed, and that they leave no
 * trace behind. The first tests give buffs, let rounds pass and read the controller's list or the
 * attributes. A second fixture takes a textual snapshot of four fighters, puts them through buffs
 * and fighting, strips the buffs and expects the same text. One test stands apart with a battle
 * that runs in frames, as it watches scene nodes and a cut-in.
 */
#include "battle/buffs/BuffController.h"

#include "battle/BuffTest.h"
#include "battle/buffs/AttributeBuffs.h"
#include "battle/buffs/BuffRegistry.h"
#include "battle/buffs/OnHitBuffs.h"
#include "battle/buffs/Transformations.h"
#include "data/ConfigManager.h"
#include "data/configs/ConfigTables.h"
#include "engine/platform/Random.h"

namespace sixfold {
namespace {

using enum BuffId;

class BuffControllerTest : public BuffTest {
 protected:
  BuffControllerTest() {
    // Despite their names, both events are also raised for foe, whose changes are what the tests
    // count.
    EventManager::AddListener(BattleEvents::AllyShieldChange,
                              EventListener([this](const EventParam&) { ++shieldChanges; }));
    EventManager::AddListener(BattleEvents::AllyMaxHpChange,
                              EventListener([this](const EventParam&) { ++maxHpChanges; }));
  }
  int shieldChanges = 0, maxHpChanges = 0;
};

// The same source renews its buff instead of adding another. For AddDefense the stronger value
// wins even if shorter (30 for 3, then 50 for 1, gives 50:1), a weaker one is ignored even if
// longer, and equal values keep the longer time. CounterStance goes by time alone, DeathWard and
// DamageBlock keep the first, and the last column tells which kinds are shared between sources.
TEST_F(BuffControllerTest, RenewsOrAddsBySource) {
  const struct {
    BuffId id;
    const char *first, *second;
    int duration;         // of the second; the first has 3
    const char* sameWho;  // "param:remaining" afterwards, when the source is the same
    size_t otherWho;      // buffs when it is another
  } cases[] = {
      {AddDefense, "30", "30", 2, "30:3", 2},
      {AddDefense, "30", "30", 5, "30:5", 2},
      {AddDefense, "30", "20", 5, "30:3", 2},
      {AddDefense, "30", "50", 1, "50:1", 2},
      {ReduceAttack, "30", "40", 1, "40:1", 2},
      {ReduceSpeed, "30", "40", 1, "40:1", 1},
      {AddDefense, "30", "30", -1, "30:3", 2},
      {ElementDamageUp, "Fire:25", "Fire:30", 1, "", 2},
      {CounterStance, "a", "b", 2, "a:3", 1},
      {CounterStance, "a", "b", 3, "b:3", 1},
      {DeathWard, "a", "b", 5, "a:3", 1},
      {DamageBlock, "a", "b", 5, "a:3", 1},
      {Taunt, "", "", 5, ":5", 1},
      {Shatter, "4,4", "10,2", 1, "", 1},
      {HuntMark, "", "", 3, ":3", 2},
      {NightEmpowered, "10%", "20%", 3, "20%:3", 1},
  };
  for (const auto& c : cases) {
    const BuffController& buffs = foe->GetBuffController();
    Give(foe, c.id, 3, c.first);
    Give(foe, c.id, c.duration, c.second);
    ASSERT_EQ(buffs.GetAll().size(), 1u) << ToName(c.id);
    const Buff& buff = *buffs.GetAll()[0];
    if (*c.sameWho) EXPECT_EQ(Format("{0}:{1}", buff.ParamStr(), buff.Remaining()), c.sameWho) << ToName(c.id);
    // Comes after the renewal, so the count shows whether a buff from another source joins the one
    // left or is merged with it.
    GiveFrom(friendOfHero, foe, c.id, 5, c.second);
    EXPECT_EQ(buffs.GetAll().size(), c.otherWho) << ToName(c.id);
    foe->GetBuffController().RemoveAllBuffs();
  }
}

TEST_F(BuffControllerTest, WhatElseRaisesAnAttributeKeepsNoRenewalOut) {
  Set(foe, AttributeKey::Defense, 100);
  // Assist lifts 100 to 150, and one buff of 30% makes that 195. The second gift must renew the
  // first, not add to it, and the gain from Assist must not be mistaken for a stronger buff.
  foe->BattleAttributes().AddModifier(AttributeKey::Defense, ModifierSource::Assist, 50, 0);
  for (const int rounds : {3, 5}) Give(foe, AddDefense, rounds, "30%");
  EXPECT_EQ(Find(foe, AddDefense)->Remaining(), 5);
  EXPECT_EQ(Get(foe, AttributeKey::Defense), 195);

  // With 80 to start from, 40 can add only 20 before the limit of 100. The later 30 reaches that
  // limit too, so it does not count as weaker and takes over.
  Set(foe, AttributeKey::Crit, 80);
  for (const char* crit : {"40", "30"}) Give(foe, AddCrit, 3, crit);
  EXPECT_EQ(Find(foe, AddCrit)->ParamStr(), "30") << "20 is all that the stronger one could add";
}

TEST_F(BuffControllerTest, PassiveSkillsAndWhatOneGivesOneselfAreTwoThings) {
  const ConfigOverride skills{{{"Assets/Configs/SkillConfigs/Test.json", R"({"skillId": "Lucky", "isPassive": true,
      "intent": "Buff", "skillActions": [{"type": "AddBuffToSelf", "param": "AddLuck,-1,20"}]})"}}};
  hero->Data()->SetBaseSkills({"Lucky"});
  hero->ActivatePassiveSkills();
  // The passive's 20 stays apart although kind and source are the same. Among the hero's own gifts
  // 15 replaces 10, giving 35, then 50 replaces 15, giving 70. When the round ends only the
  // permanent 20 is left.
  for (const char* luck : {"10", "15"}) GiveFrom(hero, hero, AddLuck, 1, luck);
  EXPECT_EQ(Get(hero, AttributeKey::Luck), 35);
  GiveFrom(hero, hero, AddLuck, 1, "50");
  EXPECT_EQ(Get(hero, AttributeKey::Luck), 70);
  NextRound();
  EXPECT_EQ(Get(hero, AttributeKey::Luck), 20);
}

TEST_F(BuffControllerTest, ShieldsAreUsedUpOldestFirst) {
  Give(foe, AddShield, 3, "30");
  // 5% of the maximum of 1000 is 50, which with the first 30 makes 80.
  GiveFrom(nullptr, foe, AddShield, 3, "5%");
  EXPECT_EQ(foe->BattleAttributes().shield, 80);
  shieldChanges = 0;
  EXPECT_EQ(foe->GetBuffController().AbsorbShieldDamage(0), 0);
  // Takes all 30 of the older shield and 30 of the newer, leaving one buff worth 20. This raises a
  // single event although two shields were hit, and absorbing 0 raised none.
  EXPECT_EQ(foe->GetBuffController().AbsorbShieldDamage(60), 60);
  EXPECT_EQ(shieldChanges, 1);
  EXPECT_EQ(foe->GetBuffController().GetAll().size(), 1u);
  EXPECT_EQ(foe->BattleAttributes().shield, 20);
  GiveFrom(nullptr, foe, AddShield, 1, "5%");
  EXPECT_EQ(foe->BattleAttributes().shield, 50) << "what is worn down is renewed";
  NextRound();
  EXPECT_EQ(foe->BattleAttributes().shield, 0);
  // A negative amount counts as no shield at all and must not push the total below 0.
  Give(foe, AddShield, 3, "-20");
  EXPECT_EQ(foe->BattleAttributes().shield, 0);
}

TEST_F(BuffControllerTest, AShieldIsGivenOnceWhateverItsRecordSays) {
  // The record is shared by all tests, so the last line must be reached to set it back; an early
  // return in between would leave it changed. Were the flag obeyed, the shield would be given
  // again in the next round and read 60.
  auto& once = const_cast<BuffConfig*>(ConfigManager::FindBuffConfig(AddShield))->Once;
  once = false;
  Give(foe, AddShield, 3, "30");
  NextRound();
  EXPECT_EQ(foe->BattleAttributes().shield, 30);
  once = true;
}

TEST_F(BuffControllerTest, WhatLastsNoTimeIsNeverListed) {
  // A duration of 0 still takes effect once, on being given: 1000 HP become 990.
  Give(foe, ContinuousDamage, 0, "10");
  EXPECT_EQ(Hp(foe), 990);
  EXPECT_TRUE(foe->GetBuffController().GetAll().empty());
  Give(foe, AddDefense, Buff::kPermanent, "10");
  for (int round = 0; round < 9; ++round) NextRound();
  EXPECT_TRUE(Has(foe, AddDefense));
}

TEST_F(BuffControllerTest, ADeathEndsTheRoundsUpdate) {
  // The bleed kills a fighter with 5 HP, and the 500 of healing due in the same round must not
  // bring it back. Death also empties the list that is being updated.
  Give(foe, Regeneration, 9, "500");
  Give(foe, Bleed, 9);
  foe->BattleAttributes().SetHp(5);
  NextRound();
  EXPECT_EQ(Hp(foe), 0);
  EXPECT_TRUE(foe->GetBuffController().GetAll().empty());
}

TEST_F(BuffControllerTest, TellsOfAChangedMaximum) {
  Give(foe, AddDefense, 3, "10");
  EXPECT_EQ(maxHpChanges, 0);
  Give(foe, AddMaxHp, 1, "50%");
  EXPECT_EQ(Hp(foe), 1500) << "full HP stay full";
  foe->BattleAttributes().SetHp(1400);
  // The maximum goes from 1500 to 1600 in one step. Taking the old buff off first would drop it to
  // 1000 for a moment and cut the HP to that. The renewal therefore counts as one change, between
  // the gain and the expiry, which make three.
  Give(foe, AddMaxHp, 1, "60%");
  EXPECT_EQ(Hp(foe), 1400) << "a renewal costs none";
  NextRound();
  EXPECT_EQ(Hp(foe), 1000);
  EXPECT_EQ(maxHpChanges, 3);
}

TEST_F(BuffControllerTest, UnknownKindsAreAWarning) {
  Give(foe, BuffId(5000));
  EXPECT_TRUE(Log::Has("未找到Buff配置"));
}

// --- Whatever fighters carry, they are afterwards what they were before

class BuffTracesTest : public BuffTest {
 protected:
  // HP and SP are left out because fighting spends them; the rest has to return to its old value
  // once the buffs are gone.
  static std::string Describe(const Character* fighter) {
    const CharacterData& data = *fighter->Data();
    std::string text = Format("{0} {1} {2}", ToName(data.GetElement()), data.SpritePath(), data.HeadPath());
    for (const std::string& id : data.SkillIds()) text += " " + id;
    for (const auto& [key, value] : data.battleAttributes.GetAll())
      if (key != AttributeKey::Hp && key != AttributeKey::Sp) text += Format(" {0}:{1}", ToName(key), value);
    for (int element = 0; element < EnumCount<ElementType>(); ++element)
      text += Format(" {0}", data.battleAttributes.GetElementBonusPercent(ElementType(element)));
    return text;
  }
  // Covers all four fighters, since a buff on one may also alter another.
  std::string DescribeAll() const {
    std::string text;
    for (const Character* fighter : all) text += Describe(fighter) + "\n";
    return text;
  }
  // Kinds that need a parameter of a special form have a row here, and the others get "20". A new
  // kind whose parameter is not a plain number needs its own row, or the tests below feed it one
  // it cannot use.
  static std::string_view ParamOf(BuffId id) {
    static constexpr std::pair<BuffId, const char*> kParams[] = {{ElementTransform, "Ice"},
                                                                 {ElementDamageUp, "Fire:25"},
                                                                 {RegionEmpowered, "Strength:20,Speed:10"},
                                                                 {SerpentTransform, "Slime"},
                                                                 {DemonTransform, "Slime"},
                                                                 {BearTransform, "Wolf"},
                                                                 {SnakeKinEmpower, "Mouse:20"},
                                                                 {SkillOverride, "MouseBite:SlimeSpit"},
                                                                 {OnHitApplyBuff, "90:Strangle:2:20"},
                                                                 {WeaponEnchant, "Fire:5%MaxHp"}};
    const auto* own = std::ranges::find(kParams, id, &std::pair<BuffId, const char*>::first);
    return own == std::end(kParams) ? "20" : own->second;
  }
  Character* const all[4] = {hero, friendOfHero, foe, friendOfFoe};
};

TEST_F(BuffTracesTest, EveryKindEndsCleanly) {
  for (int id = 0; id < EnumCount<BuffId>(); ++id) {
    const std::string before = DescribeAll();
    Give(foe, BuffId(id), 2, ParamOf(BuffId(id)));
    EXPECT_TRUE(Has(foe, BuffId(id))) << ToName(BuffId(id));
    // Two rounds are given and one passes, so a buff not used up before is ended by the removal
    // below and not by running out.
    StartTurn(foe), NextRound(), StartTurn(foe);
    for (Character* fighter : all) fighter->GetBuffController().RemoveAllBuffs();
    EXPECT_EQ(DescribeAll(), before) << ToName(BuffId(id));
    // The snapshot does not cover HP, so damage done by one kind has to be undone before the next
    // is tried.
    for (Character* fighter : all) fighter->BattleAttributes().SetHp(1000);
  }
}

TEST_F(BuffTracesTest, NothingRemainsOfAWildFight) {
  const std::string before = DescribeAll();
  const auto anybody = [&] { return all[Random::Range(0, 4)]; };
  // A fixed seed repeats the same fight on each run, so the step printed on failure can be reached
  // again.
  Random::Seed(4);
  for (int step = 0; step < 30000; ++step) {
    Character *one = anybody(), *other = anybody();
    // The dead must carry no buffs, so a fallen fighter is revived before it is used as a target.
    if (!one->IsAlive()) one->Revive(1);
    // The upper bound is exclusive, so values 4 to 7 fall to the default and about half of the
    // 30000 steps give a buff. Giver and receiver may be the same fighter.
    switch (Random::Range(0, 8)) {
      case 0:
        NextRound(Random::Range(1, 9));
        break;
      case 1:
        StartTurn(one);
        one->GetBuffController().ConsumeBlockingAction();
        break;
      case 2:
        Hit(other, one, Random::Range(0, 300), ElementType(Random::Range(0, EnumCount<ElementType>())));
        break;
      case 3:
        Apply(ElementType(Random::Range(0, EnumCount<ElementType>())), one, other);
        break;
      default:
        const auto id = BuffId(Random::Range(0, EnumCount<BuffId>()));
        GiveFrom(other, one, id, std::array{1, 2, 3, 4, Buff::kPermanent}[size_t(Random::Range(0, 5))], ParamOf(id));
    }
    // These hold after every single step, not just at the end: HP within the maximum, and no buffs
    // on the dead.
    for (const Character* fighter : all) {
      ASSERT_LE(Hp(fighter), Get(fighter, AttributeKey::MaxHp));
      if (!fighter->IsAlive()) ASSERT_TRUE(fighter->GetBuffController().GetAll().empty()) << step;
    }
  }
  for (Character* fighter : all) fighter->GetBuffController().RemoveAllBuffs();
  EXPECT_EQ(DescribeAll(), before);
}

TEST(BuffEffects, LastAsLongAsTheirBuff) {
  TestBattle battle(TestBattle::Pace::Frames);
  Ally* hero = battle.AddAlly();
  Enemy* foe = battle.AddEnemy();
  const auto chains = [&] { return foe->GetNode().Find("ChainTieUp") != nullptr; };
  const size_t plain = foe->GetNode().Children().size();
  const auto give = [&](BuffId id) { foe->GetBuffController().AddBuff(id, foe, hero, 3); };
  // Three gifts add just one node: the second Garrote brings no second set of chains, and the
  // shield adds no child.
  give(Garrote), give(Garrote), give(AddShield);
  EXPECT_EQ(foe->GetNode().Children().size(), plain + 1);
  EXPECT_TRUE(chains());
  foe->GetBuffController().RemoveDotBuffs();
  EXPECT_FALSE(chains());

  give(EarringRelease);
  for (int round = 1; round < 7; ++round) EventManager::FireEvent(BattleEvents::RoundStart, round);
  battle.Run(10);  // the cut-in plays to its end
  // Given for 3, the buff is still listed after six round starts, and SkillOverride is there once
  // the cut-in is over.
  const auto earrings = foe->GetBuffController().GetBuffsByType<buff::EarringRelease>();
  ASSERT_EQ(earrings.size(), 1u);
  EXPECT_FALSE(earrings[0]->PresentationPlaying());
  EXPECT_TRUE(foe->GetBuffController().HasBuff(SkillOverride));

  foe->GetBuffController().RemoveAllBuffs();  // taken off while the cut-in plays
  foe->Data()->CalcBattleAttributes();
  give(EarringRelease);
  for (int round = 1; round < 7; ++round) EventManager::FireEvent(BattleEvents::RoundStart, round);
  // Removes the buff with its cut-in under way. The run that follows gives whatever is still
  // pending the time to finish, and it must do so without logging an error.
  foe->GetBuffController().RemoveAllBuffs();
  battle.Run(10);
  EXPECT_EQ(Log::ErrorCount(), 0);
}

// A lookup by type also finds derived classes: the two attribute buffs share
// AttributeModifierBuff, and all three count as Buff. Using at(0) makes an empty result throw
// instead of reading past the end.
TEST_F(BuffControllerTest, FindsBuffsByAnyOfTheirBaseClasses) {
  const BuffController& buffs = foe->GetBuffController();
  Give(foe, AddAttack, 3, "10");
  EXPECT_FALSE(buffs.Has<AttributeDebuff>());
  Give(foe, ReduceSpeed, 3, "10");
  Give(foe, ChargeUp);
  EXPECT_EQ(buffs.GetBuffsByType<AttributeBuff>().at(0)->GetBuffId(), AddAttack);
  EXPECT_EQ(buffs.GetBuffsByType<AttributeDebuff>().at(0)->GetBuffId(), ReduceSpeed);
  EXPECT_EQ(buffs.GetBuffsByType<buff::NextAttackCharge>().at(0)->GetBuffId(), ChargeUp);
  EXPECT_EQ(buffs.GetBuffsByType<AttributeModifierBuff>().size(), 2u);
  EXPECT_EQ(buffs.GetBuffsByType<Buff>().size(), 3u);
}

TEST_F(BuffControllerTest, TheBuffsOfARevivedFighterTickOnceARound) {
  // Two ways of being dead: this one had its HP set directly, while the hero dies through
  // TakeDamage. After Revive both must be updated exactly once a round, from 5 to 4; a double
  // update would give 3, none at all 5.
  friendOfHero->BattleAttributes().SetHp(0);  // entered the battle fallen
  hero->TakeDamage(100'000);
  for (Character* fallen : {friendOfHero, hero}) {
    fallen->Revive(1);
    Give(fallen, AddAttack, 5, "10");
    NextRound();
    EXPECT_EQ(Find(fallen, AddAttack)->Remaining(), 4);
  }
}

}  // namespace
}  // namespace sixfold
