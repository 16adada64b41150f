// One skill of one fighter: plays its actions in their order, settles SP and ends the turn.
#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "battle/CharacterList.h"
#include "data/configs/SkillConfig.h"
#include "engine/core/Flow.h"

namespace sixfold {

class SkillAction;

class Skill final : public Object {
 public:
  // On while battles are fought within one call: whoever shows, plays or loads something does nothing then.
  // SynchronousBattle sets it.
  static inline bool TestModeSynchronous = false;

  // None, with a warning, for a skill without a record. An action that can't be read is left out.
  static Shared<Skill> Create(Character* owner, const std::string& skillId);
  explicit Skill(const SkillConfig& record);
  ~Skill() override;

  const std::string& SkillId() const { return config->skillId; }
  const SkillConfig& Config() const { return *config; }
  bool IsSpSkill() const { return config->isSpSkill; }
  const std::vector<Shared<SkillAction>>& SkillActions() const { return skillActions; }

  // The owner's turn ends with it, unless the battle is over by then.
  void Play(const CharacterList& targets);
  Routine PlayActions(CharacterList targets);  // nothing but them: for skills that cast others
  void ResolveSp();

  static bool IsHeavySkill(std::string_view skillId);  // whether it hits with the heavy sound

 private:
  struct Playing;
  Routine PlayTurn(CharacterList targets);
  Routine PlayOpening();
  Routine Safely(Routine step);

  const SkillConfig* config;
  Ref<Character> owner;
  std::vector<Shared<SkillAction>> skillActions;
  int plays = 0;  // how often it was begun
};

// While one stands, a battle is fought within the call that starts it: no wait, no sound, no picture.
class SynchronousBattle {
 public:
  SynchronousBattle() : before_(std::exchange(Skill::TestModeSynchronous, true)) {}
  ~SynchronousBattle() { Skill::TestModeSynchronous = before_; }
  SynchronousBattle(const SynchronousBattle&) = delete;

 private:
  SynchronousScope scope_;
  bool before_;
};

}  // namespace sixfold
