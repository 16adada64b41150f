// Actions that change what fighters carry: buffs, shields, statuses, attributes.
#pragma once
#include "battle/actions/SkillAction.h"

namespace sixfold {
class ParamFields;
}

namespace sixfold::action {

// Gives a buff to each living target that it is meant for: "Taunt,2,param".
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
  int duration = 0;  // in rounds; -1: for ever
  std::string buffParam;
};

class AddBuffNoShield final : public BuffAction {
 public:
  static bool HasShield(const Character* target);  // one with something left

 protected:
  bool IsMeantFor(Character* target) override { return !HasShield(target); }
};

void RegisterBuffActions();

}  // namespace sixfold::action
