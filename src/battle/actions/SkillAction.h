// One step of a skill: damage, a buff, a heal, an effect … with what its parameter text says.
#pragma once
#include <ranges>
#include <string>
#include <string_view>

#include "battle/Character.h"

namespace sixfold {

class SkillAction : public Object {
 public:
  // Raises an error for an unknown type, and a ParamError for a parameter that the action can't do without.
  static Shared<SkillAction> Create(SkillActionType type, std::string_view param, float delay, ElementType element);

  // An action overrides one of these. What takes time does nothing in passive skills, which only execute.
  // All actions of a skill get the same targets, also those that fell meanwhile.
  virtual void Execute(Character* owner, const CharacterList& targets);
  virtual Routine Run(Ref<Character> owner, CharacterList targets);  // executes, unless overridden

  float Delay() const { return delay; }                      // seconds until the next action, after this one has run
  float PendingDuration() const { return pendingDuration; }  // seconds of effects that the skill still waits for
  ElementType Element() const { return element; }
  const std::string& SkillId() const { return skillId; }  // empty in passive skills and sub-skills
  void SetSkillId(std::string id) { skillId = std::move(id); }

 protected:
  virtual void SetParam(std::string_view param) { (void)param; }

  // The targets that stand when their turn comes: `for (Character* target : Living(targets))`.
  static auto Living(const CharacterList& targets) {
    return targets | std::views::transform([](const Ref<Character>& target) { return target.Get(); }) |
           std::views::filter([](const Character* target) { return target && target->IsAlive(); });
  }

  float pendingDuration = 0;

 private:
  float delay = 0;
  ElementType element = ElementType::None;
  std::string skillId;
};

// Which class serves which type. Each family of actions registers its own, called by RegisterBattleClasses.
class SkillActionRegistry {
 public:
  template <class A>
  static void Register(SkillActionType type) {
    Add(type, [] { return Shared<SkillAction>(Shared<A>::Make()); });
  }
  // Classes named after their types: `Register<AddBuff, ApplyStatus>();`
  template <class... A>
  static void Register() {
    (Register<A>(EnumFromName<SkillActionType>(ClassName<A>()).value()), ...);
  }
  static Shared<SkillAction> Make(SkillActionType type);  // none for an unknown type

 private:
  using Maker = Shared<SkillAction> (*)();
  static void Add(SkillActionType type, Maker maker);
};

}  // namespace sixfold
