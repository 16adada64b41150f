// What each scripted AI decides in a few telling situations, with the skills that its fighter has in the game.
#include <gtest/gtest.h>

#include <sstream>

#include "battle/BattleTargetSelector.h"
#include "battle_ai/BattleAIFactory.h"
#include "data/ConfigManager.h"
#include "data/configs/ConfigTables.h"
#include "support/TestBattle.h"

namespace sixfold {
namespace {

// Me and Friend hold the enemies' front row, each with 100 HP, a speed of 100 and no SP. They face:
//
//           row    HP       defence  speed  attack
//   Tank    front  240/300  50       5      10
//   Rogue   front  120/200  20       105    60 physical
//   Mage    back   50/100   5        100    90 magic
//
// A situation changes that in steps, each about one fighter, about the Foes or about my Side:
//   hp 40 (percent), sp 100, Speed 1 (any attribute), is Fire, stacks Ice 2, taunts, leads (is a boss), retreats (to
//   the back row), has Bleed [ROUNDS [PARAMETER]] (from Me), borrows Bleed (from Friend), waits (a round), lacks SKILL,
//   uses SKILL (only its buffs on itself), decides
class Field {
 public:
  // Builds the whole starting position before any step runs, because the steps look fighters up by
  // uid and use me and mate as the source of buffs. Me is the fighter under test and joins through
  // AddEnemy, so its opponents are the battle's allies. Steps are carried out from left to right
  // and the order matters: "Friend MaxHp 300; Friend hp 50" gives Friend 150 HP, while the same
  // steps swapped would work out 50 HP from the old maximum of 100.
  Field(const std::string& fighterId, const std::string& situation)
      : ai(BattleAIFactory::Create(ConfigManager::GetCharacterConfig(fighterId).aiId)) {
    // The numbers follow the parameters of Shape: HP, maximum HP, defence, speed, physical attack,
    // magic attack. Me and Friend get the same ones, so a difference between their numbers comes
    // from a step.
    me = Shape(battle.AddEnemy({.characterId = fighterId, .uid = "Me"}), 100, 100, 10, 100, 20, 20);
    mate = Shape(battle.AddEnemy({.uid = "Friend"}), 100, 100, 10, 100, 20, 20);
    Shape(battle.AddAlly({.uid = "Tank"}), 240, 300, 50, 5, 10, 10);
    Shape(battle.AddAlly({.uid = "Rogue"}), 120, 200, 20, 105, 60, 10);
    // Shape returns the fighter it was given, which lets the row be set in the same statement.
    // Mage is the one fighter that the constructor itself moves to the back.
    Shape(battle.AddAlly({.uid = "Mage"}), 50, 100, 5, 100, 10, 90)->SetRow(BattleRow::Back);
    // Splitting at the semicolon leaves a space in front of the later steps, which does no harm
    // because reading words with >> skips it.
    for (const std::string& step : Split(situation, ';')) {
      std::istringstream words(step);
      std::string who, verb, first, second, third;
      // A step needs at least a name and a verb. A piece without them is passed over, so an empty
      // situation leaves the starting position as it is.
      if (!(words >> who >> verb)) continue;
      // Missing words leave their strings empty, since these are declared afresh for each step,
      // and Apply has defaults for some of them. Words are taken by position, so a buff's
      // parameter can be given only after a round count, as in "Tank has Poison 3 8", and cannot
      // contain a space.
      words >> first >> second >> third;
      // A step about Foes or Side is applied to one fighter after the other, so "Side has
      // AddAttack" puts a separate buff on Me and on Friend.
      for (const Ref<Character>& fighter : Named(who)) Apply(fighter.Get(), verb, first, second, third);
    }
  }

  // Asks the same AI object each time and returns the decision without playing it, so no skill
  // takes effect in the battle. An earlier call can still change the next answer: after one "Me
  // decides" FemaleGuardian is expected to choose ShieldBash, and after two it is back at Provoke.
  std::optional<BattleDecision> Decide() { return ai->Decide(me, &battle.Scene()); }

 private:
  // Replaces the numbers a fighter got from its character with fixed ones, so the arithmetic of a
  // case rests on what is passed here. SP is set to 0 for everybody, and a case that needs some
  // has to grant it with a step such as "Me sp 100".
  static Character* Shape(Character* fighter, int hp, int maxHp, int defense, int speed, int physical, int magic) {
    using enum AttributeKey;
    // MaxHp stands before Hp, so a value such as Tank's 240 is written when its maximum of 300 is
    // already in place. Keep that order if entries are added.
    const std::pair<AttributeKey, int> values[] = {{MaxHp, maxHp},      {Hp, hp},       {Sp, 0},
                                                   {Defense, defense},  {Speed, speed}, {PhysicalAttack, physical},
                                                   {MagicAttack, magic}};
    for (const auto& [key, value] : values) {
      // The numbers go to the character's data as well as to its battle attributes, so code that
      // reads either finds the same values at the start. Steps that change HP, SP or another
      // attribute write to the battle attributes alone.
      fighter->Data()->attributes.SetAttributeValue(key, value);
      fighter->BattleAttributes().SetAttributeValue(key, value);
    }
    return fighter;
  }

  // Turns the first word of a step into a list, so one fighter and a whole side go through the
  // same loop. Any word other than Foes and Side is looked up as a uid and has to match one given
  // in the constructor: Me, Friend, Tank, Rogue or Mage.
  CharacterList Named(const std::string& who) {
    // Sides are named as Me sees them. It stands among the battle's enemies, so its Foes are the
    // scene's allies, and its Side is the scene's enemies, Me included.
    if (who == "Foes") return battle.Scene().GetAllies();
    if (who == "Side") return battle.Scene().GetEnemies();
    return {battle.Scene().FindCharacterByUid(who)};
  }

