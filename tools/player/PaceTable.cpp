/*
 * Turns the diaries of simulated players into text tables, some of which set a measure beside its
 * target and mark it when it misses. Small helpers pick one number out of a diary or add up tries
 * over many; Spread sorts one number per player, and Rate, AtMost and Share judge a rate, a median
 * or a share before Row prints it. The Add methods append to the text of one Table, so the order
 * of the calls is the order in print. The diaries are only read.
 */
#include "player/PaceTable.h"

#include <algorithm>
#include <cstdio>

#include "challenges/ArenaSystem.h"
#include "challenges/DemonTrialSystem.h"
#include "data/ConfigManager.h"
#include "data/configs/LevelConfig.h"
#include "roster/RankSystem.h"

namespace sixfold {
namespace {

// Stands for something that did not happen. It is larger than every target, so it sorts last and
// fails each "at most" test without a special case.
constexpr int kNever = 999;
// The level at which each adventure rank is expected, from rank 1 on: rank 1 at level 4, rank 7 at
// level 100.
constexpr int kRankGates[] = {4, 12, 21, 40, 60, 80, 100};
constexpr ArenaType kLadders[] = {ArenaType::Tower, ArenaType::Human, ArenaType::Monster, ArenaType::Chaos};

// Text beyond 399 characters is cut off. The values go to a C function, so strings must be passed
// with c_str().
template <class... Values>
std::string Printed(const char* format, Values... values) {
  char line[400];
  std::snprintf(line, sizeof line, format, values...);
  return line;
}

// The line break is added after the formatting, so even a line that was cut off ends properly.
template <class... Values>
std::string Line(const char* format, Values... values) {
  return Printed(format, values...) + "\n";
}

// A whole of 0 is taken as 1, so nothing out of nothing is 0 and not a division by zero.
double Ratio(int part, int whole) { return double(part) / std::max(1, whole); }
// Rounds to the nearest whole number: 2 of 3 is 66.7 and becomes 67.
int Percent(int part, int whole) { return int(100 * Ratio(part, whole) + 0.5); }

// One number of each player.
class Spread {
 public:
  template <class Measure>
  Spread(const Diaries& diaries, Measure measure) {
    for (const Diary& diary : diaries) values.push_back(measure(diary));
    std::ranges::sort(values);
  }
  // With an even number of players this is the upper of the two middle values: the sixth smallest
  // of ten. There must be at least one player.
  int Median() const { return values[values.size() / 2]; }
  std::string Text() const { return Format("{0} ({1} to {2})", Name(Median()), Name(values[0]), Name(values.back())); }

 private:
  // Values from 499 on are printed as "never"; real levels and counts are expected to stay below
  // that.
  static std::string Name(int value) { return value >= kNever / 2 ? "never" : ToText(value); }
  std::vector<int> values;
};

template <class Map>
int At(const Map& map, const typename Map::key_type& key, int otherwise = kNever) {
  return map.contains(key) ? map.at(key) : otherwise;
}

// Numbers start at 1 while the list starts at 0. With {4, 13}, number 2 gives 13 and number 3
// gives kNever.
int Nth(const std::vector<int>& whens, int number) {
  return number <= int(whens.size()) ? whens[size_t(number - 1)] : kNever;
}

int StageWon(const Diary& diary, ArenaType type, int stage) {
  return diary.arenaStages.contains(type) ? Nth(diary.arenaStages.at(type), stage) : kNever;
}
// The level by which a stage should be won, rounded down: stage 1 is due at 5, stage 3 at 8, stage
// 10 at 19.
int StageDue(int stage) { return stage * 3 / 2 + 4; }
int LastStage(ArenaType type) { return ConfigManager::GetArenaConfig()->GetMaxStage(type); }

// Whether some lord opens once this level is cleared.
bool HasLord(int level) {
  return std::ranges::count(ArenaSystem::GetLordEntries(), level, &LordChallengeEntry::unlockClearedLevel) > 0;
}

// The tries of all players at the chosen levels: their rehearsals, if there were any.
template <class Chosen>
Tries Sum(const Diaries& diaries, bool byNight, Chosen isChosen) {
  Tries sum;
  for (const Diary& diary : diaries)
    for (int level = 0; level <= kLastLevel; ++level) {
      if (!isChosen(level)) continue;
      const Diary::Level& notes = diary.levels[size_t(level)];
      const Tries& rehearsed = byNight ? notes.rehearsedNight : notes.rehearsedDay;
      // The choice is made for each player and level, so a sum may mix rehearsals from one level
      // with real tries from another.
      sum += rehearsed.count > 0 ? rehearsed : byNight ? notes.night : notes.day;
    }
  return sum;
}

// Keeps a reference to the diaries, which must outlive it. The text starts with the headings, and
// every row is appended below them.
class Table {
 public:
  explicit Table(const Diaries& diaries) : diaries(diaries) {}
  void AddLevels();
  void AddParty();
  void AddGrowth();
  void AddChallenges();
  void AddSlimes();
  void AddFirstLevels();
  std::string text = Line("%-34s %-22s %-26s %s", "measure", "target", "measured", "");

