#pragma once
#include "data/Enums.h"
#include "data/configs/Config.h"

namespace sixfold {

struct GuideCondition {
  GuideConditionType type = GuideConditionType::None;
  std::string param;
  bool negate = false;
  SIXFOLD_RECORD(type, param, negate)
};

struct GuideConditionGroup {
  std::vector<GuideCondition> conditions;  // all must hold
  SIXFOLD_RECORD(conditions)
};

struct GuideStep {
  GuideStepType stepType = GuideStepType::Dialogue;
  std::string dialogueId;
  std::string targetKey;   // of the registered target that is to be clicked
  float holePadding = 20;  // around it
  SpriteRef bubblePortrait;
  std::vector<std::string> bubbleLines;
  float bubbleDrop = 0;  // how far below its usual place the bubble is, to keep clear of what it talks about
  std::string knowledgeId;
  LootType lootType = LootType::Gold;
  int lootCount = 0;
  SIXFOLD_RECORD(stepType, dialogueId, targetKey, holePadding, bubblePortrait, bubbleLines, bubbleDrop, knowledgeId,
                 lootType, lootCount)
};

// A tutorial: on which events it may start, under which conditions, and its steps.
struct GuideConfig : Config {
  std::string guideId = "XXX";
  std::string prerequisiteGuideId;
  bool canSkip = false;
  std::vector<GuideEventType> listenEvents;
  std::vector<GuideConditionGroup> conditionGroups;  // at least one must hold, unless the list is empty
  std::vector<GuideStep> steps;
  SIXFOLD_CONFIG((guideId, GuideId), (prerequisiteGuideId, PrerequisiteGuideId), (canSkip, CanSkip),
                 (listenEvents, ListenEvents), (conditionGroups, ConditionGroups), (steps, Steps))
};

}  // namespace sixfold
