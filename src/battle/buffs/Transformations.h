// Buffs that transform their owner, fully or in part.
#pragma once
#include "battle/SteadyHp.h"
#include "battle/buffs/BuffParams.h"

namespace sixfold {
struct CharacterConfig;
}

namespace sixfold::buff {

// --- Full transformations: the owner takes another character's skills and look

class FormBuff : public Buff {
 protected:
  FormBuff(const char* missingForm, float usual) : warning(missingForm), usualPercent(usual), percent(usual) {}
  virtual bool ChangeAttributes(Character* owner, const CharacterConfig& form) = 0;  // false if the form is invalid
  void SetParam(std::string_view param) final;                                       // "CrownedSnake:20"
  void PlayBuff(Character* owner) final;
  void OnDispose() override;
  float Percent() const { return percent; }

 private:
  const char* const warning;
  const float usualPercent;
  std::string formCharacterId;
  float percent;
  bool applied = false;
};

class DemonTransform final : public FormBuff {  // also raises attributes
 public:
  DemonTransform() : FormBuff("邪魔装甲未找到形态角色配置: {0}", 30) {}

 protected:
  bool ChangeAttributes(Character* owner, const CharacterConfig& form) override;
};

class SerpentTransform final : public FormBuff {  // also raises attributes and swaps the two attacks
 public:
  SerpentTransform() : FormBuff("化蛇魅影未找到形态角色配置: {0}", 20) {}

 protected:
  bool ChangeAttributes(Character* owner, const CharacterConfig& form) override;
};

class BearTransform final : public FormBuff {  // takes the form's aptitude and element; full SP after its first turn
 public:
  BearTransform() : FormBuff("熊变身未找到形态角色配置或资质: {0}", 0) {}

 protected:
  bool ChangeAttributes(Character* owner, const CharacterConfig& form) override;
  void OnDispose() override;

 private:
  void OnTurnEnd(const EventParam& uid);
  SteadyHp hp;
  std::vector<std::pair<AttributeKey, int>> baseSnapshot;
  bool pendingSpRefill = false;
};

// --- Partial transformations

class ElementTransform final : public Buff {
  void SetParam(std::string_view param) override;
  void OnRefresh() override { PlayAnew(); }
  void PlayBuff(Character*) override { ChangeElement(targetElement); }
  ElementType targetElement = ElementType::Wood;
};

class SkillOverride final : public Buff {  // "Skill:NewSkill|Other:NewOther"
  void PlayBuff(Character* owner) override;
  void OnDispose() override { Owner()->Data()->ClearSkillOverride(); }
};

// A seal on the owner's powers. It may break at the start of each round, with a growing chance.
class EarringRelease final : public Buff {
 public:
  bool PresentationPlaying() const { return presentationPlaying; }  // turns wait until the presentation ends
  bool UpdateBuff() override { return false; }

 protected:
  void PlayBuff(Character*) override;
  void OnDispose() override;

 private:
  void OnRoundStart(const EventParam& round);
  void BreakSeal(Character* owner);
  void Unleash(Character* owner);
  Routine Present();
  bool released = false;
  bool presentationPlaying = false;
};

void RegisterTransformations();

}  // namespace sixfold::buff
