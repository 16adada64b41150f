/*
 * Runs the damage actions of skills as a battle does: an action is created from its type and a
 * parameter string, run by a caster on a list of targets, and judged by the hp they lose. The
 * caster has 100 physical attack, 200 magic attack and 55 speed, so the expected numbers can be
 * worked out by hand. The first tests cover how parameters are read, the later ones who is hit,
 * how often and with which element. The last uses a battle that runs in frames, to check the time
 * between hits.
 */
#include "battle/actions/DamageActions.h"

#include <gtest/gtest.h>

#include "battle/BattleTargetSelector.h"
#include "support/TestBattle.h"

namespace sixfold {
namespace {

using action::CauseDamageByHpTimes;
using Type = SkillActionType;

constexpr ElementType kNoElement = ElementType::None;

// A caster with round numbers against foes without defence: what an action says is what it deals.
class DamageActions : public testing::Test {
 protected:
  // Sets the maximum first, so that it already allows the new hp. Returns the fighter so that the
  // call can wrap the one that adds him.
  Character* Prepare(Character* fighter, int maxHp) {
    fighter->BattleAttributes().SetMaxHp(maxHp);
    fighter->BattleAttributes().SetHp(maxHp);
    return fighter;
  }
  Character* AddFoe(int maxHp, ElementType element = kNoElement) {
    return Prepare(battle.AddEnemy({.aptitude = CharacterAttributesConfig{}, .element = element}), maxHp);
  }
  // The element is that of the skill, not of the caster. Tests read the result straight after this
  // call, which needs a battle whose actions play out at once.
  void Play(Type type, std::string_view param, const CharacterList& targets, ElementType element = kNoElement) {
    caster->Run(SkillAction::Create(type, param, 0, element)->Run(caster, targets));
  }
  static int Lost(const Character* fighter) {
    return fighter->BattleAttributes().MaxHp() - fighter->BattleAttributes().hp;
  }

