#pragma once
#include "data/Enums.h"
#include "data/configs/Config.h"

namespace sixfold {

// One step of a skill: what happens, with the parameter text that the action reads, and the pause after it.
struct SkillActionConfig {
  SkillActionType type = {};
  std::string param;
  float delay = 0;  // seconds
  SIXFOLD_CONFIG((type, Type), (param, Param), (delay, Delay))
};

struct AssistEffectConfig {
  AssistEffectType type = {};
  std::string param;
  SIXFOLD_CONFIG((type, Type), (param, Param))
};

struct SkillConfig : Config {
  std::string skillId = "XXX";
  std::string skillName = "中文名";
  SkillTargetType skillTargetType = SkillTargetType::Melee;
  int spGain = 10;  // after use; an SP skill empties SP instead
  bool isSpSkill = false;
  bool isPassive = false;  // never chosen: the battle activates it
  bool isAssist = false;   // given from a rear slot, never used in front
  bool assistNightOnly = false;
  bool assistAllFront = false;  // to all front allies instead of the one ahead
  std::string spSpritePath;     // picture and video of the cut-in
  std::string spVideoPath;
  SkillIntent intent = SkillIntent::Attack;  // guides the AIs and the choice of a single target
  ElementType element = ElementType::None;
  std::string description;  // blank: made from the actions
  std::vector<SkillActionConfig> skillActions;
  std::vector<AssistEffectConfig> assistEffects;
  SIXFOLD_CONFIG((skillId, SkillId), (skillName, Name), (skillTargetType, TargetType), (spGain, SpGain),
                 (isSpSkill, IsSpSkill), (isPassive, IsPassive), (isAssist, IsAssist),
                 (assistNightOnly, AssistNightOnly), (assistAllFront, AssistAllFront), (spSpritePath, SpSpritePath),
                 (spVideoPath, SpVideoPath), (intent, Intent), (element, GetElement), (description, Description),
                 (skillActions, SkillActions), (assistEffects, AssistEffects))
};

}  // namespace sixfold
