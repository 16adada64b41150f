// The party, and the exploration in progress: level, map, the step under way and what the run has brought.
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
#include "engine/core/OrderedMap.h"
#include "explore/GridPos.h"
#include "explore/LevelSettleResult.h"

namespace sixfold {

class CharacterData;

// A character as it was caught, or as a team lists it.
struct CharacterSpawn {
  std::string characterId;
  int level = 1;
};

class ExploreData {
 public:
  static constexpr int PartySize = 6;
  static constexpr int FrontCount = 3;  // slots 0 to 2 fight, the others assist
  static constexpr const char* kTestLevelId = "Test";
  static constexpr const char* SlimeAdventureLevelId = "SlimeAdventure";
  static constexpr const char* SlimeAdventureRegionId = "GrassLand";
  static constexpr const char* SlimeTrialLevelId = "SlimeTrial";
  using Member = std::shared_ptr<CharacterData>;
  using Party = std::array<Member, PartySize>;  // none: an empty slot

  ExploreData();
  ~ExploreData();
  ExploreData(const ExploreData&) = delete;
  ExploreData& operator=(const ExploreData&) = delete;

  ExploreSave ToSnapshot();  // stores the active formation first
  void LoadSnapshot(const ExploreSave& save);
  void MigrateSuppressedMonsterHp();  // once, for saves of version 1 and less

  // --- Party
  Party& GetSlots() { return slots; }
  std::vector<Member> GetMembers() const;  // the occupied slots, in order
  std::vector<Member> GetActiveMembers() const { return GetMembers(); }
  std::vector<Member> GetFrontMembers() const;
  int SlotIndexOf(std::string_view uid) const;  // -1: in none
  int FindEmptySlot() const;                    // -1: all are taken
  void SwapSlots(int a, int b);
  void AssignSlot(int index, std::string_view uid);  // an empty uid empties it
  void ClearSlot(int index);
  void InitTeam(const std::vector<std::string>& uids);
  void InitMembers();  // every member anew from its servant
  void RefreshMember(std::string_view uid);
  static Member CreateMemberData(std::string_view uid, bool suppressMonsterRank);  // none for an unknown servant

  // --- Formations
  FormationKey ActiveFormationKey() const { return activeFormationKey; }
  bool IsFormationEmpty(FormationKey key) const;
  bool SaveActiveFormation();
  void SwitchFormation(FormationKey key);
  void EnsureExploreFormation() { SwitchFormation(FormationKey::Explore); }
  std::vector<SlotSave> BuildSlotSaves() const;
  void LoadSlotsFromSave(const std::vector<SlotSave>& slotSaves, FormationKey key);
  void RemoveFromAllFormations(std::string_view uid);
  bool IsInAnyFormation(std::string_view uid) const;
  void RemoveFromTeam(std::string_view uid);
  static bool DomainDefaultSuppressesMonsterRank(FormationKey key);  // the arenas do

  // --- Around battles
  void ApplyBattleSuppression(bool suppressMonsterRank);
  void SyncBattleResult();
  void RestoreBattleState();
  void AddCapturedUnit(std::string_view characterId, int level);
  void ClearCapturedUnits() { capturedPending.clear(); }
  bool SettleCapturedUnits();                      // true when someone found no empty slot
  std::vector<std::string> SettleFallenMembers();  // their uids
  void MarkFallenTip(int count) { pendingFallenTip = AddSaturated(pendingFallenTip, std::max(0, count)); }
  int ConsumeFallenTip() { return std::exchange(pendingFallenTip, 0); }

  // --- The step under way, and the map
  const std::string& CurrentLevelId() const { return currentLevelId; }
  const ExploreTileData* GetPendingTileData() const;
  bool IsPendingBossBattle() const;
  bool IsPendingFinalBossBattle() const;                     // on the map's last row
  const std::vector<EnemySpawn>* GetPendingEnemies() const;  // none without a pending step
  void CommitPendingStep();
  void CancelPendingStep();
  void ClearPendingStep() { pendingStep.reset(), pendingStepFrom.reset(); }
  float GetExploreRatio() const;
  void ResetMembers();  // back to the town: the run is over

  // --- What the run has brought
  void ResetRunRewards();
  void AccumulateRunReward(const ExploreRewardData& reward);
  int GetRunRewardGold() const { return runRewardGold; }
  void AddRunRewardGold(int amount) { runRewardGold = AddSaturated(runRewardGold, std::max(0, amount)); }
  const OrderedMap<std::string, int>& GetRunRewardItems() const { return runRewardItems; }
  void AddRunRewardSoulGem(std::string_view uid);
  std::vector<std::string> GetRunRewardSoulGemUids() const;
  void RecordStepHistory(int xOffset) { currentStepHistory.push_back(xOffset); }
  std::vector<int> GetStepHistory() const { return currentStepHistory; }

  // --- Idle runs
  bool IsIdleActive() const { return isIdleActive; }
  bool IsIdlePendingNextRound() const { return idlePendingNextRound; }
  void SetIdlePendingNextRound(bool value) { idlePendingNextRound = value; }
  void AddIdleRoundResult(LevelSettleResult result) { idleRoundResults.push_back(std::move(result)); }
  const std::vector<LevelSettleResult>& GetIdleRoundResults() const { return idleRoundResults; }
  static IdleRoundSave ToIdleRoundSave(const LevelSettleResult& result);
  static LevelSettleResult FromIdleRoundSave(const IdleRoundSave& save);

  // --- Sessions that borrow the party and the map and give them back
  bool IsPrologueActive() const { return isPrologueActive; }  // nothing is saved meanwhile
  int ProloguePhase() const { return prologuePhase; }
  void StartPrologue(std::string_view levelId, const std::vector<CharacterSpawn>& team);
  void BeginPrologueRematch(std::string_view characterId, int level, int rank);
  void EndPrologue();
  bool IsSlimeAdventureActive() const { return isSlimeAdventureActive; }
  bool IsSlimeSingleBossSession() const { return isSlimeAdventureActive && currentLevelId == SlimeTrialLevelId; }

  // --- State
  Party slots;
  FormationKey activeFormationKey = FormationKey::Explore;
  OrderedMap<FormationKey, std::vector<SlotSave>> formationTeams;
  bool formationDirty = false;  // the slots have changed since they were stored
  std::vector<CharacterSpawn> capturedPending;
  std::optional<ExploreMapData> mapData;
  GridPos playerPos;
  std::optional<GridPos> pendingStep, pendingStepFrom;
  std::string currentLevelId = kTestLevelId;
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
  bool idlePendingNextRound = false;
  std::vector<int> currentStepHistory;
  std::vector<LevelSettleResult> idleRoundResults;

  bool isPrologueActive = false;
  std::string prologueBackupLevelId;
  std::vector<std::string> prologueBackupUids;  // by slot
  int prologuePhase = 0;                        // 1: its run, 2: the rematch
  bool pendingPrologueIntro = false;

  bool isSlimeAdventureActive = false;
  Party slimeBackupSlots;
  std::string slimeBackupLevelId;
  std::optional<ExploreMapData> slimeBackupMapData;
  GridPos slimeBackupPlayerPos;
  std::optional<GridPos> slimeBackupPendingStep, slimeBackupPendingStepFrom;

 private:
  ExploreSave BuildExploreSnapshotCore();
  void SwapWithSlimeBackup();
  void StoreFirstFormation();  // as the exploration's, when none is stored yet
  static int MigrateMonsterHp(std::string_view uid, int hp);
};

}  // namespace sixfold
