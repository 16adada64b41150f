// The fighters' records fit their AIs, and the AIs make use of them.
#include <gmock/gmock.h>

#include <map>
#include <set>

#include "battle/BattleEvents.h"
#include "battle/BattleSettings.h"
#include "data/ConfigManager.h"
#include "data/configs/ConfigTables.h"
#include "engine/core/Log.h"
#include "engine/platform/Random.h"
#include "support/TestBattle.h"

namespace sixfold {
namespace {

using enum SkillTargetType;
constexpr bool kSp = true, kPlain = false;

// What each AI takes for granted. With a buff that is shorter, or permanent, it would renew it and do nothing else.
constexpr struct {
  // Two tests read this table. One compares each row with the skill's config: whether it is an SP
  // skill, whom it targets and, where buff is set, that the buff lasts for leastRounds or more.
  // The other adds the skill to those that the fighter has to use in battle. A skill that gives
  // two buffs has two rows, like BardHeroicSong with AddAttack and AddMagicAttack, both for at
  // least 4 rounds. Without a buff the duration is left unchecked.
  const char *fighter, *skill;
  bool isSp;
  SkillTargetType targets;
  const char* buff = nullptr;
  int leastRounds = 0;
} kNeeds[] = {
    {"AncientTreant", "AncientRootSurge", kSp, EnemyAll},
    {"AncientTreant", "TreeSlam", kPlain, Melee},
    {"Arcblade", "ArcbladeChainFlash", kSp, EnemyAll},
    {"Arcblade", "ArcbladeDischarge", kPlain, EnemyAll},
    {"Arcblade", "ArcbladeThunderSlash", kPlain, Melee},
    {"Bard", "BardHeroicSong", kPlain, AllyAll, "AddAttack", 4},
    {"Bard", "BardHeroicSong", kPlain, AllyAll, "AddMagicAttack", 4},
    {"Bard", "BardFearlessSong", kPlain, AllyAll, "AddDefense", 4},
    {"Bard", "BardFearlessSong", kPlain, AllyAll, "AddMaxHp", 4},
    {"Bard", "BardLuckyStrike", kPlain, Ranged},
    {"Bat", "BatSwarm", kSp, EnemyAll},
    {"Bat", "BatSonicWave", kPlain, Ranged, "ReduceDefense", 3},
    {"Bat", "ShadowWave", kPlain, Ranged},
    {"BirdKing", "BirdKingFlightBarrier", kPlain, Self, "AddSpeed", 3},
    {"BirdKing", "BirdKingGaleSummon", kPlain, Ranged},
    {"BloodMage", "BloodMageBloodVengeance", kSp, EnemyAll},
    {"BloodMage", "BloodMageCrimsonSacrifice", kPlain, Self, "AddMagicAttack", 2},
    {"BloodMage", "BloodMageBloodThorns", kPlain, EnemyAll},
    {"BloodMage", "BloodMageBloodMagic", kPlain, Ranged},
    {"BloodyWolf", "BloodyMoonHowl", kSp, Self, "BloodThirst", 2},
    {"BloodyWolf", "BloodyBite", kPlain, Ranged, "Bleed", 2},
    {"BloodyWolf", "BloodyFeast", kPlain, Ranged},
    {"BugGirl", "BugGirlDeadlyPincer", kSp, Ranged},
    {"BugGirl", "BugGirlHardening", kPlain, Self, "AddDefense", 3},
    {"BugGirl", "BugGirlProvoke", kPlain, Ranged, "Taunt", 3},
    {"BugGirl", "BugGirlPincerStrike", kPlain, Melee},
    {"Bush", "BushThornStorm", kSp, EnemyAll},
    {"Bush", "LifeDrain", kPlain, Ranged},
    {"Bush", "GreenLeafRay", kPlain, Ranged},
    {"CrossKnight", "CrossOath", kPlain, Self, "AddDamageBonus", 2},
    {"CrossKnight", "CrossSlash", kPlain, Melee},
    {"DeathHound", "DeathHoundDeathGrip", kSp, Melee, "DeathGrip", 2},
    {"DeathHound", "DeathHoundBiteFire", kPlain, Melee},
    {"DeathHound", "DeathHoundGhostFlame", kPlain, Ranged},
    {"Demon", "DemonInferno", kSp, EnemyAll},
    {"Demon", "DemonFlameClaw", kPlain, Melee},
    {"Demon", "Fireball", kPlain, Ranged},
    {"DemonForgedFighter", "DemonArmor", kPlain, Self},
    {"DemonForgedFighter", "DemonWave", kPlain, EnemyAll},
    {"DemonForgedFighter", "DemonSlash", kPlain, Ranged},
    {"DemonForgedFighter", "DemonPierceCannon", kSp, EnemyAll},
    {"DemonGodTrial", "DemonGodRoar", kPlain, EnemyAll},
    {"DemonGodTrial", "DemonGodMarkCast", kPlain, Ranged},
    {"DemonGodTrial", "DemonGodClaw", kPlain, Ranged},
    {"DemonGodTrial", "DemonGodFinale", kPlain, EnemyAll},
    {"DemonHost", "DemonHostCard", kPlain, Ranged},
    {"DemonHost", "DemonHostClaw", kPlain, Melee},
    {"DivineBishop", "DivineBishopResurrection", kSp, AllyAll},
    {"DivineBishop", "DivineBishopHolyLight", kPlain, AnySingle},
    {"DivineBishop", "DivineBishopGroupHealing", kPlain, AllyAll},
    {"Durid", "DruidBearForm", kSp, Self, "BearTransform", 2},
    {"Durid", "DruidWolfHowl", kPlain, AllyAll, "AddAttack", 4},
    {"Durid", "DruidSnakeFang", kPlain, Ranged, "SnakeVenom", 4},
    {"Durid", "DruidEagleClaw", kPlain, Ranged},
    {"Durid", "FrenziedClaws", kSp, Melee},
    {"Durid", "BearHug", kPlain, Melee, "ReduceAttack", 3},
    {"Durid", "ClawStrike", kPlain, Melee},
    {"Eagle", "OwlFlapWings", kPlain, Self, "AddSpeed", 3},
    {"Eagle", "EagleSkyStrike", kSp, Ranged},
    {"Eagle", "EaglePreyMark", kPlain, Ranged, "PreyMark", 2},
    {"Eagle", "EagleWindClaw", kPlain, Ranged},
    {"ElfArcher", "ArrowRain", kSp, EnemyAll},
    {"ElfArcher", "SpeedSurge", kPlain, Self, "AddSpeed", 3},
    {"ElfArcher", "SwiftShot", kPlain, Ranged},
    {"ElfArcher", "ElfArrow", kPlain, Ranged},
    {"EvilEyeMage", "EvilEyeGaze", kSp, Ranged},
    {"EvilEyeMage", "EvilEyeHypnosis", kPlain, Ranged, "Sleep", 2},
    {"EvilEyeMage", "EvilEyeDazzle", kPlain, EnemyAll, "ReduceAttack", 4},
    {"EvilEyeMage", "ShadowWave", kPlain, Ranged},
    {"Fairy", "Heal", kPlain, AllySingle},
    {"Fairy", "GroupRegen", kPlain, AllyAll, "Regeneration", 2},
    {"Fairy", "GroupInspire", kPlain, AllyAll},
    {"FairyQueen", "FairyQueenHeal", kPlain, AllySingle},
    {"FairyQueen", "FairyQueenAttack", kPlain, Ranged},
    {"FemaleAssassin", "FemaleAssassinAssassinate", kSp, Ranged},
    {"FemaleAssassin", "FemaleAssassinStealth", kPlain, Self, "Stealth", 2},
    {"FemaleAssassin", "FemaleAssassinThrowKnife", kPlain, Ranged},
    {"FemaleAxeWarrior", "BerserkSoul", kSp, Self, "SkillOverride", 2},
    {"FemaleAxeWarrior", "Frenzy", kPlain, Self, "AddAttack", 2},
    {"FemaleAxeWarrior", "Sweep", kPlain, EnemyFront},
    {"FemaleAxeWarrior", "SweepAll", kPlain, EnemyAll},
    {"FemaleAxeWarrior", "FrenzyCombo", kPlain, Melee},
    {"FemaleGuardian", "Provoke", kPlain, Ranged, "Taunt", 2},
    {"FemalePirate", "PirateBroadside", kSp, EnemyAll},
    {"FemalePirate", "PirateCannon", kPlain, Ranged},
    {"FemalePirate", "PirateSlash", kPlain, Melee},
    {"FireDancer", "CrimsonWarDance", kSp, EnemyAll},
    {"FireDancer", "FlameInspire", kPlain, AllyAll, "ElementDamageUp", 3},
    {"FireDancer", "FireDanceCombo", kPlain, Ranged},
    {"FireDancer", "Fireball", kPlain, Ranged},
    {"FlowerKnight", "SwordDanceCombo", kSp, Melee},
    {"FlowerKnight", "MagicShield", kPlain, Self},
    {"FlowerKnight", "WoodEnchant", kPlain, Self, "WeaponEnchant", 4},
    {"FlowerKnight", "PirateSlash", kPlain, Melee},
    {"ForestGuardian", "ForestGuardianWill", kSp, AllyAll, "ForestWill", 2},
    {"ForestGuardian", "GreenWave", kPlain, EnemyAll},
    {"ForestGuardian", "ForestCharge", kPlain, Melee},
    {"ForestLizard", "LizardAmbush", kSp, Melee},
    {"ForestLizard", "LizardTailSweep", kPlain, EnemyFront},
    {"ForestLizard", "LizardBite", kPlain, Melee},
    {"FrogKing", "FrogKingMountainPress", kSp, EnemyAll},
    {"FrogKing", "FrogKingGiantify", kPlain, Self, "AddMaxHp", 3},
    {"FrogKing", "FrogKingCroak", kPlain, EnemyAll, "ReduceDefense", 3},
    {"FrogKing", "FrogKingSlap", kPlain, Melee},
    {"FrostBane", "FrostbaneSongOfIceAndFire", kSp, EnemyAll},
    {"FrostBane", "FrostbaneFlameSlash", kPlain, Melee},
    {"FrostBane", "FrostbaneIceThorn", kPlain, Ranged},
    {"GothicGal", "GothicGalSpinningScythe", kSp, Ranged},
    {"GothicGal", "GothicGalDontComeCloser", kPlain, Self, "DamageBlock", 2},
    {"GothicGal", "GothicGalDollBearBomb", kPlain, Ranged},
    {"Griffin", "GriffinStormBolt", kSp, EnemyAll},
    {"Griffin", "GriffinWarCry", kPlain, Self, "AddAttack", 3},
    {"Griffin", "GriffinWarCry", kPlain, Self, "AddMagicAttack", 3},
    {"Griffin", "GriffinWhirlwind", kPlain, Ranged, "ReduceSpeed", 2},
    {"Griffin", "GriffinThunderStrike", kPlain, Ranged},
    {"Hamster", "HamsterSeedMissile", kSp, Ranged},
    {"Hamster", "HamsterActCute", kPlain, Self, "ActCute", 2},
    {"Hamster", "HamsterChargeUp", kPlain, Self},
    {"Hamster_PorkSteak", "HamsterSeedMissile", kSp, Ranged},
    {"Hamster_PorkSteak", "HamsterActCute", kPlain, Self},
    {"Hamster_PorkSteak", "PorkSteakChargeUp", kPlain, Self},
    {"HarpyGirl", "HarpySkyRendClaws", kSp, Ranged},
    {"HarpyGirl", "HarpyHealingWind", kPlain, AllyAll},
    {"HarpyGirl", "OwlFlapWings", kPlain, Self},
    {"HarpyGirl", "HarpyFeatherBlade", kPlain, Ranged},
    {"HeavyKnight", "CounterStance", kPlain, Self, "CounterStance", 2},
    {"HeavyKnight", "Guard", kPlain, AllySingle},
    {"HolyCleric", "HolyClericHeal", kPlain, AllySingle},
    {"HolyCleric", "HolyClericBlessing", kPlain, AllySingle, "AddDamageReduction", 2},
    {"HolyCleric", "HolyClericLightBolt", kPlain, Ranged},
    {"HungrySnake", "HungrySnakeDevour", kSp, Ranged},
    {"HungrySnake", "HungrySnakeBelly", kPlain, Self, "SpeedToDefense", 2},
    {"HungrySnake", "HungrySnakeChomp", kPlain, Ranged},
    {"Hydra", "HydraAllOutAssault", kSp, Ranged},
    {"Hydra", "HydraDoubleBite", kPlain, Melee, "ReduceSpeed", 2},
    {"Hydra", "HydraNineHeadBurst", kPlain, Ranged},
    {"IceDragonWitch", "IceDragonWitchFrozenWorld", kSp, EnemyAll},
    {"IceDragonWitch", "IceDragonWitchFreezeRay", kPlain, Ranged},
    {"IceDragonWitch", "IceDragonWitchIceDragonSpin", kPlain, Ranged},
    {"InternMage", "ElementBurst", kSp, EnemyAll},
    {"InternMage", "ElementChant", kPlain, Self},
    {"InternMage", "FrostWind", kPlain, EnemyAll},
    {"InternMage", "Fireball", kPlain, Ranged},
    {"Jeanne", "JeanneDivineBlessing", kPlain, Self},
    {"Jeanne", "JeanneHolySlash", kPlain, Melee},
    {"Jeanne", "JeanneHolySlashAll", kPlain, EnemyAll},
    {"Mantis", "MantisGuillotine", kSp, Melee},
    {"Mantis", "MantisSharpenBlade", kPlain, Self, "AddAttack", 2},
    {"Mantis", "MantisScissorHand", kPlain, Melee, "Laceration", 2},
    {"MoonLightArcher", "MoonEclipseArrow", kSp, Ranged, "MoonEclipse", 2},
    {"MoonLightArcher", "MoonGather", kPlain, Self},
    {"MoonLightArcher", "MoonArrow", kPlain, Ranged},
    {"Mouse", "MouseCall", kSp, Self},
    {"Mushroom", "MushroomUmbrella", kSp, AllySingle},
    {"Mushroom", "MushroomSlimeSpray", kPlain, Ranged, "ReduceDefense", 3},
    {"Mushroom", "MushroomSlap", kPlain, Melee},
    {"NightHorn", "NightHornThunderCharge", kSp, Melee},
    {"NightHorn", "NightHornDischarge", kPlain, Ranged},
    {"NightHorn", "NightHornRam", kPlain, Melee},
    {"Owl", "OwlLockPrey", kPlain, Ranged},
    {"Owl", "OwlFlapWings", kPlain, Self},
    {"Owl", "OwlEagleStrike", kSp, Ranged},
    {"Pangolin", "PangolinDrillBit", kSp, Ranged},
    {"Pangolin", "PangolinBurrow", kPlain, Self, "Burrow", 2},
    {"Pangolin", "PangolinGroundBreak", kPlain, Ranged},
    {"PhoenixWarrior", "ScorchEarth", kPlain, EnemyAll},
    {"PhoenixWarrior", "FireSlash", kPlain, Melee},
    {"RainbowSlime", "RainbowSlimeWave", kSp, EnemyAll},
    {"RainbowSlime", "RainbowSlimeMagic", kPlain, Ranged},
    {"Razer", "RazerParalysisRay", kSp, Ranged, "Paralysis", 2},
    {"Razer", "RazerCharged", kPlain, Self, "Charged", 2},
    {"Razer", "RazerBite", kPlain, Melee},
    {"RedSnakeQueen", "RedSnakeQueenTide", kSp, EnemyAll},
    {"RedSnakeQueen", "RedSnakeQueenSummon", kPlain, Self},
    {"RedSnakeQueen", "RedSnakeQueenBite", kPlain, Melee, "RedVenom", 3},
    {"Scorpion", "ScorpionCrimsonTail", kSp, Melee},
    {"Scorpion", "ScorpionLifeForEnergy", kPlain, Self},
    {"Scorpion", "ScorpionSting", kPlain, Melee},
    {"Seravine", "SeravineHolyWingProtection", kPlain, AllyAll},
    {"Seravine", "SeravineWindWhisper", kPlain, Ranged},
    {"Seravine", "SeravineWindWingWord", kPlain, EnemyAll},
    {"SerpentSiren", "SerpentMirage", kSp, Self, "SerpentTransform", 2},
    {"SerpentSiren", "SerpentBind", kPlain, Ranged, "SuffocateBind", 3},
    {"SerpentSiren", "SerpentSwarm", kPlain, EnemyAll},
    {"SerpentSiren", "MirageDissolve", kSp, Self},
    {"SerpentSiren", "SerpentGarrote", kPlain, Ranged, "Garrote", 2},
    {"SerpentSiren", "SerpentFang", kPlain, Ranged},
    {"SilverDragonKnight", "DragonRoar", kPlain, Self, "AddDamageBonus", 2},
    {"SilverDragonKnight", "DragonLance", kPlain, Melee},
    {"SilverDragonKnight", "DragonLance0", kPlain, Ranged},
    {"Slime", "SlimeSplit", kSp, Self},
    {"Snake", "SnakeStrangle", kSp, Ranged},
    {"Snake", "SnakePoisonFang", kPlain, Ranged, "SnakeVenom", 2},
    {"Snake", "SnakeBite", kPlain, Ranged, "ReduceSpeed", 2},
    {"Spider", "SpiderToxicMist", kSp, EnemyAll},
    {"Spider", "SpiderWebBind", kPlain, Ranged, "ReduceSpeed", 2},
    {"Spider", "SpiderPoisonBite", kPlain, Ranged, "Poison", 2},
    {"SpiderQueen", "SpiderQueenDetonate", kSp, EnemyAll},
    {"SpiderQueen", "SpiderQueenSummon", kPlain, Self},
    {"SpiderQueen", "SpiderQueenWebField", kPlain, EnemyAll, "ReduceSpeed", 3},
    {"SpiderQueen", "SpiderQueenMagicToxin", kPlain, Ranged, "Poison", 2},
    {"Sprout", "SproutOvergrowth", kSp, EnemyAll},
    {"Sprout", "SproutSeed", kPlain, Ranged, "Seed", 2},
    {"Sprout", "GreenLeafBlade", kPlain, Ranged},
    {"StormHammer", "StormHammerThunderMight", kSp, EnemyAll},
    {"StormHammer", "StormHammerCharge", kPlain, Self, "ThunderCharge", 2},
    {"StormHammer", "StormHammerHeavyStrike", kPlain, Melee},
    {"VampireBat", "VampireBatBloodMoon", kSp, Ranged},
    {"VampireBat", "VampireBatBloodSuck", kPlain, Melee},
    {"VampireBat", "ShadowWave", kPlain, Ranged},
    {"Werewolf", "WerewolfFrostMaul", kSp, Ranged, "Stun", 1},
    {"Werewolf", "TerrorHowl", kPlain, EnemyAll, "ReduceAttack", 3},
    {"Werewolf", "Pounce", kPlain, Ranged},
    {"WhiteTiger", "WhiteTigerRampage", kSp, Melee},
    {"WhiteTiger", "WhiteTigerBlueFlame", kPlain, Ranged},
    {"WhiteTiger", "WhiteTigerClaw", kPlain, Melee, "Laceration", 2},
    {"WoodGiant", "GiantWoodQuake", kSp, EnemyAll},
    {"WoodGiant", "GiantWoodSweep", kPlain, EnemyFront},
    {"WoodGiant", "GiantWoodSmash", kPlain, Melee},
    {"Yukina", "YukinaSnowBurial", kSp, EnemyAll},
    {"Yukina", "FrostWind", kPlain, EnemyAll},
    {"Yukina", "FrostbaneIceThorn", kPlain, Ranged},
};

// Loads the tables if need be and returns their own list, so the pointers stay valid only as long
// as the tables do. Bosses and transformed forms are included.
const std::vector<const CharacterConfig*>& Everybody() {
  ConfigManager::EnsureLoaded();
  return ConfigManager::Tables().characters.list;
}

// Works on a copy of the list, as erasing from the original would change the tables for other
// tests. What goes are bosses and the forms that a fighter turns into, which name it in
// transformSourceId.
std::vector<const CharacterConfig*> Ownable() {
  auto fighters = Everybody();
  std::erase_if(fighters, [](const auto* fighter) { return fighter->isBoss || !fighter->transformSourceId.empty(); });
  return fighters;
}

// With those of its forms.
std::vector<const SkillConfig*> SkillsOf(const CharacterConfig& fighter) {
  // Looks through the whole list for forms that name this fighter as their source, one step deep:
  // the forms of a form are not followed. A skill that both the fighter and a form have appears
  // twice, which makes no difference to the callers, as they collect sets or ask whether any skill
  // fits.
  std::vector<const SkillConfig*> skills;
  for (const CharacterConfig* form : Everybody())
    if (form == &fighter || form->transformSourceId == fighter.characterId)
      for (const auto& skill : form->skills) skills.push_back(skill.Get());
  return skills;
}

// Finds how long a skill's buff lasts by reading the action parameters as text: the field after
// the buff's name is taken as the number of rounds. A parameter that holds "AddAttack,4" gives 4
// for AddAttack. The distance is 0 when the name is not there and 1 when nothing follows it, so 2
// is the least that leaves a number to read. The first action with such a pair decides; with none,
// the result is empty.
std::optional<int> RoundsOf(const SkillConfig& skill, std::string_view buff) {
  for (const SkillActionConfig& action : skill.skillActions) {
    const auto fields = Split(action.param, ',');
    const auto name = std::ranges::find(fields, buff);
    if (std::distance(name, fields.end()) >= 2) return ParseInt(name[1]);
  }
  return {};
}

// The elements of all that a skill deals, with the skills that it casts.
std::set<ElementType> DamageOf(const SkillConfig& skill, ElementType own) {
  using enum SkillActionType;
  // The order of the cases matters: the names for a random element and for the owner's element
  // start with CauseDamage too, and would otherwise count as the skill's own element. Casts are
  // followed by calling this again, which relies on the configs having no circle of skills that
  // cast each other. ElementType::None is entered like any other element, and the caller counts on
  // that. own is passed down unchanged, since the caster stays the same.
  std::set<ElementType> elements;
  for (const auto& [type, param, delay] : skill.skillActions) {
    if (type == CastSkill || type == CastSkillRandomTarget)
      elements.merge(DamageOf(*ConfigManager::FindSkillConfig(Split(param, ',')[0]), own));
    else if (type == CauseDamageRandomElement)
      elements.insert({ElementType::Fire, ElementType::Ice});
    else if (type == CauseDamageOwnerElement)
      elements.insert(own);
    else if (ToName(type).starts_with("CauseDamage") || type == SpiderDetonate)
      elements.insert(skill.element);
  }
  return elements;
}

// The skills that a fighter uses in battles with and against random others, on either side.
class SkillLog : public Object {
 public:
  // Plays a number of battles and adds to used. The others are shuffled anew each time, and sizes
  // run 1, 2, 3 while the sides swap on odd i, so six battles in a row cover each size on each
  // side. With i = 2 the size is 3: others 1 and 2 join the watched fighter and 3 to 5 stand
  // against them, so no entry is drawn twice, though the watched fighter's own kind may turn up
  // among them. The list has to hold at least six fighters.
  void Watch(const CharacterConfig& fighter, int battles) {
    std::vector<const CharacterConfig*> others = Ownable();
    for (int i = 0; i < battles; ++i) {
      Random::Shuffle(others);
      const int size = 1 + i % 3;
      TestBattle::Team own{Make(fighter, kUid)}, other;
      for (int k = 1; k < size; ++k) own.push_back(Make(*others[k], Format("Own{0}", k)));
      for (int k = 0; k < size; ++k) other.push_back(Make(*others[size + k], Format("Other{0}", k)));
      if (i % 2 == 1) std::swap(own, other);

      TestBattle battle;
      // The listener reads scene, which is therefore set before the fight starts. It has to be
      // removed while the battle is still there: scene points into that battle, which ends with
      // this pass of the loop.
      EventManager::AddListener(BattleEvents::TurnEnd, {this, &SkillLog::OnTurnEnd});
      scene = &battle.Scene();
      battle.FightAsInGame(own, other, 30);
      EventManager::RemoveListener(BattleEvents::TurnEnd, {this, &SkillLog::OnTurnEnd});
      // A failed assertion leaves this method only; the test that called it goes on with its next
      // batch.
      ASSERT_FALSE(Log::Has("", LogLevel::Warning)) << fighter.characterId << ": " << Log::Entries().back().text;
    }
  }

