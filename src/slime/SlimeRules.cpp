/*
 * Holds the steps that the slime activity's boss battles share, together with the red dots of new
 * features. A caller first asks for the refusals, and enters the battle only if both are empty.
 * Entering stores a session in the explore data and switches scene; leaving shows the reward and
 * returns to the town. Nothing is kept here: all state lives in the player and explore data, and
 * each change marks the save.
 */
#include "slime/SlimeRules.h"

#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "data/SaveManager.h"
#include "shell/UIManager.h"
#include "shell/screens/PnlItemGain.h"
#include "slime/SlimeAdventureSystem.h"

namespace sixfold {

bool SlimeRules::IsUnseen(std::string_view redDotKey) { return !DataManager::GetPlayerData().IsRedDotSeen(redDotKey); }

void SlimeRules::MarkSeen(std::string_view redDotKey) {
  // Keeps a repeated visit from marking the save again for nothing.
  if (!IsUnseen(redDotKey)) return;
  DataManager::GetPlayerData().MarkRedDotSeen(redDotKey);
  SaveManager::MarkDirty();
}

void SlimeRules::GoTo(const char* scene) {
  if (!SynchronousScope::Active()) GameManager::SwitchScene(scene);
}

std::string SlimeRules::GetSessionRefusal() {
  return DataManager::GetExploreData().IsSlimeAdventureActive() ? "当前有其他活动战斗正在进行，请先完成或退出" : "";
}

std::string SlimeRules::GetFormationRefusal() {
  return SlimeAdventureSystem::BuildFormationTeamSnapshot() ? "" : "尚未编队，请先在冒险模块编队后再来挑战";
}

void SlimeRules::EnterBossBattle(std::string_view bossId, int level) {
  // Throws if there is no formation, so GetFormationRefusal must have returned an empty text
  // before.
  const ExploreData::Party party = SlimeAdventureSystem::BuildFormationTeamSnapshot().value();
  // The session must be in place before the scene changes, since the battle is described only
  // there.
  DataManager::GetExploreData().BeginSlimeTrialSession({party.begin(), party.end()}, bossId, level);
  SaveManager::MarkDirty();
  GoTo("Battle");
}

// The points are only shown here, not added; the caller must have paid them. With 0 the popup is
// skipped. The save is marked first, so it doesn't depend on the player closing the popup.
Task<> SlimeRules::LeaveBossBattle(int rewardPoints, std::string toast) {
  SaveManager::MarkDirty("Town");
  try {
    if (rewardPoints > 0) co_await PnlItemGain::ShowAndWait({LootEntry::SlimePoints(rewardPoints)});
  } catch (...) {  // the points are paid; the player must still get back to the town
    Log::Error("the reward popup failed: " + DescribeError(std::current_exception()));
  }
  UIManager::TellMe(toast);
  GoTo("Town");
}

}  // namespace sixfold
