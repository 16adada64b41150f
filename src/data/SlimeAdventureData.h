// The slime adventure's record: the slimes between runs, the run under way, points, trials and purchases.
#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/Enums.h"
#include "data/GridPos.h"
#include "data/saves/SlimeAdventureSave.h"
#include "engine/core/OrderedMap.h"

namespace sixfold {

// Saved by number, in this order.
SIXFOLD_ENUM(SlimeEnhanceType, RareAptitude, ChestRate, ExpRate, MapSize, PositiveEvent)
SIXFOLD_ENUM(SlimeShopLimitedItem, Crystal, ChaosCrystal, SweepTicket)
SIXFOLD_ENUM(SlimeAchievementId, ClearAdventure, Skill10, Skill30, Skill50, TrialAllEasy, TrialAllNormal, TrialAllHard,
             TrialAllHardcore, ShowdownGradeD, ShowdownGradeC, ShowdownGradeB, ShowdownGradeA, ShowdownGradeS,
             ShowdownGradeSS, ShowdownGradeSSS, EnhanceMaxRareAptitude, EnhanceMaxChestRate, EnhanceMaxExpRate,
             EnhanceMaxMapSize, EnhanceMaxPositiveEvent, AttributeStrength, AttributeIntelligence,
             AttributeConstitution, AttributeTenacity, AttributeAgility, AttributeLuck)

// One slime's growth.
struct SlimeState {
  static constexpr const auto& AptitudeKeys = kPrimaryKeys;
  static constexpr int MaxSkillSlots = 3;

  std::string CharacterId;
  int Level = 1, Exp = 0;
  OrderedMap<AttributeKey, int> aptitudeBonus;
  std::vector<std::string> SkillIds;  // by slot; an empty slot is ""
  int Hp = -1;                        // -1: full
  int Sp = 0;

  static SlimeState CreateInitial(std::string_view characterId);  // with the character's first three ordinary skills
  int GetAptitudeBonus(AttributeKey key) const { return aptitudeBonus.Get(key); }
  void AddAptitudeBonus(AttributeKey key, int amount);
  std::string GetSkillSlot(int index) const;
  void SetSkillSlot(int index, std::string skillId);
  void ClearSkillSlot(int index);
  SlimeStateSave ToSave() const;
  static SlimeState FromSave(const SlimeStateSave& save);
};

// One run.
struct SlimeRunState {
  std::vector<std::string> FrontIds, BackIds;
  OrderedMap<std::string, SlimeState> TeamStates;
  std::optional<ExploreMapData> Map;
  GridPos PlayerPos;
  std::optional<GridPos> PendingStep, PendingStepFrom;
  bool SpringPoisoned = false;     // the next spring has no effect
  bool Lost = false, Won = false;  // over, but the player has yet to decide what the slimes keep
  // Not saved. While it is set nothing is written, because a save would lose what the player has yet to pick.
  bool HoldsSave = false;

  std::vector<std::string> AllMemberIds() const;  // front, then back
  SlimeRunSave ToSave() const;
  static SlimeRunState FromSave(const SlimeRunSave& save);
};

class SlimeAdventureData {
 public:
  SlimeAdventureSave ToSnapshot() const;
  void LoadSnapshot(const SlimeAdventureSave& save);

  bool HasSeenIntroVideo() const { return hasSeenIntroVideo; }
  bool HasDoneFirstEntry() const { return hasDoneFirstEntry; }
  bool HasSeenModuleIntro() const { return hasSeenModuleIntro; }
  bool HasSeenDemonHostVideo() const { return hasSeenDemonHostVideo; }
  void MarkIntroVideoSeen() { hasSeenIntroVideo = true; }
  void MarkFirstEntryDone() { hasDoneFirstEntry = true; }
  void MarkModuleIntroSeen() { hasSeenModuleIntro = true; }
  void MarkDemonHostVideoSeen() { hasSeenDemonHostVideo = true; }

  int Points() const { return points; }
  void AddPoints(int amount) { points = std::max(0, AddSaturated(points, amount)); }
  bool HasEverClearedRun() const { return hasEverClearedRun; }
  bool MarkClearedAndCheckFirstTime() { return !std::exchange(hasEverClearedRun, true); }

