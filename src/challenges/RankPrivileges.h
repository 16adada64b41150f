// The game sells nothing, so promotions in adventure rank grant the VIP levels, the cards and the limited summon pool.
// A publisher with another source for them replaces this listener, and calls the `RedeemActivate` functions of
// MonthlyCardSystem and VipSystem.
#pragma once
#include "engine/core/Flow.h"

namespace sixfold {

class RankPrivileges {
 public:
  static void Listen();  // to AdventureRankSystem::OnRankChanged; calling it again changes nothing
  // Cards and pools run from the day of their grant, so a promotion without network time is saved and granted later: at
  // the first call that gets the time. Overlapping calls grant it once.
  static Task<> GrantWaiting();
  // After the last promotion, because none is left that could open them again.
  static bool KeepTimedPoolsOpen();
};

}  // namespace sixfold
