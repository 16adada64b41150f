// Trinkets: crafted from boss cores, upgraded to rank 6, worn one at a time. TrinketBattleSystem has their effects.
#pragma once
#include <string>

#include "data/Enums.h"

namespace sixfold {

struct TrinketConfig;

class TrinketSystem {
 public:
  static constexpr int kCoreCost = 10;  // of crafting, and of each upgrade
  static constexpr int kExchangeCost = 2, kExchangeGain = 1;

  static std::string GetCoreName(CoreType type);
  static int RollCoreDropCount();  // boss cores of a level clear: 3 to 5

  // --- The effect's strength. Ranks are clamped to 0..6; a null config or a malformed parameter gives 0.
  static float GetEffectValue(const TrinketConfig* config, int rank);
  static bool GetLuckRange(const TrinketConfig* config, int rank, int& min, int& max);
  static std::string FormatDescription(const TrinketConfig* config, int rank);

  // --- The workshop. An error is a message for the player, empty when there is none.
  static bool IsStoryUnlocked(const TrinketConfig& config);
  static bool HasCoresFor(const TrinketConfig& config);  // to craft it, or for one upgrade
  static std::string GetCraftError(const TrinketConfig* config);
  static bool Craft(const TrinketConfig* config);

  static int GetUpgradeCrystalCost(int targetRank);  // these three: 0 outside of 1..6
  static int GetUpgradeGoldCost(int targetRank);
  static int GetUpgradeLevelGate(int targetRank);
  static std::string GetUpgradeError(const TrinketConfig* config);
  static bool Upgrade(const TrinketConfig* config);

  static bool Exchange(CoreType source, CoreType target);
};

}  // namespace sixfold
