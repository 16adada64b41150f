// Idle runs: the route of the last clear is walked automatically, round after round, for a ticket each.
#pragma once
#include <functional>
#include <string_view>

#include "engine/core/Flow.h"

namespace sixfold {

class IdleSystem {
 public:
  static constexpr int kTicketCrystals = 25;  // the price of a ticket bought on the spot
  static constexpr int kDailyTickets = 3;

  // Needs three stars and a recorded route. Older saves may hold a route that lacks its beginning.
  static bool CanIdle(std::string_view levelId);

  // Pays for a round, including the first. Without a ticket, the player is asked to buy one. With nobody in front the
  // run ends.
  static void ContinueNextRound(std::function<void()> onRoundStarted, std::function<void()> onIdleEnded = nullptr);
  static void StartNextRound(std::string_view levelId);  // after payment: restores the party and loads a fresh map

  // In the town, and only after the tutorial on idle runs.
  static Task<> GrantDailyLoginReward();
};

}  // namespace sixfold
