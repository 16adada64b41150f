/*
 * Creates actions through a table of maker functions indexed by type, and lets an action with only
 * an Execute be run as a coroutine. Registration must come before the first Create, which throws
 * for a type without a maker.
 */
#include "battle/actions/SkillAction.h"

#include <array>
#include <stdexcept>

namespace sixfold {
namespace {

// A static inside a function is initialized on first use, so registration can't come too early for
// it. Types not registered stay null.
auto& Makers() {
  static std::array<Shared<SkillAction> (*)(), EnumCount<SkillActionType>()> makers{};
  return makers;
}

}  // namespace

void SkillActionRegistry::Add(SkillActionType type, Maker maker) { Makers()[size_t(type)] = maker; }
Shared<SkillAction> SkillActionRegistry::Make(SkillActionType type) {
  const Maker maker = size_t(type) < Makers().size() ? Makers()[size_t(type)] : nullptr;
  return maker ? maker() : Shared<SkillAction>();
}

Shared<SkillAction> SkillAction::Create(SkillActionType type, std::string_view param, float delay,
                                        ElementType element) {
  const Shared<SkillAction> action = SkillActionRegistry::Make(type);
  if (!action) throw std::invalid_argument("无效的技能动作类型");
  action->SetParam(param);
  action->delay = delay;
  action->element = element;
  return action;
}

void SkillAction::Execute(Character*, const CharacterList&) {}
Routine SkillAction::Run(Ref<Character> owner, CharacterList targets) {
  Execute(owner.Get(), targets);
  co_return;
}

}  // namespace sixfold
