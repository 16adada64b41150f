// Actions that change buffs, shields, statuses and attributes.
#pragma once
#include "battle/actions/SkillAction.h"

namespace sixfold {
class ParamFields;
}

namespace sixfold::action {

// Gives a buff to each living target that qualifies. Parameter: "Taunt,2,param".
class BuffAction : public SkillAction {
 public:
  void Execute(Character* owner, const CharacterList& targets) override;

 protected:
  void SetParam(std::string_view param) override;
  void ReadBuff(const ParamFields& fields, int first);
  void Give(Character* receiver, Character* source) const;
  virtual bool IsMeantFor(Character* target) { return target != nullptr; }

 private:
  BuffId buffId = {};
  int duration = 0;  // in rounds; -1 is permanent
  std::string buffParam;
};

class AddBuffNoShield final : public BuffAction {
 public:
  static bool HasShield(const Character* target);  // true if a shield has points left

 protected:
  bool IsMeantFor(Character* target) override { return !HasShield(target); }
};

void RegisterBuffActions();

}  // namespace sixfold::action
