// What a simulated player notes on the way. The pace table is made from the diaries of several.
#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

#include "data/Enums.h"

namespace sixfold {

inline constexpr int kLastLevel = 100;

// Sums over tries at a level.
struct Tries {
  int count = 0, cleared = 0;
  int packs = 0, packsLost = 0, packRounds = 0;
  int bosses = 0, bossRounds = 0;
  double bossHealthLost = 0;  // sum of shares of the front row's health
  int fallen = 0;             // in all fights

  Tries& operator+=(const Tries& other) {
    count += other.count, cleared += other.cleared;
    packs += other.packs, packsLost += other.packsLost, packRounds += other.packRounds;
    bosses += other.bosses, bossRounds += other.bossRounds;
    bossHealthLost += other.bossHealthLost, fallen += other.fallen;
    return *this;
  }
};

// Of the slime adventure.
struct SlimeNotes {
  Tries boss;                                // the last fight of the runs up to the first clear
  std::map<AttributeKey, Tries> easyTrials;  // the first difficulty, for the team that had just won its first run

  SlimeNotes& operator+=(const SlimeNotes& other) {
    boss += other.boss;
    for (const auto& [type, tries] : other.easyTrials) easyTrials[type] += tries;
    return *this;
  }
};

struct Diary {
  struct Level {
    Tries day, night;
    Tries rehearsedDay, rehearsedNight;  // first tries that were undone afterwards
    int repeats = 0;                     // of earlier levels, before this one was cleared
    // The front row at the first meeting with the boss.
    std::vector<int> memberLevels, memberRanks;
    std::string party;
    int gold = 0, crystal = 0, chaosCrystal = 0;  // when the player went on to the next level
  };
  std::array<Level, kLastLevel + 1> levels;

  // A `when` is the highest cleared level at that moment.
  std::map<std::string, int> firsts;                  // when: "trinket", "chaos ten", "human ten", "devotion"
  std::vector<int> adventureRanks;                    // when, from rank 1 on
  std::map<ArenaType, std::vector<int>> arenaStages;  // when, from stage 1 on
  std::map<std::string, int> lords;                   // when each was first beaten
  std::map<int, int> trialPhases;                     // the best result of each trial day, by its `when`
  std::map<int, Tries> wanted;                        // battles of wanted bounties, by adventure rank

  // Of a newcomer.
  std::vector<std::pair<std::string, int>> guides;  // each that it followed, and when
  int firstLevelUp = 0;                             // in fights since the level cap allowed one

  int repeatsAfterLastLevel = 0, sweepsUntilDevotion = 0;
  int slimeRuns = 0, slimeFirstClear = 0, slimeAllAchievements = 0;  // in runs; 0: not yet
  SlimeNotes slimes;
  int days = 0, battles = 0, catches = 0, fusions = 0, revivals = 0, bountyBattles = 0, spins = 0;

  std::vector<std::string> stalemates;  // who was left in the fights that it gave up, because nobody could win them
  std::vector<std::string> problems;    // errors in the log, and where the player got stuck
};

}  // namespace sixfold
