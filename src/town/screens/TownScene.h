// The town, to which every way leads back. It tidies up after the last outing, reopens the panel from which a battle
// was begun, and plays the first story that has become due.
#pragma once
#include "data/Enums.h"
#include "shell/SceneBase.h"

namespace sixfold {

class TownScene : public SceneBase {
 public:
  // What each day brings, and what has waited for the network. Nothing is granted twice.
  static void ClaimRewards();

 protected:
  Task<> CreateSceneUI() override;
  const AudioClip* ResolveBgm() override;
  void OnInitOver() override;
  void AnnounceToGuides() override;

 private:
  void ReopenPanels();
  static void ReopenSlimePanels();
  static Task<> ReopenSlimeTrialPanel(AttributeKey trialType);
  static Task<> ReopenSlimeShowdownPanel();
  static Task<Ref<UIBase>> EnsureSlimeHubOpen();
  static ActivityPhase GetSlimeActivityPhase();

  using Story = Task<> (TownScene::*)();
  static Story DueStory();  // null: none is due
  Task<> PlayAwakeningStory();
  Task<> PlayStory8Cutscene();
  Task<> PlayStory20PreCutscene();
};

}  // namespace sixfold
