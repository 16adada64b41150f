/*
 * Decides whether a level can be walked automatically, collects the price of each round and grants
 * the daily tickets. Paying and starting are separate: ContinueNextRound only reports through its
 * callbacks, and StartNextRound charges nothing, so it must follow a payment. The run's state
 * lives in ExploreData, tickets and crystals in PlayerData.
 */
#include "explore/IdleSystem.h"

#include "data/DataManager.h"
#include "data/LevelUtil.h"
#include "data/NetworkTimeService.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/configs/LevelConfig.h"
#include "engine/core/PerRun.h"
#include "engine/platform/SystemClock.h"
#include "explore/ExploreData.h"
#include "explore/SweepSystem.h"
#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"
#include "town/GuideManager.h"
#include "town/screens/TownPanels.h"

namespace sixfold {

static PerRun<bool> hasComplained;  // about the missing network: once is enough

bool IdleSystem::CanIdle(std::string_view levelId) {
  const std::vector<int>* route = DataManager::GetPlayerData().TryGetIdleRoute(levelId);
  const LevelConfig* level = LevelUtil::ResolveLevelConfig(levelId);
  // The route must have one entry for each step to the last row: 9 entries on a way of 10 steps
  // are refused.
  return SweepSystem::CanSweep(levelId) && route && level && level->Map() &&
         int(route->size()) == level->Map()->StepsToLastRow();
}

void IdleSystem::ContinueNextRound(std::function<void()> onRoundStarted, std::function<void()> onIdleEnded) {
  // Checked before payment, so a run that cannot go on costs no ticket.
  if (DataManager::GetExploreData().GetFrontMembers().empty()) {  // they fell in the last round
    if (onIdleEnded) onIdleEnded();
    return;
  }
  if (DataManager::GetPlayerData().SpendIdleTicket(1)) return onRoundStarted();
  // Both callbacks are captured by value, since the dialog may be answered after this method has
  // returned. Crystals pay for the round directly, without adding a ticket.
  const auto buy = [onRoundStarted = std::move(onRoundStarted), onIdleEnded] {
    if (DataManager::GetPlayerData().SpendCrystal(kTicketCrystals)) return onRoundStarted();
    UIManager::TellMe("挂机券不足");
    if (onIdleEnded) onIdleEnded();
  };
  RecCommon::Confirm(Format("挂机券不足，花费 {0} 水晶购买 1 张？", kTicketCrystals), buy, onIdleEnded);
}

void IdleSystem::StartNextRound(std::string_view levelId) {
  ExploreData& exploreData = DataManager::GetExploreData();
  exploreData.ClearIdlePendingNextRound();
  exploreData.SetIdlePaused(false);  // the round is paid
  exploreData.RefreshPartyForIdle();
  exploreData.LoadLevel(levelId);
}

Task<> IdleSystem::GrantDailyLoginReward() {
  const std::optional<int64_t> now = co_await NetworkTimeService::GetSessionUnixTimeAsync();
  if (!co_await GuideManager::WaitForTown()) co_return;
  PlayerData& player = DataManager::GetPlayerData();
  if (!player.IsGuideCompleted("TombDeathIntro")) co_return;
  // Without network time, the device clock serves only to see whether today is already claimed;
  // nothing is granted on its word.
  const int today = NetworkTimeService::DayStampFromUnix(now.value_or(SystemClock::Current().UtcSeconds()));
  if (player.IsDailyLoginTicketClaimedToday(today)) co_return;
  if (!now) {
    if (!std::exchange(*hasComplained, true)) UIManager::TellMeNext("每日登录奖励需联网领取，请检查网络");
    co_return;
  }

  // Nothing is awaited between the check above and this mark, so two overlapping calls cannot both
  // pass.
  player.MarkDailyLoginTicketClaimed(today);
  player.AddIdleTicket(kDailyTickets);
  SaveManager::MarkDirty();
  TownPanels::Reward({LootEntry::IdleTicket(kDailyTickets)});
}

}  // namespace sixfold
