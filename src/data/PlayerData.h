// The player's whole persistent record: roster, currencies, items, progress, daily counters, pending battles.
//
// It holds data and small validated operations; each feature's rules are in its system. It reads no clock: daily
// operations take the day as a parameter. It never requests a save: callers use SaveManager::MarkDirty. With an empty
// id, queries return false, 0, null or "", and changes do nothing. Adding 0 or less does nothing, and spending 0 or
// less succeeds. An empty string means "none".
#pragma once
#include <array>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "data/CommittedRng.h"
#include "data/Enums.h"
#include "data/PlayerLevelUpResult.h"
#include "data/saves/BountySlotSave.h"
#include "data/saves/CodexSave.h"
#include "engine/core/OrderedMap.h"

namespace sixfold {

class Servant;
class SoulGem;
struct LootEntry;
struct PlayerSave;
struct ServantSave;

using ItemCounts = OrderedMap<std::string, int>;

class PlayerData {
 public:
  static constexpr int kDefaultGold = 0;
  static constexpr int kDefaultBackpackCapacity = 9;
  static constexpr int DemonTrialElementCount = 7;
  static constexpr float kSellRate = 0.5f;
  using ElementArray = std::array<int, DemonTrialElementCount>;

  PlayerData();
  ~PlayerData();
  PlayerData(const PlayerData&) = delete;
  PlayerData& operator=(const PlayerData&) = delete;

  PlayerSave ToSnapshot() const;
  void LoadSnapshot(const PlayerSave& save);  // in place, with repairs and migrations

  CommittedRng GetRng(std::string streamKey) { return {rngStates, std::move(streamKey)}; }

  // --- Currencies. Spending more than the balance returns false and changes nothing.
  int Gold() const { return gold; }
  int Crystal() const { return crystal; }
  int ChaosCrystal() const { return chaosCrystal; }
  int SweepTicket() const { return sweepTicket; }
  int IdleTicket() const { return idleTicket; }
  int DemonBlood() const { return demonBlood; }
  int ChaosEssence() const { return chaosEssence; }
  int EssenceRefundStone() const { return essenceRefundStone; }
  void AddGold(int amount) { Add(gold, amount); }
  void AddCrystal(int amount) { Add(crystal, amount); }
  void AddChaosCrystal(int amount) { Add(chaosCrystal, amount); }
  void AddSweepTicket(int amount) { Add(sweepTicket, amount); }
  void AddIdleTicket(int amount) { Add(idleTicket, amount); }
  void AddDemonBlood(int amount) { Add(demonBlood, amount); }
  void AddChaosEssence(int amount) { Add(chaosEssence, amount); }
  void AddEssenceRefundStone(int amount) { Add(essenceRefundStone, amount); }
  bool SpendGold(int amount) { return Spend(gold, amount); }
  bool SpendCrystal(int amount) { return Spend(crystal, amount); }
  bool SpendChaosCrystal(int amount) { return Spend(chaosCrystal, amount); }
  bool SpendSweepTicket(int amount) { return Spend(sweepTicket, amount); }
  bool SpendIdleTicket(int amount) { return Spend(idleTicket, amount); }
  bool SpendDemonBlood(int amount) { return Spend(demonBlood, amount); }
  bool SpendChaosEssence(int amount) { return Spend(chaosEssence, amount); }
  bool SpendEssenceRefundStone(int amount) { return Spend(essenceRefundStone, amount); }

  // --- Levels
  int HighestClearedLevel() const { return highestClearedLevel; }
  int PlayerLevel() const;  // 1 to 100
  PlayerLevelUpResult MarkLevelCleared(std::string_view levelId);
  bool IsLevelCleared(std::string_view levelId) const;
  int GetLevelStarMask(std::string_view levelId) const;
  int GetLevelStarCount(std::string_view levelId) const;
  int RecordLevelStars(std::string_view levelId, int earnedMask);  // returns the newly earned stars

  // --- Fusion
  int HybridFusionPityCount() const { return hybridFusionPityCount; }
  void SetHybridFusionPityCount(int count) { hybridFusionPityCount = std::max(0, count); }
  int SlimeChainMask() const { return slimeChainMask; }
  void SetSlimeChainMask(int mask) { slimeChainMask = mask & 0x7F; }

  // --- Items: an unlimited warehouse, and a backpack with a limited number of kinds and of each kind
  void AddToWarehouse(std::string_view itemId, int count);
  int GetWarehouseCount(std::string_view itemId) const { return warehouse.Get(itemId); }
  const ItemCounts& GetWarehouseItems() const { return warehouse; }
  bool ConsumeWarehouseItem(std::string_view itemId, int count);

