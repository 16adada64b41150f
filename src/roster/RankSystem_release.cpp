// Release of one character, and of spare monsters in a batch.
#include <algorithm>

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "data/Servant.h"
#include "explore/ExploreData.h"
#include "roster/FusionSystem.h"
#include "roster/RankSystem.h"

namespace sixfold {
namespace {

constexpr int kBaseReleaseRefund = 50;

}  // namespace

// Half of the total rank-up cost, rounded down, plus the flat part: a total of 125 gives 62 + 50 =
// 112.
int RankSystem::GetHumanReleaseRefund(int rank) { return GetHumanRankUpTotalCost(rank) / 2 + kBaseReleaseRefund; }

// Force only lifts the ban on releasing Chaos characters; an unknown uid fails either way.
ReleaseResult RankSystem::Release(std::string_view uid, bool force) {
  PlayerData& player = DataManager::GetPlayerData();
  // This shared pointer keeps the servant alive after the player's list drops it, since its race
  // is still read for the result.
  const std::shared_ptr<Servant> servant = player.GetServantByUID(uid);
  if (!servant) return {false, "无效的角色"};
  if (servant->race == Race::Chaos && !force) return {false, "混沌角色无法被超度"};

  // From here on the servant's own uid: the argument may point into the party slot that is emptied.
  DataManager::GetExploreData().RemoveFromTeam(servant->uid);
  // Only humans bring crystal; for other races the refund is 0.
  const int refund = servant->race == Race::Human ? GetHumanReleaseRefund(servant->rank) : 0;
  player.AddCrystal(refund);
  player.RemoveServantByUID(servant->uid);
  SaveManager::MarkDirty();
  return {true, {}, servant->race, refund};
}

// Starred, developed or deployed monsters are kept out, so a batch needs no step that empties
// formation slots.
bool RankSystem::IsBatchReleasable(const Servant* servant) {
  return servant && servant->race == Race::Monster && !servant->starred && FusionSystem::IsUndeveloped(servant) &&
         !DataManager::GetExploreData().IsInAnyFormation(servant->uid);
}

RankSystem::Releasables RankSystem::CollectBatchReleasables() {
  Releasables groups;
  for (const std::shared_ptr<Servant>& servant : DataManager::GetPlayerData().servants)
    if (IsBatchReleasable(servant.get())) groups[servant->characterId].push_back(servant);
  // The order matters: ReleaseMonstersBatch takes its victims from the front of the group.
  for (auto& [characterId, group] : groups) FusionSystem::SortSparesFirst(group);
  return groups;
}

int RankSystem::ReleaseMonstersBatch(std::string_view characterId, int count) {
  // Collected anew on each call, so a monster starred or deployed since the caller last counted is
  // no longer included.
  const Releasables groups = CollectBatchReleasables();
  const auto group = groups.find(characterId);
  if (group == groups.end()) return 0;

  OrderedSet<std::string> uids;
  // Asking for 5 when 3 are left takes 3, and a count of zero or less picks none.
  for (int i = 0; i < std::min(count, int(group->second.size())); ++i) uids.Add(group->second[size_t(i)]->uid);
  const int released = DataManager::GetPlayerData().RemoveServantsByUIDs(uids);
  if (released > 0) SaveManager::MarkDirty();
  return released;
}

}  // namespace sixfold
