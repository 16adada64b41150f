#pragma once
#include "engine/ui/Controls.h"

namespace sixfold {

struct CharacterConfig;

// One track of milestones in the codex's detail: its name, the progress, and a button for each milestone.
class CodexGoalRow : public Component {
 public:
  const std::vector<Ref<Button>>& MilestoneButtons() const { return milestoneButtons; }
  void Show(const CharacterConfig& character, int track);
  void Describe(Fields& fields) override;

 private:
  void SetMilestone(const std::string& characterId, int track, int index);

  Ref<Text> txtGoalName, txtGoalProgress;
  std::vector<Ref<Button>> milestoneButtons;
  std::vector<Ref<Node>> redDots;  // by button
  float breathScale = 1.08f, breathDuration = 0.8f;
  float glowAlpha = 0.55f;
  float glowRotateSpeed = 24;  // degrees a second
};

}  // namespace sixfold
