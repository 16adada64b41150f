// Fights random teams of three without a window and prints how each fighter that can be owned does:
//
//   build/balance [BATTLES [LEVEL [FIGHTER...]]]      400 battles for each fighter at level 30 unless given
//
// A fighter's team mates and opponents are drawn from those with a similar aptitude sum, and it changes sides with
// every battle. SP lasts from fight to fight in the game, so in half of the battles everybody starts with a random
// amount. There are no assists, gems or trinkets. A battle that reaches round 100 counts as endless and as half a win.
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <set>

#include "data/ConfigManager.h"
#include "data/configs/ConfigTables.h"
#include "engine/platform/Random.h"
#include "roster/RankSystem.h"
#include "support/TestBattle.h"

using namespace sixfold;

namespace {

constexpr int kTeamSize = 3, kRoundCap = 100, kSimilarSum = 8;
constexpr double kLowestFairRate = 35, kHighestFairRate = 65;

using Fighters = std::vector<const CharacterConfig*>;

struct Tally {
  int battles = 0, wins = 0, endless = 0, rounds = 0;  // the rounds of those that ended

  double WinRate() const { return 100 * (wins + endless / 2.0) / battles; }
  double EndlessShare() const { return 100.0 * endless / battles; }
  double Length() const { return double(rounds) / std::max(1, battles - endless); }
  void Add(const TestBattle::Outcome& outcome, bool isAlly) {
    ++battles;
    endless += outcome.capped;
    if (outcome.capped) return;
    wins += outcome.win == isAlly;
    rounds += outcome.rounds;
  }
};

int AptitudeSum(const CharacterConfig* fighter) {
  int sum = 0;
  for (const AttributeKey key : kPrimaryKeys) sum += fighter->Aptitude()->Get(key);
  return sum;
}

Fighters OwnableFighters() {
  ConfigManager::EnsureLoaded();
  Fighters fighters = ConfigManager::Tables().characters.list;
  std::erase_if(fighters, [](const auto* fighter) { return fighter->isBoss || !fighter->transformSourceId.empty(); });
  std::ranges::stable_sort(fighters, {}, AptitudeSum);
  return fighters;
}

TestBattle::Team MakeTeam(Fighters members, const char* side, int level, bool hasRandomSp) {
  Random::Shuffle(members);
  TestBattle::Team team;
  for (const CharacterConfig* member : members) {
    const auto data = CharacterData::Create(member->characterId, level, Format("{0}{1}", side, team.size()),
                                            RankSystem::GetRankForLevel(level));
    if (hasRandomSp) data->attributes.SetSp(Random::Range(0, data->attributes.MaxSp() + 1));
    data->CalcBattleAttributes();
    team.push_back(data);
  }
  return team;
}

Tally Measure(const CharacterConfig* fighter, Fighters peers, int battles, int level, Tally& total) {
  std::erase_if(peers, [&](const CharacterConfig* peer) {
    return peer == fighter || std::abs(AptitudeSum(peer) - AptitudeSum(fighter)) > kSimilarSum;
  });
  Tally tally;
  for (int i = 0; i < battles && std::ssize(peers) >= 2 * kTeamSize - 1; ++i) {
    const bool isAlly = i % 2 == 0, hasRandomSp = i % 4 >= 2;
    Random::Shuffle(peers);
    const auto own = MakeTeam({fighter, peers[0], peers[1]}, "Own", level, hasRandomSp);
    const auto other = MakeTeam({peers[2], peers[3], peers[4]}, "Other", level, hasRandomSp);
    const auto outcome = TestBattle().FightAsInGame(isAlly ? own : other, isAlly ? other : own, kRoundCap);
    tally.Add(outcome, isAlly);
    total.Add(outcome, isAlly);
  }
  return tally;
}

void Report(int battles, int level, const std::set<std::string>& chosen) {
  const Fighters fighters = OwnableFighters();
  Tally total;
  std::printf("%-20s %4s %7s %7s %8s\n", "fighter", "sum", "wins", "rounds", "endless");
  for (const CharacterConfig* fighter : fighters) {
    if (!chosen.empty() && !chosen.contains(fighter->characterId)) continue;
    Random::Seed(1);
    const Tally tally = Measure(fighter, fighters, battles, level, total);
    const bool isFair = tally.WinRate() >= kLowestFairRate && tally.WinRate() <= kHighestFairRate;
    const char* remark = tally.battles == 0 ? "  too few peers" : isFair ? "" : "  out of range";
    std::printf("%-20s %4d %6.1f%% %7.1f %7.1f%%%s\n", fighter->characterId.c_str(), AptitudeSum(fighter),
                tally.WinRate(), tally.Length(), tally.EndlessShare(), remark);
  }
  std::printf("%d battles, %.1f rounds on average, %.2f%% endless\n", total.battles, total.Length(),
              total.EndlessShare());
}

}  // namespace

int main(int argc, char** argv) {
  const int battles = argc > 1 ? ParseInt(argv[1]).value_or(0) : 400;
  const int level = argc > 2 ? ParseInt(argv[2]).value_or(0) : 30;
  if (battles < 1 || level < 1) return std::fputs("balance [BATTLES [LEVEL [FIGHTER...]]]\n", stderr), 2;

  // Battles switch to auto, which is a stored setting: keep that out of the player's folder.
  std::string data = std::filesystem::temp_directory_path() / "sixfold-balance-XXXXXX";
  if (!mkdtemp(data.data())) return 1;
  setenv("SIXFOLD_DATA", data.c_str(), 1);
  Report(battles, level, {argv + std::min(argc, 3), argv + argc});
  std::filesystem::remove_all(data);
}