 private:
  // The widths match those of the headings in text; change them together.
  void Row(const std::string& measure, const std::string& target, const std::string& measured, bool holds) {
    text += Line("%-34s %-22s %-26s %s", measure.c_str(), target.c_str(), measured.c_str(), holds ? "" : "MISSED");
  }
  // The rounded percentage is what gets compared, so the verdict agrees with the print: 348 of 500
  // is 69.6 %, is shown as 70 %, and meets a minimum of 70.
  void Rate(const std::string& measure, const Tries& tries, int least, int most) {
    const int percent = Percent(tries.cleared, tries.count);
    Row(measure, Format("{0} to {1} %", least, most), Format("{0} %", percent), percent >= least && percent <= most);
  }
  // Only the median is judged. Of ten players four may never get there and the row can still hold;
  // with five, the median itself is "never".
  template <class Measure>
  void AtMost(const std::string& measure, int most, Measure ofPlayer) {
    const Spread spread(diaries, ofPlayer);
    Row(measure, Format("at most {0}", most), spread.Text(), spread.Median() <= most);
  }
  // Holds from 90 % on, after rounding. If there was nothing to count, the share is 0 % and the
  // row misses.
  void Share(const std::string& measure, const std::string& target, int good, int all) {
    constexpr int kNearlyAll = 90;
    Row(measure, target, Format("{0} % of {1}", Percent(good, all), all), Percent(good, all) >= kNearlyAll);
  }

