// The slime adventure's 26 achievements. Only claims are stored; whether one is reached is worked out when asked.
// The hub asks `CanClaim` for all of them in every frame, so that allocates nothing.
#pragma once
#include <functional>
#include <span>
#include <string>

#include "data/LootEntry.h"
#include "data/SlimeAdventureData.h"

namespace sixfold {

class SlimeAchievementSystem {
 public:
  struct AchievementInfo {
    std::string Name, Desc;
    int Points = 0, ChaosCrystal = 0;
  };
  static constexpr int kAptitudeGoal = 80;

  static std::span<const SlimeAchievementId> AllIds();
  static AchievementInfo GetInfo(SlimeAchievementId id);
  static bool IsAchieved(SlimeAchievementId id);
  static bool IsAllTrialsClearedAt(int difficulty);
  static bool IsAnySlimeAttributeAtLeast(AttributeKey key);  // a committed slime has reached kAptitudeGoal

  static bool IsClaimed(SlimeAchievementId id);
  static bool IsEarningBlocked();  // the activity has ended
  static bool CanClaim(SlimeAchievementId id) { return !IsClaimed(id) && IsAchieved(id) && !IsEarningBlocked(); }
  static bool TryClaim(SlimeAchievementId id, bool& allRewardGranted);

  // --- The rainbow slime, for claiming all
  static bool AreAllRewardClaimed(const std::function<bool(SlimeAchievementId)>& isClaimed);
  static bool IsAllRewardClaimed() { return AreAllRewardClaimed(IsClaimed); }
  static bool TryGrantAllReward();
  static LootEntry AllRewardEntry();
};

}  // namespace sixfold
