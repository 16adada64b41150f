// The slime adventure's trials: one boss for each aptitude, with a rule of its own, in four difficulties.
#pragma once
#include <optional>
#include <string>

#include "data/Enums.h"
#include "engine/core/Flow.h"
#include "engine/core/PerRun.h"

namespace sixfold {

class Character;

class SlimeTrialSystem {
 public:
  static constexpr int kDifficultyCount = 4;
  static constexpr int kDifficultyLevels[] = {5, 10, 15, 20};
  static constexpr float kDifficultyStatMultiplier[] = {1, 1, 1, 1};
  static constexpr bool kDifficultyInitialSpFull[] = {false, false, true, true};
  static constexpr int kDifficultyClearPoints[] = {80, 160, 350, 750};

  static std::string GetDifficultyName(int difficulty);  // empty outside of 0 to 3
  static int GetBossLevel(int difficulty);
  static int GetClearPoints(int difficulty);
  static std::string GetTrialName(AttributeKey type);
  static std::string GetBossCharacterId(AttributeKey type);
  static std::string GetRuleText(AttributeKey type);

  static bool IsUnlocked();
  static bool HasUnlockRedDot();
  static void MarkUnlockSeen();
  static int GetNextDifficulty(AttributeKey type);  // -1 when all are cleared
  static bool IsFullyCleared(AttributeKey type) { return GetNextDifficulty(type) < 0; }

  static std::string TryStartChallenge(AttributeKey type);  // a refusal for the player, or empty when the battle begins
  static bool HasPendingChallenge();
  static void PromoteBoss(Character* boss);  // and gives it the trial's AI
  static Task<> SettleChallenge(bool win);   // shows the result and returns to the town

  static void MarkReopenPanel(AttributeKey type) { *reopenTrialType = type; }
  static std::optional<AttributeKey> ConsumeReopenPanel() { return std::exchange(*reopenTrialType, std::nullopt); }

 private:
  static inline PerRun<std::optional<AttributeKey>> reopenTrialType;
};

}  // namespace sixfold
