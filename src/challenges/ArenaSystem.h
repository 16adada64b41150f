// The four ladders (three arenas for one race each, and the tower) and the monster lords.
//
// A `Try…` returns its refusal for the player. An empty string means that the battle is recorded as pending, and the
// caller switches to the scene "Battle". The settlements leave asking for a save to the battle.
#pragma once
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "data/LootEntry.h"
#include "data/configs/ArenaConfig.h"
#include "data/configs/ExploreMapData.h"

namespace sixfold {

class ArenaSystem {
 public:
  // --- Ladders (ArenaSystem.cpp)
  static bool IsUnlocked();
  static int GetCurrentStage(ArenaType type);  // the next one to fight, from 1; -1 when the ladder is finished
  static bool IsBossStage(int stage) { return stage > 0 && stage % 4 == 0; }
  static int GetRankForStage(int stage);
  static std::vector<LootEntry> GetStageRewards();  // the same for every stage

  static FormationKey GetFormationKey(ArenaType type);  // the tower is climbed with the exploration team
  static std::optional<Race> GetRequiredRace(ArenaType type);
  static std::optional<Race> GetRequiredRace(FormationKey team);
  static std::string GetTeamRule(ArenaType type);   // as a sentence for the player
  static std::string ValidateTeam(ArenaType type);  // of the active formation; empty when it may enter

  static std::string TryStartChallenge(ArenaType type);
  static std::optional<ArenaType> GetPendingType();
  static int GetPendingStage();      // -1: none
  static int GetPendingBossIndex();  // among its enemies; -1: none is a boss
  static std::vector<EnemySpawn> BuildPendingEnemies();
  static std::string GetEmpowerParam(int stage);  // of the buff that its enemies get
  static std::vector<LootEntry> SettleChallenge(bool win);

  // --- Lords (ArenaSystem_lords.cpp). An entry may be null, for "no lord".
  static std::span<const LordChallengeEntry> GetLordEntries();
  static bool IsLordUnlocked(const LordChallengeEntry* entry);
  static std::vector<const LordChallengeEntry*> GetUnlockedLordEntries();
  static const LordChallengeEntry* GetCurrentLordEntry();  // the selected one, else the first that is unlocked
  static bool SetCurrentLord(const std::string& characterId);
  static int GetLordTicketCost();
  static int GetLordEnemyLevel();
  static int GetLordEnemyRank();
  static std::vector<std::string> GetLordMinionIds(const LordChallengeEntry* entry);
  static bool IsLordFirstWinAvailableToday(const std::string& characterId);  // by the local calendar
  static std::vector<LootEntry> GetLordPreviewRewards(const LordChallengeEntry* entry);

  static std::string TryStartLordChallenge(const std::string& characterId);  // spends the ticket
  static std::string GetPendingLordCharacterId();                            // empty: none
  static bool IsPendingLordBattle();
  static std::vector<EnemySpawn> BuildPendingLordEnemy();       // the lord first, then its minions
  static std::vector<LootEntry> SettleLordChallenge(bool win);  // pays the gem; the battle calls RecruitLord
  static void RecruitLord(const std::string& characterId);

  static bool HasDefeatedLord(const std::string& characterId);
  static bool CanSweepLord(const LordChallengeEntry* entry);
  static std::vector<LootEntry> SweepLord(const std::string& characterId);  // empty when it refuses

 private:
  static std::vector<EnemySpawn> Spawn(const std::vector<std::string>& characterIds, int level);
};

}  // namespace sixfold
