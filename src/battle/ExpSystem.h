// The experience of a won battle.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "data/Enums.h"
#include "engine/core/Flow.h"

namespace sixfold {

class CharacterData;

// An enemy that has entered a battle, with what it is worth.
struct EnemyExpDrop {
  std::string EnemyId;
  int Level = 0;
  int DropExp = 0, DropGold = 0;
  ElementType Element = ElementType::None;
  bool IsBoss = false;       // drops a sure gem
  bool HasBossLook = false;  // counts for boss hunts
};

// One segment of the experience bar's animation, within one level.
struct ExpLevelStep {
  int Level = 0, NeedExp = 0;
  int FromExp = 0, ToExp = 0;
  bool LevelUp = false;
};

// What a battle gave one party member, for the win screen.
struct MemberExpResult {
  std::string Uid, Name;
  int GainedExp = 0;
  int StartLevel = 0, StartExp = 0, EndLevel = 0;
  std::vector<ExpLevelStep> Steps;
  bool IsMaxLevel = false;
  bool IsCapped = false;                                  // gained experience, but is capped by the player's level
  std::vector<std::function<Task<>()>> LevelUpCallbacks;  // awaited at each level-up; none in ordinary battles
  std::string HeadPath;
  bool HasFallen = false;  // in this fight or before it
  bool LeveledUp() const { return EndLevel > StartLevel; }
};

class ExpSystem {
 public:
  static float CalcRate(int levelDifference);  // enemy's level minus member's level
  static int CalcGain(int characterLevel, const std::vector<EnemyExpDrop>& enemies);
  // Grants experience to each member that the player owns. A member's level is capped at the player's level.
  static std::vector<MemberExpResult> SettleBattleExp(const std::vector<std::shared_ptr<CharacterData>>& members,
                                                      const std::vector<EnemyExpDrop>& enemies);
};

}  // namespace sixfold