  std::set<std::string> used;

 private:
  static constexpr char kUid[] = "Watched";

  // Sturdy, so that battles last until the rarer rules apply.
  static std::shared_ptr<CharacterData> Make(const CharacterConfig& fighter, const std::string& uid) {
    // The maximum is doubled first, the HP are filled up to it next, and the battle values are
    // worked out last, since they are derived from the attributes and would miss the change if
    // calculated earlier. 100 of 100 HP become 200 of 200.
    const auto data = CharacterData::Create(fighter.characterId, 20, uid);
    data->attributes.SetMaxHp(data->attributes.MaxHp() * 2);
    data->attributes.SetHp(data->attributes.MaxHp());
    data->CalcBattleAttributes();
    return data;
  }

  // Hears the end of anybody's turn. The watched fighter may be gone from the scene by then or
  // have no current skill; both cases add nothing. The set keeps one entry per skill, however
  // often it is used.
  void OnTurnEnd(const EventParam&) {
    const Character* watched = scene->FindCharacterByUid(kUid);
    if (watched && watched->CurrentSkill()) used.insert(watched->CurrentSkill()->SkillId());
  }

  BattleScene* scene = nullptr;
};

TEST(Cast, SkillsAreWhatTheirAIsTakeThemFor) {
  for (const auto& need : kNeeds) {
    SCOPED_TRACE(need.skill);
    const SkillConfig* skill = ConfigManager::FindSkillConfig(need.skill);
    // Ends the test if the skill is missing, because the next lines read from it.
    ASSERT_TRUE(skill);
    EXPECT_EQ(skill->isSpSkill, need.isSp);
    EXPECT_EQ(skill->skillTargetType, need.targets);
    // RoundsOf gives an empty result for a missing buff, which compares as less than any number,
    // so that fails here too. So does -1, the mark of a permanent buff. For a need of 4, a
    // duration of 3 fails, and 4 or 5 pass.
    if (need.buff) EXPECT_GE(RoundsOf(*skill, need.buff), need.leastRounds) << need.buff;
  }
}

TEST(Cast, EverybodyUsesItsSkillsInBattle) {
  // Their AIs always have something better to do: these are for the player.
  const std::set<std::string> kByHandOnly = {"CrossThrust", "BirdKingTalon", "FairyDust", "SlimeBump"};
  // A fixed seed makes the shuffles repeatable, so that a fighter who misses a skill can be
  // watched doing so again.
  Random::Seed(1);
  for (const CharacterConfig* fighter : Everybody()) {
    if (!fighter->transformSourceId.empty() || fighter->characterId.starts_with("Boss_")) continue;
    // Forms get no pass of their own in this loop, because SkillsOf counts their skills among
    // those of the fighter they come from. The table adds the skills that its AI relies on, even
    // if the configured lists do not hold them.
    std::set<std::string> wanted;
    for (const SkillConfig* skill : SkillsOf(*fighter))
      if (!skill->isPassive && !kByHandOnly.contains(skill->skillId)) wanted.insert(skill->skillId);
    for (const auto& need : kNeeds)
      if (need.fighter == fighter->characterId) wanted.insert(need.skill);

    const auto log = Shared<SkillLog>::Make();
    // Plays 12 battles at a time until each wanted skill has been seen, 480 at the most, so a
    // fighter with common skills may be done after the first batch. includes needs both ranges
    // sorted in the same way, which sets are. The check below then tells what was not used.
    for (int batch = 0; batch < 40 && !std::ranges::includes(log->used, wanted); ++batch) log->Watch(*fighter, 12);
    EXPECT_THAT(log->used, testing::IsSupersetOf(wanted)) << fighter->characterId;
  }
}

TEST(Cast, NobodyRenewsOrActsForEver) {
  ConfigManager::EnsureLoaded();
  // An absent buff gives an empty result, which differs from -1, so skills without it pass. Only a
  // permanent one fails.
  for (const SkillConfig* skill : ConfigManager::Tables().skills.list) {
    SCOPED_TRACE(skill->skillId);
    // Several AIs read the first of these as running out when it is permanent, whoever gave it.
    for (const char* buff :
         {"AddSpeed", "AddAttack", "AddMagicAttack", "AddShield", "WeaponEnchant", "ElementDamageUp"})
      EXPECT_NE(RoundsOf(*skill, buff), -1) << buff;
    // An extra action in an ordinary skill could be had turn after turn without end; an SP skill
    // has to be charged again first.
    if (std::ranges::count(skill->skillActions, SkillActionType::GrantExtraActionOnce, &SkillActionConfig::type) > 0)
      EXPECT_TRUE(skill->isSpSkill);
  }
}

// Or no fight between two of a kind would end.
TEST(Cast, EverybodyCanHurtItsOwnElement) {
  for (const CharacterConfig* fighter : Everybody()) {
    if (fighter->element == ElementType::None) continue;
    std::set<ElementType> elements;
    for (const SkillConfig* skill : SkillsOf(*fighter)) elements.merge(DamageOf(*skill, fighter->element));
    // What is left after taking out its own element must not be nothing. A fire fighter with fire
    // skills and a plain strike has Fire and None, keeps None and passes; one with fire skills
    // alone fails.
    elements.erase(fighter->element);
    EXPECT_THAT(elements, testing::Not(testing::IsEmpty())) << fighter->characterId;
  }
}

// Its AI may prefer an attack on all of them, which then needs damage without an element, too.
TEST(Cast, EverybodyHurtsACrowdOfItsOwnElement) {
  constexpr int kRounds = 6;
  for (const CharacterConfig* fighter : Ownable()) {
    if (fighter->element == ElementType::None) continue;
    TestBattle::Team crowd;
    // The two have no skills and so nothing to strike back with. The battle works on these same
    // data objects, which is why their HP can be read afterwards. The sum has to drop within six
    // rounds; who wins is not asked.
    for (const char* uid : {"First", "Second"})
      crowd.push_back(TestBattle::Make(
          {.characterId = "Mouse", .level = 30, .element = fighter->element, .skills = {{}}, .uid = uid}));
    const int health = crowd[0]->battleAttributes.Hp() + crowd[1]->battleAttributes.Hp();
    TestBattle().FightAsInGame({CharacterData::Create(fighter->characterId, 30, "Lone")}, crowd, kRounds);
    EXPECT_LT(crowd[0]->battleAttributes.Hp() + crowd[1]->battleAttributes.Hp(), health) << fighter->characterId;
  }
}

// Each strikes when the other shows itself.
TEST(Cast, TwoWhoHideFindEachOther) {
  const auto assassin = CharacterData::Create("FemaleAssassin", 30, "Assassin");
  const auto boss = CharacterData::Create("Boss_Pangolin", 30, "Boss");
  // Not capped means that the fight was decided within 30 rounds; which of the two wins is left
  // open.
  EXPECT_FALSE(TestBattle().FightAsInGame({assassin}, {boss}, 30).capped);
}

// Two of a kind can hurt each other, nobody hides for ever, and no pair holds a lone fighter for ever. Only those with
// an ordinary heal may outlast a weak attacker.
TEST(Cast, EveryFightEnds) {
  constexpr int kLevel = 30, kMostRounds = 200;
  const auto make = [](const CharacterConfig& fighter, int level, const std::string& uid) {
    const auto data = CharacterData::Create(fighter.characterId, level, uid);
    data->CalcBattleAttributes();
    return data;
  };
  std::vector<const CharacterConfig*> fighters = Ownable();
  // Goes through the forms' skills as well, so a fighter whose other form has an ordinary heal is
  // left out, too. A heal that is an SP skill does not count.
  std::erase_if(fighters, [](const CharacterConfig* fighter) {
    return std::ranges::any_of(SkillsOf(*fighter), [](const SkillConfig* skill) {
      return !skill->isSpSkill && skill->intent == SkillIntent::Heal;
    });
  });
  Random::Seed(1);
  // Each kind meets each kind, itself included, once alone at level 30 and once as two at level 30
  // * 2 / 3 = 20. Both orders are needed: one against two of the other is a different fight from
  // the reverse. All are built anew for each fight, since a fight leaves its marks on the data.
  for (const CharacterConfig* lone : fighters)
    for (const CharacterConfig* foe : fighters)
      for (const bool arePair : {false, true}) {
        TestBattle::Team foes{make(*foe, kLevel, "Foe")};
        if (arePair) foes = {make(*foe, kLevel * 2 / 3, "Foe"), make(*foe, kLevel * 2 / 3, "Other")};
        EXPECT_FALSE(TestBattle().FightAsInGame({make(*lone, kLevel, "Lone")}, foes, kMostRounds).capped)
            << lone->characterId << " against " << foes.size() << " " << foe->characterId;
      }
}

// By gems or the rear row.
TEST(Cast, NobodyHoldsAHealedFighterForEver) {
  constexpr int kMostRounds = 200;
  Random::Seed(1);
  for (const CharacterConfig* foe : Ownable()) {
    TestBattle battle;
    const auto lone = TestBattle::Make({.characterId = "BloodMage", .level = 30, .uid = "Lone"});
    const auto holder = TestBattle::Make({.characterId = foe->characterId, .level = 25, .uid = "Foe"});
    // Full SP from the start lets the foe use its SP skill early instead of after a long charge.
    holder->battleAttributes.SetSp(holder->battleAttributes.MaxSp());
    // Set on the scene before the fight and tied to a uid, so the name has to be that of the
    // fighter above.
    battle.Scene().SetPerRoundHeal("Lone", 0.4f);
    EXPECT_FALSE(battle.FightAsInGame({lone}, {holder}, kMostRounds).capped) << foe->characterId;
  }
}

// In automatic battle without SP skills, which an idle run may use too. Except for the fairy, who heals when she has
// nothing else to do: a heal that hurts somebody would kill monsters that the player wants to catch.
TEST(Cast, EverybodyWinsWithoutSpSkills) {
  constexpr int kMostRounds = 60;
  std::vector<const CharacterConfig*> fighters = Ownable();
  // Goes by the AI and not by the fighter's id, so whoever uses that AI is left out.
  std::erase_if(fighters, [](const CharacterConfig* fighter) { return fighter->aiId == "Fairy"; });
  Random::Seed(1);
  for (const CharacterConfig* fighter : fighters) {
    // Left alone, wounded again and again, and against its own element, which needs another one or none.
    const std::vector<std::string> none, bite{"WolfBite"};
    // Level 5 against level 30 is no contest, so a fight that is lost or capped points to an AI
    // that wastes its turns or has nothing that hurts. The first foe tests idling, the second
    // healing or guarding under steady wounds, the third attacks of its own element.
    const TestBattle::Fighter foes[] = {
        {.characterId = "Wolf", .level = 5, .skills = none},
        {.characterId = "Wolf", .level = 5, .skills = bite},
        {.characterId = "Wolf", .level = 5, .element = fighter->element, .skills = none}};
    for (const TestBattle::Fighter& foe : foes) {
      TestBattle battle;
      // Set anew for each battle, after the battle has been made and before the fight begins.
      BattleSettings::SetAutoBattleNoSp(true);
      const auto outcome = battle.Fight(
          {{.characterId = fighter->characterId, .level = 30, .element = fighter->element}}, {foe}, kMostRounds);
      EXPECT_TRUE(outcome.win && !outcome.capped)
          << fighter->characterId << " against " << ToName(foe.element) << " in " << outcome.rounds << " rounds";
    }
  }
}

TEST(Cast, ASplitIsNeverWasted) {
  TestBattle battle;
  Ally* slime = battle.AddAlly({.characterId = "Slime"});
  for (int split = 1; split <= 4; ++split) {
    // Down to 1 HP each time, so any gain shows. Splits 1 to 3 leave 2, 3 and 4 allies; the fourth
    // finds no place and adds nobody, but must still restore HP.
    slime->BattleAttributes().SetHp(1);
    slime->UseSkill("SlimeSplit", {slime});
    EXPECT_GT(slime->BattleAttributes().Hp(), 1);
    EXPECT_EQ(battle.Scene().GetAllies().size(), 1u + size_t(std::min(split, 3))) << "the front row has three places";
  }
}

TEST(Cast, WhoeverCanBeOwnedIsComplete) {
  for (const CharacterConfig* fighter : Ownable()) {
    SCOPED_TRACE(fighter->characterId);
    const auto skills = SkillsOf(*fighter);
    EXPECT_NE(fighter->AssistSkillId(), "");
    // The SP skill may belong to a form, as skills holds those too. The picture is asked of all
    // but monsters, and one skill with a path is enough.
    EXPECT_TRUE(std::ranges::any_of(skills, &SkillConfig::isSpSkill));
    if (fighter->race != Race::Monster)
      EXPECT_TRUE(std::ranges::any_of(skills, [](const auto* skill) { return !skill->spSpritePath.empty(); }));
  }
}

}  // namespace
}  // namespace sixfold