  // Compares the verb with the fixed words first and reads whatever is left as the name of an
  // attribute. The three strings change their meaning with the verb: for "has" they are buff,
  // rounds and parameter, for "stacks" an element and a number, for "hp" just a number. Words that
  // a verb has no use for are ignored.
  void Apply(Character* fighter, const std::string& verb, const std::string& what, const std::string& count,
             const std::string& param) {
    CharacterAttributes& attributes = fighter->BattleAttributes();
    // These are the buffs of the fighter that the step names. Only "taunts" goes to Me's
    // controller instead.
    BuffController& buffs = fighter->GetBuffController();
    // The percentage is taken from the current maximum in whole numbers, rounded down: "Tank hp
    // 20" gives 300 * 20 / 100 = 60 HP. A value of 0 takes a fighter out, which is how "Rogue hp
    // 0; Mage hp 0" leaves Arcblade with Tank as its one target.
    if (verb == "hp") return attributes.SetHp(attributes.MaxHp() * std::stoi(what) / 100);
    // SP is an absolute amount, not a share of a maximum as HP is. The cases for InternMage sit on
    // either side of a limit, expecting FrostWind at 49 and ElementChant at 50.
    if (verb == "sp") return attributes.SetSp(std::stoi(what));
    // The element is kept in the character's data, not among the battle attributes. A word that
    // names no ElementType fails at value(), so the case cannot run on with the old element.
    if (verb == "is") return fighter->Data()->SetElement(EnumFromName<ElementType>(what).value());
    // The buff lands on Me, with the named fighter as its source, so "Mage taunts" draws Me
    // towards Mage. "Mage has Taunt" is the reverse, a Taunt from Me on Mage. FemaleGuardian
    // depends on the reverse: when Tank has Taunt, it is expected to provoke Rogue.
    if (verb == "taunts") return me->GetBuffController().AddBuff(BuffId::Taunt, me, fighter, 2);
    // An assignment yields a value, and the cast to void drops it so that it can stand in the
    // return of a void function. The flag changes choices: with two Ice stacks on Tank,
    // IceDragonWitch aims its FreezeRay at Tank, but at Rogue once Tank also leads.
    if (verb == "leads") return void(fighter->Data()->isBoss = true);
    // The row can decide who receives a skill: with Friend at 80 percent HP, HolyCleric blesses
    // Friend in the front row but itself after "Friend retreats".
    if (verb == "retreats") return fighter->SetRow(BattleRow::Back);
    // Updates the buffs of the named fighter alone, so a buff on both members of a side needs
    // "Side waits", as in the case for HolyCleric. The wait has to stand after the buff it is
    // meant to age, because steps run in order.
    if (verb == "waits") return buffs.UpdateBuffs();
    // The answer is dropped, since the call is made for its effect on what the AI chooses next. Me
    // decides whichever fighter the step names, and a step about a side would ask it once for each
    // member.
    if (verb == "decides") return void(Decide());
    if (verb == "has" || verb == "borrows") {
      // The source sets the two verbs apart: "has" names Me, "borrows" names Friend. Snake turns
      // to Rogue if Mage has SnakeVenom from Me, but still picks Mage if the venom is Friend's.
      // Without further words a buff gets 3 rounds and the parameter "5". A count of -1 is passed
      // on unchanged and is not treated like a buff about to end: with AddAttack at 2, Bard sings
      // its FearlessSong when AddMagicAttack is at -1, but its HeroicSong when it is at 1.
      buffs.AddBuff(EnumFromName<BuffId>(what).value(), fighter, verb == "has" ? me : mate, ParseInt(count).value_or(3),
                    param.empty() ? "5" : param);
    } else if (verb == "stacks") {
      // The number counts applications, each made by Me, and is not a level that is set directly:
      // "Tank stacks Wood 6" calls TryApplyStatus six times. Bush is expected to aim at Tank after
      // six and at Mage after seven. Unlike "has", this verb has no default, and stoi throws if
      // the number is missing.
      for (int i = 0; i < std::stoi(count); ++i)
        buffs.TryApplyStatus(EnumFromName<ElementType>(what).value(), me, fighter);
    } else if (verb == "lacks") {
      // Shortens a copy of the skill list and stores it as the base skills, which lets a case
      // reach choices that another skill would hide. Arcblade starts with ArcbladeDischarge, and
      // without it the case with an Ice Tank expects ArcbladeThunderSlash. Erasing an id that is
      // not in the list changes nothing and raises no error, so spell it as the config does.
      std::vector<std::string> skills = fighter->Data()->SkillIds();
      std::erase(skills, what);
      fighter->Data()->SetBaseSkills(skills);
    } else if (verb == "uses") {
      // Leaves the fighter as if it had cast the skill on an earlier turn, but no SP is spent and
      // nobody is hit. "Me uses DemonArmor" thus puts DemonForgedFighter in its armoured state
      // with 0 SP, where it picks DemonWave. Adding "Me sp 100" after it makes that
      // DemonPierceCannon.
      for (const SkillActionConfig& action : ConfigManager::GetSkillConfig(what)->skillActions) {
        // Whatever the skill does besides buffing its user is another type of action and is passed
        // over, which keeps the foes as the other steps describe them.
        if (action.type != SkillActionType::AddBuffToSelf) continue;
        // The action's text holds a buff, its rounds and its parameter, separated by commas. If
        // one of the three is missing, at() throws, so the test fails instead of going on with a
        // half-described buff.
        const auto fields = Split(action.param, ',');
        // Going through "has" reuses its parsing and its defaults, and it makes Me the source.
        // That suits a buff on oneself as long as Me is the fighter named, as it is in the cases
        // that use this verb.
        Apply(fighter, "has", fields.at(0), fields.at(1), fields.at(2));
      }
    } else {
      // A verb that matches nothing above ends here, so a misspelt one fails at value() instead of
      // being skipped. The number replaces the old value and is not added to it: "Rogue
      // PhysicalAttack 500" turns 60 into 500.
      attributes.SetAttributeValue(EnumFromName<AttributeKey>(verb).value(), std::stoi(what));
    }
  }

