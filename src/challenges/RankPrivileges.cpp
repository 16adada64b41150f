#include "challenges/RankPrivileges.h"

#include "challenges/AdventureRankSystem.h"
#include "challenges/screens/PnlAdventureRank.h"
#include "collection/MonthlyCardSystem.h"
#include "collection/VipSystem.h"
#include "data/DataManager.h"
#include "data/NetworkTimeService.h"
#include "engine/platform/SystemClock.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlItemGain.h"
#include "summon_shop/SummonSystem.h"

namespace sixfold {
namespace {

constexpr float kSecondsPerToast = 2;

struct Privileges {
  uint8_t card = 0;  // 0: none
  bool limitedPool = false;
};
// By the rank reached. Each rank also grants the VIP level of its number.
constexpr Privileges kPrivileges[] = {
    {},
    {MonthlyCardSystem::kSmallCard},
    {},
    {MonthlyCardSystem::kSmallCard, true},
    {MonthlyCardSystem::kMonthlyCard, true},
    {MonthlyCardSystem::kSmallCard, true},
    {MonthlyCardSystem::kMonthlyCard, true},
    {MonthlyCardSystem::kLifetimeCard, true},
};

bool IsCeremonyPlaying() {
  const PnlAdventureRank* panel = UIManager::FetchPanel<PnlAdventureRank>();
  return panel && panel->IsBusy();
}

}  // namespace

void RankPrivileges::Listen() {
  static int listener = 0;
  AdventureRankSystem::OnRankChanged().Remove(listener);
  listener = AdventureRankSystem::OnRankChanged().Add([](int, int newRank) { Grant(newRank); });
}

// Everything is granted before the first wait, without asking the network, so the promotion's save holds it.
Task<> RankPrivileges::Grant(int rank) {
  const int64_t now = NetworkTimeService::TryGetSessionUnixTime().value_or(SystemClock::Current().UtcSeconds());
  const int today = NetworkTimeService::DayStampFromUnix(now);
  const Privileges& privileges = kPrivileges[rank];
  std::vector news{VipSystem::Activate(uint8_t(rank))};
  if (privileges.card) news.push_back(MonthlyCardSystem::Activate(privileges.card, today));
  if (privileges.limitedPool)
    news.push_back(Format("限定招募已开启，剩余{0}天", SummonSystem::ActivateSeravinePool(now)));
  std::vector<LootEntry> loot = MonthlyCardSystem::CollectForDay(DataManager::GetPlayerData(), today);

  co_await NextFrame();  // the ceremony starts after the event
  co_await Until([] { return !IsCeremonyPlaying(); });
  PnlItemGain::ShowAndWait(std::move(loot));
  for (const std::string& line : news) {
    UIManager::TellMe(line);
    co_await Seconds(kSecondsPerToast);
  }
}

}  // namespace sixfold
