// Steers the slime adventure's saved random streams.
#pragma once
#include "data/DataManager.h"
#include "data/PlayerData.h"
#include "slime/SlimeRunRules.h"

inline void SeedSlimeStreams(uint64_t seed) {
  for (const char* stream : {"LevelUp", "Absorb", "Chest", "Event"})
    sixfold::DataManager::GetPlayerData().rngStates.Set(std::string("SlimeAdventure:") + stream, ++seed * 7919);
}

// Puts a stream into the first state whose draws satisfy `wanted`. The check draws from a copy.
template <class Wanted>
void SteerSlimeStream(const char* stream, Wanted wanted) {
  const std::string key = std::string("SlimeAdventure:") + stream;
  for (uint64_t state = 1;; ++state) {
    sixfold::RngStates copy{{key, state}};
    if (wanted(sixfold::CommittedRng(copy, key)))
      return sixfold::DataManager::GetPlayerData().rngStates.Set(key, state);
  }
}

// The next event is of this type, and a gamble's rounds come out as listed.
inline void SteerSlimeEvent(sixfold::SlimeEventType type, const std::vector<bool>& gambleWins = {}) {
  using sixfold::SlimeAdventureSystem;
  SteerSlimeStream("Event", [&](sixfold::CommittedRng rng) {
    if (SlimeAdventureSystem::RollEventType(rng) != type) return false;
    for (const bool wins : gambleWins)
      if (sixfold::RollGamble(rng) != wins) return false;
    return true;
  });
}
