// The party and the exploration in progress: level, map, pending step and the run's rewards.
//
// The six slots are what every battle fights with. Arenas, trials and exploration each have a stored team (a formation)
// that is swapped into them.
#pragma once
#include <array>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/saves/ExploreSave.h"
#include "data/saves/SlimeAdventureSave.h"
#include "engine/core/OrderedMap.h"
#include "explore/ExploreStepResult.h"
#include "explore/LevelSettleResult.h"

namespace sixfold {

class CharacterData;

// A character to create: a caught monster, or a member of a fixed team.
struct CharacterSpawn {
  std::string characterId;
  int level = 1;
};

// The party, and where it is. A session that borrows them sets the whole outing aside.
struct Outing {
  static constexpr int PartySize = 6;
  static constexpr const char* kTestLevelId = "Test";
  using Member = std::shared_ptr<CharacterData>;
  using Party = std::array<Member, PartySize>;  // null is an empty slot

  Party slots;
  bool isFighting = false;  // a save then keeps the HP and SP from before the battle
  std::string currentLevelId = kTestLevelId;
  std::optional<ExploreMapData> mapData;
  GridPos playerPos;
  std::optional<GridPos> pendingStep, pendingStepFrom;
};

class ExploreData : private Outing {
 public:
  using Outing::kTestLevelId, Outing::Member, Outing::Party, Outing::PartySize;
  static constexpr int FrontCount = 3;  // slots 0 to 2 fight, the others assist
  static constexpr const char* SlimeAdventureLevelId = "SlimeAdventure";
  static constexpr const char* SlimeAdventureRegionId = "GrassLand";
  static constexpr const char* SlimeTrialLevelId = "SlimeTrial";

  ExploreData();
  ~ExploreData();
  ExploreData(const ExploreData&) = delete;
  ExploreData& operator=(const ExploreData&) = delete;

  ExploreSave ToSnapshot();  // stores the active formation first
  void LoadSnapshot(const ExploreSave& save);
  void MigrateSuppressedMonsterHp();  // once, for saves of version 1 and less

  // --- Party
  Party& GetSlots() { return slots; }
  const Party& GetSlots() const { return slots; }
  std::vector<Member> GetMembers() const;  // the occupied slots, in order
  std::vector<Member> GetActiveMembers() const { return GetMembers(); }
  std::vector<Member> GetFrontMembers() const;
  int SlotIndexOf(std::string_view uid) const;  // -1 if it isn't in the party
  int FindEmptySlot() const;                    // -1: all are taken
  void SwapSlots(int a, int b);
  void AssignSlot(int index, std::string_view uid);  // an empty uid empties it
  void ClearSlot(int index);
  void InitTeam(const std::vector<std::string>& uids);
  void InitMembers();  // rebuilds every member from its servant
  void RefreshMember(std::string_view uid);
  void FillPartyHp();  // also revives the fallen
  void FillPartySp();
  static Member CreateMemberData(std::string_view uid, bool suppressMonsterRank);  // null for an unknown servant

  // --- All characters that the player owns, as lists show them
  std::vector<Member> GetServantsData() const;    // in the order of acquisition
  std::vector<Member> GetSortedServants() const;  // the party first, then favourites, level, race and name
  static int GetAptitudeSum(const CharacterData& member);

  // --- Formations
  FormationKey ActiveFormationKey() const { return activeFormationKey; }
  bool IsFormationEmpty(FormationKey key) const;
  bool SaveActiveFormation();
  void SwitchFormation(FormationKey key);
  void EnsureExploreFormation() { SwitchFormation(FormationKey::Explore); }
  void SeedTrialFormationFromExplore();                        // when the trial has no team yet
  int FillFormationAuto(std::optional<Race> filterRace = {});  // fills it with the best of that race; returns the count
  std::vector<SlotSave> BuildSlotSaves() const;
  void LoadSlotsFromSave(const std::vector<SlotSave>& slotSaves, FormationKey key);
  void RemoveFromAllFormations(std::string_view uid);
  bool IsInAnyFormation(std::string_view uid) const;
  void RemoveFromTeam(std::string_view uid);
  static bool DomainDefaultSuppressesMonsterRank(FormationKey key);  // true for the arenas

