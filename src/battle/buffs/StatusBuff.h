// The base of the elemental statuses. A fighter has at most one per element; applying it again advances it.
#pragma once
#include "battle/buffs/Buff.h"

namespace sixfold {

class StatusBuff : public Buff {
 public:
  StatusBuff() : Buff(ModifierSource::Status) {}
  virtual ElementType GetElement() const = 0;
  virtual void OnRetrigger(Character* by);  // called when it is applied again; refreshes it by default
};

// The initial values of a status.
struct StatusInfo {
  sixfold::BuffId BuffId = {};
  int Duration = 0;
  std::string_view Param;
};

class StatusRegistry {
 public:
  static void Register(ElementType element, const StatusInfo& info);
  static const StatusInfo* GetInitial(ElementType element);  // null for elements without a status
};

}  // namespace sixfold
