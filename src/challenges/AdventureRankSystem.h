// The adventurer's title, rank 0 to 7. Each rank below the top has five conditions; claiming all five allows promotion.
#pragma once
#include <string>
#include <vector>

#include "data/Enums.h"
#include "engine/core/Signal.h"

namespace sixfold {

class PlayerData;

SIXFOLD_ENUM(AdventureRank, Novice, Iron, Bronze, Silver, Gold, Platinum, Epic, Legend)

struct AdventureCondition {
  std::string Description;
  bool Achieved = false;  // stays true until the promotion, even if the player loses what met it
  bool Claimed = false;
};

class AdventureRankSystem {
 public:
  static constexpr int kConditionCount = 5;
  static constexpr int kConditionReward = 20, kPromotionReward = 200;  // chaos crystals
  static constexpr const char* kMaxRankMessage = "至此传说已成";

  static Signal<int, int>& OnRankChanged();  // old rank, new rank; fired after each promotion

  static int CurrentRank();
  static bool IsMaxRank();
  static std::string GetRankName(int rank);  // empty outside of 0..7

  static bool RefreshAchievements();                       // true if a condition was newly met
  static std::vector<AdventureCondition> GetConditions();  // as of the last refresh; none at the top rank
  static std::string GetConditionDescription(int currentRank, int index);
  static bool CanPromote();
  static bool HasClaimable();  // a condition's reward or the promotion; refreshes first

  // Both return a message for the player when they refuse, else an empty string.
  static std::string TryClaimCondition(int index);
  static std::string TryPromote();

  static bool EvaluateCondition(const PlayerData& player, int currentRank, int index);
  static bool HasServantOfRank(const PlayerData& player, Race race, int requiredRank);
  static bool HasQualifiedSoulGem(const PlayerData& player, int tier);
  static bool HasTrinketOfRank(const PlayerData& player, int requiredRank);
};

}  // namespace sixfold