  const Diaries& diaries;
};

void Table::AddLevels() {
  const auto isFirst = [](int level) { return level <= 4; };  // the first lord lets newcomers pass
  // Levels 0 to 4 are taken out of both other groups, so each level falls into exactly one of the
  // three.
  const auto isLords = [&](int level) { return !isFirst(level) && HasLord(level); };
  const auto isOther = [&](int level) { return !isFirst(level) && !HasLord(level); };
  Rate("a try succeeds: levels 0 to 4", Sum(diaries, false, isFirst), 95, 100);
  Rate("  a lord's level", Sum(diaries, false, isLords), 40, 70);
  Rate("  others", Sum(diaries, false, isOther), 70, 95);
  Rate("  by night: levels 1 to 4", Sum(diaries, true, isFirst), 95, 100);
  Rate("  a lord's level", Sum(diaries, true, isLords), 40, 70);
  Rate("  others", Sum(diaries, true, isOther), 70, 95);

  int levels = 0, quick = 0, mostTries = 0;
  for (const Diary& diary : diaries)
    for (const Diary::Level& level : diary.levels) {
      ++levels, quick += level.day.count <= 3 && level.repeats <= 2;
      mostTries = std::max(mostTries, level.day.count);
    }
  // The row asks for 99 %, stricter than Share. Ten games have 1010 levels: 995 quick ones are
  // 98.5 %, which rounds to 99 and holds, while 994 do not.
  Row("tries and repeats for a level", "at most 3 and 2",
      Format("{0} of {1} more, up to {2}", levels - quick, levels, mostTries), Percent(quick, levels) >= 99);

  const Tries all = Sum(diaries, false, [](int) { return true; });
  // These are means over fights, not over tries: all rounds divided by the number of fights of
  // that kind.
  const double pack = Ratio(all.packRounds, all.packs), boss = Ratio(all.bossRounds, all.bosses);
  Row("rounds of a fight", "2 to 5", Printed("%.1f", pack), pack >= 2 && pack <= 5);
  Row("  of a boss", "4 to 12", Printed("%.1f", boss), boss >= 4 && boss <= 12);
  int stalemates = 0;
  for (const Diary& diary : diaries) stalemates += int(diary.stalemates.size());
  // An average over games: four such fights in ten games give 0.40 and hold, five give 0.50 and
  // miss.
  const double ofGame = Ratio(stalemates, int(diaries.size()));
  Row("fights without an end", "fewer than 0.5 a game", Printed("%.2f", ofGame), ofGame < 0.5);
}

void Table::AddParty() {
  int members = 0, ofLevel = 0, ofRank = 0;
  for (const Diary& diary : diaries)
    for (int level = 0; level <= kLastLevel; ++level) {
      const Diary::Level& notes = diary.levels[size_t(level)];
      // This count is the whole for both shares below, so the lists of levels and ranks must have
      // one entry per member each.
      members += int(notes.memberLevels.size());
      for (const int own : notes.memberLevels) ofLevel += own >= level - 1;
      for (const int own : notes.memberRanks) {
        const int behind = RankSystem::GetRankForLevel(level) - own;
        // A member whose rank is above the one for this level has a negative difference and is not
        // counted.
        ofRank += behind == 0 || behind == 1;
      }
    }
  Share("front row at the boss of level n", "level n-1", ofLevel, members);
  Share("  its rank", "n's, or one less", ofRank, members);
}

void Table::AddGrowth() {
  // The names are the keys under which the player notes its firsts; a name that is not in the
  // diary reads as "never".
  for (const auto& [what, by] : {std::pair{"trinket", 4}, {"chaos ten", 5}, {"human ten", 8}})
    AtMost(Format("level of the first {0}", what), by, [&](const Diary& diary) { return At(diary.firsts, what); });
  // Stops before the last rank, which has a row of its own below. Each rank gets three levels of
  // grace: rank 2 is expected at 12 and may come at 15.
  for (int rank = 1; rank < int(std::size(kRankGates)); ++rank)
    AtMost(Format("level of adventure rank {0}", rank), kRankGates[rank - 1] + 3,
           [&](const Diary& diary) { return Nth(diary.adventureRanks, rank); });
  // The last rank is expected at the last level, so it is measured in repeats after that level
  // instead. A player without all seven ranks counts as "never".
  AtMost("repeats for adventure rank 7", 10, [](const Diary& diary) {
    return diary.adventureRanks.size() == std::size(kRankGates) ? diary.repeatsAfterLastLevel : kNever;
  });
  AtMost("level of devotion 10", 90, [](const Diary& diary) { return At(diary.firsts, "devotion"); });
  AtMost("  sweeps until then", 40, [](const Diary& diary) { return diary.sweepsUntilDevotion; });
}

void Table::AddChallenges() {
  // Each player adds every stage of the ladder to the whole. A stage that was not won has the
  // level kNever, which is past any due date, so it counts against the share.
  for (const ArenaType type : kLadders) {
    int stages = 0, inTime = 0;
    for (const Diary& diary : diaries)
      for (int stage = 1; stage <= LastStage(type); ++stage)
        ++stages, inTime += StageWon(diary, type, stage) <= StageDue(stage);
    Share(Format("{0} arena, stage s", ToName(type)), "by level 1.5s + 4", inTime, stages);
  }
  int lords = 0, inTime = 0;
  Tries wanted;
  for (const Diary& diary : diaries) {
    for (const auto& [rank, tries] : diary.wanted) wanted += tries;
    // A lord that opens at level 10 is in time when it is first beaten at a highest cleared level
    // of 12 or less.
    for (const LordChallengeEntry& lord : ArenaSystem::GetLordEntries())
      ++lords, inTime += At(diary.lords, lord.characterId) <= lord.unlockClearedLevel + 2;
  }
  Share("a lord is beaten", "within 2 levels", inTime, lords);
  Rate("a try at a wanted bounty succeeds", wanted, 40, 80);

  for (const auto& [level, grade] : {std::pair{8, "D"}, {50, "A"}, {100, "SSS"}}) {
    // The grade must be among the tiers, because the result of the search is used without a check.
    const int needed = std::ranges::find(DemonTrialSystem::GetGradeTiers(), grade, &TrialGradeTier::grade)->minPhase;
    // More is better here, so a player without a trial at exactly this level counts as 0 phases
    // and not as kNever.
    const Spread phases(diaries, [&](const Diary& diary) { return At(diary.trialPhases, level, 0); });
    Row(Format("trial phases at level {0}", level), Format("{0}: {1}", grade, needed), phases.Text(),
        phases.Median() >= needed);
  }
}

void Table::AddSlimes() {
  // Makes a measure out of a counter in the diary, turning its 0 for "not yet" into kNever; as a
  // plain 0 it would pass as the best result. The inner function copies the member pointer,
  // because it is used after this one has returned.
  const auto runs = [](int Diary::* count) {
    return [count](const Diary& diary) { return diary.*count > 0 ? diary.*count : kNever; };
  };
  SlimeNotes notes;
  for (const Diary& diary : diaries) notes += diary.slimes;
  const double rounds = Ratio(notes.boss.bossRounds, notes.boss.bosses);
  int least = 100;
  std::string_view hardest;
  // Finds the type with the lowest rate. Because equal rates also replace the choice, a type is
  // named even when all stand at 100 %, and of several equals the last one is printed.
  for (const auto& [type, tries] : notes.easyTrials)
    if (const int percent = Percent(tries.cleared, tries.count); percent <= least)
      least = percent, hardest = ToName(type);

  AtMost("slime runs to the first clear", 3, runs(&Diary::slimeFirstClear));
  Row("  rounds of its boss", "3 to 5", Printed("%.1f", rounds), rounds >= 3 && rounds <= 5);
  Row("  easy trials won right after it", "at least 50 % each", Format("{0} % of {1}", least, hardest), least >= 50);
  AtMost("slime runs to all achievements", 40, runs(&Diary::slimeAllAchievements));
}

// Of the newcomers who got as far as each level: the share that cleared it within some tries, at the worst level.
void Table::AddFirstLevels() {
  // Judges the worst level of a range rather than its mean, so one hard level cannot hide behind
  // easy ones. Of equally bad levels the first is named.
  const auto cleared = [&](const std::string& measure, int first, int last, int tries, int target) {
    int worst = 100, worstLevel = first;
    for (int level = first; level <= last; ++level) {
      int reached = 0, quick = 0;
      for (const Diary& diary : diaries) {
        const Tries& day = diary.levels[size_t(level)].day;
        // Only players who tried the level are in the whole. With 10 there, of whom 9 cleared it
        // in at most three tries, the level has 90 %.
        reached += day.count > 0, quick += day.cleared > 0 && day.count <= tries;
      }
      // A level that nobody tried comes out as 0 % and therefore becomes the worst.
      if (Percent(quick, reached) < worst) worst = Percent(quick, reached), worstLevel = level;
    }
    Row(measure, Format("at least {0} %", target),
        first == last ? Format("{0} %", worst) : Format("{0} % at level {1}", worst, worstLevel), worst >= target);
  };
  cleared("levels 0 to 3 at the first try", 0, 3, 1, 95);
  cleared("level 4 at the first try", 4, 4, 1, 70);
  cleared("  within three tries", 4, 4, 3, 95);
  cleared("each of levels 5 to 11 within three", 5, 11, 3, 90);
  cleared("level 12 within three", 12, 12, 3, 90);
  // Counts games, not problems: a game with several is counted once.
  const auto stuck = std::ranges::count_if(diaries, [](const Diary& diary) { return !diary.problems.empty(); });
  // Not rounded before the test, unlike the rates above: 1 stuck game of 40 is 2.5 % and misses.
  const double share = 100 * Ratio(int(stuck), int(diaries.size()));
  Row("stuck at a level", "at most 2 % of games", Printed("%.1f %%", share), share <= 2);
  AtMost("fights at level 3 to a level-up", 2,
         [](const Diary& diary) { return diary.firstLevelUp > 0 ? diary.firstLevelUp : kNever; });
}

}  // namespace

// Prints what newcomers went through level by level, followed by the targets for the first levels.
std::string NewcomerTable(const Diaries& diaries) {
  std::string text = Line("%5s %6s %6s %6s %7s %7s %6s %7s %8s %6s %8s %6s", "level", "games", "first", "three",
                          "fights", "rounds", "hurt", "fallen", "repeats", "gold", "crystal", "chaos");
  for (size_t level = 0; level <= kLastLevel; ++level) {
    int games = 0, first = 0, three = 0, cleared = 0, repeats = 0, gold = 0, crystal = 0, chaos = 0;
    Tries all;
    for (const Diary& diary : diaries) {
      const Diary::Level& notes = diary.levels[level];
      if (notes.day.count == 0) continue;
      ++games, repeats += notes.repeats, gold += notes.gold, crystal += notes.crystal, chaos += notes.chaosCrystal;
      all += notes.day;
      // Clearing at the first try counts in both columns, so "three" is never below "first".
      if (notes.day.cleared > 0) ++cleared, first += notes.day.count == 1, three += notes.day.count <= 3;
    }
    // The first level that no player tried ends the table.
    if (games == 0) break;
    // The columns have different wholes: shares and repeats are per game that tried the level,
    // fights and fallen per try, rounds and lost health per boss fight, and the purse per game
    // that cleared it, in whole numbers.
    text +=
        Line("%5zu %6d %5d%% %5d%% %7.1f %7.1f %5.0f%% %7.2f %8.1f %6d %8d %6d", level, games, Percent(first, games),
             Percent(three, games), Ratio(all.packs + all.bosses, all.count), Ratio(all.bossRounds, all.bosses),
             100 * all.bossHealthLost / std::max(1, all.bosses), Ratio(all.fallen, all.count), Ratio(repeats, games),
             gold / std::max(1, cleared), crystal / std::max(1, cleared), chaos / std::max(1, cleared));
  }
  Table table(diaries);
  table.AddFirstLevels();
  return text + "\n" + table.text;
}

std::string PaceTable(const Diaries& diaries) {
  Table table(diaries);
  table.AddLevels();
  table.AddParty();
  table.AddGrowth();
  table.AddChallenges();
  table.AddSlimes();
  return table.text;
}

std::string LevelTable(const Diaries& diaries) {
  std::string text = Line("%-28s %6s %6s %6s %6s %6s", "level", "clear", "reach", "pack", "boss", "night");
  for (int level = 0; level <= kLastLevel; ++level) {
    // Sum takes a test for levels, so a single level is chosen by a test that only its own number
    // passes.
    const auto isThis = [&](int other) { return other == level; };
    const Tries day = Sum(diaries, false, isThis), night = Sum(diaries, true, isThis);
    const auto& tiles = ConfigManager::GetLevelConfig(ToText(level))->Map()->tiles;
    // Each level's map needs a boss tile with at least one enemy, whose id names the row; neither
    // is checked.
    const std::string& boss =
        std::ranges::find(tiles, ExploreTileType::Boss, &ExploreTileData::type)->enemies[0].enemyId;
    // The second percentage is boss fights per try, which shows how many tries got as far as the
    // boss.
    text += Line("%3d %-24s %5d%% %5d%% %6.1f %6.1f %5d%%", level, boss.c_str(), Percent(day.cleared, day.count),
                 Percent(day.bosses, day.count), Ratio(day.packRounds, day.packs), Ratio(day.bossRounds, day.bosses),
                 Percent(night.cleared, night.count));
  }
  return text;
}

std::string LadderTable(const Diaries& diaries) {
  std::string text = "The level at which a stage was won\nstage  due";
  for (const ArenaType type : kLadders) text += Printed("  %-20s", std::string(ToName(type)).c_str());
  // The tower's last stage sets the number of rows; the other ladders print nothing past their own
  // last stage.
  for (int stage = 1; stage <= LastStage(ArenaType::Tower); ++stage) {
    text += Printed("\n%5d%5d", stage, StageDue(stage));
    for (const ArenaType type : kLadders)
      if (stage <= LastStage(type))
        text +=
            Printed("  %-20s",
                    Spread(diaries, [&](const Diary& diary) { return StageWon(diary, type, stage); }).Text().c_str());
  }
  text += "\n\nThe level at which a lord was beaten\n";
  for (const LordChallengeEntry& lord : ArenaSystem::GetLordEntries()) {
    const Spread when(diaries, [&](const Diary& diary) { return At(diary.lords, lord.characterId); });
    text += Line("%-16s opens at %3d: %s", lord.characterId.c_str(), lord.unlockClearedLevel, when.Text().c_str());
  }
  text += "\nWanted bounties\n";
  // Gathers the tries of all players by adventure rank. The map keeps the ranks in rising order
  // for the print.
  std::map<int, Tries> wanted;
  for (const Diary& diary : diaries)
    for (const auto& [rank, tries] : diary.wanted) wanted[rank] += tries;
  for (const auto& [rank, tries] : wanted)
    text += Line("adventure rank %d: %d %% of %d tries", rank, Percent(tries.cleared, tries.count), tries.count);
  text += "\nPhases of the trial\n";
  // The first player's trial days choose the rows, so there must be at least one diary. Another
  // player without a trial at that level counts as 0 phases.
  for (const auto& day : diaries[0].trialPhases) {
    const Spread phases(diaries, [&](const Diary& diary) { return At(diary.trialPhases, day.first, 0); });
    text += Line("level %3d: %s", day.first, phases.Text().c_str());
  }
  return text;
}

std::string StalemateTable(const Diaries& diaries) {
  std::map<std::string, int> counts;
  for (const Diary& diary : diaries)
    for (const std::string& survivors : diary.stalemates) ++counts[survivors];
  // The count comes first in the pair, so that sorting in falling order puts the most frequent
  // line-up on top.
  std::vector<std::pair<int, std::string>> table;
  for (const auto& [survivors, count] : counts) table.emplace_back(count, survivors);
  std::ranges::sort(table, std::greater());
  std::string text = "Who was left in the fights without an end\n";
  for (const auto& [count, survivors] : table) text += Line("%5d  %s", count, survivors.c_str());
  return text;
}

std::string Story(const Diary& diary) {
  std::string text = Line("%5s %5s %7s %5s %8s %7s %6s  %s", "level", "tries", "repeats", "night", "gold", "crystal",
                          "chaos", "front row");
  // Levels without a try by day are left out.
  for (int level = 0; level <= kLastLevel; ++level)
    if (const Diary::Level& notes = diary.levels[size_t(level)]; notes.day.count > 0)
      text +=
          Line("%5d %5d %7d %5s %8d %7d %6d  %s", level, notes.day.count, notes.repeats,
               notes.night.cleared ? "won" : "-", notes.gold, notes.crystal, notes.chaosCrystal, notes.party.c_str());
  for (const auto& [guide, level] : diary.guides) text += Line("guide %s after level %d", guide.c_str(), level);
  return text +
         Line(
             "%d days, %d battles, %d without an end, %d catches, %d fusions, %d revivals, %d bounty battles, %d spins",
             diary.days, diary.battles, int(diary.stalemates.size()), diary.catches, diary.fusions, diary.revivals,
             diary.bountyBattles, diary.spins);
}

}  // namespace sixfold
