/*
 * Maps a text key to a function that makes the matching AI, by a linear search through one
 * constant table. Create calls the function of the row it finds and falls back to DefaultBattleAI,
 * while HasKey makes the same search and reports only whether there is a row. The table names each
 * class without its definition, so this code depends on no AI's header; the linker joins each row
 * to the instantiation of MakeBattleAI in that class's source file. A new AI therefore needs both
 * a row here and that instantiation, or the program does not link.
 */
#include "battle_ai/BattleAIFactory.h"

#include <algorithm>

namespace sixfold {

// One row of the table. It holds a plain function pointer and no object, so the table can be
// constexpr and no AI exists until somebody asks for it.
struct BattleAIEntry {
  // Compared exactly, with upper and lower case distinct. The view points at a string literal,
  // which lives as long as the program.
  std::string_view key;
  // Must not be null, because Create calls it unchecked.
  std::unique_ptr<IBattleAI> (*make)();
};

// The classes are in scripted/, one file for each key. "Durid" and "FrostBane" are spelt as the records spell them.
constexpr BattleAIEntry kBattleAIs[] = {
    {"Default", MakeBattleAI<class DefaultBattleAI>},
    {"AncientTreant", MakeBattleAI<class AncientTreantBattleAI>},
    {"Arcblade", MakeBattleAI<class ArcbladeBattleAI>},
    {"Bard", MakeBattleAI<class BardBattleAI>},
    {"Bat", MakeBattleAI<class BatBattleAI>},
    {"Bear", MakeBattleAI<class BearBattleAI>},
    {"BirdKing", MakeBattleAI<class BirdKingBattleAI>},
    {"BloodMage", MakeBattleAI<class BloodMageBattleAI>},
    {"BloodyWolf", MakeBattleAI<class BloodyWolfBattleAI>},
    {"Boar", MakeBattleAI<class BoarBattleAI>},
    {"BugGirl", MakeBattleAI<class BugGirlBattleAI>},
    {"Bush", MakeBattleAI<class BushBattleAI>},
    {"CrossKnight", MakeBattleAI<class CrossKnightBattleAI>},
    {"DeathHound", MakeBattleAI<class DeathHoundBattleAI>},
    {"Demon", MakeBattleAI<class DemonBattleAI>},
    {"DemonForgedFighter", MakeBattleAI<class DemonForgedFighterBattleAI>},
    {"DemonGodTrial", MakeBattleAI<class DemonGodTrialBattleAI>},
    {"DemonHost", MakeBattleAI<class DemonHostBattleAI>},
    {"DivineBishop", MakeBattleAI<class DivineBishopBattleAI>},
    {"Durid", MakeBattleAI<class DruidBattleAI>},
    {"Eagle", MakeBattleAI<class EagleBattleAI>},
    {"ElfArcher", MakeBattleAI<class ElfArcherBattleAI>},
    {"EvilEyeMage", MakeBattleAI<class EvilEyeMageBattleAI>},
    {"Fairy", MakeBattleAI<class FairyBattleAI>},
    {"FairyQueen", MakeBattleAI<class FairyQueenBattleAI>},
    {"FemaleAssassin", MakeBattleAI<class FemaleAssassinBattleAI>},
    {"FemaleAxeWarrior", MakeBattleAI<class FemaleAxeWarriorBattleAI>},
    {"FemaleGuardian", MakeBattleAI<class FemaleGuardianBattleAI>},
    {"FemalePirate", MakeBattleAI<class FemalePirateBattleAI>},
    {"FireDancer", MakeBattleAI<class FireDancerBattleAI>},
    {"FlowerKnight", MakeBattleAI<class FlowerKnightBattleAI>},
    {"ForestGuardian", MakeBattleAI<class ForestGuardianBattleAI>},
    {"ForestLizard", MakeBattleAI<class ForestLizardBattleAI>},
    {"FrogKing", MakeBattleAI<class FrogKingBattleAI>},
    {"FrostBane", MakeBattleAI<class FrostbaneBattleAI>},
    {"GothicGal", MakeBattleAI<class GothicGalBattleAI>},
    {"Griffin", MakeBattleAI<class GriffinBattleAI>},
    {"Hamster", MakeBattleAI<class HamsterBattleAI>},
    {"HarpyGirl", MakeBattleAI<class HarpyGirlBattleAI>},
    {"HeavyKnight", MakeBattleAI<class HeavyKnightBattleAI>},
    {"HolyCleric", MakeBattleAI<class HolyClericBattleAI>},
    {"HungrySnake", MakeBattleAI<class HungrySnakeBattleAI>},
    {"Hydra", MakeBattleAI<class HydraBattleAI>},
    {"IceDragonWitch", MakeBattleAI<class IceDragonWitchBattleAI>},
    {"InternMage", MakeBattleAI<class InternMageBattleAI>},
    {"Jeanne", MakeBattleAI<class JeanneBattleAI>},
    {"Mantis", MakeBattleAI<class MantisBattleAI>},
    {"MoonLightArcher", MakeBattleAI<class MoonLightArcherBattleAI>},
    {"Mouse", MakeBattleAI<class MouseBattleAI>},
    {"Mushroom", MakeBattleAI<class MushroomBattleAI>},
    {"NightHorn", MakeBattleAI<class NightHornBattleAI>},
    {"Owl", MakeBattleAI<class OwlBattleAI>},
    {"Pangolin", MakeBattleAI<class PangolinBattleAI>},
    {"PhoenixWarrior", MakeBattleAI<class PhoenixWarriorBattleAI>},
    {"RainbowSlime", MakeBattleAI<class RainbowSlimeBattleAI>},
    {"Razer", MakeBattleAI<class RazerBattleAI>},
    {"RedSnakeQueen", MakeBattleAI<class RedSnakeQueenBattleAI>},
    {"Scorpion", MakeBattleAI<class ScorpionBattleAI>},
    {"Seravine", MakeBattleAI<class SeravineBattleAI>},
    {"SerpentSiren", MakeBattleAI<class SerpentSirenBattleAI>},
    {"SilverDragonKnight", MakeBattleAI<class SilverDragonKnightBattleAI>},
    {"Slime", MakeBattleAI<class SlimeBattleAI>},
    {"Snake", MakeBattleAI<class SnakeBattleAI>},
    {"Spider", MakeBattleAI<class SpiderBattleAI>},
    {"SpiderQueen", MakeBattleAI<class SpiderQueenBattleAI>},
    {"Sprout", MakeBattleAI<class SproutBattleAI>},
    {"StormHammer", MakeBattleAI<class StormHammerBattleAI>},
    {"VampireBat", MakeBattleAI<class VampireBatBattleAI>},
    {"Werewolf", MakeBattleAI<class WerewolfBattleAI>},
    {"WhiteTiger", MakeBattleAI<class WhiteTigerBattleAI>},
    {"Wolf", MakeBattleAI<class WolfBattleAI>},
    {"WoodGiant", MakeBattleAI<class WoodGiantBattleAI>},
    {"Yukina", MakeBattleAI<class YukinaBattleAI>},
};

// The caller owns the result, and each call makes a new object. Fighters must not share one:
// DefaultBattleAI remembers whether it has taken a turn, so with a shared object the first fighter
// to act would use up the opening buff of the others.
std::unique_ptr<IBattleAI> BattleAIFactory::Create(std::string_view aiId) {
  // The key of the row counts, not the name of the class: "Durid" finds the row that makes
  // DruidBattleAI, while "Druid" finds none and gets the default AI. If a key stood in two rows,
  // the first would win.
  const auto* entry = std::ranges::find(kBattleAIs, aiId, &BattleAIEntry::key);
  // DefaultBattleAI can be named here without a header because its row in the table has declared
  // it.
  return entry == std::end(kBattleAIs) ? MakeBattleAI<DefaultBattleAI>() : entry->make();
}

// Tells an unknown key from "Default", which the result of Create does not show, since both give
// the same class. It must search the same table as Create, or the two would disagree about which
// keys exist.
bool BattleAIFactory::HasKey(std::string_view aiId) {
  return std::ranges::find(kBattleAIs, aiId, &BattleAIEntry::key) != std::end(kBattleAIs);
}

}  // namespace sixfold
