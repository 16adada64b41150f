// A soul gem that the player owns. Humans and chaos beings wear up to six, monsters devour them.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "data/Enums.h"

namespace sixfold {

struct SoulGemSubAffix {
  SoulGemAffixType Type = {};
  int Value = 0;
  bool operator==(const SoulGemSubAffix&) const = default;
};

class SoulGem {
 public:
  static std::shared_ptr<SoulGem> Create(int slot, int starCap, SoulGemAffixType mainAffix, ElementType element);
  static std::shared_ptr<SoulGem> CreateWithUid(std::string uid, int slot, int starCap, SoulGemAffixType mainAffix,
                                                ElementType element);

  bool IsEquipped() const { return !EquippedServantUid.empty(); }
  int Stars() const { return Level / 5; }  // completed steps of five levels
  const std::vector<SoulGemSubAffix>& Subs() const { return subs; }

  void SetLevelState(int level, int exp, int investedExp);  // each at least 0
  void AddSub(SoulGemSubAffix sub) { subs.push_back(sub); }
  void SetEquipped(std::string servantUid) { EquippedServantUid = std::move(servantUid); }  // empty: taken off
  void SetLocked(bool locked) { Locked = locked; }

  std::string UID;
  int Slot = 0;     // 0 to 5, shown as 1 to 6
  int StarCap = 1;  // 1 to 7; the maximum level is five times this
  ElementType Element = ElementType::None;
  int Level = 0, Exp = 0;
  int InvestedExp = 0;  // all that was ever fed to it
  SoulGemAffixType MainAffix = {};
  std::vector<SoulGemSubAffix> subs;  // in the order gained
  std::string EquippedServantUid;     // empty when nobody wears it
  bool Locked = false;
};

}  // namespace sixfold
