#include "battle/buffs/BuffController.h"

#include "battle/BuffTest.h"
#include "battle/buffs/BuffRegistry.h"
#include "battle/buffs/Transformations.h"
#include "data/ConfigManager.h"

namespace sixfold {
namespace {

using enum BuffId;

class BuffControllerTest : public BuffTest {
 protected:
  BuffControllerTest() {
    EventManager::AddListener(BattleEvents::AllyShieldChange,
                              EventListener([this](const EventParam&) { ++shieldChanges; }));
    EventManager::AddListener(BattleEvents::AllyMaxHpChange,
                              EventListener([this](const EventParam&) { ++maxHpChanges; }));
  }
  int shieldChanges = 0, maxHpChanges = 0;
};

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
    GiveFrom(friendOfHero, foe, c.id, 5, c.second);
    EXPECT_EQ(buffs.GetAll().size(), c.otherWho) << ToName(c.id);
    foe->GetBuffController().RemoveAllBuffs();
  }
}

TEST_F(BuffControllerTest, ShieldsAreUsedUpOldestFirst) {
  Give(foe, AddShield, 3, "30");
  GiveFrom(nullptr, foe, AddShield, 3, "5%");
  EXPECT_EQ(foe->BattleAttributes().shield, 80);
  shieldChanges = 0;
  EXPECT_EQ(foe->GetBuffController().AbsorbShieldDamage(0), 0);
  EXPECT_EQ(foe->GetBuffController().AbsorbShieldDamage(60), 60);
  EXPECT_EQ(shieldChanges, 1);
  EXPECT_EQ(foe->GetBuffController().GetAll().size(), 1u);
  EXPECT_EQ(foe->BattleAttributes().shield, 20);
  GiveFrom(nullptr, foe, AddShield, 1, "5%");
  EXPECT_EQ(foe->BattleAttributes().shield, 50) << "what is worn down is renewed";
  NextRound();
  EXPECT_EQ(foe->BattleAttributes().shield, 0);
  Give(foe, AddShield, 3, "-20");
  EXPECT_EQ(foe->BattleAttributes().shield, 0);
}

TEST_F(BuffControllerTest, AShieldIsGivenOnceWhateverItsRecordSays) {
  auto& once = const_cast<BuffConfig*>(ConfigManager::FindBuffConfig(AddShield))->Once;
  once = false;
  Give(foe, AddShield, 3, "30");
  NextRound();
  EXPECT_EQ(foe->BattleAttributes().shield, 30);
  once = true;
}

TEST_F(BuffControllerTest, WhatLastsNoTimeIsNeverListed) {
  Give(foe, ContinuousDamage, 0, "10");
  EXPECT_EQ(Hp(foe), 990);
  EXPECT_TRUE(foe->GetBuffController().GetAll().empty());
  Give(foe, AddDefense, Buff::kPermanent, "10");
  for (int round = 0; round < 9; ++round) NextRound();
  EXPECT_TRUE(Has(foe, AddDefense));
}

TEST_F(BuffControllerTest, ADeathEndsTheRoundsUpdate) {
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

// A fighter is afterwards what it was before, whatever it carried and in whatever order it ends.
TEST_F(BuffControllerTest, EveryKindLeavesNoTrace) {
  const auto describe = [](const Character* fighter) {
    const CharacterData& data = *fighter->Data();
    std::string text = Format("{0} {1} {2}", ToName(data.GetElement()), data.SpritePath(), data.HeadPath());
    for (const std::string& id : data.SkillIds()) text += " " + id;
    for (const auto& [key, value] : data.battleAttributes.GetAll())
      if (key != AttributeKey::Hp && key != AttributeKey::Sp) text += Format(" {0}:{1}", ToName(key), value);
    for (const ElementType element : {ElementType::Fire, ElementType::Wood, ElementType::Dark, ElementType::Electric})
      text += Format(" {0}", data.battleAttributes.GetElementBonusPercent(element));
    return text;
  };
  const std::pair<BuffId, const char*> params[] = {
      {ElementTransform, "Ice"},    {ElementDamageUp, "Fire:25"}, {RegionEmpowered, "Strength:20,Speed:10"},
      {SerpentTransform, "Slime"},  {DemonTransform, "Slime"},    {BearTransform, "Slime"},
      {SnakeKinEmpower, "Mouse:20"}};
  const std::string before = describe(foe);
  const auto giveAll = [&] {
    for (int id = 0; id < EnumCount<BuffId>(); ++id) {
      const auto* own = std::ranges::find(params, BuffId(id), &std::pair<BuffId, const char*>::first);
      foe->BattleAttributes().SetHp(900);
      Give(foe, BuffId(id), 1 + id % 3, own == std::end(params) ? "20" : own->second);
      EXPECT_TRUE(Has(foe, BuffId(id)) || BuffId(id) == Stun) << ToName(BuffId(id));
    }
  };
  for (int id = 0; id < EnumCount<BuffId>(); ++id) ASSERT_TRUE(BuffRegistry::Make(BuffId(id))) << ToName(BuffId(id));
  foe->Data()->MarkDebuffWardUsed();
  giveAll();
  EXPECT_NE(describe(foe), before);
  for (int round = 0; round < 4; ++round) {
    foe->BattleAttributes().SetHp(900);
    NextRound();
  }
  ASSERT_TRUE(foe->IsAlive());
  foe->GetBuffController().RemoveAllBuffs();
  EXPECT_EQ(describe(foe), before);
}

TEST(BuffEffects, LastAsLongAsTheirBuff) {
  TestBattle battle(TestBattle::Pace::Frames);
  Ally* hero = battle.AddAlly();
  Enemy* foe = battle.AddEnemy();
  const auto chains = [&] { return foe->GetNode().Find("ChainTieUp") != nullptr; };
  const size_t plain = foe->GetNode().Children().size();
  const auto give = [&](BuffId id) { foe->GetBuffController().AddBuff(id, foe, hero, 3); };
  give(Garrote), give(Garrote), give(AddShield);
  EXPECT_EQ(foe->GetNode().Children().size(), plain + 1);
  EXPECT_TRUE(chains());
  foe->GetBuffController().RemoveDotBuffs();
  EXPECT_FALSE(chains());

  give(EarringRelease);
  for (int round = 1; round < 7; ++round) EventManager::FireEvent(BattleEvents::RoundStart, round);
  battle.Run(10);  // the cut-in plays to its end
  const auto earrings = foe->GetBuffController().GetBuffsByType<buff::EarringRelease>();
  ASSERT_EQ(earrings.size(), 1u);
  EXPECT_FALSE(earrings[0]->PresentationPlaying());
  EXPECT_TRUE(foe->GetBuffController().HasBuff(SkillOverride));
}

}  // namespace
}  // namespace sixfold