  int GetBackpackCount(std::string_view itemId) const { return backpack.Get(itemId); }
  const ItemCounts& GetBackpackItems() const { return backpack; }
  int GetBackpackKindCount() const { return int(backpack.Size()); }
  int BackpackCapacity() const { return backpackCapacity; }
  int GetBackpackAcceptable(std::string_view itemId, int count) const;  // how many of them fit
  bool CanAddToBackpack(std::string_view itemId, int count) const {
    return GetBackpackAcceptable(itemId, count) >= count;
  }
  bool TryAddToBackpack(std::string_view itemId, int count);        // all or nothing
  bool AddAllToBackpackOverflowWarehouse(const ItemCounts& items);  // true when some went to the warehouse
  static ItemCounts MergePositiveItemCounts(const ItemCounts& items);
  int MoveWarehouseToBackpack(std::string_view itemId, int count);  // the number moved
  int MoveBackpackToWarehouse(std::string_view itemId, int count);
  bool ConsumeBackpackItem(std::string_view itemId, int count);

  int GetBossCoreCount(CoreType type) const { return bossCores.Get(type); }
  void AddBossCore(CoreType type, int amount);
  bool SpendBossCore(CoreType type, int amount);

  // Adds a currency, tickets, items (to the warehouse) or boss cores. Other rewards are made by their own systems.
  void Grant(const LootEntry& reward);

  static int GetSellPrice(std::string_view itemId);
  static int GetBuyCost(const ItemCounts& cart);
  static int GetSellGain(const ItemCounts& cart);
  bool BuyItems(const ItemCounts& cart);   // into the warehouse
  bool SellItems(const ItemCounts& cart);  // out of the warehouse

  // --- Roster
  std::shared_ptr<Servant> AddServant(std::string characterId, int level);
  std::shared_ptr<Servant> GetServantByUID(std::string_view uid) const;
  std::vector<std::shared_ptr<Servant>>& GetAllServants() { return servants; }
  std::shared_ptr<Servant> GetServantByCharacter(std::string_view characterId) const;
  int CountServantsByCharacter(std::string_view characterId) const;
  bool RemoveServantByUID(std::string_view uid);  // its gems and trinket stay in the inventory
  int RemoveServantsByUIDs(const OrderedSet<std::string>& uids);
  static int GetReviveCost(int level) { return MultiplySaturated(std::max(1, level), 100); }

  // --- Soul gems
  void AddSoulGem(std::shared_ptr<SoulGem> gem);
  bool RemoveSoulGemByUID(std::string_view uid);
  int RemoveSoulGems(const OrderedSet<std::string>& uids);
  std::shared_ptr<SoulGem> GetSoulGemByUID(std::string_view uid) const;
  std::vector<std::shared_ptr<SoulGem>>& GetAllSoulGems() { return soulGems; }
  std::vector<std::shared_ptr<SoulGem>> GetEquippedSoulGems(std::string_view servantUid) const;
  std::shared_ptr<SoulGem> GetSoulGemInSlot(std::string_view servantUid, int slot) const;

  // While one exists, GetServantByUID and GetEquippedSoulGems look their answers up instead of searching. It is for
  // work on the whole roster, during which no servant or gem may come or go, and no gem may change its wearer.
  class RosterIndex {
   public:
    explicit RosterIndex(const PlayerData& player);
    ~RosterIndex();
    RosterIndex(const RosterIndex&) = delete;
    RosterIndex& operator=(const RosterIndex&) = delete;

   private:
    friend PlayerData;
    struct Entry {
      std::shared_ptr<Servant> servant;
      std::vector<std::shared_ptr<SoulGem>> gems;
    };
    const Entry& Of(std::string_view uid) const;

    const PlayerData& player;
    const RosterIndex* const outer;
    std::unordered_map<std::string_view, Entry> entries;
  };

  // --- Chaos shadows
  int GetChaosShadowCount(std::string_view characterId) const { return chaosShadows.Get(characterId); }
  void AddChaosShadow(std::string_view characterId, int count);
  bool ConsumeChaosShadow(std::string_view characterId);

