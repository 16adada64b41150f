// Idle runs: the way of the last clear walked again by itself, round after round, for a ticket each.
#pragma once
#include <functional>
#include <string_view>

#include "engine/core/Flow.h"

namespace sixfold {

class IdleSystem {
 public:
  static constexpr int kTicketCrystals = 25;  // for one bought on the spot
  static constexpr int kDailyTickets = 3;

  static bool CanIdle(std::string_view levelId);  // three stars, and a way to walk

  // Pays for a round, the first one too: with a ticket, or else the player is asked to buy one.
  static void ContinueNextRound(std::function<void()> onRoundStarted, std::function<void()> onIdleEnded = nullptr);
  static void StartNextRound(std::string_view levelId);  // once it is paid: a rested party on a fresh map

  // Opens with the tutorial that explains idle explorations; until then nothing is given.
  static Task<> GrantDailyLoginReward();
};

}  // namespace sixfold
