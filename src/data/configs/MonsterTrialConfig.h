#pragma once
#include "data/Enums.h"
#include "data/configs/Config.h"

namespace sixfold {

struct TrialGradeTier {
  std::string grade;
  int minPhase = 0;  // phases to clear for it
  int demonBloodReward = 0, chaosCrystalReward = 0;
  SIXFOLD_RECORD(grade, minPhase, demonBloodReward, chaosCrystalReward)
};

// The demon trial: a boss that revives stronger, phase after phase.
struct MonsterTrialConfig : Config {
  int unlockClearedLevel = 8;
  std::string bossCharacterId = "DemonGodTrial";
  int phaseHp = 50000;
  int attackGrowthPercent = 20, defenseGrowthPercent = 20;  // for each cleared phase
  int maxRounds = 10;
  int freeTicketCount = 1;  // per day
  int paidTicketCrystalCost = 200, paidTicketChaosCost = 100;
  std::vector<TrialGradeTier> gradeTiers;
  std::vector<int> weekdayElements;  // the boss's element on each weekday
  SIXFOLD_CONFIG((unlockClearedLevel, UnlockClearedLevel), (bossCharacterId, BossCharacterId), (phaseHp, PhaseHp),
                 (attackGrowthPercent, AttackGrowthPercent), (defenseGrowthPercent, DefenseGrowthPercent),
                 (maxRounds, MaxRounds), (freeTicketCount, FreeTicketCount),
                 (paidTicketCrystalCost, PaidTicketCrystalCost), (paidTicketChaosCost, PaidTicketChaosCost),
                 (gradeTiers, GradeTiers), (weekdayElements, WeekdayElements))

  ElementType GetElementForWeekday(int weekday) const {
    if (weekday < 0 || size_t(weekday) >= weekdayElements.size()) return ElementType::None;
    return EnumFromNumber<ElementType>(weekdayElements[size_t(weekday)]).value_or(ElementType::None);
  }
};

}  // namespace sixfold
