/*
 * Keeps counters that start over each day, the card days and one day's slot activity figures. Each
 * daily counter or set has a stamp of the day it belongs to, and its getters and adders call the
 * matching Ensure method before touching it. The caller supplies the day, so even a getter may
 * reset state and move the stamp.
 */
#include "data/PlayerData.h"

namespace sixfold {

// --- Bounty board

void PlayerData::EnsureBountyFreeRefreshDailyFresh(int todayStamp) {
  // exchange stores the new stamp and returns the old one. With stamp 100 and 2 refreshes used, a
  // call for 101 stores 101 and resets the count to 0; a second call for 101 leaves it alone.
  if (std::exchange(bountyFreeRefreshDayStamp, todayStamp) != todayStamp) bountyFreeRefreshUsedToday = 0;
}
int PlayerData::GetBountyFreeRefreshUsedToday(int todayStamp) {
  EnsureBountyFreeRefreshDailyFresh(todayStamp);
  return bountyFreeRefreshUsedToday;
}
void PlayerData::AddBountyFreeRefreshUsedToday(int todayStamp) {
  EnsureBountyFreeRefreshDailyFresh(todayStamp);
  Add(bountyFreeRefreshUsedToday, 1);
}

// --- Demon trial

void PlayerData::EnsureDemonTrialDailyFresh(int todayStamp) {
  if (std::exchange(demonTrialTicketDayStamp, todayStamp) != todayStamp)
    demonTrialUsedToday = demonTrialFreeUsedToday = 0;
}
int PlayerData::GetDemonTrialUsedToday(int todayStamp) {
  EnsureDemonTrialDailyFresh(todayStamp);
  return demonTrialUsedToday;
}
int PlayerData::GetDemonTrialFreeUsedToday(int todayStamp) {
  EnsureDemonTrialDailyFresh(todayStamp);
  return demonTrialFreeUsedToday;
}
// A free entry counts in both totals: two entries, one of them free, give 2 used and 1 free.
void PlayerData::AddDemonTrialUsedToday(int todayStamp, bool usedFreeTicket) {
  EnsureDemonTrialDailyFresh(todayStamp);
  Add(demonTrialUsedToday, 1);
  if (usedFreeTicket) Add(demonTrialFreeUsedToday, 1);
}

// --- Monster lords

void PlayerData::EnsureLordDailyFresh(int todayIndex) {
  if (std::exchange(lordDailyDayStamp, todayIndex) != todayIndex) lordDailyFirstWinIds.Clear();
}
bool PlayerData::IsLordFirstWinUsedToday(std::string_view characterId, int todayIndex) {
  // An empty id returns before the refresh, so the stamp and the set stay as they are.
  if (characterId.empty()) return false;
  EnsureLordDailyFresh(todayIndex);
  return lordDailyFirstWinIds.Contains(characterId);
}
void PlayerData::MarkLordFirstWinUsed(std::string_view characterId, int todayIndex) {
  if (characterId.empty()) return;
  EnsureLordDailyFresh(todayIndex);
  lordDailyFirstWinIds.Add(std::string(characterId));
}

// --- Monthly cards

int PlayerData::GetMonthlyCardExpiryDay(uint8_t cardId) const {
  // Card 1 has no expiry, so it reads as 0 like an unknown id, and the setter ignores it; its
  // claim day is stored below.
  return cardId == 2 ? monthlyCardExpiryDay : cardId == 3 ? smallCardExpiryDay : 0;
}
void PlayerData::SetMonthlyCardExpiryDay(uint8_t cardId, int day) {
  if (cardId == 2) monthlyCardExpiryDay = day;
  if (cardId == 3) smallCardExpiryDay = day;
}
int PlayerData::GetMonthlyCardClaimDay(uint8_t cardId) const {
  return cardId == 1 ? lifetimeCardClaimDay : cardId == 2 ? monthlyCardClaimDay : cardId == 3 ? smallCardClaimDay : 0;
}
void PlayerData::SetMonthlyCardClaimDay(uint8_t cardId, int day) {
  if (cardId == 1) lifetimeCardClaimDay = day;
  if (cardId == 2) monthlyCardClaimDay = day;
  if (cardId == 3) smallCardClaimDay = day;
}

// --- The slot activity

void PlayerData::SetLucky666DayStat(int day, int64_t dayIn, int dayStateScore, int dayChaosCrystal) {
  // All four figures are replaced together. Only the score may stay negative.
  lucky666StatDay = std::max(0, day);
  lucky666DayIn = std::max<int64_t>(0, dayIn);
  lucky666DayStateScore = dayStateScore;
  lucky666DayChaosCrystal = std::max(0, dayChaosCrystal);
}

}  // namespace sixfold
