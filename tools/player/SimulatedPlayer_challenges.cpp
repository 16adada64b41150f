// Bounties, arenas, lords, the demon trial and the slime adventure.
#include <algorithm>

#include "challenges/AdventureRankSystem.h"
#include "challenges/ArenaSystem.h"
#include "challenges/BountySystem.h"
#include "challenges/DemonTrialSystem.h"
#include "data/CharacterData.h"
#include "data/ConfigManager.h"
#include "data/SlimeAdventureData.h"
#include "player/SimulatedPlayer.h"
#include "player/SimulatedSlimePlayer.h"
#include "slime/ActivitySystem.h"
#include "slime/SlimeShopSystem.h"

namespace sixfold {
namespace {

// Takes on the contests outside the levels and notes the results in the diary. A contest is first
// asked to start, where an empty answer means that it did, and Fight then plays the battle. Race
// ladders and the trial need a formation, a team and lent gems of their own; FormParty must follow
// them, because it gives the gems back and sets up the exploring party again. Lords and bounties
// are fought by whatever team stands ready.
constexpr int kTriesAtAStage = 2;  // after each level

}  // namespace

void SimulatedPlayer::TakeBounty(int index) {
  // A copy, so the checks below see the task as it was before the fight.
  const BountySlotSave slot = BountySystem::GetSlots()[size_t(index)];
  if (slot.claimed) return;
  if (BountySystem::IsFightable(slot) && BountySystem::TryStartChallenge(index).empty()) {
    const bool won = Fight().win;
    ++diary.bountyBattles;
    if (slot.isWanted) diary.wanted[AdventureRankSystem::CurrentRank()] += {.count = 1, .cleared = won};
  }
  if (!slot.collectItemId.empty()) {
    // With 5 required and 3 owned, 2 are bought, and only if all of them fit into the spare gold.
    const ItemCounts missing{{slot.collectItemId, slot.requiredCount - BountySystem::GetCollectOwned(slot)}};
    if (PlayerData::GetBuyCost(missing) <= SpareGold()) Player().BuyItems(missing);
  }
  std::string refusal;
  // Tried even after a lost fight or without the items; the system decides, and its refusal is
  // dropped.
  BountySystem::TryClaim(index, refusal);
}

// One board after each level. If no task on it gets anywhere, it asks for a new one.
void SimulatedPlayer::TakeBounties() {
  for (int index = 0; index < int(BountySystem::GetSlots().size()); ++index) TakeBounty(index);
  int progress = 0;
  // Claimed tasks add nothing, so the sum is about the work still open on the board.
  for (const BountySlotSave& slot : BountySystem::GetSlots()) progress += slot.claimed ? 0 : slot.progress;
  const bool isAffordable = BountySystem::GetFreeRefreshRemaining() > 0 || SpareCrystal() >= BountySystem::kRefreshCost;
  // The exchange stores the new sum while it compares with the old one: 3 after 3 is stale, 4
  // after 3 is not.
  const bool isStale = progress <= std::exchange(bountyProgress, progress);
  // From 0, a sum of 1 at the next visit is enough to keep the new board.
  if (isStale && isAffordable && BountySystem::TryRefresh().empty()) bountyProgress = 0;
}

// --- Arenas

void SimulatedPlayer::ClimbLadders() {
  if (!ArenaSystem::IsUnlocked()) return;
  for (const ArenaType type : {ArenaType::Tower, ArenaType::Human, ArenaType::Monster, ArenaType::Chaos})
    ClimbLadder(type);
  FormParty();
}

void SimulatedPlayer::ClimbLadder(ArenaType type) {
  // A ladder without a required race is climbed with the formation that is already active.
  if (const std::optional<Race> race = ArenaSystem::GetRequiredRace(type)) {
    Explore().SwitchFormation(ArenaSystem::GetFormationKey(type));
    FormTeam(Best(*race, ExploreData::PartySize));
    LendGems();
  }
  // Wins do not reset the count: a loss, three wins and another loss end the climb.
  for (int losses = 0; losses < kTriesAtAStage && ArenaSystem::TryStartChallenge(type).empty();) {
    if (Fight().win)
      diary.arenaStages[type].push_back(Cleared());
    else
      ++losses;
  }
  Explore().EnsureExploreFormation();
}

// --- Lords

bool SimulatedPlayer::FightLord(const std::string& characterId) {
  if (!ArenaSystem::TryStartLordChallenge(characterId).empty() || !Fight().win) return false;
  // An existing entry stays as it is, so later wins, for daily gems or for copies, do not
  // overwrite when the lord first fell.
  diary.lords.emplace(characterId, Cleared());
  return true;
}

void SimulatedPlayer::FightNewLords() {
  for (const LordChallengeEntry* lord : ArenaSystem::GetUnlockedLordEntries())
    if (!diary.lords.contains(lord->characterId) && !FightLord(lord->characterId)) {
      // Only a lost or refused first try pays for a blessing. If the second fails too, the lord
      // stays out of the diary and is tried again at the next call.
      Bless();
      FightLord(lord->characterId);
    }
}

// The day's first win against each gives a gem of the highest grade.
void SimulatedPlayer::FightDailyLords() {
  for (const LordChallengeEntry* lord : ArenaSystem::GetUnlockedLordEntries())
    if (ArenaSystem::IsLordFirstWinAvailableToday(lord->characterId)) FightLord(lord->characterId);
}

// --- The trial, with the free tickets and a team for the day's element

void SimulatedPlayer::FightTrial() {
  if (!DemonTrialSystem::IsUnlocked() || !DemonTrialSystem::HasFreeTicketAvailable()) return;
  const ElementType element = DemonTrialSystem::GetTodayElement().value();
  Explore().SwitchFormation(FormationKey::MonsterTrial);
  FormTeam(RegularsAgainst({.element = element, .immuneToElementless = element == ElementType::None}));
  LendGems();
  Bless();
  // The entry is made here, with 0 if it is new, and keeps the best of all trials at the same
  // progress.
  int& best = diary.trialPhases[Cleared()];
  while (DemonTrialSystem::HasFreeTicketAvailable()) {
    Explore().SwitchFormation(FormationKey::MonsterTrial);
    // Without this break, a refused start would leave the free ticket in place and the loop would
    // never end.
    if (!DemonTrialSystem::TryStartChallenge(false).empty()) break;
    best = std::max(best, Fight().phases);
  }
  while (DemonTrialSystem::ClaimNextGradeReward()) continue;
  FormParty();
}

// --- The slime adventure. Its points buy enhancements first, then the shop's currencies.

void SimulatedPlayer::PlaySlimeRun() {
  if (!ActivitySystem::IsLevelUnlocked(ConfigManager::GetActivityConfig(ActivitySystem::kSlimeAdventureId))) return;
  if (!slimePlayer) slimePlayer = std::make_unique<SimulatedSlimePlayer>(battle);
  ++diary.slimeRuns;
  // Zero stands for "not yet". The run was counted just above, so a clear at the first attempt is
  // noted as 1.
  if (slimePlayer->PlayRun() && diary.slimeFirstClear == 0) diary.slimeFirstClear = diary.slimeRuns;
  slimePlayer->FightTrials();
  slimePlayer->FightShowdown();
  slimePlayer->ClaimAndEnhance();
  // The exchange empties the slime player's list, so a stalemate is not reported again after the
  // next run.
  for (std::string& stalemate : std::exchange(slimePlayer->stalemates, {})) diary.stalemates.push_back(stalemate);
  diary.slimes = slimePlayer->notes;

  // Until all achievement rewards are granted, nothing is bought here, which leaves the points to
  // the enhancements.
  if (!DataManager::GetSlimeAdventureData().AllAchievementsRewardGranted()) return;
  if (diary.slimeAllAchievements == 0) diary.slimeAllAchievements = diary.slimeRuns;
  for (int i = 0; i < EnumCount<SlimeShopLimitedItem>(); ++i)
    while (SlimeShopSystem::TryPurchaseLimitedItem(SlimeShopLimitedItem(i)).empty()) continue;
}

}  // namespace sixfold
