// The game's one dialogue player: types out one line at a time, offers choices, runs their actions and closes itself.
//
//   const Ref<PnlDialogue> panel = co_await UIManager::OpenPanel<PnlDialogue>();
//   co_await panel->Play("ChurchThanks");
#pragma once
#include <optional>
#include <string_view>
#include <vector>

#include "data/configs/DialogueConfig.h"
#include "shell/ui/UIBase.h"
#include "town/screens/DialogueEffectPlayer.h"

namespace sixfold {

class PnlDialogue : public UIBase {
 public:
  // Each replaces a running playback, and completes when the panel has closed. With nothing to play, a panel that is
  // not playing closes at once. A configuration must outlive the panel.
  Task<> Play(const DialogueConfig* config);
  Task<> Play(const DialogueConfig& config) { return Play(&config); }
  Task<> Play(std::string_view dialogueId);
  Task<> PlayLines(std::vector<DialogueLine> lines);  // ignores choices
  // Whether a story hears a tap in this frame. The taps on a notice above it are not meant for it.
  static bool TappedNow();
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;

 private:
  Task<> Begin(std::optional<Routine> playback);
  Routine PlayRoutine(const DialogueConfig* config);
  Routine PlayLinesRoutine(std::vector<DialogueLine> lines);
  Routine FadeIn();
  Routine FadeOutAndClose();
  Routine FadeBackground(float toAlpha);
  Routine Speak(DialogueLine line);
  void SetupLine(const DialogueLine& line);
  Routine TypeText(float typeSpeed);
  Routine WaitAdvanceClick();
  Routine ShowChoices(DialogueLine line);  // leaves the answer in `chosen`
  void HideChoices();
  void HideBody();

  Ref<Image> imgBackground, imgFlash;
  Ref<Node> centerRoot, leftRoot, rightRoot, choiceRoot;
  Ref<Node> leftFrame, rightFrame;  // around the avatars
  Ref<Image> imgCenterPortrait, imgLeftAvatar, imgRightAvatar;
  Ref<Text> txtCenter, txtLeftName, txtLeftContent, txtRightName, txtRightContent;
  float defaultTypeSpeed = 30;  // characters a second
  float fadeDuration = 0.25f;
  float choiceCellHeight = 180, choiceCellGap = 32;
  float choiceYCenter = 0, choiceYSides = 0;  // the column's place under a Center line, and over a Left or Right one

  Ref<Text> activeContent;
  Ref<Node> nextMark;  // beside it, while a tap goes on
  std::optional<DialogueChoice> chosen;
  std::optional<RoutineRun> playRoutine;
  DialogueEffectPlayer effectPlayer;
  float bgTargetAlpha = 0.6f;
};

}  // namespace sixfold