  // --- Trinkets. A trinket has at most one wearer, and a character wears at most one trinket.
  bool IsTrinketUnlocked(std::string_view trinketId) const { return trinketRanks.Contains(trinketId); }
  int GetTrinketRank(std::string_view trinketId) const { return trinketRanks.Get(trinketId, -1); }  // -1: not owned
  void UnlockTrinket(std::string_view trinketId);
  bool UpgradeTrinketRank(std::string_view trinketId);  // up to 6
  const OrderedMap<std::string, int>& GetAllTrinketRanks() const { return trinketRanks; }
  std::string GetTrinketWearer(std::string_view trinketId) const { return trinketWearers.Get(trinketId); }
  std::string GetEquippedTrinket(std::string_view servantUid) const;
  bool EquipTrinket(std::string_view trinketId, std::string_view servantUid);
  void UnequipTrinket(std::string_view trinketId);
  void UnequipTrinketFromServant(std::string_view servantUid);

  // --- Daily claims. One counts as taken if its stored day is today or later.
  bool IsFreeSummonUsedToday(int todayStamp) const { return freeSummonDayStamp >= todayStamp; }
  void MarkFreeSummonUsed(int todayStamp) { freeSummonDayStamp = todayStamp; }
  bool IsDailyLoginTicketClaimedToday(int todayStamp) const { return dailyLoginTicketDayStamp >= todayStamp; }
  void MarkDailyLoginTicketClaimed(int todayStamp) { dailyLoginTicketDayStamp = todayStamp; }
  static int MigrateLegacyDayStamp(int stamp) { return stamp < 100000 ? stamp : 0; }

  // --- Daily counters. Any call with a new day stamp resets the counters, even a getter.
  int GetBountyFreeRefreshUsedToday(int todayStamp);
  void EnsureBountyFreeRefreshDailyFresh(int todayStamp);
  void AddBountyFreeRefreshUsedToday(int todayStamp);
  int GetDemonTrialUsedToday(int todayStamp);
  int GetDemonTrialFreeUsedToday(int todayStamp);
  void EnsureDemonTrialDailyFresh(int todayStamp);
  void AddDemonTrialUsedToday(int todayStamp, bool usedFreeTicket);
  // By the local calendar.
  bool IsLordFirstWinUsedToday(std::string_view characterId, int todayIndex);
  void EnsureLordDailyFresh(int todayIndex);
  void MarkLordFirstWinUsed(std::string_view characterId, int todayIndex);

  // --- Monthly cards. Card 1 is the lifetime card, 2 the monthly card, 3 the small card.
  bool MonthlyCardLifetime() const { return monthlyCardLifetime; }
  void SetMonthlyCardLifetime(bool active) { monthlyCardLifetime = active; }
  int GetMonthlyCardExpiryDay(uint8_t cardId) const;
  void SetMonthlyCardExpiryDay(uint8_t cardId, int day);
  int GetMonthlyCardClaimDay(uint8_t cardId) const;
  void SetMonthlyCardClaimDay(uint8_t cardId, int day);

  int VipLevel() const { return vipLevel; }
  int VipClaimDay() const { return vipClaimDay; }
  int VipClaimLevel() const { return vipClaimLevel; }
  void SetVipLevel(int level) { vipLevel = std::max(vipLevel, level); }
  void SetVipClaim(int day, int level) { vipClaimDay = day, vipClaimLevel = level; }

  // --- The slot activity
  bool Lucky666IntroSeen() const { return lucky666IntroSeen; }
  bool Lucky666FirstSpinDone() const { return lucky666FirstSpinDone; }
  int Lucky666FreeDay() const { return lucky666FreeDay; }
  int Lucky666LockDay() const { return lucky666LockDay; }
  int Lucky666StatDay() const { return lucky666StatDay; }
  int64_t Lucky666DayIn() const { return lucky666DayIn; }
  int Lucky666DayStateScore() const { return lucky666DayStateScore; }
  int Lucky666DayChaosCrystal() const { return lucky666DayChaosCrystal; }
  bool Lucky666CloverActive() const { return lucky666CloverActive; }
  int Lucky666SixCoolUntilDay() const { return lucky666SixCoolUntilDay; }
  void SetLucky666IntroSeen(bool seen) { lucky666IntroSeen = seen; }
  void SetLucky666FirstSpinDone(bool done) { lucky666FirstSpinDone = done; }
  void SetLucky666CloverActive(bool active) { lucky666CloverActive = active; }
  void SetLucky666FreeDay(int day) { lucky666FreeDay = std::max(0, day); }
  void SetLucky666LockDay(int day) { lucky666LockDay = std::max(0, day); }
  void SetLucky666SixCoolUntilDay(int day) { lucky666SixCoolUntilDay = std::max(0, day); }
  void SetLucky666DayStat(int day, int64_t dayIn, int dayStateScore, int dayChaosCrystal);

