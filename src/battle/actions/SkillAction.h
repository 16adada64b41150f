// One step of a skill, such as damage, a buff, a heal or an effect, configured by a parameter text.
#pragma once
#include <ranges>
#include <string>
#include <string_view>

#include "battle/Character.h"

namespace sixfold {

class SkillAction : public Object {
 public:
  // Throws for an unknown type, and throws ParamError if a required parameter is missing or invalid.
  static Shared<SkillAction> Create(SkillActionType type, std::string_view param, float delay, ElementType element);

  // An action overrides one of these two. Passive skills call only Execute, so timed actions do nothing in them. All
  // actions of a skill get the same targets, including those that have died meanwhile.
  virtual void Execute(Character* owner, const CharacterList& targets);
  virtual Routine Run(Ref<Character> owner, CharacterList targets);  // by default calls Execute

  float Delay() const { return delay; }                      // seconds until the next action, after this one has run
  float PendingDuration() const { return pendingDuration; }  // seconds of effects that the skill still waits for
  ElementType Element() const { return element; }
  const std::string& SkillId() const { return skillId; }  // empty in passive skills and sub-skills
  void SetSkillId(std::string id) { skillId = std::move(id); }

 protected:
  virtual void SetParam(std::string_view param) { (void)param; }

  // Iterates over the targets that are alive when the loop reaches them: `for (Character* target : Living(targets))`.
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

// Maps action types to classes. Each family of actions registers its own; RegisterBattleClasses calls them all.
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
  static Shared<SkillAction> Make(SkillActionType type);  // null for an unknown type

 private:
  using Maker = Shared<SkillAction> (*)();
  static void Add(SkillActionType type, Maker maker);
};

}  // namespace sixfold
