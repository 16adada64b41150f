// Plays a new game by its rules, without screens and without being given anything. See README.md for its habits.
//
//   SimulatedPlayer player({.seed = 3});
//   player.PlayTo(40);
//   player.WriteSave(folder);
//
// It owns the world and the game's records while it lives, so no TestGame or TestBattle may exist meanwhile.
//   SimulatedPlayer.cpp             days, the order of things, the save
//   SimulatedPlayer_battles.cpp     one battle, and whom it catches
//   SimulatedPlayer_levels.cpp      walking a level; items, repeats and sweeps
//   SimulatedPlayer_roster.cpp      who is in the party; revival, ranks and the altar
//   SimulatedPlayer_gems.cpp        soul gems
//   SimulatedPlayer_town.cpp        claims, summons, trinkets, the church and the slot machine
//   SimulatedPlayer_challenges.cpp  bounties, arenas, lords, the trial and the slime adventure
#pragma once
#include <filesystem>
#include <memory>
#include <optional>

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveSuspension.h"
#include "data/Servant.h"
#include "engine/platform/Random.h"
#include "engine/platform/SystemClock.h"
#include "player/AutoFight.h"
#include "player/Diary.h"
#include "player/Matchup.h"
#include "support/TestBattle.h"
#include "support/TestTime.h"

namespace sixfold {

class SimulatedSlimePlayer;

class SimulatedPlayer {
 public:
  struct Options {
    uint64_t seed = 1;   // the same seed plays the same game
    int rehearsals = 0;  // tries at each new level that are measured and undone
    int ranksAhead = 0;  // how far it ranks up beyond the enemies' rank, if it can pay
    Tactics tactics = Tactics::Automatic;
    bool skipsGuides = false;  // only a newcomer follows them
  };

  explicit SimulatedPlayer(Options options);
  virtual ~SimulatedPlayer();

  // Both return false when the player is stuck; the diary says where.
  bool PlayTo(int level);  // until that level is cleared and the town's errands are done
  bool PlayToTheEnd();     // the last level, the last adventure rank and the slime adventure's achievements
  const Diary& GetDiary() const { return diary; }

  // The game as it stands, in the town, on a day before TestTime::kNoon. The file is not encrypted, so that it loads
  // with any key.
  void WriteSave(const std::filesystem::path& folder) const;
  static void WriteSaveAt(int level, const std::filesystem::path& folder, uint64_t seed = 1);  // throws if stuck

 protected:
  using ServantPtr = std::shared_ptr<Servant>;
  using Servants = std::vector<ServantPtr>;

  static PlayerData& Player() { return DataManager::GetPlayerData(); }
  static ExploreData& Explore() { return DataManager::GetExploreData(); }
  static int Cleared() { return Player().HighestClearedLevel(); }

  void SeedEverything();
  bool PlayLevel(int level);
  void StartDay();
  void EndDay();
  virtual void VisitTown();
  void NoteFirst(const std::string& what) { diary.firsts.emplace(what, Cleared()); }
  bool GiveUp(const std::string& why);
  void NoteErrors();

  // --- Battles
  virtual FightOutcome Fight();  // the battle that is pending

  // --- Levels
  Tries Walk(const std::string& levelId);
  Tries Rehearse(const std::string& levelId);
  int ChooseStep();
  bool FightOnTile(int step, Tries& tries);
  virtual void PackItems(bool forNight);
  virtual void UsePotions(bool beforeBoss);
  void NotePartyAtBoss();
  void Repeat();
  bool SweepOnce();
  void Sweep();

  // --- Roster
  float Worth(const Servant& servant);
  float WorthAgainst(const Servant& servant, const Foe& foe);
  Servants Best(Race race, size_t count);    // of the living, the best first
  Servants Favourites();                     // the best of each race
  Servants Regulars();                       // the three arena teams
  Servants RegularsAgainst(const Foe& foe);  // the best against it first
  void DoubtSomebody();
  void FormParty();
  void FormPartyAgainst(const Foe& foe);
  void FormTeam(const Servants& members);
  void Revive();
  int WantedRank() const;
  void RankUp(Servant& servant, int rank);
  void DevelopMonster(Servant& monster, int rank);
  void DevelopRoster();
  virtual bool IsWorthCatching(const std::string& characterId);

  // --- Gems
  void HandGemsToFront();
  void LendGems();
  void ReturnGems();
  void ManageGems();

  // --- Town
  void Claim();
  void Summon();
  void SummonChaos();
  void BuySweepTicket();
  void ExchangeCores(CoreType wanted, int count);
  void ForgeTrinkets();
  void WearTrinkets();
  int SpareGold() const;
  int SpareCrystal();
  void Donate();
  void Bless();
  void PlaySlot();

  // --- Challenges
  void TakeBounties();
  void TakeBounty(int index);
  void ClimbLadder(ArenaType type);
  void ClimbLadders();
  bool FightLord(const std::string& characterId);
  void FightNewLords();
  void FightDailyLords();
  void FightTrial();
  void PlaySlimeRun();

  Options options;
  Diary diary;
  RandomSource random;                                                      // its own decisions
  std::map<std::string, float> tastes;                                      // by character id: how much it likes them
  int defeats = 0;                                                          // at the level that it is trying
  std::optional<Foe> feared;                                                // that level's boss, once it has lost there
  std::vector<std::pair<std::shared_ptr<SoulGem>, std::string>> gemOwners;  // while the gems are lent
  std::vector<std::string> beaten;  // the uids of the front row of each defeat there
  int bountyProgress = 0;           // of the hunts on the board, when it last looked
  int catchesLeft = 0;              // in this run

  SaveSuspension noSaves;
  ManualClock clock;
  StandIn<SystemClock> clockStandIn{clock};
  TestBattle battle;
  TestTime time;
  std::unique_ptr<SimulatedSlimePlayer> slimePlayer;
};

}  // namespace sixfold