  TestBattle battle;
  // Built by a lambda that is called on the spot, since the values have to be set after the battle
  // has made him. Level 11 is ten levels above the first: a base of 100 and 3.25 per level give
  // 132.5 %.
  Character* caster = [this] {
    Character* made = Prepare(battle.AddAlly({.level = 11, .aptitude = CharacterAttributesConfig{}}), 1000);
    made->BattleAttributes().SetAttributeValue(AttributeKey::PhysicalAttack, 100);
    made->BattleAttributes().SetAttributeValue(AttributeKey::MagicAttack, 200);
    made->BattleAttributes().SetAttributeValue(AttributeKey::Speed, 55);
    return made;
  }();
};

TEST_F(DamageActions, DealWhatTheirParameterSays) {
  // 150% of 200 plus 20% of 55 is 300 + 11 = 311. Names of attributes may be in any case. A plain
  // number added to a percentage counts for nothing, so "200%physicalattack+200" deals 200, and an
  // unknown attribute brings the whole expression to 0. A number after the comma can be a count,
  // as in 50% of 200 three times = 300. Where a bare "120" is not taken as damage, the hit still
  // deals the least possible, 1.
  const struct {
    Type type;
    const char* param;
    int dealt;
  } cases[] = {
      {Type::CauseDamage, "120", 120},
      {Type::CauseDamage, "150%MagicAttack+20%Speed", 311},
      {Type::CauseDamage, "200%physicalattack+200", 200},
      {Type::CauseDamage, "5%", 0},
      {Type::CauseDamage, "100%MagicAttack+5%Nothing", 0},
      {Type::CauseDamageNoCrit, "120", 120},
      {Type::CauseDamageByChance, "120", 1},
      {Type::CauseDamageByChance, "50%MagicAttack,3", 300},
      {Type::CauseDamageByChance, "50%MagicAttack,-3,0", 0},
      {Type::CauseDamageByHpTimes, "10%PhysicalAttack", 90},
      {Type::CauseDamageByHpTimes, "10%PhysicalAttack,4,0", 40},
      {Type::CauseDamageRandomElement, " 50%PhysicalAttack , 4", 200},
      {Type::CauseDamageChainOnKill, "", 200},
      {Type::CauseDamageLifesteal, "100%MagicAttack,30%", 200},
      {Type::CauseDamageIfMaxHpHigher, "100%MagicAttack,50%MagicAttack", 200},
      {Type::CauseDamageScaledByLevel, "MagicAttack,100,3.25", 264},  // 132.5 % is 132 %
      {Type::CauseDamageCritIfBuff, "stun,120", 1},
      {Type::CauseDamageCritIfBuff, "Nothing,100%MagicAttack", 0},
      {Type::CauseDamageBonusIfBuff, "AddCrit,100%MagicAttack,50%MagicAttack", 200},
      {Type::CauseDamageBonusIfBuff, "AddCrit,100%MagicAttack", 0},
      {Type::CauseDamageOrHeal, "100%MagicAttack", 200},
      {Type::CauseDamageOwnerElement, "100%MagicAttack,2", 200},
  };
  // So much hp that no row can kill him and cut the loss short.
  Character* foe = AddFoe(100'000);
  for (const auto& c : cases) {
    // Back to full, so that each row's loss is counted from zero.
    foe->BattleAttributes().SetHp(100'000);
    Play(c.type, c.param, {foe});
    EXPECT_EQ(Lost(foe), c.dealt) << ToName(c.type) << " " << c.param;
  }
}

TEST_F(DamageActions, TellWhatTheyGrowWith) {
  // Writes the letters in a fixed order, whatever the order of the terms: speed before magic still
  // gives "MS".
  const auto flags = [](const DamageExpression& damage) {
    return std::string(damage.IsPhysical() ? "P" : "") + (damage.IsMagic() ? "M" : "") + (damage.IsSpeed() ? "S" : "") +
           (damage.IsFixed() ? "!" : "");
  };
  // The added 200 does not make it fixed damage; only a bare number read as written does, as the
  // last line shows.
  EXPECT_EQ(flags({"200%PhysicalAttack+200"}), "P");
  EXPECT_EQ(flags({"30%Speed+10%MagicAttack"}), "MS");
  EXPECT_EQ(flags({"30%Agility"}), "S");
  EXPECT_EQ(flags({"120", DamageExpression::PlainNumber::AsWritten}), "!");
}

TEST_F(DamageActions, HitEachLivingTargetOfTheList) {
  Character *fallen = AddFoe(500), *first = AddFoe(500), *second = AddFoe(500);
  fallen->BattleAttributes().SetHp(0);
  // The dead fighter and the null entry stand in front, so passing over them must not end the
  // round of targets.
  Play(Type::CauseDamage, "120", {fallen, nullptr, first, second});
  EXPECT_EQ(Lost(first), 120);
  EXPECT_EQ(Lost(second), 120);
}

TEST_F(DamageActions, ComeLessOftenTheMoreHpTheCasterHasLost) {
  const struct {
    int hp, times;
  } cases[] = {{1000, 9}, {650, 6}, {10, 1}};
  for (const auto& c : cases) {
    caster->BattleAttributes().SetHp(c.hp);
    // The caster at 10 of 1000 hp still strikes once, and so does the call without any caster.
    EXPECT_EQ(CauseDamageByHpTimes::ResolveTimes(caster, 9, 10), c.times) << c.hp;
  }
  EXPECT_EQ(CauseDamageByHpTimes::ResolveTimes(nullptr, 9, 10), 1);
}

TEST_F(DamageActions, WeighTheTarget) {
  // The caster's own maximum is 1000. Only the foe below it takes the extra 50, so 200 + 50 = 250;
  // an equal maximum brings nothing.
  Character *weaker = AddFoe(999), *equal = AddFoe(1000);
  Play(Type::CauseDamageIfMaxHpHigher, "100%MagicAttack,50%PhysicalAttack", {weaker, equal});
  EXPECT_EQ(Lost(weaker), 250);
  EXPECT_EQ(Lost(equal), 200);
}

TEST_F(DamageActions, GoOnToAnotherOpponentAfterEachKill) {
  CharacterList foes;
  // Hits of 50% magic attack deal 100, so the first foe survives one with 50 hp and each of the
  // others dies of one.
  for (int i = 0; i < 5; ++i) foes.emplace_back(AddFoe(i == 0 ? 150 : 100));
  const auto fallen = [&] { return std::ranges::count_if(foes, [](const auto& foe) { return !foe->IsAlive(); }); };
  Play(Type::CauseDamageChainOnKill, "50%MagicAttack,,9", {foes[0], foes[1]});
  EXPECT_EQ(fallen(), 0) << "the first target survived";
  // Two hits at most: the first finishes the foe left with 50 hp, the second goes on and kills
  // another.
  Play(Type::CauseDamageChainOnKill, "50%MagicAttack,,2", {foes[0], foes[1]});
  EXPECT_EQ(fallen(), 2);
  Play(Type::CauseDamageChainOnKill, "", {foes[0]});
  EXPECT_EQ(fallen(), 2) << "a dead one is no target to begin with";
  // Leaving out one of the dead lowers the count from 2 to 1, so the next kill brings it back to
  // 2.
  foes.erase(foes.begin());
  Play(Type::CauseDamageChainOnKill, ",,0",
       {*std::ranges::find_if(foes, [](const auto& foe) { return foe->IsAlive(); })});
  EXPECT_EQ(fallen(), 2) << "no fewer than one hit";
  // Two foes are still alive, and the default damage of 200 is enough for each. The four left in
  // the list are then all dead.
  Play(Type::CauseDamageChainOnKill, "", BattleTargetSelector::GetAliveOpponents(caster, &battle.Scene(), false));
  EXPECT_EQ(fallen(), 4);
}

TEST_F(DamageActions, HealTheCasterByAPartOfWhatTheyDealt) {
  caster->BattleAttributes().SetHp(100);
  Character *first = AddFoe(1000), *second = AddFoe(1000);
  // 166 + 1 = 167 for each target, 334 together, of which 30 percent is 100. The part may be
  // written with or without the percent sign.
  Play(Type::CauseDamageLifesteal, "83%MagicAttack+1%PhysicalAttack,30", {first, second});  // 167 each
  EXPECT_EQ(caster->BattleAttributes().hp, 200);
  // The part to heal is required, and its absence is reported when the action is created, before
  // anything runs.
  EXPECT_THROW(SkillAction::Create(Type::CauseDamageLifesteal, "100%MagicAttack", 0, kNoElement), std::exception);
}

TEST_F(DamageActions, CarryTheElementOfTheSkillOrOfTheCaster) {
  Character* ice = AddFoe(100'000, ElementType::Ice);
  // A target takes nothing from its own element.
  Play(Type::CauseDamage, "100%MagicAttack", {ice}, ElementType::Ice);
  EXPECT_EQ(Lost(ice), 0);
  caster->Data()->SetElement(ElementType::Electric);
  // The caster's element counts here and the skill's ice does not: electricity is strong against
  // ice, so 200 × 2 = 400.
  Play(Type::CauseDamageOwnerElement, "100%MagicAttack", {ice}, ElementType::Ice);
  EXPECT_EQ(Lost(ice), 400);
  BuffController& buffs = ice->GetBuffController();
  buffs.AddBuff(BuffId::DemonMark, ice, caster, 3);
  // The 2 in the parameter multiplies only while the mark is there: 200 × 2 × 2 = 800 brings 400
  // to 1200, and without the mark another 400 brings it to 1600.
  for (const int lost : {1200, 1600}) {  // the first hit uses up the mark
    Play(Type::CauseDamageOwnerElement, "100%MagicAttack,2", {ice});
    EXPECT_EQ(Lost(ice), lost);
  }
}

// On screen the hits of one action follow each other.
TEST(DamageActionsPace, LeavesAMomentBetweenVolleys) {
  TestBattle battle(TestBattle::Pace::Frames);
  Character* caster = battle.AddAlly();
  Character* foe = battle.AddEnemy({.aptitude = CharacterAttributesConfig{.Constitution = 100}});
  const int hp = foe->BattleAttributes().hp;
  // Each of the three hits takes 1 hp, so the hp lost is the number of hits so far.
  caster->Run(SkillAction::Create(Type::CauseDamageByChance, "1,3", 0, kNoElement)->Run(caster, {foe}));
  // Added up, the checks come at 0, 0.2, 0.3, 0.6 and 1.6 seconds. The first hit falls at once,
  // the second between 0.2 and 0.3, the third by 0.6, and no fourth follows.
  const struct {
    double run;
    int hits;
  } steps[] = {{0, 1}, {0.2, 1}, {0.1, 2}, {0.3, 3}, {1, 3}};
  for (const auto& step : steps) {
    if (step.run > 0) battle.Run(step.run);
    EXPECT_EQ(hp - foe->BattleAttributes().hp, step.hits) << step.run;
  }
}

}  // namespace
}  // namespace sixfold
