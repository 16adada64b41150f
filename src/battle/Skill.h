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
  // True inside a SynchronousBattle. Code that shows, plays or loads something returns early then.
  static inline bool TestModeSynchronous = false;

  // Returns null and logs a warning if the skill has no record. Actions with invalid parameters are skipped.
  static Shared<Skill> Create(Character* owner, const std::string& skillId);
  explicit Skill(const SkillConfig& record);
  ~Skill() override;

  const std::string& SkillId() const { return config->skillId; }
  const SkillConfig& Config() const { return *config; }
  bool IsSpSkill() const { return config->isSpSkill; }
  const std::vector<Shared<SkillAction>>& SkillActions() const { return skillActions; }

  // Plays the skill and then ends the owner's turn, unless the battle is over.
  void Play(const CharacterList& targets);
  Routine PlayActions(CharacterList targets);  // the actions only; for skills that cast other skills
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
  int plays = 0;  // how often Play was called
};

// While one exists, battles run to their end within the call that starts them: no waits, sounds or visuals.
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