  // --- Around battles. Until the fighters leave, a save keeps the party's HP and SP as they were before the battle.
  void EnterBattle(bool suppressMonsterRank);
  void LeaveBattle();
  void SyncBattleResult();
  void RestoreBattleState();
  void AddCapturedUnit(std::string_view characterId, int level);
  bool HasCapturedUnits() const { return !capturedPending.empty(); }
  void ClearCapturedUnits() { capturedPending.clear(); }
  bool SettleCapturedUnits();                      // true if a caught monster found no empty slot
  std::vector<std::string> SettleFallenMembers();  // their uids
  void MarkFallenTip(int count) { pendingFallenTip = AddSaturated(pendingFallenTip, std::max(0, count)); }
  int ConsumeFallenTip() { return std::exchange(pendingFallenTip, 0); }

  // --- The level and its map. The map is created on first access.
  const std::string& CurrentLevelId() const { return currentLevelId; }
  void LoadLevel(std::string_view levelId);  // a fresh run; an empty id keeps the level
  void EnsureMap();
  bool HasMap() const { return mapData.has_value(); }
  ExploreMapData& GetMap();
  GridPos GetPlayerPos();
  void SetPlayerPosDirect(GridPos pos) { playerPos = pos; }
  const ExploreTileData* GetTileData(int x, int y);  // null if out of bounds
  void ResetMap();
  void ResetMembers();  // ends the run and restores the party

  // --- Steps: one row ahead, at most one column aside. A step onto an enemy, a chest or the like stays pending until
  // it is committed or cancelled.
  bool CanStep(int xOffset);  // true for an obstacle too
  bool TryStep(int xOffset, ExploreStepResult& stepResult);
  static bool ShouldTriggerTile(const ExploreTileData* tileData);
  const ExploreTileData* GetPendingTileData() const;
  bool IsPendingBossBattle() const;
  bool IsPendingFinalBossBattle() const;                     // on the map's last row
  const std::vector<EnemySpawn>* GetPendingEnemies() const;  // null without a pending step
  bool TryClaimPendingReward(std::string& failureMessage, bool& overflowedToWarehouse);
  bool TryApplyPendingEffect(std::string& message);
  void CommitPendingStep();
  void CancelPendingStep();
  void ClearPendingStep() { pendingStep.reset(), pendingStepFrom.reset(); }

  // --- Night, and the torch that restores vision
  bool IsNightLevel() const;
  bool IsTorchLit() const { return torchSteps > 0; }
  int TorchStepsRemaining() const { return torchSteps; }
  bool IsVisionLimited() const { return IsNightLevel() && !IsTorchLit(); }
  void LightTorch(int steps);
  bool ConsumeTorchExpiredTip() { return std::exchange(pendingTorchExpiredTip, false); }

  // --- Explored tiles, kept from run to run
  void MarkExploredFront(int columns, int rows);  // marks the tiles that the party can see
  void MarkAllExplored();
  bool IsTileExplored(int x, int y) const { return progress.IsExplored(currentLevelId, x, y); }
  float GetExploreRatio();
  float GetMinimapExploreRatio();  // in a slime run: the progress along the map

  // --- The run's rewards
  void ResetRunRewards();
  void AccumulateRunReward(const ExploreRewardData& reward);
  int GetRunRewardGold() const { return runRewardGold; }
  void AddRunRewardGold(int amount) { runRewardGold = AddSaturated(runRewardGold, std::max(0, amount)); }
  const OrderedMap<std::string, int>& GetRunRewardItems() const { return runRewardItems; }
  std::vector<ItemStack> BuildRewardItemList() const;
  void AddRunRewardSoulGem(std::string_view uid);
  std::vector<std::string> GetRunRewardSoulGemUids() const;
  void RecordStepHistory(int xOffset) { currentStepHistory.push_back(xOffset); }
  std::vector<int> GetStepHistory() const { return currentStepHistory; }

