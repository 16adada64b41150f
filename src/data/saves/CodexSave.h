#pragma once
#include "engine/core/Record.h"

namespace sixfold {

// A character's codex entry. The live record uses this struct too.
struct CodexSave {
  std::string characterId;
  bool unlocked = false;
  int battleCount = 0, captureCount = 0;
  int maxRank = 0;
  int claimedMask = 0;  // bit: track × 6 + milestone
  SIXFOLD_RECORD(characterId, unlocked, battleCount, captureCount, maxRank, claimedMask)
};

}  // namespace sixfold
