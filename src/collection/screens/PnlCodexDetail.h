#pragma once
#include "collection/CodexSystem.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class CodexGoalRow;

// One entry of the codex: portrait, skills on request, and the milestones to claim. Steps through the entry's race.
class PnlCodexDetail : public UIBase {
 public:
  void Open(std::string_view characterId);  // closes the panel for an unknown character
  void OnBtnLeftClick() { SwitchBy(-1); }
  void OnBtnRightClick() { SwitchBy(1); }
  void OnBtnSkillToggleClick();
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 private:
  void RefreshAll();
  void RefreshSkills();
  void ShowSkill(Text& label, const std::string& skillId, bool isAssist);
  void SwitchBy(int step);
  Task<> OnMilestoneClick(int track, int index);

  Ref<CanvasGroup> canvasGroup;
  Ref<Node> btnLeft, btnRight;
  Ref<Image> imgPortrait;
  Ref<Text> txtName, txtRace;
  Ref<Node> imgSkillBg, tipSkillAnchor;
  Ref<Image> imgSkillToggleIcon;
  Ref<Text> txtSkillToggle;
  SpriteRef iconSkillVisible, iconSkillInvisible;
  std::vector<Ref<Text>> skillLabels;
  Color assistSkillColor{1, 0.84f, 0.4f, 1};
  std::vector<Ref<CodexGoalRow>> goalRows;  // by track
  float entranceDuration = 0.25f;

  const CharacterConfig* character = nullptr;
  CodexSystem::Entries characterOrder;
  int currentIndex = -1;  // -1 for a character that is no entry
  bool skillsVisible = false;
  bool flowBusy = false;  // a claim's reward is being shown
};

}  // namespace sixfold
