/*
 * Pays the daily rewards of the cards and the VIP level, and activates cards. Each payment goes
 * through CollectForDay, which stamps a card's claim day as it adds the reward, so a second call
 * for the same day finds nothing left from the cards. TryClaimDaily waits for network time and the
 * town before collecting, while RedeemActivate activates first and then collects for the same day.
 */
#include "collection/MonthlyCardSystem.h"

#include <algorithm>

#include "collection/VipSystem.h"
#include "data/DataManager.h"
#include "data/NetworkTimeService.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "engine/core/PerRun.h"
#include "engine/core/Raised.h"
#include "engine/platform/SystemClock.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlItemGain.h"
#include "town/GuideManager.h"
#include "town/screens/TownPanels.h"

namespace sixfold {
namespace {

struct Card {
  uint8_t id;
  const char* name;
  int chaosCrystal, sweepTicket;  // a day
};
// Must stay in the order of the ids, without gaps: GetCardName finds id 2 at index 1.
constexpr Card kCards[] = {
    {MonthlyCardSystem::kLifetimeCard, "太阳祝福", 1000, 0},
    {MonthlyCardSystem::kMonthlyCard, "月亮祝福", 333, 3},
    {MonthlyCardSystem::kSmallCard, "星星祝福", 0, 3},
};

PerRun<bool> hasComplained;  // about the missing network: once is enough

// An expiry day in the past still counts, so a player whose cards have run out goes on to ask for
// network time.
bool WasEverPatron(const PlayerData& player) {
  return player.MonthlyCardLifetime() || player.VipLevel() > 0 ||
         std::ranges::any_of(kCards, [&](const Card& card) { return player.GetMonthlyCardExpiryDay(card.id) > 0; });
}

// Takes the loot by value, so the coroutine owns it through both waits.
Task<> ShowReward(std::vector<LootEntry> loot) {
  if (loot.empty()) co_return;
  co_await GuideManager::WaitForGuide();
  const Ref<PnlItemGain> popup = co_await UIManager::OpenPanel<PnlItemGain>();
  popup->Show(std::move(loot));
}

}  // namespace

std::string MonthlyCardSystem::GetCardName(uint8_t cardId) {
  return IsValidCardId(cardId) ? kCards[cardId - 1].name : "";
}

int MonthlyCardSystem::DayStampFromUnix(int64_t unixSeconds) {
  return NetworkTimeService::DayStampFromUnix(unixSeconds);
}

// The expiry day itself is no longer covered: with expiry 130, day 129 is active and day 130 is
// not.
bool MonthlyCardSystem::IsCardActive(const PlayerData& player, uint8_t cardId, int today) {
  if (cardId == kLifetimeCard) return player.MonthlyCardLifetime();
  return IsValidCardId(cardId) && today < player.GetMonthlyCardExpiryDay(cardId);
}

int MonthlyCardSystem::GetActiveCardCount(const PlayerData& player, int today) {
  return int(std::ranges::count_if(kCards, [&](const Card& card) { return IsCardActive(player, card.id, today); }));
}

// A claim day later than `today` also blocks the claim, so going back a day pays nothing twice.
bool MonthlyCardSystem::CanClaim(const PlayerData& player, uint8_t cardId, int today) {
  return IsCardActive(player, cardId, today) && player.GetMonthlyCardClaimDay(cardId) < today;
}

bool MonthlyCardSystem::HasClaimable(const PlayerData& player, int today) {
  return std::ranges::any_of(kCards, [&](const Card& card) { return CanClaim(player, card.id, today); }) ||
         VipSystem::CanClaim(player, today);
}

std::vector<LootEntry> MonthlyCardSystem::CollectForDay(PlayerData& player, int today) {
  int chaosCrystal = 0, chaosEssence = 0, sweepTicket = 0;
  // The VIP reward goes into the totals first and the cards add to it. The lifetime and monthly
  // cards together bring 1333 crystals and 3 tickets on top.
  VipSystem::TryConsumeDailyReward(player, today, chaosCrystal, chaosEssence);
  for (const Card& card : kCards) {
    if (!CanClaim(player, card.id, today)) continue;
    player.SetMonthlyCardClaimDay(card.id, today);
    chaosCrystal = AddSaturated(chaosCrystal, card.chaosCrystal);
    sweepTicket += card.sweepTicket;
  }

  std::vector loot{LootEntry::ChaosCrystal(chaosCrystal), LootEntry::ChaosEssence(chaosEssence),
                   LootEntry::SweepTicket(sweepTicket)};
  // Zero amounts are dropped. Each card has at least one positive amount, so a newly stamped claim
  // day can't leave by the empty return below without a save being requested.
  std::erase_if(loot, [](const LootEntry& entry) { return entry.Count <= 0; });
  if (loot.empty()) return loot;
  for (const LootEntry& entry : loot) player.Grant(entry);
  SaveManager::MarkDirty();
  return loot;
}

Task<> MonthlyCardSystem::GrantForDay(PlayerData& player, int today) {
  // The argument is evaluated before ShowReward starts, so the payment is made even if nobody
  // awaits the task.
  return ShowReward(CollectForDay(player, today));
}

Task<> MonthlyCardSystem::TryClaimDaily() {
  // The flag keeps a second call from queuing behind the same waits.
  if (claiming || !WasEverPatron(DataManager::GetPlayerData())) co_return;
  const Raised busy(claiming);
  const std::optional<int64_t> now = co_await NetworkTimeService::GetSessionUnixTimeAsync();
  if (!co_await GuideManager::WaitForTown()) co_return;
  PlayerData& player = DataManager::GetPlayerData();  // a reset may have replaced it meanwhile
  // The day that was asked for is collected before the current one. If the answer came on day 100
  // and the town opens on day 101, both are paid; in the reverse order the stamp 101 would block
  // day 100. On an unchanged day the second collection finds no card left to pay.
  if (now) TownPanels::Reward(CollectForDay(player, DayStampFromUnix(*now)));
  // A guide or the loading screen may have lasted until the next day, or until there was a network. The claim that
  // came then found this one still waiting.
  if (const auto today = NetworkTimeService::TryGetSessionDayStamp())
    TownPanels::Reward(CollectForDay(player, *today));
  else if (HasClaimable(player, DayStampFromUnix(SystemClock::Current().UtcSeconds())) &&
           !std::exchange(*hasComplained, true))
    UIManager::TellMeNext("每日奖励需联网领取，请检查网络");
}

// Expects a valid id, since it doesn't check; RedeemActivate does so before calling.
std::string MonthlyCardSystem::Activate(uint8_t cardId, int today) {
  PlayerData& player = DataManager::GetPlayerData();
  SaveManager::MarkDirty();
  if (cardId == kLifetimeCard) {
    player.SetMonthlyCardLifetime(true);
    return Format("{0}已激活，每天进入游戏可领取奖励", GetCardName(cardId));
  }
  // A running card is extended from its expiry, a lapsed one from today. On day 100, expiry 110
  // becomes 140 with 40 days left, and expiry 90 becomes 130 with 30 left.
  const int expiry = AddSaturated(std::max(player.GetMonthlyCardExpiryDay(cardId), today), kCardDays);
  player.SetMonthlyCardExpiryDay(cardId, expiry);
  return Format("{0}已激活，剩余{1}天，每天进入游戏可领取奖励", GetCardName(cardId), expiry - today);
}

Task<> MonthlyCardSystem::RedeemActivate(uint8_t cardId, int64_t nowUnix) {
  if (!IsValidCardId(cardId)) co_return;
  const int today = DayStampFromUnix(nowUnix);
  UIManager::TellMe(Activate(cardId, today));
  co_await GrantForDay(DataManager::GetPlayerData(), today);
}

}  // namespace sixfold
