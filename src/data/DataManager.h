// The game's three live records. A new game's stand here from the start; loading a save fills them in place.
#pragma once
#include <memory>

#include "engine/core/ManagerSingleton.h"

namespace sixfold {

class ExploreData;
class PlayerData;
class SlimeAdventureData;

class DataManager : public ManagerSingleton<DataManager> {
 public:
  // Not to be kept across a reset, which replaces them.
  static PlayerData& GetPlayerData();
  static ExploreData& GetExploreData();
  static SlimeAdventureData& GetSlimeAdventureData();

  static void InitData();                            // a new game
  static void ResetForClearSave(bool keepPrologue);  // the same, but what was seen of the prologue may stay seen

 protected:
  void OnAwake() override { InitData(); }

 private:
  struct Records;
  static Records& Live();
  static std::unique_ptr<Records>& Held();
};

}  // namespace sixfold
