// The tavern's board of three tasks: hunts, collections and challenge battles. The bodies:
//   BountySystem.cpp        the board, progress, battles and claims
//   BountySystem_rolls.cpp  rolling new tasks from the pool of the adventure rank
//   BountySystem_texts.cpp  what a card says
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "data/LootEntry.h"
#include "data/saves/BountySlotSave.h"
#include "engine/core/PerRun.h"

namespace sixfold {

class PlayerData;
class RandomSource;
class SoulGem;
struct BountyConfig;
struct BountyEntry;
struct EnemyExpDrop;

class BountySystem {
 public:
  static constexpr int kSlotCount = 3;
  static constexpr int kRefreshCost = 20;  // crystals
  static constexpr int kFreeRefreshesPerCard = 10;

  // --- The board. A `Try…` that returns a string returns its refusal for the player, empty on success.
  static const std::vector<BountySlotSave>& GetSlots();  // may roll a new board: earlier pointers to slots dangle then
  static bool EnsureFresh();                             // true: it has rolled a new board
  static bool AllClaimed(const PlayerData& player);
  static BountySlotSave* GetSlot(PlayerData& player, int index);  // null outside the board
  static int GetFreeRefreshTotal();                               // today's; 0 without network time
  static int GetFreeRefreshTotal(const PlayerData& player, int today);
  static int GetFreeRefreshRemaining();
  static std::string TryRefresh();

  // --- Progress
  static bool IsAchieved(const BountySlotSave& slot);   // finished and not claimed
  static bool IsFightable(const BountySlotSave& slot);  // a challenge that is neither won nor claimed
  static bool HasClaimable();
  static int GetCollectOwned(const BountySlotSave& slot);
  static bool IsGemTurnable(const SoulGem& gem, int requiredStars);
  static void ReportKills(const std::vector<EnemyExpDrop>& enemies);  // of a won battle

  // --- Challenge battles
  static std::string TryStartChallenge(int slotIndex);
  static const BountySlotSave* GetPendingChallengeSlot();  // null when none is pending
  static void SettleChallenge(bool win);
  static void MarkReopenPanel() { *pendingReopenPanel = true; }  // the town shows the board again after the battle
  static bool ConsumeReopenPanel() { return std::exchange(*pendingReopenPanel, false); }

  // --- Claims
  static std::vector<LootEntry> GetRewardPreview(const BountySlotSave& slot);
  static std::optional<std::vector<LootEntry>> TryClaim(int slotIndex, std::string& error);
  static bool ConsumeCollect(PlayerData& player, const BountySlotSave& slot);  // all or nothing
  // The gems that a collection takes: upgraded ones last, then by star cap and level.
  static std::vector<std::shared_ptr<SoulGem>> PickGems(const PlayerData& player, const BountySlotSave& slot);

  // --- Rolls
  static RandomSource& Rng();  // one for the process, never saved
  static void GenerateSlots(PlayerData& player, int rank);
  static BountySlotSave RollSlot(const BountyConfig& config, const BountyEntry& entry, int rank);
  static void RollReward(const BountyConfig& config, BountySlotSave& slot, int rank);
  static void RollSpecialGoods(const BountyConfig& config, BountySlotSave& slot);

  // --- Texts
  static std::string GetTaskTypeName(BountyTaskType type);
  static std::string GetDifficultyName(BountyDifficulty difficulty);
  static std::string GetConditionDesc(const BountySlotSave& slot);
  static std::string GetProgressText(const BountySlotSave& slot);
  static std::string GetCollectName(const BountySlotSave& slot);
  static std::string GetEnemyName(const std::string& enemyId);

 private:
  static inline PerRun<bool> pendingReopenPanel;
};

}  // namespace sixfold