  // Declared first, so it is built before the AI and destroyed after it, whatever the order in an
  // initializer list. The fighters that me and mate point at were added to this battle, so neither
  // pointer may be used once the Field is gone.
  TestBattle battle;
  // Kept for the life of the Field, because one Decide call can influence the next. Creating an AI
  // for each call would take away the effect of the "decides" steps.
  std::unique_ptr<IBattleAI> ai;
  // Plain pointers that own nothing. They are set in the constructor's body, before the first
  // step, and hold no usable value until then.
  Character *me, *mate;
};

// The expected decision is the skill id followed by the uids of the targets, and a lone id such as
// BloodyMoonHowl stands for a decision without targets. Neighbouring cases often differ in one
// fact and so pin a rule from both sides: BloodMage uses BloodThorns at 35 percent HP and
// BloodMagic at 34. If a limit moves, both cases of such a pair have to move with it. An empty
// situation tests the starting position.
constexpr struct {
  // Ids are looked up as they stand, so they have to match the configs letter for letter, Durid
  // and Hamster_PorkSteak included. Plain character pointers let the whole table be constexpr.
  const char *fighter, *situation, *decision;
} kCases[] = {
    {"AncientTreant", "", "TreeSlam Rogue"},
    {"AncientTreant", "Tank Defense 20; Tank hp 20", "TreeSlam Tank"},
    {"AncientTreant", "Mage taunts", "TreeSlam Mage"},
    {"AncientTreant", "Me sp 100; Rogue has Stealth", "AncientRootSurge Tank Mage"},

    {"Arcblade", "", "ArcbladeDischarge Tank Rogue Mage"},
    {"Arcblade", "Rogue hp 0; Mage hp 0", "ArcbladeThunderSlash Tank"},
    {"Arcblade", "Me lacks ArcbladeDischarge; Tank is Ice", "ArcbladeThunderSlash Tank"},
    {"Arcblade", "Me sp 100", "ArcbladeChainFlash Tank Rogue Mage"},

    {"Bard", "", "BardHeroicSong Me Friend"},
    {"Bard", "Side has AddAttack 2; Side has AddMagicAttack -1", "BardFearlessSong Me Friend"},
    {"Bard", "Side has AddAttack 2; Side has AddMagicAttack 1", "BardHeroicSong Me Friend"},
    {"Bard", "Side has AddAttack; Side borrows AddMagicAttack", "BardHeroicSong Me Friend"},
    {"Bard", "Side has AddAttack; Side has AddMagicAttack; Side has AddDefense; Side has AddMaxHp",
     "BardLuckyStrike Tank"},
    {"Bard", "Me sp 100", "BardEncore Me Friend"},

    {"Bat", "", "BatSonicWave Tank"},
    {"Bat", "Tank has ReduceDefense 2", "BatSonicWave Rogue"},
    {"Bat", "Foes has ReduceDefense; Rogue is Light", "ShadowWave Rogue"},
    {"Bat", "Foes has ReduceDefense -1", "BatSonicWave Tank"},
    {"Bat", "Foes has ReduceDefense; Tank taunts", "ShadowWave Tank"},
    {"Bat", "Me sp 100", "BatSwarm Tank Rogue Mage"},

    {"BirdKing", "Me borrows AddSpeed", "BirdKingFlightBarrier Me"},
    {"BirdKing", "Me has AddSpeed 2; Tank taunts", "BirdKingGaleSummon Mage"},
    {"BirdKing", "Me has AddSpeed; Me lacks BirdKingGaleSummon", "BirdKingTalon Tank"},
    {"BirdKing", "Me sp 100", "BirdKingHundredWings Tank Rogue Mage"},

    {"BloodMage", "Me hp 50", "BloodMageCrimsonSacrifice Me"},
    {"BloodMage", "Me borrows AddMagicAttack", "BloodMageBloodThorns Tank Rogue Mage"},
    {"BloodMage", "Me hp 35", "BloodMageBloodThorns Tank Rogue Mage"},
    {"BloodMage", "Me hp 34", "BloodMageBloodMagic Mage"},
    {"BloodMage", "Me sp 100", "BloodMageBloodVengeance Tank Rogue Mage"},

    {"BloodyWolf", "", "BloodyBite Tank"},
    {"BloodyWolf", "Tank has AddShield", "BloodyBite Rogue"},
    {"BloodyWolf", "Foes has Bleed; Tank has Bleed", "BloodyBite Rogue"},
    {"BloodyWolf", "Me hp 39", "BloodyFeast Mage"},
    {"BloodyWolf", "Me sp 100; Tank borrows Bleed", "BloodyBite Tank"},
    {"BloodyWolf", "Me sp 100; Mage has Bleed", "BloodyMoonHowl"},
    {"BloodyWolf", "Me sp 100; Foes has AddShield", "BloodyMoonHowl"},

    {"BugGirl", "", "BugGirlHardening Me"},
    {"BugGirl", "Me borrows AddDefense; Rogue PhysicalAttack 500", "BugGirlProvoke Mage"},
    {"BugGirl", "Me has AddDefense; Mage hp 0", "BugGirlProvoke Rogue"},
    {"BugGirl", "Me has AddDefense; Rogue has Taunt", "BugGirlPincerStrike Tank"},
    {"BugGirl", "Me sp 100", "BugGirlDeadlyPincer Tank"},

    {"Bush", "Tank stacks Wood 1; Rogue is Fire", "GreenLeafRay Mage"},
    {"Bush", "Mage is Electric", "GreenLeafRay Mage"},
    {"Bush", "Tank stacks Wood 6; Rogue is Wood; Mage is Fire", "GreenLeafRay Tank"},
    {"Bush", "Tank stacks Wood 7; Rogue is Wood; Mage is Fire", "GreenLeafRay Mage"},
    {"Bush", "Me hp 69", "LifeDrain Tank"},

    {"CrossKnight", "Me has AddDamageBonus 1", "CrossOath Me"},
    {"CrossKnight", "Me borrows AddDamageBonus", "CrossOath Me"},
    {"CrossKnight", "Me has AddDamageBonus 2; Me waits; Tank taunts", "CrossSlash Rogue"},
    {"CrossKnight", "Me has AddDamageBonus; Me lacks CrossSlash", "CrossThrust Tank"},
    {"CrossKnight", "Me sp 100", "CrossJudgement Tank Rogue"},

    {"DeathHound", "", "DeathHoundGhostFlame Mage"},
    {"DeathHound", "Tank is Light", "DeathHoundGhostFlame Tank"},
    {"DeathHound", "Tank is Wood", "DeathHoundBiteFire Tank"},
    {"DeathHound", "Me sp 100; Tank has DeathGrip", "DeathHoundDeathGrip Rogue"},
    {"DeathHound", "Me sp 100; Tank has DeathGrip; Tank taunts", "DeathHoundGhostFlame Tank"},

    {"Demon", "", "Fireball Tank"},
    {"Demon", "Mage is Wood", "Fireball Mage"},
    {"Demon", "Rogue stacks Fire 1", "DemonFlameClaw Rogue"},
    {"Demon", "Rogue stacks Fire 1; Mage taunts", "Fireball Mage"},
    {"Demon", "Me sp 100; Mage taunts", "DemonInferno Tank Rogue Mage"},

    {"DemonForgedFighter", "Me sp 100", "DemonArmor Me"},
    {"DemonForgedFighter", "Me uses DemonArmor", "DemonWave Tank Rogue Mage"},
    {"DemonForgedFighter", "Me uses DemonArmor; Tank hp 0; Mage hp 0", "DemonSlash Rogue"},
    {"DemonForgedFighter", "Me uses DemonArmor; Me sp 100", "DemonPierceCannon Tank Rogue Mage"},

    {"DivineBishop", "Me sp 100; Rogue is Dark", "DivineBishopHolyLight Rogue"},
    {"DivineBishop", "Me sp 100; Friend hp 0", "DivineBishopResurrection Me"},
    {"DivineBishop", "Friend hp 59; Tank taunts", "DivineBishopHolyLight Friend"},
    {"DivineBishop", "Me hp 55; Friend MaxHp 300; Friend hp 50", "DivineBishopHolyLight Friend"},
    {"DivineBishop", "Friend hp 60; Me hp 79", "DivineBishopGroupHealing Me Friend"},
    {"DivineBishop", "Friend hp 60; Me hp 80", "DivineBishopHolyLight Mage"},

    {"Durid", "Me has AddAttack; Friend has AddAttack 1", "DruidWolfHowl Me Friend"},
    {"Durid", "Side has AddAttack -1; Tank has SnakeVenom", "DruidSnakeFang Rogue"},
    {"Durid", "Side has AddAttack; Foes has SnakeVenom; Tank taunts", "DruidEagleClaw Mage"},
    {"Durid", "Me sp 100", "DruidBearForm Me"},
    {"Durid", "Me uses DruidBearForm; Me sp 100", "FrenziedClaws Rogue"},
    {"Durid", "Me uses DruidBearForm; Me sp 0; Rogue has ReduceAttack", "BearHug Tank"},
    {"Durid", "Me uses DruidBearForm; Me sp 0; Foes has ReduceAttack", "ClawStrike Rogue"},

    {"Eagle", "Me has AddSpeed -1; Me sp 100", "OwlFlapWings Me"},
    {"Eagle", "Me borrows AddSpeed; Me sp 100", "EagleSkyStrike Mage"},
    {"Eagle", "Me has AddSpeed; Mage taunts", "EaglePreyMark Mage"},
    {"Eagle", "Me has AddSpeed; Mage taunts; Mage has PreyMark", "EaglePreyMark Tank"},
    {"Eagle", "Me has AddSpeed; Foes has PreyMark", "EagleWindClaw Tank"},
    {"Eagle", "Me has AddSpeed; Foes has PreyMark; Mage taunts", "EagleWindClaw Mage"},

    {"ElfArcher", "Me has AddSpeed 1", "SpeedSurge Me"},
    {"ElfArcher", "Me has AddSpeed; Tank has Taunt", "SwiftShot Tank"},
    {"ElfArcher", "Me has AddSpeed; Mage is Electric", "ElfArrow Mage"},
    {"ElfArcher", "Me has AddSpeed; Me MagicAttack 500", "ElfArrow Mage"},
    {"ElfArcher", "Me has AddSpeed; Me MagicAttack 500; Mage is Fire", "SwiftShot Mage"},
    {"ElfArcher", "Me sp 100", "ArrowRain Tank Rogue Mage"},

    {"EvilEyeMage", "", "EvilEyeHypnosis Mage"},
    {"EvilEyeMage", "Mage has Sleep", "EvilEyeDazzle Tank Rogue Mage"},
    {"EvilEyeMage", "Mage has Sleep; Foes has ReduceAttack", "ShadowWave Rogue"},
    {"EvilEyeMage", "Mage has Sleep; Me sp 100", "EvilEyeGaze Rogue"},
    {"EvilEyeMage", "Mage has Sleep; Mage taunts; Foes has ReduceAttack; Me sp 100", "ShadowWave Mage"},

    {"Fairy", "Friend hp 60", "GroupRegen Me Friend"},
    {"Fairy", "Friend hp 59", "Heal Friend"},
    {"Fairy", "Friend has Regeneration", "GroupInspire Me Friend"},
    {"Fairy", "Me sp 100", "FairyStarfall Tank Rogue Mage"},

    {"FairyQueen", "Me hp 50; Friend hp 70; Friend has ReduceSpeed", "FairyQueenHeal Friend"},
    {"FairyQueen", "Side has ReduceSpeed; Me hp 70; Friend MaxHp 300; Friend hp 50", "FairyQueenHeal Friend"},
    {"FairyQueen", "Side has ReduceSpeed; Me hp 90; Friend MaxHp 300; Friend hp 80", "FairyQueenHeal Friend"},
    {"FairyQueen", "Me hp 79; Friend has ReduceSpeed", "FairyQueenHeal Me"},
    {"FairyQueen", "Friend has ReduceSpeed", "FairyQueenHeal Friend"},
    {"FairyQueen", "Me hp 80; Rogue sp 50", "FairyQueenAttack Rogue"},
    {"FairyQueen", "Me sp 100", "FairyQueenBloom Tank Rogue Mage"},

    {"FemaleAssassin", "Me sp 100", "FemaleAssassinStealth Me"},
    {"FemaleAssassin", "Me has Stealth", "FemaleAssassinThrowKnife Mage"},
    {"FemaleAssassin", "Me has Stealth; Me sp 100; Tank has Taunt", "FemaleAssassinAssassinate Tank"},

    {"FemaleAxeWarrior", "", "Frenzy Me"},
    {"FemaleAxeWarrior", "Me has AddAttack", "Sweep Tank Rogue"},
    {"FemaleAxeWarrior", "Me sp 100", "BerserkSoul Me"},
    {"FemaleAxeWarrior", "Me uses BerserkSoul", "SweepAll Tank Rogue Mage"},
    {"FemaleAxeWarrior", "Me uses BerserkSoul; Tank hp 0; Mage hp 0", "FrenzyCombo Rogue"},

    {"FemaleGuardian", "Tank has Taunt", "Provoke Rogue"},
    {"FemaleGuardian", "Foes has Taunt", "Provoke Tank"},
    {"FemaleGuardian", "Me decides", "ShieldBash Tank"},
    {"FemaleGuardian", "Me decides; Me decides", "Provoke Tank"},
    {"FemaleGuardian", "Me decides; Me sp 100; Me decides; Me sp 0", "Provoke Tank"},

    {"FemalePirate", "", "PirateCannon Mage"},
    {"FemalePirate", "Tank has Taunt", "PirateCannon Tank"},
    {"FemalePirate", "Mage is Fire", "PirateSlash Rogue"},
    {"FemalePirate", "Mage is Fire; Me lacks PirateSlash", "PirateCannon Rogue"},
    {"FemalePirate", "Me sp 100", "PirateBroadside Tank Rogue Mage"},

    {"FireDancer", "Me has ElementDamageUp 3 Fire:25; Friend has ElementDamageUp 1 Fire:25", "FlameInspire Me Friend"},
    {"FireDancer", "Side has ElementDamageUp 2 Fire:25", "Fireball Mage"},
    {"FireDancer", "Side has ElementDamageUp 2 Fire:25; Mage stacks Fire 1", "FireDanceCombo Mage"},
    {"FireDancer", "Me sp 100", "CrimsonWarDance Tank Rogue Mage"},

    {"FlowerKnight", "Me has AddShield -1", "MagicShield Me"},
    {"FlowerKnight", "Me borrows AddShield 2", "WoodEnchant Me"},
    {"FlowerKnight", "Me has AddShield; Me uses WoodEnchant", "PirateSlash Rogue"},
    {"FlowerKnight", "Me sp 100; Tank has Taunt", "SwordDanceCombo Tank"},

    {"ForestGuardian", "Me sp 100; Me borrows ForestWill", "ForestGuardianWill Me Friend"},
    {"ForestGuardian", "Me sp 100; Me has ForestWill", "GreenWave Tank Rogue Mage"},
    {"ForestGuardian", "Rogue is Wood; Mage is Wood", "ForestCharge Tank"},
    {"ForestGuardian", "Rogue stacks Wood 4; Mage is Wood", "GreenWave Tank Rogue Mage"},

    {"ForestLizard", "Mage taunts", "LizardTailSweep Tank Rogue"},
    {"ForestLizard", "Rogue hp 0", "LizardBite Tank"},
    {"ForestLizard", "Me sp 100; Tank is Electric", "LizardAmbush Tank"},

    {"FrogKing", "Me borrows AddMaxHp", "FrogKingGiantify Me"},
    {"FrogKing", "Me has AddMaxHp; Mage hp 0; Tank has ReduceDefense", "FrogKingCroak Tank Rogue"},
    {"FrogKing", "Me has AddMaxHp; Mage has ReduceDefense 1; Tank has ReduceDefense 1", "FrogKingSlap Rogue"},
    {"FrogKing", "Me sp 100", "FrogKingMountainPress Tank Rogue Mage"},

    {"FrostBane", "Tank is Wood", "FrostbaneFlameSlash Tank"},
    {"FrostBane", "Tank stacks Ice 2; Rogue stacks Ice 1", "FrostbaneIceThorn Tank"},
    {"FrostBane", "Tank stacks Ice 2; Tank leads; Rogue is Fire", "FrostbaneIceThorn Rogue"},
    {"FrostBane", "Mage is Ice; Mage taunts", "FrostbaneFlameSlash Mage"},
    {"FrostBane", "Me sp 100; Mage taunts", "FrostbaneSongOfIceAndFire Tank Rogue Mage"},

    {"GothicGal", "Me hp 40", "GothicGalDollBearBomb Mage"},
    {"GothicGal", "Me hp 39", "GothicGalDontComeCloser Me"},
    {"GothicGal", "Me hp 39; Me borrows DamageBlock; Tank taunts", "GothicGalDollBearBomb Tank"},
    {"GothicGal", "Me hp 39; Me sp 100", "GothicGalSpinningScythe Mage"},

    {"Griffin", "Me has AddAttack 2; Me has AddMagicAttack 1", "GriffinWarCry Me"},
    {"Griffin", "Me uses GriffinWarCry; Rogue has ReduceSpeed", "GriffinWhirlwind Mage"},
    {"Griffin", "Me uses GriffinWarCry; Foes has ReduceSpeed; Tank is Ice", "GriffinThunderStrike Tank"},
    {"Griffin", "Me sp 100; Tank taunts", "GriffinStormBolt Tank Rogue Mage"},

    {"Hamster", "", "HamsterActCute Me"},
    {"Hamster", "Me has ActCute", "HamsterChargeUp Me"},
    {"Hamster", "Me sp 100", "HamsterSeedMissile Mage"},
    {"Hamster", "Me sp 100; Tank taunts", "HamsterSeedMissile Tank"},

    {"Hamster_PorkSteak", "Me has ActCute", "PorkSteakChargeUp Me"},

    {"HarpyGirl", "Friend hp 59", "HarpyHealingWind Me Friend"},
    {"HarpyGirl", "Side hp 79", "HarpyHealingWind Me Friend"},
    {"HarpyGirl", "Friend hp 60", "OwlFlapWings Me"},
    {"HarpyGirl", "Me has AddSpeed; Tank taunts", "HarpyFeatherBlade Tank"},
    {"HarpyGirl", "Me sp 100; Friend hp 10", "HarpySkyRendClaws Mage"},

    {"HeavyKnight", "", "CounterStance Me"},
    {"HeavyKnight", "Me uses CounterStance; Friend hp 60", "Guard Friend"},
    {"HeavyKnight", "Me uses CounterStance; Friend hp 60; Friend has AddShield", "HeavyCleave Tank"},

    {"HolyCleric", "Friend hp 79", "HolyClericHeal Friend"},
    {"HolyCleric", "Me hp 70; Friend MaxHp 300; Friend hp 50", "HolyClericHeal Friend"},
    {"HolyCleric", "Friend hp 80", "HolyClericBlessing Friend"},
    {"HolyCleric", "Friend hp 80; Friend retreats", "HolyClericBlessing Me"},
    {"HolyCleric", "Side has AddDamageReduction 2; Side waits; Tank is Dark", "HolyClericLightBolt Tank"},
    {"HolyCleric", "Me sp 100", "HolyClericDawnBell Tank Rogue Mage"},

    {"HungrySnake", "", "HungrySnakeBelly Me"},
    {"HungrySnake", "Tank taunts", "HungrySnakeChomp Tank"},
    {"HungrySnake", "Tank taunts; Me hp 69", "HungrySnakeBelly Me"},
    {"HungrySnake", "Me Speed 1; Me MaxHp 150; Tank hp 10", "HungrySnakeChomp Mage"},
    {"HungrySnake", "Me sp 100", "HungrySnakeDevour Mage"},

    {"Hydra", "Me sp 100; Me hp 35", "HydraAllOutAssault Mage"},
    {"Hydra", "Me sp 100; Me hp 25", "HydraDoubleBite Rogue"},
    {"Hydra", "Rogue has ReduceSpeed; Tank is Light", "HydraNineHeadBurst Tank"},

    {"IceDragonWitch", "Tank stacks Ice 2", "IceDragonWitchFreezeRay Tank"},
    {"IceDragonWitch", "Tank stacks Ice 2; Tank leads", "IceDragonWitchFreezeRay Rogue"},
    {"IceDragonWitch", "Tank stacks Ice 3; Rogue is Ice; Mage is Ice", "IceDragonWitchIceDragonSpin Mage"},
    {"IceDragonWitch", "Me sp 100", "IceDragonWitchFrozenWorld Tank Rogue Mage"},

    {"InternMage", "Me sp 49; Mage has Stealth", "FrostWind Tank Rogue Mage"},
    {"InternMage", "Mage hp 0", "Fireball Tank"},
    {"InternMage", "Me sp 50", "ElementChant Me"},
    {"InternMage", "Me sp 100", "ElementBurst Tank Rogue Mage"},

    {"Jeanne", "Me hp 60; Tank is Dark", "JeanneHolySlash Tank"},
    {"Jeanne", "Me hp 59; Foes has Stealth; Me sp 100", "JeanneDivineBlessing Me"},
    {"Jeanne", "Me sp 100", "JeanneRaiseBanner Tank Rogue"},
    {"Jeanne", "Me uses JeanneRaiseBanner", "JeanneHolySlashAll Tank Rogue Mage"},

    {"Mantis", "", "MantisSharpenBlade Me"},
    {"Mantis", "Me borrows AddAttack; Tank borrows Laceration", "MantisScissorHand Tank"},
    {"Mantis", "Me has AddAttack; Foes has Laceration; Tank has Laceration", "MantisScissorHand Rogue"},
    {"Mantis", "Me sp 100", "MantisGuillotine Tank"},

    {"MoonLightArcher", "Me sp 50", "MoonGather Me"},
    {"MoonLightArcher", "Me sp 49", "MoonArrow Mage"},
    {"MoonLightArcher", "Rogue is Fire", "MoonArrow Rogue"},
    {"MoonLightArcher", "Rogue is Fire; Tank has MoonEclipse", "MoonArrow Tank"},
    {"MoonLightArcher", "Me sp 100; Tank has MoonEclipse", "MoonEclipseArrow Rogue"},
    {"MoonLightArcher", "Me sp 100; Tank has MoonEclipse; Tank taunts", "MoonEclipseArrow Tank"},

    {"Mushroom", "Mage has ReduceDefense", "MushroomSlimeSpray Rogue"},
    {"Mushroom", "Tank has ReduceDefense; Tank taunts", "MushroomSlap Tank"},
    {"Mushroom", "Me sp 100; Friend hp 90", "MushroomUmbrella Friend"},
    {"Mushroom", "Me sp 100; Friend hp 10; Friend retreats", "MushroomUmbrella Me"},
    {"Mushroom", "Me sp 100; Side has AddShield", "MushroomSlimeSpray Mage"},

    {"NightHorn", "Tank stacks Electric 1", "NightHornDischarge Rogue"},
    {"NightHorn", "Tank stacks Electric 3; Rogue is Electric; Mage is Electric", "NightHornRam Rogue"},
    {"NightHorn", "Me sp 100; Tank is Ice", "NightHornThunderCharge Tank"},

    {"Owl", "Mage taunts; Rogue borrows HuntMark", "OwlLockPrey Tank"},
    {"Owl", "Rogue has HuntMark; Me has AddSpeed 1", "OwlFlapWings Me"},
    {"Owl", "Rogue has HuntMark; Me has AddSpeed 2", "OwlPeck Tank"},
    {"Owl", "Rogue has HuntMark; Me has AddSpeed; Me sp 100", "OwlEagleStrike Rogue"},
    {"Owl", "Rogue has HuntMark; Me has AddSpeed; Me sp 100; Tank taunts", "OwlEagleStrike Tank"},

    {"Pangolin", "", "PangolinBurrow Me"},
    {"Pangolin", "Me has Burrow", "PangolinGroundBreak Mage"},
    {"Pangolin", "Me sp 100; Tank taunts", "PangolinDrillBit Tank"},

    {"PhoenixWarrior", "Rogue stacks Fire 1", "ScorchEarth Tank Rogue Mage"},
    {"PhoenixWarrior", "Rogue stacks Fire 1; Mage stacks Fire 1; Tank taunts", "FireSlash Rogue"},
    {"PhoenixWarrior", "Rogue hp 0; Mage stacks Fire 1", "FireSlash Tank"},
    {"PhoenixWarrior", "Me sp 100", "PhoenixNirvana Tank Rogue Mage"},

    {"RainbowSlime", "Rogue hp 25", "RainbowSlimeMagic Rogue"},
    {"RainbowSlime", "Rogue hp 25; Rogue is Fire; Mage MaxHp 200; Mage hp 25", "RainbowSlimeMagic Mage"},
    {"RainbowSlime", "Tank taunts", "RainbowSlimeMagic Tank"},
    {"RainbowSlime", "Me sp 100", "RainbowSlimeWave Tank Rogue Mage"},

    {"Razer", "", "RazerCharged Me"},
    {"Razer", "Me has Charged; Tank is Ice", "RazerBite Tank"},
    {"Razer", "Me sp 100; Mage has Paralysis", "RazerParalysisRay Rogue"},
    {"Razer", "Me sp 100; Foes has Paralysis", "RazerParalysisRay Mage"},

    {"RedSnakeQueen", "Friend hp 0; Foes has Stealth; Me sp 100", "RedSnakeQueenSummon Me"},
    {"RedSnakeQueen", "Tank is Wood", "RedSnakeQueenBite Tank"},
    {"RedSnakeQueen", "Rogue has RedVenom 1", "RedSnakeQueenBite Rogue"},
    {"RedSnakeQueen", "Rogue has RedVenom -1", "RedSnakeQueenBite Tank"},
    {"RedSnakeQueen", "Me sp 100", "RedSnakeQueenTide Tank Rogue Mage"},

    {"Scorpion", "Me hp 70; Me sp 80", "ScorpionLifeForEnergy Me"},
    {"Scorpion", "Me hp 60; Me sp 60", "ScorpionSting Rogue"},
    {"Scorpion", "Me hp 59; Me sp 99", "ScorpionSting Rogue"},
    {"Scorpion", "Me sp 100; Mage taunts", "ScorpionCrimsonTail Mage"},

    {"Seravine", "Friend hp 69", "SeravineHolyWingProtection Me Friend"},
    {"Seravine", "Friend hp 69; Friend has AddShield", "SeravineWindWhisper Rogue"},
    {"Seravine", "Me has SkillOverride 3 SeravineWindWhisper:SeravineWindWingWord; Tank taunts",
     "SeravineWindWingWord Tank Rogue Mage"},
    {"Seravine", "Me sp 100", "SeravineSkyHymn Tank Rogue Mage"},

    {"SerpentSiren", "Tank has SuffocateBind -1", "SerpentBind Mage"},
    {"SerpentSiren", "Tank has SuffocateBind 2", "SerpentSwarm Tank Rogue Mage"},
    {"SerpentSiren", "Me sp 100; Foes has Stealth", "SerpentMirage Me"},
    {"SerpentSiren", "Me uses SerpentMirage; Me sp 100", "SerpentGarrote Tank"},
    {"SerpentSiren", "Me uses SerpentMirage; Tank has Garrote", "SerpentFang Mage"},
    {"SerpentSiren", "Me uses SerpentMirage; Me sp 100; Me hp 35", "MirageDissolve Me"},

    {"SilverDragonKnight", "Me borrows AddDamageBonus", "DragonRoar Me"},
    {"SilverDragonKnight", "Me has AddDamageBonus 1", "DragonLance Tank"},
    {"SilverDragonKnight", "Me has AddDamageBonus; Me uses SilverDragonDescent", "DragonLance0 Tank"},
    {"SilverDragonKnight", "Me sp 100", "SilverDragonDescent Tank Rogue Mage"},

    {"Snake", "Mage borrows SnakeVenom", "SnakePoisonFang Mage"},
    {"Snake", "Mage has SnakeVenom", "SnakePoisonFang Rogue"},
    {"Snake", "Foes has SnakeVenom", "SnakeBite Rogue"},
    {"Snake", "Foes has SnakeVenom; Foes has ReduceSpeed; Me lacks SnakePoisonFang", "SnakeBite Mage"},
    {"Snake", "Me sp 100; Tank taunts", "SnakeStrangle Tank"},

    {"Spider", "Rogue has ReduceSpeed", "SpiderWebBind Mage"},
    {"Spider", "Me Speed 500; Tank has Poison 3 8", "SpiderPoisonBite Tank"},
    {"Spider", "Me Speed 500; Foes has Poison 3 9", "SpiderPoisonBite Mage"},
    {"Spider", "Me sp 100; Tank taunts", "SpiderToxicMist Tank Rogue Mage"},

    {"SpiderQueen", "Friend hp 0", "SpiderQueenSummon Me"},
    {"SpiderQueen", "Tank has ReduceSpeed; Rogue has ReduceSpeed; Mage has ReduceSpeed 1",
     "SpiderQueenWebField Tank Rogue Mage"},
    {"SpiderQueen", "Foes has ReduceSpeed -1; Rogue is Light", "SpiderQueenMagicToxin Rogue"},
    {"SpiderQueen", "Foes has ReduceSpeed; Foes has Poison 3 9", "SpiderQueenMagicToxin Mage"},
    {"SpiderQueen", "Me sp 100", "SpiderQueenDetonate Tank Rogue Mage"},

    {"Sprout", "Tank is Fire", "SproutSeed Rogue"},
    {"Sprout", "Foes has Seed; Rogue is Electric", "GreenLeafBlade Rogue"},
    {"Sprout", "Me sp 100; Foes stacks Wood 3", "SproutOvergrowth Tank Rogue Mage"},
    {"Sprout", "Me sp 100; Foes stacks Wood 4", "SproutSeed Tank"},

    {"StormHammer", "", "StormHammerCharge Me"},
    {"StormHammer", "Me has ThunderCharge; Mage taunts", "StormHammerHeavyStrike Mage"},
    {"StormHammer", "Me has ThunderCharge; Me lacks StormHammerHeavyStrike", "StormHammerCharge Me"},
    {"StormHammer", "Me sp 100", "StormHammerThunderMight Tank Rogue Mage"},

    {"VampireBat", "Me hp 61", "ShadowWave Mage"},
    {"VampireBat", "Me hp 60", "VampireBatBloodSuck Rogue"},
    {"VampireBat", "Me sp 100; Tank is Light", "VampireBatBloodMoon Tank"},

    {"Werewolf", "Mage has ReduceAttack -1", "TerrorHowl Tank Rogue Mage"},
    {"Werewolf", "Tank has ReduceAttack 2; Mage has Stun", "Pounce Rogue"},
    {"Werewolf", "Tank taunts", "Pounce Tank"},
    {"Werewolf", "Tank taunts; Tank leads", "TerrorHowl Tank"},
    {"Werewolf", "Me sp 100; Rogue has Stun", "WerewolfFrostMaul Mage"},
    {"Werewolf", "Me sp 100; Foes has Stun", "WerewolfFrostMaul Tank"},

    {"WhiteTiger", "Mage stacks Ice 1", "WhiteTigerBlueFlame Mage"},
    {"WhiteTiger", "Foes stacks Ice 3; Tank has Laceration", "WhiteTigerClaw Rogue"},
    {"WhiteTiger", "Me sp 100", "WhiteTigerRampage Tank"},

    {"WoodGiant", "Tank is Fire; Mage taunts", "GiantWoodSweep Tank Rogue"},
    {"WoodGiant", "Rogue is Wood", "GiantWoodSmash Tank"},
    {"WoodGiant", "Rogue is Wood; Tank has Stun", "GiantWoodSmash Rogue"},
    {"WoodGiant", "Me sp 100", "GiantWoodQuake Tank Rogue Mage"},

    {"Yukina", "Tank stacks Ice 1", "FrostWind Tank Rogue Mage"},
    {"Yukina", "Tank stacks Ice 1; Rogue is Ice", "FrostbaneIceThorn Tank"},
    {"Yukina", "Rogue taunts", "FrostbaneIceThorn Rogue"},
    {"Yukina", "Foes is Ice", "FrostbaneIceThorn Mage"},
    {"Yukina", "Me sp 100", "YukinaSnowBurial Tank Rogue Mage"},
};

// Puts one question to each AI for each case and compares the answer as text, so a new rule needs
// just another entry in the table.
TEST(ScriptedBattleAI, DecidesByItsRules) {
  for (const auto& [fighter, situation, expected] : kCases) {
    // Each case gets a Field of its own, so no buff, HP change or AI memory passes from one to the
    // next and the entries can be put in any order.
    Field field(fighter, situation);
    // If the AI decides nothing, a default decision takes its place. The comparison below then
    // fails under the case's own name, where reading an empty optional would not be allowed.
    const BattleDecision decision = field.Decide().value_or(BattleDecision{});
    std::string text = decision.SkillId;
    // Targets are joined in the order in which the AI lists them, so "Tank Rogue Mage" and "Mage
    // Rogue Tank" count as different answers.
    for (const Ref<Character>& target : decision.Targets) text += " " + target->Uid();
    // EXPECT lets the remaining cases run after a mismatch. The message names the fighter and the
    // situation because all cases share this one statement.
    EXPECT_EQ(text, expected) << fighter << ": " << situation;
  }
}

// Holds every configured character to one rule, whether or not the table above has cases for it,
// and therefore expects no particular skill. A newly configured character is covered without any
// change here.
TEST(ScriptedBattleAI, NeverSinglesOutAHiddenOpponent) {
  // The list of characters is read straight from the tables before the first Field exists, so the
  // configs have to be loaded at this point.
  ConfigManager::EnsureLoaded();
  for (const CharacterConfig* fighter : ConfigManager::Tables().characters.list)
    for (const std::string state : {"Me sp 0", "Me sp 100", "Me sp 100; Side hp 30", "Mage taunts"}) {
      // The checks below do not say whom they are about. The trace adds the character and the
      // state to the message of any failure in this scope.
      SCOPED_TRACE(fighter->characterId + ": " + state);
      // Stealth goes on all three foes, so there is no visible one to turn to instead. The added
      // states bring in full SP, low HP on Me's side and a taunt. With "Mage taunts" Me is drawn
      // to a foe that it still may not single out.
      Field field(fighter->characterId, "Foes has Stealth; " + state);
      // The second question reaches AIs whose answer changes from call to call, as
      // FemaleGuardian's does in the table. Neither decision is played, so no skill effect from
      // the first turn reaches the second.
      for (int turn = 0; turn < 2; ++turn) {
        const auto decision = field.Decide();
        // Deciding nothing is accepted, since with all foes hidden there may be no fitting target.
        // The loop then goes on to the second turn, so an empty first answer does not end the
        // check.
        if (!decision || fighter->aiId == "DemonGodTrial") continue;  // it acts with or without a target
        const SkillConfig* skill = ConfigManager::FindSkillConfig(decision->SkillId);
        // ASSERT and not EXPECT, because the config is dereferenced further down. A failure here
        // ends the whole test, with the remaining characters unchecked.
        ASSERT_TRUE(skill);
        // An AI that names a skill has to name a target too. Without this check an empty list
        // would pass unnoticed, as the loop below would have nothing to look at.
        EXPECT_FALSE(decision->Targets.empty());
        for (const Ref<Character>& target : decision->Targets) {
          // The target is dereferenced next, so an empty reference has to stop the test here.
          ASSERT_TRUE(target);
          // Both halves are needed. IsAlly picks out the opponents, since Me fights among the
          // enemies, and so a heal aimed at Friend passes. IsSingleTarget leaves room for skills
          // that hit several fighters, which may still catch a hidden one: in the table,
          // InternMage's FrostWind lists Mage although Mage has Stealth.
          EXPECT_FALSE(target->IsAlly() && BattleTargetSelector::IsSingleTarget(skill->skillTargetType));
        }
      }
    }
}

}  // namespace
}  // namespace sixfold