  // --- Slimes, skills and the activity's formation
  SlimeState& GetCommittedSlime(std::string_view characterId);  // created on first access
  bool IsSkillUnlocked(std::string_view skillId) const { return unlockedSkillIds.Contains(skillId); }
  void UnlockSkill(std::string_view skillId);
  const OrderedSet<std::string>& UnlockedSkillIds() const { return unlockedSkillIds; }
  const std::vector<std::string>& FormationFront() const { return formationFront; }
  const std::vector<std::string>& FormationBack() const { return formationBack; }
  void SetFormation(std::vector<std::string> front, std::vector<std::string> back);

  // --- The run
  SlimeRunState* CurrentRun() { return currentRun ? &*currentRun : nullptr; }
  SlimeRunState& StartNewRun(ExploreMapData map, GridPos playerPos);
  void EndRun(bool commit);  // commit: keep the slimes' growth; otherwise only their skills

  // --- Trials and the showdown
  int GetTrialClearedTier(AttributeKey type) const { return trialClearedTier.Get(type, -1); }
  void SetTrialClearedTier(AttributeKey type, int tier) { trialClearedTier.Set(type, tier); }
  std::optional<AttributeKey> PendingTrialType() const { return pendingTrialType; }
  int PendingTrialDifficulty() const { return pendingTrialDifficulty; }
  void SetPendingTrial(AttributeKey type, int difficulty);
  void ClearPendingTrial();
  bool PendingShowdown() const { return pendingShowdown; }
  void SetPendingShowdown(bool pending) { pendingShowdown = pending; }
  int ShowdownBestGradeEverIndex() const { return showdownBestGradeEverIndex; }
  void RecordShowdownGradeEver(int grade) { showdownBestGradeEverIndex = std::max(showdownBestGradeEverIndex, grade); }

  // --- Enhancements, achievements, shop
  int GetEnhanceLevel(SlimeEnhanceType type) const { return enhanceLevels.Get(type); }
  void SetEnhanceLevel(SlimeEnhanceType type, int level) { enhanceLevels.Set(type, level); }
  bool IsAchievementClaimed(SlimeAchievementId id) const { return claimedAchievements.Contains(id); }
  void MarkAchievementClaimed(SlimeAchievementId id) { claimedAchievements.Add(id); }
  bool AllAchievementsRewardGranted() const { return allAchievementsRewardGranted; }
  void MarkAllAchievementsRewardGranted() { allAchievementsRewardGranted = true; }
  int GetShopPurchaseCount(SlimeShopLimitedItem item) const { return shopPurchaseCounts.Get(item); }
  void AddShopPurchaseCount(SlimeShopLimitedItem item, int amount);

  // --- Daily counters. Any call with a new day resets them. TryGrant… only counts; the caller pays out.
  int TryGrantCappedGold(int amount, int today, int dailyCap);  // a cap of 0 or less means unlimited
  int TryGrantCappedCrystal(int amount, int today, int dailyCap);
  int TryGrantCappedChaosCrystal(int amount, int today, int dailyCap);
  int GetDailyShowdownBestDamage(int today);
  bool IsDailyShowdownRewardClaimed(int today);
  void SubmitShowdownDamage(int today, int damage);
  void MarkShowdownRewardClaimed(int today);

 private:
  void EnsureDailyCapFresh(int today);
  void EnsureShowdownDailyFresh(int today);

  bool hasSeenIntroVideo = false, hasDoneFirstEntry = false, hasSeenModuleIntro = false, hasSeenDemonHostVideo = false;
  OrderedMap<std::string, SlimeState> committedSlimes;
  std::vector<std::string> formationFront, formationBack;  // at most three each
  std::optional<SlimeRunState> currentRun;
  OrderedSet<std::string> unlockedSkillIds;  // any slime may equip these
  int points = 0;
  bool hasEverClearedRun = false;
  int dailyCapDayStamp = 0, dailyGoldGained = 0, dailyCrystalGained = 0, dailyChaosCrystalGained = 0;
  OrderedMap<SlimeEnhanceType, int> enhanceLevels;
  OrderedMap<AttributeKey, int> trialClearedTier;
  std::optional<AttributeKey> pendingTrialType;
  int pendingTrialDifficulty = 0;
  bool pendingShowdown = false;
  int dailyShowdownDayStamp = 0, dailyShowdownBestDamage = 0;
  bool dailyShowdownRewardClaimed = false;
  int showdownBestGradeEverIndex = -1;
  OrderedSet<SlimeAchievementId> claimedAchievements;
  bool allAchievementsRewardGranted = false;
  OrderedMap<SlimeShopLimitedItem, int> shopPurchaseCounts;
};

}  // namespace sixfold
