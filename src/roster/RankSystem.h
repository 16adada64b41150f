// Ranks: what they do to aptitude, and how far the player's progress lets monsters use theirs.
#pragma once
#include "data/Enums.h"

namespace sixfold {

class Servant;

class RankSystem {
 public:
  static int GetRank(const Servant* servant);  // 0 without one
  // As attributes and battles use it; `suppress` holds a monster down to the player's progress.
  static int GetEffectiveAptitude(const Servant* servant, AttributeKey key, bool suppress);
  static int GetMonsterEligibleRank(const Servant* servant);
  static int GetMonsterRankSuppressionCap(int highestClearedLevel);
  static float GetMonsterSuppressionRatio(const Servant* servant);
  static int GetRankForLevel(int level);  // 0 to 6
};

}  // namespace sixfold
