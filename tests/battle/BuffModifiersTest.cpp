/*
 * Checks buffs that change their bearer: attributes, element bonuses, HP and SP over time, skills
 * and the form a fighter takes. The tests set known values, give a buff, drive it with NextRound,
 * StartTurn or a fired event, and read the result back. Much depends on the way back, for the
 * removal or the end of a buff has to restore what stood there before.
 */
#include "battle/BuffTest.h"
#include "battle/buffs/Transformations.h"
#include "data/ConfigManager.h"

namespace sixfold {
namespace {

using enum BuffId;
using Key = AttributeKey;

class BuffModifiersTest : public BuffTest {};

// Limits show in some rows: 80 Crit plus 40 stops at 100, and 100 Speed less 300 stops at 0,
// whereas DamageReduction may go below zero. A value that can't be read, such as "much", changes
// nothing.
TEST_F(BuffModifiersTest, ChangesAttributesOnce) {
  const struct {
    BuffId id;
    const char* param;
    Key key;
    int from, to;
  } cases[] = {{AddAttack, "50%", Key::PhysicalAttack, 100, 150},
               {AddMagicAttack, "7", Key::MagicAttack, 100, 107},
               {AddDefense, "30%", Key::Defense, 100, 130},
               {AddCrit, "40", Key::Crit, 80, 100},
               {AddLuck, "10", Key::Luck, 100, 110},
               {AddDamageBonus, "10", Key::DamageBonus, 0, 10},
               {AddDefense, "much", Key::Defense, 100, 100},
               {ReduceDefense, "30%", Key::Defense, 100, 70},
               {ReduceSpeed, "300", Key::Speed, 100, 0},
               {MoonEclipse, "20", Key::DamageReduction, 10, -10},
               {DragonBreak, "20", Key::DamageReduction, 10, -10},
               {Suffocate, "40:20", Key::MagicAttack, 100, 60},
               {SuffocateBind, "40", Key::PhysicalAttack, 100, 60},
               {ArenaEmpowered, "10%", Key::Luck, 100, 110},
               {SnakeKinEmpower, "Mouse:20", Key::Luck, 100, 120},
               {SnakeKinEmpower, "20", Key::Luck, 100, 100},
               {RegionEmpowered, "Nothing:5, luck : 20,Speed", Key::Luck, 100, 120},
               {SpeedToDefense, "", Key::Speed, 80, 1},
               {Shatter, "", Key::PhysicalAttack, 100, 96},
               {ActCute, "", Key::DamageReduction, 0, 50},
               {ThunderCharge, "", Key::PhysicalAttack, 100, 150},
               {BirdKingSovereign, "", Key::Speed, 100, 132}};
  for (const auto& c : cases) {
    // The highest of these is 120, and BirdKingSovereign lifts foe to 132, a tenth above it.
    const int others[] = {100, 120, 95};
    for (int i = 0; Character * fighter : {hero, friendOfHero, friendOfFoe}) Set(fighter, Key::Speed, others[i++]);
    Set(foe, c.key, c.from);
    Give(foe, c.id, 3, c.param);
    NextRound();
    EXPECT_EQ(Get(foe, c.key), c.to) << ToName(c.id) << " " << c.param;
    foe->GetBuffController().RemoveAllBuffs();
    // Simply taking the amount off again would fail where a limit has cut it: 100 less 40 would
    // leave a Crit of 60 instead of the 80 from before.
    EXPECT_EQ(Get(foe, c.key), c.from) << ToName(c.id) << " " << c.param;
  }
  Give(foe, AddDefense, 3, "20");
  GiveFrom(foe, foe, AddDefense, 3, "5");
  Give(foe, ReduceDefense, 3, "10");
  EXPECT_EQ(foe->GetBuffController().GetAttributeModifierAmount(Key::Defense), 15);
  foe->Data()->isBoss = true;
  Set(foe, Key::MagicAttack, 100);
  // The number after the colon is the one for bosses: 20 percent off instead of 40.
  Give(foe, Suffocate, 3, "40:20");
  EXPECT_EQ(Get(foe, Key::MagicAttack), 80);
}

// With "4,4" a layer is worth 4 percent and four layers are the most, so the attack stays at 84
// from the fourth on. The last one, "10,2", allows two layers of ten percent, which leaves 80.
TEST_F(BuffModifiersTest, ShattersLayerByLayer) {
  Set(foe, Key::PhysicalAttack, 100);
  std::string attacks;
  for (const char* param : {"4,4", "4,4", "4,4", "4,4", "4,4", "10,2"}) {
    Give(foe, Shatter, 3, param);
    attacks += Format("{0} ", Get(foe, Key::PhysicalAttack));
  }
  EXPECT_EQ(attacks, "96 92 88 84 84 80 ");
}

TEST_F(BuffModifiersTest, AurasFollowWhoStandsThere) {
  const auto bonus = [](Character* fighter) {
    return fighter->BattleAttributes().GetElementBonusPercent(ElementType::Wood);
  };
  Set(foe, Key::Luck, 100);
  // The id is matched in part and without regard to case. The id of hero matches as well, but he
  // stands on the other side and adds nothing.
  friendOfFoe->Data()->characterId = "theANCIENTsnake";
  hero->Data()->characterId = "HydraAncient";
  friendOfFoe->Data()->element = ElementType::Wood;

  Give(foe, AncientAura);
  EXPECT_EQ(Get(foe, Key::Luck), 115) << "only its own side counts";
  foe->GetBuffController().RemoveAllBuffs();
  Give(foe, SnakeCommand, 9);
  EXPECT_EQ(Get(foe, Key::Luck), 100);
  StartTurn(hero);
  EXPECT_EQ(Get(foe, Key::Luck), 100);
  StartTurn(foe), StartTurn(foe);
  EXPECT_EQ(Get(foe, Key::Luck), 120);
  Give(foe, AncientAura), Give(foe, WoodAffinity);
  EXPECT_EQ(Get(foe, Key::Luck), 135);
  EXPECT_EQ(bonus(foe), 20);

  // The death alone changes nothing yet; the bonuses are reckoned anew in the rounds and turns
  // that follow.
  friendOfFoe->TakeDamage(5000);
  EXPECT_EQ(Get(foe, Key::Luck), 135);
  // Below the maximum a heal would show, so the unchanged 500 proves that none comes after the
  // friend's death.
  foe->BattleAttributes().SetHp(500);
  for (int i = 0; i < 5; ++i) NextRound();
  StartTurn(foe);
  EXPECT_EQ(Get(foe, Key::Luck), 110);
  EXPECT_EQ(bonus(foe), 0);
  EXPECT_EQ(Hp(foe), 500);
  EXPECT_TRUE(Has(foe, AncientAura) && Has(foe, WoodAffinity)) << "they don't count rounds";
}

TEST_F(BuffModifiersTest, HealsAndChargesOverTime) {
  const auto sp = [](Character* fighter) { return fighter->BattleAttributes().sp; };
  for (Character* fighter : {hero, foe}) fighter->BattleAttributes().SetHp(100), fighter->BattleAttributes().SetSp(0);
  Set(friendOfHero, Key::MaxHp, 800);
  // A tenth of the source's 800 comes at once and once more in the single round it lasts: 100,
  // 180, 260. SpRegen gives nothing at once, then 20 in each of its two rounds.
  GiveFrom(friendOfHero, hero, Regeneration, 1, "10%MaxHp");
  EXPECT_EQ(Hp(hero), 180) << "at once, by the source's HP";
  Give(hero, SpRegen, 2, "20");
  EXPECT_EQ(sp(hero), 0);
  for (int i = 0; i < 4; ++i) NextRound();
  EXPECT_EQ(Hp(hero), 260);
  EXPECT_EQ(sp(hero), 40);

  // Given twice, it still heals 50 a turn, and foe's turn doesn't count: two turns of hero lead
  // from 260 to 360.
  Give(hero, TreeRegeneration, 9, "5%MaxHp");
  Give(hero, TreeRegeneration, 9, "5%MaxHp");
  StartTurn(hero), StartTurn(foe), StartTurn(hero);
  EXPECT_EQ(Hp(hero), 360);
  hero->GetBuffController().RemoveAllBuffs();
  StartTurn(hero);
  EXPECT_EQ(Hp(hero), 360);

  Give(hero, PhoenixFeather), Give(hero, IceScale, 3, "7");
  hero->BattleAttributes().SetSp(0);
  for (int i = 0; i < 3; ++i) Apply(ElementType::Fire, foe);
  Apply(ElementType::Fire, friendOfHero), Apply(ElementType::Ice, friendOfHero);
  EXPECT_EQ(sp(hero), 15);
  Apply(ElementType::Ice, foe);
  EXPECT_EQ(sp(hero), 22);
}

TEST_F(BuffModifiersTest, ThunderStrikesAllOpponentsEachTurn) {
  Give(hero, ThunderField);
  GiveFrom(foe, foe, Stealth);
  StartTurn(hero);
  EXPECT_TRUE(Has(foe, ElectricStatus) && Has(friendOfFoe, ElectricStatus));
  EXPECT_FALSE(Has(friendOfHero, ElectricStatus));
  for (int i = 0; i < 5; ++i) StartTurn(hero);
  EXPECT_FALSE(Has(foe, ElectricStatus)) << "the burst has taken it";
  EXPECT_EQ(Stacks(friendOfFoe, ElectricStatus), 1) << "and then it began anew here";
}

// --- Transformations

TEST_F(BuffModifiersTest, TakesTheFormOfAnother) {
  const CharacterConfig& slime = ConfigManager::GetCharacterConfig("Slime");
  const std::vector<std::string> skills = hero->Data()->SkillIds();
  for (const BuffId id : {BearTransform, DemonTransform, SerpentTransform}) {
    Give(hero, id, 2, "Nobody");
    EXPECT_TRUE(Log::Has("Nobody")) << ToName(id);
    // A message left over from one form would let the check pass for the next.
    Log::Clear();
    hero->GetBuffController().RemoveAllBuffs();

    Give(hero, id, 2, " Slime ");
    EXPECT_EQ(hero->Data()->SkillIds(), slime.SkillIds());
    EXPECT_EQ(hero->Data()->SpritePath(), slime.spritePath);
    for (const std::string& skill : slime.SkillIds()) EXPECT_TRUE(hero->GetSkillController().GetSkill(skill));
    NextRound(), NextRound();
    EXPECT_EQ(hero->Data()->SkillIds(), skills) << ToName(id);
    EXPECT_FALSE(hero->Data()->HasVisualOverride());
  }
}

TEST_F(BuffModifiersTest, FormsChangeStrength) {
  const CharacterConfig& slime = ConfigManager::GetCharacterConfig("Slime");
  // Physical attack starts above magic attack, so SerpentTransform has to raise the one and lower
  // the other past the same value.
  Set(hero, Key::PhysicalAttack, 150);
  Set(hero, Key::MagicAttack, 90);
  const int strength = Get(hero, Key::Strength), physical = Get(hero, Key::PhysicalAttack);
  Give(hero, DemonTransform, 3, "Slime:50");
  EXPECT_EQ(Get(hero, Key::Strength), strength * 3 / 2);
  hero->GetBuffController().RemoveAllBuffs();

  Give(hero, SerpentTransform, 3, "Slime");
  EXPECT_GT(Get(hero, Key::MagicAttack), physical);
  EXPECT_LT(Get(hero, Key::PhysicalAttack), physical);
  hero->GetBuffController().RemoveAllBuffs();

  hero->BattleAttributes().SetSp(3);
  hero->Data()->enemyRank = 3;
  Give(hero, BearTransform, 3, "Slime");
  EXPECT_EQ(Get(hero, Key::Strength), RoundToInt(float(slime.Aptitude()->Strength) * 1.6f));
  EXPECT_EQ(hero->Data()->GetElement(), slime.element);
  EventManager::FireEvent(BattleEvents::TurnEnd, foe->Uid());
  EXPECT_EQ(hero->BattleAttributes().sp, 3);
  // The first TurnEnd of hero fills his SP. Then 50 are taken off, and the second one has to leave
  // that gap.
  for (int left : {0, 50}) {
    EventManager::FireEvent(BattleEvents::TurnEnd, hero->Uid());
    EXPECT_EQ(hero->BattleAttributes().sp, hero->BattleAttributes().MaxSp() - left) << "only after the first turn";
    hero->BattleAttributes().SetSp(hero->BattleAttributes().MaxSp() - 50);
  }
}

// The form may cap the HP, but the cut has to be undone: with a maximum of 900, say, 950 would
// read 900 and be 950 again afterwards.
TEST_F(BuffModifiersTest, ASmallerFormTakesNoHpAndGivesNone) {
  for (const int hp : {1000, 950, 500}) {
    hero->BattleAttributes().SetHp(hp);
    Give(hero, BearTransform, 3, "Slime");
    EXPECT_EQ(Hp(hero), std::min(hp, Get(hero, Key::MaxHp)));
    hero->GetBuffController().RemoveAllBuffs();
    EXPECT_EQ(Hp(hero), hp);
  }
}

TEST_F(BuffModifiersTest, ReplacesSkills) {
  hero->Data()->SetBaseSkills({"x", "y"});
  const std::string known = ConfigManager::GetCharacterConfig("Slime").SkillIds().front();
  // The parts are split at the bars and trimmed. "a" is not among the skills and is passed over, x
  // is replaced, and y, which names no replacement, stays.
  Give(hero, SkillOverride, 3, Format("a:b | x : {0}|y", known));
  NextRound();
  EXPECT_EQ(hero->Data()->SkillIds(), (std::vector<std::string>{known, "y"}));
  EXPECT_TRUE(hero->GetSkillController().GetSkill(known));
}

TEST_F(BuffModifiersTest, TheSealBreaksOnceAndSoonerOrLater) {
  int inTheFirstRound = 0;
  for (int i = 0; i < 200; ++i) {
    hero->Data()->CalcBattleAttributes();  // another battle
    hero->BattleAttributes().SetSp(0);
    Give(hero, EarringRelease);
    NextRound(1);
    inTheFirstRound += hero->BattleAttributes().sp > 0;
    for (int round = 2; round <= 7; ++round) NextRound(round);
    ASSERT_EQ(hero->BattleAttributes().sp, 50);
    ASSERT_TRUE(Has(hero, SkillOverride) && hero->Data()->HeadPath().ends_with("Head_SeravineEX.png"));
    hero->GetBuffController().RemoveAllBuffs();
    ASSERT_FALSE(hero->Data()->HeadPath().ends_with("Head_SeravineEX.png"));
  }
  // RemoveAllBuffs does not mend the seal, and CalcBattleAttributes isn't called this time. Thus
  // the skills and the head change again, but no second 50 SP arrive.
  Give(hero, EarringRelease);
  NextRound(7);
  EXPECT_EQ(hero->BattleAttributes().sp, 50) << "it stays broken, but its SP comes once";
  EXPECT_TRUE(Has(hero, SkillOverride) && hero->Data()->HeadPath().ends_with("Head_SeravineEX.png"));
  // At an even chance about 100 of the 200 runs would count here, with a standard deviation of
  // about 7. The bounds are more than five deviations away, so bad luck hardly ever fails the
  // test.
  EXPECT_TRUE(inTheFirstRound > 60 && inTheFirstRound < 140) << inTheFirstRound;
}

}  // namespace
}  // namespace sixfold
