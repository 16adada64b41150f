// Owns the game's three live records. They start as a new game, and loading a save fills them in place.
#pragma once
#include <memory>

#include "engine/core/ManagerSingleton.h"

namespace sixfold {

class ExploreData;
class PlayerData;
class SlimeAdventureData;

class DataManager : public ManagerSingleton<DataManager> {
 public:
  // Don't keep these references across a reset, which replaces the records.
  static PlayerData& GetPlayerData();
  static ExploreData& GetExploreData();
  static SlimeAdventureData& GetSlimeAdventureData();

  static void InitData();                            // a new game
  static void ResetForClearSave(bool keepPrologue);  // a new game that may keep the prologue's progress

 protected:
  void OnAwake() override { InitData(); }

 private:
  struct Records;
  static Records& Live();
  static std::unique_ptr<Records>& Held();
};

}  // namespace sixfold
