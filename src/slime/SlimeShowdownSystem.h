// The slime adventure's showdown: as much damage as possible in ten rounds, to a boss that grows with each.
#pragma once
#include <string>

#include "engine/core/Flow.h"
#include "engine/core/PerRun.h"

namespace sixfold {

class Character;

class SlimeShowdownSystem {
 public:
  struct GradeTier {
    const char* grade;
    int minDamage;
    int smallPoints;  // for each showdown
    int bigPoints;    // once a day, for the day's best
  };
  static constexpr GradeTier kGradeTiers[] = {{"D", 0, 10, 100},       {"C", 300, 20, 200},  {"B", 600, 35, 300},
                                              {"A", 900, 55, 400},     {"S", 1200, 80, 600}, {"SS", 1500, 110, 800},
                                              {"SSS", 2000, 150, 1000}};
  static constexpr int kRounds = 10;
  static constexpr const char* kBossId = "DemonHost";
  static constexpr int kBossLevel = 20;

  static bool IsUnlocked();
  static bool HasUnlockRedDot();
  static void MarkUnlockSeen();
  static std::string GetGradeName(int damage) { return kGradeTiers[GetGradeIndex(damage)].grade; }

  // --- The battle
  static std::string TryStartChallenge();  // a refusal for the player, or empty when the battle begins
  static bool HasPendingChallenge();
  static void PromoteBoss(Character* boss);
  static void GrowBossPerRound(Character* boss);
  static Task<> SettleChallenge(int damage);  // shows the result and returns to the town
  static void MarkReopenPanel() { *reopenPanelPending = true; }
  static bool ConsumeReopenPanel() { return std::exchange(*reopenPanelPending, false); }

  // --- The daily reward. Without network time there is none.
  static bool CanClaimDailyReward();
  static bool IsDailyRewardClaimedToday();
  static std::string GetDailyBestGradeName();  // empty until some damage was dealt today
  static int GetDailyClaimablePoints();
  static int ClaimDailyReward(std::string& message);  // the points; 0 when the message is a refusal

 private:
  static int GetGradeIndex(int damage);
  static inline PerRun<bool> reopenPanelPending;
};

}  // namespace sixfold
