#pragma once
#include <optional>
#include <string>
#include <vector>

#include "battle/Ally.h"
#include "battle/SteadyHp.h"

namespace sixfold {

// What one member of the rear row gives one ally in front.
struct AssistRecord {
  std::string RearUid;
  int RearLevel = 0;  // when it was applied
  std::string AssistSkillName;
  Ref<Ally> TargetAlly;
  std::shared_ptr<CharacterData> TargetData, RearData;
  int RoundShieldPerLevel = 0, RoundShieldFlat = 0;  // no shield if the per-level amount is 0
  float RoundHealMagicPercent = 0;
  bool FollowFrontElement = false;
  bool ModifiedMaxHp = false;
  std::vector<BuffId> AppliedBuffs;
  std::optional<int> SacrificedHp;  // HP that the target has just paid

  std::string PairKey() const { return RearUid + "->" + TargetData->UID(); }
};

// A member's HP before the assists were retracted and applied again.
using AssistHealthSnapshot = SteadyHp;

}  // namespace sixfold
