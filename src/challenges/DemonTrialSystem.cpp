/*
 * Applies the rules of the trial to the saved player data and the trial's config.
 * TryStartChallenge checks what can refuse, takes a ticket, switches the formation and sets the
 * pending mark; the battle then gets its enemy from BuildPendingEnemy and ends in SettleChallenge,
 * which clears the mark, records the element's best phase and pays the grade. Grade rewards follow
 * a separate path and are claimed later, one at a time, from those records. Without a config the
 * getters fall back to constants, zero or an empty list.
 */
#include "challenges/DemonTrialSystem.h"

#include <algorithm>

#include "challenges/PendingChallenge.h"
#include "collection/MonthlyCardSystem.h"
#include "data/ConfigManager.h"
#include "data/CurrentPlayer.h"
#include "data/DataManager.h"
#include "data/NetworkTimeService.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "explore/ExploreData.h"

namespace sixfold {
namespace {

constexpr int kFallbackUnlockLevel = 8, kFallbackMaxRounds = 10;
constexpr int kWeekDays = 7, kWeekdayOfDayZero = 3;  // 1 January 1970 was a Thursday
constexpr ElementType kFallbackWeekdayElements[kWeekDays] = {
    ElementType::Fire,  ElementType::Ice,  ElementType::Wood, ElementType::Electric,
    ElementType::Light, ElementType::Dark, ElementType::None};
// GetNextGradeClaim walks this order even while a config sets other weekdays, so an element
// missing from the array could not have its rewards claimed.
constexpr const auto& kClaimElementOrder = kFallbackWeekdayElements;

const MonsterTrialConfig* TrialConfig() { return ConfigManager::GetMonsterTrialConfig(); }

}  // namespace

bool DemonTrialSystem::IsUnlocked() {
  return Player().HighestClearedLevel() >= (TrialConfig() ? TrialConfig()->unlockClearedLevel : kFallbackUnlockLevel);
}

int DemonTrialSystem::GetMaxRounds() { return TrialConfig() ? TrialConfig()->maxRounds : kFallbackMaxRounds; }

// --- The element of the day

std::optional<int> DemonTrialSystem::GetSessionDayStamp() { return NetworkTimeService::TryGetSessionDayStamp(); }

int DemonTrialSystem::GetWeekdayFromDayStamp(int day) {
  // The first % can leave a negative rest for days before 1970, so a week is added: day -1 gives
  // (-1 + 7 + 3) % 7 = 2, a Wednesday, and day 0 gives 3.
  return (day % kWeekDays + kWeekDays + kWeekdayOfDayZero) % kWeekDays;
}

ElementType DemonTrialSystem::GetElementForWeekday(int weekday) {
  if (TrialConfig()) return TrialConfig()->GetElementForWeekday(weekday);
  return weekday >= 0 && weekday < kWeekDays ? kFallbackWeekdayElements[weekday] : ElementType::None;
}

std::optional<ElementType> DemonTrialSystem::GetTodayElement() {
  const std::optional<int> today = GetSessionDayStamp();
  if (!today) return {};
  return GetElementForWeekday(GetWeekdayFromDayStamp(*today));
}

ElementType DemonTrialSystem::GetTicketElement() {
  return GetElementForWeekday(GetWeekdayFromDayStamp(Player().demonTrialTicketDayStamp));
}

// --- Tickets

int DemonTrialSystem::GetBaseFreeTicketCount() { return TrialConfig() ? TrialConfig()->freeTicketCount : 0; }

// Active cards raise the day's count: a base of 1 with two active cards gives 1 + 3 * 2 = 7.
int DemonTrialSystem::GetFreeTicketCount(int day) {
  return AddSaturated(GetBaseFreeTicketCount(),
                      kFreeTicketsPerCard * MonthlyCardSystem::GetActiveCardCount(Player(), day));
}

int DemonTrialSystem::GetFreeTicketCount() {
  const std::optional<int> today = GetSessionDayStamp();
  return today ? GetFreeTicketCount(*today) : GetBaseFreeTicketCount();
}

int DemonTrialSystem::GetUsedToday() {
  const std::optional<int> today = GetSessionDayStamp();
  return today ? Player().GetDemonTrialUsedToday(*today) : -1;
}

int DemonTrialSystem::GetFreeUsedToday() {
  const std::optional<int> today = GetSessionDayStamp();
  return today ? Player().GetDemonTrialFreeUsedToday(*today) : -1;
}

bool DemonTrialSystem::IsNextTicketFree() {
  const std::optional<int> today = GetSessionDayStamp();
  return today && Player().GetDemonTrialFreeUsedToday(*today) < GetFreeTicketCount(*today);
}

int DemonTrialSystem::GetPaidTicketCost(bool useChaosCrystal) {
  if (!TrialConfig()) return 0;
  return useChaosCrystal ? TrialConfig()->paidTicketChaosCost : TrialConfig()->paidTicketCrystalCost;
}

bool DemonTrialSystem::CanAffordNextTicket(bool useChaosCrystal) {
  // Without network time IsNextTicketFree is false too, but a sufficient balance would still let
  // the ticket pass, so the missing day has to be refused first.
  if (!GetSessionDayStamp()) return false;
  const int balance = useChaosCrystal ? Player().ChaosCrystal() : Player().Crystal();
  return IsNextTicketFree() || balance >= GetPaidTicketCost(useChaosCrystal);
}

// --- The battle

std::string DemonTrialSystem::ValidateTeam() {
  return DataManager::GetExploreData().GetFrontMembers().empty() ? PendingChallenge::kNoFrontMessage : "";
}

std::string DemonTrialSystem::TryStartChallenge(bool useChaosCrystal) {
  PlayerData& player = Player();
  if (!IsUnlocked()) return PendingChallenge::kFinishedMessage;
  if (PendingChallenge::IsAny()) return PendingChallenge::kBusyMessage;
  const std::optional<int> today = GetSessionDayStamp();
  if (!today) return kOfflineMessage;
  if (std::string refusal = ValidateTeam(); !refusal.empty()) return refusal;
  // Decided before the use is counted below, because it sets both the price and the way the use is
  // booked.
  const bool isFree = IsNextTicketFree();
  const int cost = isFree ? 0 : GetPaidTicketCost(useChaosCrystal);
  // Spending is the last step that can refuse, so a refusal leaves the ticket count, the formation
  // and the pending mark as they were.
  if (useChaosCrystal && !player.SpendChaosCrystal(cost)) return "混沌水晶不足";
  if (!useChaosCrystal && !player.SpendCrystal(cost)) return "水晶不足";

  player.AddDemonTrialUsedToday(*today, isFree);
  DataManager::GetExploreData().SwitchFormation(FormationKey::MonsterTrial);
  player.SetDemonTrialPendingChallenge(true);
  SaveManager::MarkDirty();
  return {};
}

bool DemonTrialSystem::HasPendingChallenge() { return Player().DemonTrialPendingChallenge(); }

std::vector<EnemySpawn> DemonTrialSystem::BuildPendingEnemy() {
  if (!TrialConfig() || !ConfigManager::HasCharacterConfig(TrialConfig()->bossCharacterId)) return {};
  return {EnemySpawn(TrialConfig()->bossCharacterId, Player().PlayerLevel(), 0)};
}

const TrialGradeTier* DemonTrialSystem::SettleChallenge(int killedPhases, ElementType element) {
  PlayerData& player = Player();
  player.SetDemonTrialPendingChallenge(false);
  player.UpdateDemonTrialBestPhase(int(element), killedPhases);
  // Takes back the formation switch made in TryStartChallenge.
  DataManager::GetExploreData().EnsureExploreFormation();
  const TrialGradeTier* grade = GetGradeForPhase(killedPhases);
  if (grade) player.AddDemonBlood(grade->demonBloodReward);
  SaveManager::MarkDirty();
  return grade;
}

// --- Grades

const std::vector<TrialGradeTier>& DemonTrialSystem::GetGradeTiers() {
  // Gives the returned reference something that outlives the call when there is no config.
  static const std::vector<TrialGradeTier> none;
  return TrialConfig() ? TrialConfig()->gradeTiers : none;
}

// Takes the highest threshold reached, whatever the order of the list: with thresholds 0, 3 and 6,
// four killed phases give the grade of 3. Null if even the lowest is out of reach.
const TrialGradeTier* DemonTrialSystem::GetGradeForPhase(int killedPhases) {
  const TrialGradeTier* best = nullptr;
  for (const TrialGradeTier& tier : GetGradeTiers())
    if (tier.minPhase <= killedPhases && (!best || tier.minPhase >= best->minPhase)) best = &tier;
  return best;
}

int DemonTrialSystem::GetBestPhase() { return Player().DemonTrialBestPhase(); }

int DemonTrialSystem::GetAchievedTierCount(ElementType element) {
  const int best = Player().GetDemonTrialBestPhase(int(element));
  // A negative best reaches nothing, while a best of 0 still reaches a tier that starts at 0.
  if (best < 0) return 0;
  return int(std::ranges::count_if(GetGradeTiers(), [&](const TrialGradeTier& tier) { return tier.minPhase <= best; }));
}

std::optional<DemonTrialSystem::TrialGradeClaim> DemonTrialSystem::GetNextGradeClaim() {
  for (const ElementType element : kClaimElementOrder) {
    const int claimed = std::max(0, Player().GetDemonTrialGradeClaimed(int(element)));
    // The number claimed is also the index of the next tier, so the list has to ascend by
    // minPhase: with 1 claimed and 3 achieved, tier 1 is next. The achieved count cannot exceed
    // the list, which keeps the index in range.
    if (claimed < GetAchievedTierCount(element)) return TrialGradeClaim{element, GetGradeTiers()[size_t(claimed)]};
  }
  return {};
}

std::optional<DemonTrialSystem::TrialGradeClaim> DemonTrialSystem::ClaimNextGradeReward() {
  std::optional<TrialGradeClaim> claim = GetNextGradeClaim();
  if (!claim) return {};
  // Raising the count moves GetNextGradeClaim on, so this can be repeated until it returns
  // nothing.
  Player().AddDemonTrialGradeClaimed(int(claim->element));
  Player().AddChaosCrystal(claim->tier.chaosCrystalReward);
  SaveManager::MarkDirty();
  return claim;
}

}  // namespace sixfold