  // --- Summon pools
  int64_t GetSummonPoolExpiry(std::string_view poolId) const { return summonPoolExpiries.Get(poolId); }
  // Returns the new expiry time, or 0.
  int64_t ActivateSummonPool(std::string_view poolId, int64_t nowUnix, int64_t durationSeconds);
  int GetSummonPity(std::string_view poolId) const { return summonPity.Get(poolId); }
  void SetSummonPity(std::string_view poolId, int count);
  bool GetSummonUpMissed(std::string_view poolId) const { return summonUpMissedPools.Contains(poolId); }
  void SetSummonUpMissed(std::string_view poolId, bool missed) { Mark(summonUpMissedPools, poolId, missed); }
  bool IsSummonUpFirstChaosDone(std::string_view poolId) const { return summonUpFirstChaosDonePools.Contains(poolId); }
  void MarkSummonUpFirstChaosDone(std::string_view poolId) { Mark(summonUpFirstChaosDonePools, poolId); }
  bool IsSummonFirstTenUsed(std::string_view poolId) const { return summonFirstTenUsedPools.Contains(poolId); }
  void MarkSummonFirstTenUsed(std::string_view poolId) { Mark(summonFirstTenUsedPools, poolId); }
  bool TavernFirstSingleDone() const { return tavernFirstSingleDone; }
  void SetTavernFirstSingleDone(bool done) { tavernFirstSingleDone = done; }
  bool AstralFirstTenDone() const { return astralFirstTenDone; }
  void SetAstralFirstTenDone(bool done) { astralFirstTenDone = done; }

  bool FirstCatchDone() const { return firstCatchDone; }
  void SetFirstCatchDone(bool done) { firstCatchDone = done; }

  // --- Challenges
  int AdventureRank() const { return adventureRank; }
  int AdventureAchievedMask() const { return adventureAchievedMask; }
  int AdventureClaimedMask() const { return adventureClaimedMask; }
  void SetAdventureState(int rank, int achievedMask, int claimedMask);

  std::vector<BountySlotSave>& BountySlots() { return bountySlots; }
  int BountyGeneratedRank() const { return bountyGeneratedRank; }
  int BountyPendingChallenge() const { return bountyPendingChallenge; }
  void SetBountySlots(std::vector<BountySlotSave> slots, int generatedRank);
  void SetBountyPendingChallenge(int slotIndex) { bountyPendingChallenge = slotIndex; }  // -1: none

  int GetArenaCleared(ArenaType type) const;
  void SetArenaCleared(ArenaType type, int cleared);
  int ArenaPendingChallenge() const { return arenaPendingChallenge; }
  void SetArenaPendingChallenge(int arenaType) { arenaPendingChallenge = arenaType; }  // -1: none

  const std::string& LordSelectedCharacterId() const { return lordSelectedCharacterId; }
  void SetLordSelected(std::string characterId) { lordSelectedCharacterId = std::move(characterId); }
  const std::string& LordPendingChallenge() const { return lordPendingChallenge; }
  void SetLordPendingChallenge(std::string characterId) { lordPendingChallenge = std::move(characterId); }

  // Elements count from 0 to 6 here; a phase is the number of boss phases beaten.
  bool DemonTrialPendingChallenge() const { return demonTrialPendingChallenge; }
  void SetDemonTrialPendingChallenge(bool pending) { demonTrialPendingChallenge = pending; }
  int DemonTrialBestPhase() const { return demonTrialBestPhase; }
  void UpdateDemonTrialBestPhase(int phase) { demonTrialBestPhase = std::max(demonTrialBestPhase, phase); }
  void UpdateDemonTrialBestPhase(int element, int phase);
  int GetDemonTrialBestPhase(int element) const;  // -1: never reached
  int GetDemonTrialGradeClaimed(int element) const;
  void AddDemonTrialGradeClaimed(int element);
  static ElementArray CreateDemonTrialBestPhaseArray();

  const std::string& StoryPendingBattle() const { return storyPendingBattle; }
  void SetStoryPendingBattle(std::string storyId) { storyPendingBattle = std::move(storyId); }

  bool HasIdleRoute(std::string_view levelId) const { return idleRoutes.Contains(levelId); }
  const std::vector<int>* TryGetIdleRoute(std::string_view levelId) const { return idleRoutes.Find(levelId); }
  void RecordIdleRoute(std::string_view levelId, std::vector<int> steps);