  // --- Idle runs
  void BeginIdleRun(std::string_view levelId);
  void EndIdleRun() { isIdleActive = isIdlePaused = idlePendingNextRound = false; }  // keeps the rounds for the summary
  void InvalidateIdle();  // the party has left the recorded route and goes on by hand
  bool IsIdleActive() const { return isIdleActive; }
  bool IsIdlePaused() const { return isIdlePaused; }
  bool IsIdleWalking() const { return isIdleActive && !isIdlePaused; }  // and fighting, by itself
  void SetIdlePaused(bool paused) { isIdlePaused = paused, idleDefeats = 0; }
  bool IsIdlePendingNextRound() const { return idlePendingNextRound; }
  void SetIdlePendingNextRound(bool value) { idlePendingNextRound = value; }
  void ClearIdlePendingNextRound() { idlePendingNextRound = false; }
  std::optional<int> TryPeekIdleStep() const;  // the route's next step; empty at its end
  bool IsAtIdleStart() const { return idleRouteCursor == 0; }
  void AdvanceIdleCursor() { ++idleRouteCursor, idleDefeats = 0; }
  int CountIdleDefeat() { return isIdlePaused ? 0 : ++idleDefeats; }  // returns those in a row at this step
  void RefreshPartyForIdle() { FillPartyHp(), FillPartySp(); }
  void AppendCurrentRunAsIdleRound();  // adds the unfinished round to the summary
  void AddIdleRoundResult(LevelSettleResult result) { idleRoundResults.push_back(std::move(result)); }
  const std::vector<LevelSettleResult>& GetIdleRoundResults() const { return idleRoundResults; }
  static IdleRoundSave ToIdleRoundSave(const LevelSettleResult& result);
  static LevelSettleResult FromIdleRoundSave(const IdleRoundSave& save);

  // --- Sessions that borrow the party and the map, and restore them afterwards
  bool IsPrologueActive() const { return isPrologueActive; }  // nothing is saved meanwhile
  int ProloguePhase() const { return prologuePhase; }
  void StartPrologue(std::string_view levelId, const std::vector<CharacterSpawn>& team);
  void BeginPrologueRematch(std::string_view characterId, int level, int rank);
  void EndPrologue();
  bool ConsumePendingPrologueIntro() { return std::exchange(pendingPrologueIntro, false); }
  bool IsSlimeAdventureActive() const { return isSlimeAdventureActive; }
  bool IsSlimeSingleBossSession() const { return isSlimeAdventureActive && currentLevelId == SlimeTrialLevelId; }
  struct MapPlace {
    GridPos PlayerPos;
    std::optional<GridPos> PendingStep, PendingStepFrom;
  };
  void BeginSlimeAdventureSession(ExploreMapData map, const MapPlace& place, const std::vector<Member>& team,
                                  bool freshMap);
  void BeginSlimeTrialSession(const std::vector<Member>& team, std::string_view bossCharacterId, int bossLevel);
  void EndSlimeAdventureSession();
  // Only map and position; the slime run has the rest.
  std::optional<SlimeRunSave> BuildSlimeAdventureRunSnapshot() const;

 private:
  ExploreSave BuildExploreSnapshotCore();
  void StoreFirstFormation();  // stores the party as the exploration formation if there is none
  void ApplyBattleSuppression(bool suppressMonsterRank);
  void LendParty();  // stores the exploration formation, freeing the slots for a session
  void BeginSlimeSession(Outing session, const std::vector<Member>& team);
  void BuildMapForCurrentLevel();
  void ConsumeTorchStep();
  void RecordStep(int xOffset);  // in the history, or on the idle route
  void TryMarkExplored(int x, int y);
  static int MigrateMonsterHp(std::string_view uid, int hp);

  FormationKey activeFormationKey = FormationKey::Explore;
  OrderedMap<FormationKey, std::vector<SlotSave>> formationTeams;
  bool formationDirty = false;  // the slots have changed since they were stored
  std::vector<CharacterSpawn> capturedPending;
  ExploreProgress progress;
  int runRewardGold = 0;
  OrderedMap<std::string, int> runRewardItems;
  OrderedSet<std::string> runRewardSoulGemUids;
  int pendingFallenTip = 0;
  int torchSteps = 0;
  bool pendingTorchExpiredTip = false;
  bool isFirstLevel1Run = false;
  bool isIdleActive = false, isIdlePaused = false;
  int idleRouteCursor = 0;
  int idleDefeats = 0;  // not saved
  bool idlePendingNextRound = false;
  std::vector<int> currentStepHistory;
  std::vector<LevelSettleResult> idleRoundResults;

  bool isPrologueActive = false;
  std::string prologueBackupLevelId;
  std::vector<std::string> prologueBackupUids;    // by slot
  OrderedMap<std::string, int> prologueBackpack;  // as it was: the borrowed team may use what is in it
  int prologuePhase = 0;                          // 1: its run, 2: the rematch
  bool pendingPrologueIntro = false;

  bool isSlimeAdventureActive = false;
  Outing slimeBackup;
};

}  // namespace sixfold
