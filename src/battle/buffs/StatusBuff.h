// The elemental statuses: one of each element on a fighter at most, and each further application advances it.
#pragma once
#include "battle/buffs/Buff.h"

namespace sixfold {

class StatusBuff : public Buff {
 public:
  StatusBuff() : Buff(ModifierSource::Status) {}
  virtual ElementType GetElement() const = 0;
  virtual void OnRetrigger(Character* by);  // renewed; all four statuses do more
};

// How a status begins.
struct StatusInfo {
  sixfold::BuffId BuffId = {};
  int Duration = 0;
  std::string_view Param;
};

class StatusRegistry {
 public:
  static void Register(ElementType element, const StatusInfo& info);
  static const StatusInfo* GetInitial(ElementType element);  // none for elements without a status
};

}  // namespace sixfold
