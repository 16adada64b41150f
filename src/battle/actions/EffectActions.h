// Actions that play visual effects and sounds. They don't change the battle's state.
#pragma once
#include "battle/actions/SkillAction.h"
#include "engine/assets/Assets.h"

namespace sixfold {

struct Template;

namespace action {

// The skill continues while the effect plays, but its turn ends only after the effect.
class PlayEffect : public SkillAction {
 public:
  // Data may name an effect without folder and extension.
  static std::string NormalizeEffectPath(std::string_view pathOrName);
  Routine Run(Ref<Character> owner, CharacterList targets) final;

 protected:
  void SetParam(std::string_view param) override;
  // Returns the duration of the longest effect in seconds.
  virtual float SpawnEffects(Character* owner, const CharacterList& targets, const Template* effect);

  std::string effectPath;

 private:
  float SpawnOn(const Character& character, const Template* effect) const;
  bool onOwner = false;  // instead of on each target
  Vec2 offset;
  float lifeTime = 0;  // 0: the effect's own
};

// One large effect over a whole side.
class PlayRangeEffect final : public PlayEffect {
 protected:
  void SetParam(std::string_view param) override;
  float SpawnEffects(Character* owner, const CharacterList& targets, const Template* effect) override;

 private:
  float scale = 2;
};

class PlaySound final : public SkillAction {
 public:
  static std::string NormalizeSoundPath(std::string_view pathOrName);
  Routine Run(Ref<Character> owner, CharacterList targets) override;

 protected:
  void SetParam(std::string_view param) override;

 private:
  std::string soundPath;
};

void RegisterEffectActions();

}  // namespace action
}  // namespace sixfold
