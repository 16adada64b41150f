/*
 * Holds the player, exploration and slime adventure records as one set that is built and replaced
 * together. The getters go through Live(), which starts a new game if there is none yet. A
 * clearing reset also starts a new game, then may carry the prologue's marks over.
 */
#include "data/DataManager.h"

#include "data/PlayerData.h"
#include "data/Servant.h"
#include "data/SlimeAdventureData.h"
#include "explore/ExploreData.h"

namespace sixfold {

struct DataManager::Records {
  std::unique_ptr<PlayerData> player = std::make_unique<PlayerData>();
  std::unique_ptr<ExploreData> explore = std::make_unique<ExploreData>();
  std::unique_ptr<SlimeAdventureData> slimeAdventure = std::make_unique<SlimeAdventureData>();
};

// Beside the component, so that they are there while it wakes, while the game quits and without a running world.
std::unique_ptr<DataManager::Records>& DataManager::Held() {
  static std::unique_ptr<Records> records;
  return records;
}

DataManager::Records& DataManager::Live() {
  Instance();
  // Tested after Instance(), because waking may already have built the records.
  if (!Held()) InitData();
  return *Held();
}

PlayerData& DataManager::GetPlayerData() { return *Live().player; }
ExploreData& DataManager::GetExploreData() { return *Live().explore; }
SlimeAdventureData& DataManager::GetSlimeAdventureData() { return *Live().slimeAdventure; }

void DataManager::InitData() {
  Instance();  // awake before the records ask for each other: waking would replace them
  Held() = std::make_unique<Records>();
  PlayerData& player = *Held()->player;
  const std::string mage = player.AddServant("InternMage", 1)->uid;
  const std::string guardian = player.AddServant("FemaleGuardian", 1)->uid;
  player.AddToWarehouse("HpPotionS", 5);
  // Leaves 2 potions in the warehouse and 3 in the backpack.
  player.MoveWarehouseToBackpack("HpPotionS", 3);
  Held()->explore->InitTeam({mage, guardian});
}

void DataManager::ResetForClearSave(bool keepPrologue) {
  // A reference into the records that InitData destroys, so everything needed later is copied into
  // locals before that call.
  const PlayerData& before = GetPlayerData();
  const bool seen = keepPrologue && before.prologueSeen;
  const CrystalChoice choice = before.prologueChoice;
  const bool trialDone = before.prologueTrialDone, awakeningDone = before.prologueAwakeningDone;
  InitData();
  if (!seen) return;
  PlayerData& player = GetPlayerData();
  player.MarkPrologueSeen(choice);
  if (trialDone) player.MarkPrologueTrialDone();
  if (awakeningDone) player.MarkPrologueAwakeningDone();
}

}  // namespace sixfold
