// The daily slot game. Its state is in PlayerData and its numbers are in Lucky666Config. `today` is always a day stamp
// from network time.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "data/Enums.h"
#include "data/LootEntry.h"

namespace sixfold {

class CommittedRng;
class PlayerData;
struct Lucky666Config;
struct Lucky666Symbol;

struct Lucky666SpinResult {
  int SymbolIndex = -1;  // -1 is a miss
  std::string SymbolId;
  Lucky666RewardType Reward = Lucky666RewardType::None;
  bool IsSix = false, IsClover = false;
  bool WasFree = false, CloverWasActive = false;
  int CostPaid = 0, ChaosCrystalGained = 0;
  std::vector<LootEntry> Loot;
  bool IsWin() const { return SymbolIndex >= 0; }
};

class Lucky666System {
 public:
  static constexpr int kLockedState = 4;
  struct DayStat {
    int64_t GoldPaid = 0;
    int Score = 0, ChaosCrystal = 0;
    bool operator==(const DayStat&) const = default;
  };

  static bool IsUnlocked();
  static bool IsLockedToday(int today);
  static bool IsFreeAvailable(int today);
  static bool IsSixJackpotCoolingDown(int today);
  static int GetDiscountPercent(int today);
  static int GetMultiplier(int multiplierIndex);  // 1 outside the list
  static int GetCost(int multiplierIndex, int today);
  static DayStat GetDayStat(int today);
  static int64_t GetDayInvestedGold(int today) { return GetDayStat(today).GoldPaid; }
  static int GetBackgroundState(int today);  // the day's mood from -3 to 3, or kLockedState

  // Pays, draws, grants and asks for the save. Empty, with nothing changed, on a locked day or without the gold.
  static std::optional<Lucky666SpinResult> Spin(int multiplierIndex, int today);
  static std::string ResetTodayForDebug(int today);

  // --- The steps of a spin
  static int DrawSymbolIndex(const Lucky666Config& config, int multiplierIndex, bool cloverActive, bool sixCoolingDown,
                             CommittedRng& rng);
  static void GrantReward(const Lucky666Config& config, PlayerData& player, const Lucky666Symbol& symbol,
                          int multiplier, int multiplierIndex, Lucky666SpinResult& result, CommittedRng& rng);
  static void GrantPackItem(const Lucky666Config& config, PlayerData& player, int multiplier,
                            Lucky666SpinResult& result, CommittedRng& rng);
  static int GetStateScoreDelta(const Lucky666Config& config, int symbolIndex);
};

}  // namespace sixfold
