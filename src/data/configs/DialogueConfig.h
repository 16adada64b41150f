#pragma once
#include "data/Enums.h"
#include "data/configs/Config.h"

namespace sixfold {

struct DialogueActionRef {
  DialogueActionType action = DialogueActionType::None;
  std::string param;
  SIXFOLD_RECORD(action, param)
};

struct DialogueEffectRef {
  DialogueEffectType type = DialogueEffectType::None;
  float param = 0;  // strength or length
  Color color = kWhite;
  AudioClipRef clip;  // of a Sound effect
  SIXFOLD_RECORD(type, param, color, clip)
};

struct DialogueChoice {
  std::string text;
  DialogueActionType action = DialogueActionType::None;
  std::string param;
  std::string nextDialogueId;
  int unlockLevel = -1;             // highest cleared level needed; below 0: always offered
  bool requireDevotionMax = false;  // offered only at devotion level 10
  SIXFOLD_RECORD(text, action, param, nextDialogueId, unlockLevel, requireDevotionMax)
};

struct DialogueLine {
  DialogueMode mode = DialogueMode::Center;  // where the speaker stands
  std::string text;
  std::string speakerName;
  SpriteRef avatar;  // small picture
  SpriteRef portrait;
  float typeSpeed = 30;  // characters a second; 0: the panel's own; below 0: all at once
  std::vector<DialogueEffectRef> effects;
  std::vector<DialogueChoice> choices;  // offered after the line
  SIXFOLD_RECORD(mode, text, speakerName, avatar, portrait, typeSpeed, effects, choices)
};

struct DialogueConfig : Config {
  std::string dialogueId = "XXX";
  SpriteRef background;
  std::vector<DialogueLine> lines;
  std::vector<DialogueActionRef> endActions;
  SIXFOLD_CONFIG((dialogueId, DialogueId), (background, Background), (lines, Lines), (endActions, EndActions))
};

}  // namespace sixfold
