/*
 * Reduces the saved marks of four kinds of challenge to one answer, and clears them together when
 * a battle will not be settled. An index below 0 and an empty string mean none, so index 0 is a
 * real challenge.
 */
#include "challenges/PendingChallenge.h"

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "explore/ExploreData.h"

namespace sixfold {

bool PendingChallenge::IsBountyArenaOrLord() {
  const PlayerData& player = DataManager::GetPlayerData();
  return player.BountyPendingChallenge() >= 0 || player.ArenaPendingChallenge() >= 0 ||
         !player.LordPendingChallenge().empty();
}

bool PendingChallenge::IsAny() {
  return IsBountyArenaOrLord() || DataManager::GetPlayerData().DemonTrialPendingChallenge();
}

void PendingChallenge::Discard() {
  // Without a mark neither the formation nor the save is touched.
  if (!IsAny()) return;
  PlayerData& player = DataManager::GetPlayerData();
  player.SetBountyPendingChallenge(-1);
  player.SetArenaPendingChallenge(-1);
  player.SetLordPendingChallenge({});
  player.SetDemonTrialPendingChallenge(false);
  DataManager::GetExploreData().EnsureExploreFormation();
  SaveManager::MarkDirty();
}

}  // namespace sixfold
