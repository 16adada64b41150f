// The demon trial: a daily score battle against a boss that revives stronger after each killed phase.
// Days are day stamps of network time; without it there is no element, no ticket and no start.
#pragma once
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "data/configs/ExploreMapData.h"
#include "data/configs/MonsterTrialConfig.h"
#include "engine/core/PerRun.h"

namespace sixfold {

class DemonTrialSystem {
 public:
  static constexpr int kFreeTicketsPerCard = 3;
  static constexpr const char* kOfflineMessage = "需要联网校时，请检查网络后重试";

  struct TrialGradeClaim {
    ElementType element;
    TrialGradeTier tier;
  };

  static bool IsUnlocked();
  static int GetMaxRounds();

  // --- The element of the day
  static std::optional<int> GetSessionDayStamp();
  static int GetWeekdayFromDayStamp(int day);  // Monday is 0
  static ElementType GetElementForWeekday(int weekday);
  static std::optional<ElementType> GetTodayElement();
  // Of the day on which the last ticket was used: a battle keeps its boss over midnight and a restart, and needs no
  // network time.
  static ElementType GetTicketElement();

  // --- Tickets. The free ones are used first.
  static int GetBaseFreeTicketCount();
  static int GetFreeTicketCount(int day);
  static int GetFreeTicketCount();
  static int GetUsedToday();  // these two: -1 without network time
  static int GetFreeUsedToday();
  static bool IsNextTicketFree();
  static bool HasFreeTicketAvailable() { return IsNextTicketFree(); }
  static int GetPaidTicketCost(bool useChaosCrystal);
  static bool CanAffordNextTicket(bool useChaosCrystal);

  // --- The battle. The first two return their refusal for the player, empty on success.
  static std::string ValidateTeam();
  static std::string TryStartChallenge(bool useChaosCrystal);
  static bool HasPendingChallenge();
  static std::vector<EnemySpawn> BuildPendingEnemy();
  static const TrialGradeTier* SettleChallenge(int killedPhases, ElementType element);  // the grade reached, or null
  static void MarkReopenPanel() { *pendingReopenPanel = true; }  // the town shows the trial again after the battle
  static bool ConsumeReopenPanel() { return std::exchange(*pendingReopenPanel, false); }

  // --- Grades. Each battle pays its grade's demon blood; each grade of each element can be claimed once.
  static const std::vector<TrialGradeTier>& GetGradeTiers();
  static const TrialGradeTier* GetGradeForPhase(int killedPhases);
  static int GetBestPhase();  // over all elements
  static int GetAchievedTierCount(ElementType element);
  static std::optional<TrialGradeClaim> GetNextGradeClaim();
  static std::optional<TrialGradeClaim> ClaimNextGradeReward();

 private:
  static inline PerRun<bool> pendingReopenPanel;
};

}  // namespace sixfold
