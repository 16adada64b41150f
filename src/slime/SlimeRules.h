// What the runs, the trials, the showdown and the shop have in common.
#pragma once
#include <string>
#include <string_view>

#include "engine/core/Flow.h"

namespace sixfold {

class SlimeRules {
 public:
  // --- The red dot of a newly unlocked feature
  static bool IsUnseen(std::string_view redDotKey);
  static void MarkSeen(std::string_view redDotKey);

  static void GoTo(const char* scene);  // a synchronous game has no scenes, and stays where it is

  // --- A battle of the activity's formation against one boss. A refusal is a text for the player, or empty.
  static std::string GetSessionRefusal();
  static std::string GetFormationRefusal();
  static void EnterBossBattle(std::string_view bossId, int level);
  static Task<> LeaveBossBattle(int rewardPoints, std::string toast);  // saves, shows both, and goes to the town
};

}  // namespace sixfold
