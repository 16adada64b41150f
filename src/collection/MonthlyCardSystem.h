// The three cards and their daily rewards, which are claimed together with the VIP reward when the town is entered.
// Days are day stamps of network time.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "data/LootEntry.h"
#include "engine/core/Flow.h"

namespace sixfold {

class PlayerData;

class MonthlyCardSystem {
 public:
  static constexpr uint8_t kLifetimeCard = 1, kMonthlyCard = 2, kSmallCard = 3;
  static constexpr int kCardDays = 30;  // of each activation of the two timed cards

  static bool IsValidCardId(uint8_t cardId) { return cardId >= kLifetimeCard && cardId <= kSmallCard; }
  static std::string GetCardName(uint8_t cardId);  // empty for an invalid id
  static int DayStampFromUnix(int64_t unixSeconds);

  static bool IsCardActive(const PlayerData& player, uint8_t cardId, int today);
  static int GetActiveCardCount(const PlayerData& player, int today);
  static bool CanClaim(const PlayerData& player, uint8_t cardId, int today);
  static bool HasClaimable(const PlayerData& player, int today);  // a card's reward or the VIP's

  // Pays everything that is claimable and returns it, for callers that show the reward later.
  static std::vector<LootEntry> CollectForDay(PlayerData& player, int today);
  // Pays before it returns and opens the reward popup. The task does not wait for the popup to close.
  static Task<> GrantForDay(PlayerData& player, int today);
  // In the town. Asks for network time, unless the player never had a card or a VIP level.
  static Task<> TryClaimDaily();

  // Activates or extends a card, then grants that day's rewards.
  static Task<> RedeemActivate(uint8_t cardId, int64_t nowUnix);
  // Only the activation of a valid card, for callers that announce it later. Returns the announcement.
  static std::string Activate(uint8_t cardId, int today);

 private:
  static inline bool claiming = false;
};

}  // namespace sixfold
