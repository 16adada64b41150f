#pragma once
#include <optional>
#include <string>
#include <vector>

#include "battle/Ally.h"

namespace sixfold {

// What one member of the rear row gives one ally in front.
struct AssistRecord {
  std::string RearUid;
  int RearLevel = 0;  // when it was applied
  std::string AssistSkillName;
  Ref<Ally> TargetAlly;
  std::shared_ptr<CharacterData> TargetData, RearData;
  int RoundShieldPerLevel = 0, RoundShieldFlat = 0;  // no shield without the first
  float RoundHealMagicPercent = 0;
  bool FollowFrontElement = false;
  bool ModifiedMaxHp = false;
  std::vector<BuffId> AppliedBuffs;
  std::optional<int> SacrificedHp;  // what it cost the target just now

  std::string PairKey() const { return RearUid + "->" + TargetData->UID(); }
};

// HP as it was before assists were taken back and given anew.
struct AssistHealthSnapshot {
  int Hp = 0, MaxHp = 0;
  bool WasFull = false;
  explicit AssistHealthSnapshot(const CharacterAttributes& battle)
      : Hp(battle.hp), MaxHp(battle.MaxHp()), WasFull(MaxHp > 0 && Hp >= MaxHp) {}
};

}  // namespace sixfold
