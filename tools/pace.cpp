// Plays new games to their end without a window, and prints the game's pace beside its targets. It fails when a player
// gets stuck or an error is logged. The player is in tools/player/.
#include <cstdio>

#include "engine/platform/TemporaryData.h"
#include "player/PaceTable.h"
#include "player/SimulatedNewcomer.h"
#include "player/SimulatedPlayer.h"

using namespace sixfold;

namespace {

// Reads the command line into a Request, lets one simulated player per seed play in turn, and
// prints tables made from the diaries they leave. The tables come after the last game, because
// they draw on the diaries of all games. With a save folder it writes one save instead and prints
// no table. The exit status is 0 when no diary holds a problem that counts, 1 when one does or an
// exception is thrown, and 2 when the command line is not understood; a missed target in a table
// does not change it.
constexpr char kUsage[] = R"(build/pace [OPTION]...
  --seeds N         how many games to play (10)
  --seed N          the first game's seed (1)
  --rehearse N      also try each new level N times and undo it, for steadier rates
  --ranks-ahead N   rank up N ranks beyond the enemies' as soon as it can be paid
  --levels          print each level's rates
  --ladders         print when arena stages and lords fell, and how wanted bounties and the trial went
  --stalemates      print who was left in the fights without an end
  --story           print each player's party and purse, level by level
  --newcomer        only the first levels, played by somebody who knows no more than the guides show
  --skips-guides    the newcomer finds nothing in the town until the first defeat, and then everything
  --first-skill     no automatic battle: always the first skill, on the first target
  --save-at N DIR   only play until level N is cleared, and write the save: SIXFOLD_DATA=DIR ./play
)";

struct Request {
  int seeds = 10, firstSeed = 1, rehearsals = 0, ranksAhead = 0, saveLevel = 0;
  bool levels = false, ladders = false, stalemates = false, story = false, newcomer = false;
  bool skipsGuides = false, firstSkill = false;
  std::string saveFolder;
};

std::optional<Request> Parse(std::vector<std::string> words) {
  Request request;
  // Both maps point into the local request, so setting a value through them fills in the result
  // directly.
  const std::map<std::string, bool*> flags = {
      {"--levels", &request.levels},         {"--ladders", &request.ladders},
      {"--stalemates", &request.stalemates}, {"--story", &request.story},
      {"--newcomer", &request.newcomer},     {"--skips-guides", &request.skipsGuides},
      {"--first-skill", &request.firstSkill}};
  const std::map<std::string, int*> numbers = {{"--seeds", &request.seeds},
                                               {"--seed", &request.firstSeed},
                                               {"--rehearse", &request.rehearsals},
                                               {"--ranks-ahead", &request.ranksAhead},
                                               {"--save-at", &request.saveLevel}};
  size_t at = 0;
  // Past the end this gives an empty word instead of reading beyond the list.
  const auto next = [&] { return at < words.size() ? words[at++] : ""; };
  while (at < words.size()) {
    const std::string option = next();
    if (flags.contains(option)) {
      *flags.at(option) = true;
      continue;
    }
    // Whatever is not a flag takes the next word as its number. Text that does not parse becomes
    // -1, so it is refused by the same test as a negative number.
    const int number = ParseInt(next()).value_or(-1);
    if (!numbers.contains(option) || number < 0) return {};
    *numbers.at(option) = number;
    // This option takes a second word: "--save-at 12 DIR" sets the level to 12 and then reads DIR
    // as the folder.
    if (option == "--save-at" && (request.saveFolder = next()).empty()) return {};
  }
  // The tables need at least one diary to have a median, so zero games are refused here.
  return request.seeds > 0 ? std::optional(request) : std::nullopt;
}

SimulatedPlayer::Options OptionsOf(const Request& request, int seed) {
  return {.seed = uint64_t(seed),
          .rehearsals = request.rehearsals,
          .ranksAhead = request.ranksAhead,
          .tactics = request.firstSkill ? Tactics::FirstSkill : Tactics::Automatic,
          .skipsGuides = request.skipsGuides};
}

bool Measure(const Request& request) {
  Diaries diaries;
  bool isSound = true;
  // The seeds follow each other: --seed 5 --seeds 3 plays 5, 6 and 7, so one game of a long run
  // can be repeated alone by its seed.
  for (int seed = request.firstSeed; seed < request.firstSeed + request.seeds; ++seed) {
    SimulatedPlayer player(OptionsOf(request, seed));
    player.PlayToTheEnd();
    const Diary& diary = diaries.emplace_back(player.GetDiary());
    if (request.story) std::printf("Seed %d\n%s\n", seed, Story(diary).c_str());
    for (const std::string& problem : diary.problems) std::printf("seed %d, %s\n", seed, problem.c_str());
    // One problem in one game is enough: once false, this stays false, but the other games are
    // still played.
    isSound &= diary.problems.empty();
  }
  if (request.levels) std::puts(LevelTable(diaries).c_str());
  if (request.ladders) std::puts(LadderTable(diaries).c_str());
  if (request.stalemates) std::puts(StalemateTable(diaries).c_str());
  std::printf("%s\n%d games. A measure of each game is given as median (least to most).\n", PaceTable(diaries).c_str(),
              request.seeds);
  return isSound;
}

// A few newcomers may get stuck, as the table says; an error may not happen.
bool MeasureNewcomers(const Request& request) {
  Diaries diaries;
  bool isSound = true;
  for (int seed = request.firstSeed; seed < request.firstSeed + request.seeds; ++seed) {
    SimulatedNewcomer player(OptionsOf(request, seed));
    player.PlayFirstLevels();
    const Diary& diary = diaries.emplace_back(player.GetDiary());
    if (request.story) std::printf("Seed %d\n%s\n", seed, Story(diary).c_str());
    for (const std::string& problem : diary.problems) {
      std::printf("seed %d, %s\n", seed, problem.c_str());
      // The first word of a problem decides: one that begins with "stuck" is printed and
      // tolerated, while another kind makes the whole run fail.
      isSound &= problem.starts_with("stuck");
    }
  }
  std::printf("%s\n%d games\n", NewcomerTable(diaries).c_str(), request.seeds);
  return isSound;
}

}  // namespace

int main(int count, char** words) try {
  const std::optional<Request> request = Parse({words + 1, words + count});
  if (!request) return std::fputs(kUsage, stderr), 2;
  const TemporaryData data;  // keeps the game away from the folder of the real save
  // The folder, not the level, tells the two modes apart, so --save-at 0 DIR writes a save too.
  if (request->saveFolder.empty()) return (request->newcomer ? MeasureNewcomers : Measure)(*request) ? 0 : 1;
  const auto writeSave = request->newcomer ? SimulatedNewcomer::WriteSaveAfter : SimulatedPlayer::WriteSaveAt;
  // Only the first seed is used here, however many games were asked for. Reaching the end of main
  // gives status 0.
  writeSave(request->saveLevel, request->saveFolder, uint64_t(request->firstSeed));
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 1;
}
