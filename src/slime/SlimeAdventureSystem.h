// The slime adventure's runs.
#pragma once

namespace sixfold {

class SlimeAdventureSystem {
 public:
  static void SyncRunFromLiveState();  // the run's record from the live map and party; before every save
};

}  // namespace sixfold
