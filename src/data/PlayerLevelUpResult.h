#pragma once

namespace sixfold {

// The player's level before and after a level was cleared.
struct PlayerLevelUpResult {
  int OldLevel = 0, NewLevel = 0;
  bool LeveledUp() const { return OldLevel < NewLevel; }
  bool operator==(const PlayerLevelUpResult&) const = default;
};

}  // namespace sixfold