  // --- Codex. Looking a character up creates its entry, which invalidates pointers to other entries.
  CodexSave* GetCodexStat(std::string_view characterId);  // none for an empty id
  void MarkCodexUnlocked(std::string_view characterId);
  bool IsCodexUnlocked(std::string_view characterId);
  void AddCodexBattleCount(std::string_view characterId, int count);
  void AddCodexCaptureCount(std::string_view characterId, int count);
  void UpdateCodexMaxRank(std::string_view characterId, int rank);
  void RefreshCodexFromServants();
  bool IsCodexMilestoneClaimed(std::string_view characterId, int target, int index);  // track 0 or 1
  void MarkCodexMilestoneClaimed(std::string_view characterId, int target, int index);

  // --- Skins and their gifts. No selection is the default look.
  std::string GetSelectedSkinId(std::string_view characterId) const { return skinSelections.Get(characterId); }
  void SetSelectedSkinId(std::string_view characterId, std::string_view skinId);
  bool IsSkinDynamicDisplay(std::string_view characterId) const { return skinDynamicDisplays.Contains(characterId); }
  void SetSkinDynamicDisplay(std::string_view characterId, bool dynamic) {
    Mark(skinDynamicDisplays, characterId, dynamic);
  }
  static std::string SkinUnlockKey(std::string_view characterId, std::string_view skinId);
  bool IsSkinUnlocked(std::string_view characterId, std::string_view skinId) const;
  void UnlockSkin(std::string_view characterId, std::string_view skinId);
  bool IsGiftOpened(std::string_view giftId) const { return openedSkinGifts.Contains(giftId); }
  void MarkGiftOpened(std::string_view giftId) { Mark(openedSkinGifts, giftId); }

  bool IsKnowledgeUnlocked(std::string_view knowledgeId) const { return unlockedKnowledge.Contains(knowledgeId); }
  void UnlockKnowledge(std::string_view knowledgeId) { Mark(unlockedKnowledge, knowledgeId); }

  // --- Devotion and blessings
  int DevotionLevel() const { return devotionLevel; }
  int DevotionDonated() const { return devotionDonated; }
  void SetDevotion(int level, int donated);
  int GetBlessingBattles(BlessingType type) const { return blessingBattles.Get(type); }
  void SetBlessingBattles(BlessingType type, int battles);  // 0 or less: the blessing is over

  // --- Prologue, guides and marks
  bool PrologueSeen() const { return prologueSeen; }
  CrystalChoice PrologueChoice() const { return prologueChoice; }
  bool PrologueTrialDone() const { return prologueTrialDone; }
  bool PrologueAwakeningDone() const { return prologueAwakeningDone; }
  void MarkPrologueSeen(CrystalChoice choice);  // resets its trial and awakening
  void MarkPrologueTrialDone() { prologueTrialDone = true; }
  void MarkPrologueAwakeningDone() { prologueAwakeningDone = true; }

  bool IsGuideCompleted(std::string_view guideId) const { return completedGuides.Contains(guideId); }
  void MarkGuideCompleted(std::string_view guideId) { Mark(completedGuides, guideId); }
  bool IsRedDotSeen(std::string_view key) const { return seenRedDots.Contains(key); }
  void MarkRedDotSeen(std::string_view key) { Mark(seenRedDots, key); }
  void UnseeRedDot(std::string_view key) { Mark(seenRedDots, key, false); }
  bool TombHasNew() const { return tombHasNew; }
  void SetTombHasNew(bool value) { tombHasNew = value; }
  int LastQuoteReadDay() const { return lastQuoteReadDay; }
  void SetLastQuoteReadDay(int dayIndex) { lastQuoteReadDay = std::max(0, dayIndex); }

