#include "challenges/RankPrivileges.h"

#include "challenges/AdventureRankSystem.h"
#include "challenges/screens/PnlAdventureRank.h"
#include "collection/MonthlyCardSystem.h"
#include "collection/VipSystem.h"
#include "data/DataManager.h"
#include "data/NetworkTimeService.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "engine/core/PerRun.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlItemGain.h"
#include "summon_shop/SummonSystem.h"
#include "town/GuideManager.h"
#include "town/screens/TownPanels.h"

namespace sixfold {
namespace {

constexpr float kSecondsPerToast = 2;
PerRun<bool> hasComplained;  // about the missing network: once is enough after each promotion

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

// The panel of the promotion tells of it after the ceremony. What had to wait for the network covers no other panel.
Task<bool> WaitToTell() {
  co_await NextFrame();  // the ceremony starts after the event
  const Ref<PnlAdventureRank> panel = UIManager::FetchPanel<PnlAdventureRank>();
  if (!panel) co_return co_await TownPanels::WaitForView();
  co_await Until([panel] { return !(panel && panel->IsBusy()) && !GuideManager::IsGuideRunning(); });
  co_return true;
}

struct Grants {
  std::vector<std::string> news;
  std::vector<LootEntry> loot;
};

Grants Grant(const std::vector<int>& ranks, int64_t now) {
  const int today = NetworkTimeService::DayStampFromUnix(now);
  Grants grants;
  for (const int rank : ranks) {
    const Privileges& privileges = kPrivileges[rank];
    grants.news.push_back(VipSystem::Activate(uint8_t(rank)));
    if (privileges.card) grants.news.push_back(MonthlyCardSystem::Activate(privileges.card, today));
    if (!privileges.limitedPool) continue;
    const int days = SummonSystem::ActivateSeravinePool(now);
    if (!RankPrivileges::KeepTimedPoolsOpen())
      grants.news.push_back(Format("限定招募已开启，剩余{0}天", days));
    else if (rank == ranks.back())
      grants.news.push_back("限定招募已永久开启");
  }
  grants.loot = MonthlyCardSystem::CollectForDay(DataManager::GetPlayerData(), today);
  return grants;
}

}  // namespace

void RankPrivileges::Listen() {
  static int listener = 0;
  AdventureRankSystem::OnRankChanged().Remove(listener);
  listener = AdventureRankSystem::OnRankChanged().Add([](int, int newRank) {
    DataManager::GetPlayerData().ungrantedRanks.push_back(newRank);
    SaveManager::MarkDirty();
    *hasComplained = false;
    GrantWaiting();
  });
}

bool RankPrivileges::KeepTimedPoolsOpen() { return AdventureRankSystem::IsMaxRank(); }

// If the time is known, everything is granted before the first wait, so the promotion's save holds it.
Task<> RankPrivileges::GrantWaiting() {
  if (DataManager::GetPlayerData().ungrantedRanks.empty()) co_return;
  std::optional<int64_t> now = NetworkTimeService::TryGetSessionUnixTime();
  if (!now) {
    now = co_await NetworkTimeService::GetUnixTimeAsync();
    if (!co_await GuideManager::WaitForTown()) co_return;
  }
  PlayerData& player = DataManager::GetPlayerData();  // a reset may have replaced it meanwhile
  if (player.ungrantedRanks.empty()) co_return;
  Grants grants;
  if (now) grants = Grant(std::exchange(player.ungrantedRanks, {}), *now);

  if (!co_await WaitToTell()) co_return;
  if (!now && !std::exchange(*hasComplained, true)) UIManager::TellMeNext("晋级特权需联网领取，请检查网络");
  PnlItemGain::ShowAndWait(std::move(grants.loot));
  for (const std::string& line : grants.news) {
    UIManager::TellMe(line);
    co_await Seconds(kSecondsPerToast);
  }
}

}  // namespace sixfold
