/*
 * Stores progress in summon pools, adventure, bounties, arenas, the demon trial and idle routes.
 * The setters bring most numbers into range before saving them, and the methods taking a trial
 * element check it with IsTrialElement before indexing the per-element arrays.
 */
#include "data/PlayerData.h"

namespace sixfold {
namespace {

// Must come before the cast to size_t, which would turn a negative element into a huge index.
bool IsTrialElement(int element) { return element >= 0 && element < PlayerData::DemonTrialElementCount; }

}  // namespace

// --- Summon pools

// An open pool is extended from its end, one that is over starts from now.
int64_t PlayerData::ActivateSummonPool(std::string_view poolId, int64_t nowUnix, int64_t durationSeconds) {
  if (poolId.empty() || nowUnix <= 0 || durationSeconds <= 0) return 0;
  // A pool seen for the first time gets an expiry of 0, so max picks the present. With now 1000
  // and duration 600, an expiry of 1500 becomes 2100, and one of 800 becomes 1600.
  int64_t& expiry = summonPoolExpiries[std::string(poolId)];
  const int64_t from = std::max(nowUnix, expiry);
  // Compares with the room left instead of adding first, since signed overflow is undefined; an
  // end too far away becomes INT64_MAX.
  return expiry = durationSeconds > INT64_MAX - from ? INT64_MAX : from + durationSeconds;
}

void PlayerData::SetSummonPity(std::string_view poolId, int count) {
  if (!poolId.empty()) summonPity.Set(std::string(poolId), std::max(0, count));
}

// --- Challenges

void PlayerData::SetAdventureState(int rank, int achievedMask, int claimedMask) {
  adventureRank = std::clamp(rank, 0, 7);
  adventureAchievedMask = achievedMask & 0x1F;
  // Uses the mask just stored, so a claim can't exist without its achievement: achieved 00101 with
  // claimed 00111 stores 00101.
  adventureClaimedMask = claimedMask & adventureAchievedMask;
}

void PlayerData::SetBountySlots(std::vector<BountySlotSave> slots, int generatedRank) {
  bountySlots = std::move(slots);
  bountyGeneratedRank = generatedRank;
}

int PlayerData::GetArenaCleared(ArenaType type) const {
  switch (type) {
    case ArenaType::Human:
      return arenaHumanCleared;
    case ArenaType::Monster:
      return arenaMonsterCleared;
    case ArenaType::Tower:
      return arenaTowerCleared;
    case ArenaType::Chaos:
      return arenaChaosCleared;
  }
  // Reached only by a value that is none of the four types; the setter ignores such a value.
  return 0;
}

void PlayerData::SetArenaCleared(ArenaType type, int cleared) {
  cleared = std::max(0, cleared);
  switch (type) {
    case ArenaType::Human:
      arenaHumanCleared = cleared;
      break;
    case ArenaType::Monster:
      arenaMonsterCleared = cleared;
      break;
    case ArenaType::Tower:
      arenaTowerCleared = cleared;
      break;
    case ArenaType::Chaos:
      arenaChaosCleared = cleared;
      break;
  }
}

PlayerData::ElementArray PlayerData::CreateDemonTrialBestPhaseArray() {
  ElementArray never;
  // -1 stands for no phase reached, which keeps it apart from a recorded phase 0.
  never.fill(-1);
  return never;
}

void PlayerData::UpdateDemonTrialBestPhase(int element, int phase) {
  // Runs before the element check, so the overload without an element gets the phase even when the
  // element is out of range.
  UpdateDemonTrialBestPhase(phase);
  if (!IsTrialElement(element)) return;
  int& best = demonTrialBestPhaseByElement[size_t(element)];
  best = std::max(best, phase);
}

int PlayerData::GetDemonTrialBestPhase(int element) const {
  return IsTrialElement(element) ? demonTrialBestPhaseByElement[size_t(element)] : -1;
}
int PlayerData::GetDemonTrialGradeClaimed(int element) const {
  return IsTrialElement(element) ? demonTrialGradeClaimedByElement[size_t(element)] : 0;
}
void PlayerData::AddDemonTrialGradeClaimed(int element) {
  if (IsTrialElement(element)) Add(demonTrialGradeClaimedByElement[size_t(element)], 1);
}

void PlayerData::RecordIdleRoute(std::string_view levelId, std::vector<int> steps) {
  if (!levelId.empty()) idleRoutes.Set(std::string(levelId), std::move(steps));
}

}  // namespace sixfold