  // --- State
  std::vector<std::shared_ptr<Servant>> servants;  // in the order of acquisition
  bool monsterRankAutoCertifyDone = true;          // older saves get their monsters' ranks raised once
  int gold = kDefaultGold, crystal = 0, chaosCrystal = 0;
  int sweepTicket = 0, idleTicket = 0;
  int demonBlood = 0, chaosEssence = 0, essenceRefundStone = 0;
  int hybridFusionPityCount = 0;
  int slimeChainMask = 0;
  OrderedMap<std::string, int> chaosShadows;
  OrderedMap<std::string, CodexSave> codexStats;
  OrderedMap<std::string, std::string> skinSelections;
  OrderedSet<std::string> skinDynamicDisplays;  // characters
  OrderedSet<std::string> unlockedSkins;        // SkinUnlockKey
  OrderedSet<std::string> openedSkinGifts;
  RngStates rngStates;
  ItemCounts warehouse, backpack;
  int backpackCapacity = kDefaultBackpackCapacity;
  int highestClearedLevel = -1;
  OrderedMap<std::string, int> levelStars;  // 1 cleared, 2 nobody fell, 4 all explored
  std::vector<std::shared_ptr<SoulGem>> soulGems;
  OrderedMap<CoreType, int> bossCores;
  OrderedMap<std::string, int> trinketRanks;            // the owned ones, 0 to 6
  OrderedMap<std::string, std::string> trinketWearers;  // servants' uids
  OrderedMap<std::string, std::vector<int>> idleRoutes;
  OrderedMap<std::string, int> summonPity;
  OrderedMap<std::string, int64_t> summonPoolExpiries;  // Unix seconds
  OrderedSet<std::string> summonUpMissedPools;          // the last chaos pull missed the featured character
  OrderedSet<std::string> summonUpFirstChaosDonePools;
  OrderedSet<std::string> summonFirstTenUsedPools;
  bool tavernFirstSingleDone = false, astralFirstTenDone = false;
  int freeSummonDayStamp = 0, dailyLoginTicketDayStamp = 0;
  bool monthlyCardLifetime = false;
  int monthlyCardExpiryDay = 0, smallCardExpiryDay = 0;
  int lifetimeCardClaimDay = 0, monthlyCardClaimDay = 0, smallCardClaimDay = 0;
  int vipLevel = 0, vipClaimDay = 0, vipClaimLevel = 0;
  bool lucky666IntroSeen = false, lucky666FirstSpinDone = false;
  int lucky666FreeDay = 0, lucky666LockDay = 0, lucky666StatDay = 0;
  int64_t lucky666DayIn = 0;
  int lucky666DayStateScore = 0, lucky666DayChaosCrystal = 0;
  bool lucky666CloverActive = false;
  int lucky666SixCoolUntilDay = 0;
  bool firstCatchDone = false;
  int adventureRank = 0, adventureAchievedMask = 0, adventureClaimedMask = 0;
  std::vector<int> ungrantedRanks;  // promotions whose privileges wait for network time, the lowest first
  std::vector<BountySlotSave> bountySlots;
  int bountyGeneratedRank = -1, bountyPendingChallenge = -1;
  int bountyFreeRefreshDayStamp = 0, bountyFreeRefreshUsedToday = 0;
  int arenaHumanCleared = 0, arenaMonsterCleared = 0, arenaTowerCleared = 0, arenaChaosCleared = 0;
  int arenaPendingChallenge = -1;
  std::string lordSelectedCharacterId, lordPendingChallenge;
  int lordDailyDayStamp = 0;  // by the local calendar
  OrderedSet<std::string> lordDailyFirstWinIds;
  int demonTrialTicketDayStamp = 0, demonTrialUsedToday = 0, demonTrialFreeUsedToday = 0;
  bool demonTrialPendingChallenge = false;
  int demonTrialBestPhase = 0;
  ElementArray demonTrialBestPhaseByElement = CreateDemonTrialBestPhaseArray();
  ElementArray demonTrialGradeClaimedByElement{};
  int devotionLevel = 0, devotionDonated = 0;
  OrderedMap<BlessingType, int> blessingBattles;
  bool prologueSeen = false;
  CrystalChoice prologueChoice = CrystalChoice::None;
  bool prologueTrialDone = false, prologueAwakeningDone = false;
  OrderedSet<std::string> completedGuides;  // one-time story marks too
  std::string storyPendingBattle;
  OrderedSet<std::string> unlockedKnowledge, seenRedDots;
  int lastQuoteReadDay = 0;
  bool tombHasNew = false;

 private:
  static void Add(int& balance, int amount);
  static bool Spend(int& balance, int amount);
  static void Mark(OrderedSet<std::string>& set, std::string_view key, bool in = true);
  void LoadPrologue(const PlayerSave& save);
  void LoadServants(const PlayerSave& save);
  void LoadSoulGems(const PlayerSave& save);
  void LoadTrinkets(const PlayerSave& save);

  std::unordered_map<std::string_view, bool> Wearers() const;

  mutable const RosterIndex* rosterIndex = nullptr;

  // Saved characters that have no configuration. They are hidden from the game and written back unchanged.
  std::vector<std::pair<size_t, ServantSave>> strangers;  // with their indices in the saved roster
};

}  // namespace sixfold
