/*
 * Plays dialogues as one coroutine: the background fades in, each line is typed out and waits for
 * a tap or a choice, and the panel then fades out and closes. Every way of starting goes through
 * Begin, which holds the running routine in `playRoutine` and ends it before another starts.
 * SetupLine must come before TypeText and WaitAdvanceClick, because it picks the `activeContent`
 * and `nextMark` that they work on. ShowChoices hands its answer back to PlayRoutine through
 * `chosen`.
 */
#include "town/screens/PnlDialogue.h"

#include "data/ConfigManager.h"
#include "engine/ui/Pointer.h"
#include "shell/UIManager.h"
#include "shell/screens/RecCommon.h"
#include "shell/ui/GuideTarget.h"
#include "shell/ui/OptionalParts.h"
#include "town/RedDotSystem.h"
#include "town/screens/CelDialogueChoice.h"
#include "town/screens/DialogueAction.h"

namespace sixfold {
namespace {

// Seconds between two updates of the red dots while the choices wait, so that they are not worked
// out in each frame.
constexpr float kRedDotInterval = 0.5f;

// An image without a sprite is switched off, so that no empty box is drawn in its place.
void SetSprite(const Ref<Image>& image, const SpriteRef& sprite) {
  if (!image) return;
  image->SetSprite(sprite.Get());
  image->SetActive(image->GetSprite() != nullptr);
}

}  // namespace

void PnlDialogue::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgBackground", imgBackground)("imgFlash", imgFlash)("choiceRoot", choiceRoot);
  fields("centerRoot", centerRoot)("imgCenterPortrait", imgCenterPortrait)("txtCenter", txtCenter);
  fields("leftRoot", leftRoot)("leftFrame", leftFrame)("imgLeftAvatar", imgLeftAvatar);
  fields("txtLeftName", txtLeftName)("txtLeftContent", txtLeftContent);
  fields("rightRoot", rightRoot)("rightFrame", rightFrame)("imgRightAvatar", imgRightAvatar);
  fields("txtRightName", txtRightName)("txtRightContent", txtRightContent);
  fields("defaultTypeSpeed", defaultTypeSpeed)("fadeDuration", fadeDuration);
  fields("choiceCellHeight", choiceCellHeight)("choiceCellGap", choiceCellGap);
  fields("choiceYCenter", choiceYCenter)("choiceYSides", choiceYSides);
}

void PnlDialogue::Awake() {
  if (imgFlash) {
    imgFlash->SetAlpha(0);
    imgFlash->SetTapTarget(false);
  }
  if (imgBackground) {
    // The template's alpha is kept before it is cleared, since FadeIn needs it as its goal.
    bgTargetAlpha = imgBackground->Alpha();
    imgBackground->SetAlpha(0);
  }
  HideBody();
  effectPlayer = {&GetNode(), imgFlash};
}

// --- Playback

Task<> PnlDialogue::Play(const DialogueConfig* config) {
  return config ? Begin(PlayRoutine(config)) : Begin(std::nullopt);
}

Task<> PnlDialogue::Play(std::string_view dialogueId) { return Play(ConfigManager::GetDialogueConfig(dialogueId)); }

Task<> PnlDialogue::PlayLines(std::vector<DialogueLine> lines) {
  return lines.empty() ? Begin(std::nullopt) : Begin(PlayLinesRoutine(std::move(lines)));
}

// Each call adds its own completion to Closed, so a caller whose playback was replaced still waits
// until the panel goes. The completion is added before anything else, because Close may run right
// here. With nothing to play, a playback that has been started is left alone.
Task<> PnlDialogue::Begin(std::optional<Routine> playback) {
  const TaskSource<> closed;
  Closed.Add([closed] { closed.Complete(); });
  if (playback) {
    // Otherwise the old routine would go on writing into the same boxes and would close the panel
    // under the new one.
    if (playRoutine) playRoutine->End();
    playRoutine = Run(std::move(*playback));
  } else if (!playRoutine) {
    Close();
  }
  return closed.GetTask();
}

// Plays a chain of dialogues, each choice possibly leading to the next. A line with choices is the
// last one played of its dialogue: of lines A, B with choices, and C, C is not shown, whatever the
// answer. If no choice is unlocked, `chosen` stays empty and the chain ends there.
Routine PnlDialogue::PlayRoutine(const DialogueConfig* config) {
  co_await FadeIn();
  while (config) {
    const DialogueConfig* jump = nullptr;
    for (const DialogueLine& line : config->lines) {
      co_await Speak(line);
      if (line.choices.empty()) {
        co_await WaitAdvanceClick();
        continue;
      }
      co_await ShowChoices(line);
      // A copy, so that nextDialogueId can still be read after the action has run with this panel
      // in its hands.
      if (const std::optional<DialogueChoice> choice = chosen) {
        DialogueAction::Run(choice->action, choice->param, this);
        if (!choice->nextDialogueId.empty()) jump = ConfigManager::GetDialogueConfig(choice->nextDialogueId);
      }
      break;
    }
    // Only the last dialogue of a chain runs its end actions; one that jumps on skips them.
    if (!jump)
      for (const DialogueActionRef& end : config->endActions) DialogueAction::Run(end.action, end.param, this);
    config = jump;
  }
  co_await FadeOutAndClose();
}

Routine PnlDialogue::PlayLinesRoutine(std::vector<DialogueLine> lines) {
  co_await FadeIn();
  for (const DialogueLine& line : lines) {
    co_await Speak(line);
    co_await WaitAdvanceClick();
  }
  co_await FadeOutAndClose();
}

Routine PnlDialogue::FadeIn() {
  HideBody();
  if (imgBackground) imgBackground->SetAlpha(0);
  co_await FadeBackground(bgTargetAlpha);
}

Routine PnlDialogue::FadeOutAndClose() {
  HideBody();
  co_await FadeBackground(0);
  Close();
}

// Not a tween, so that it ends with a playback that is replaced.
Routine PnlDialogue::FadeBackground(float toAlpha) {
  if (!imgBackground) co_return;
  const float from = imgBackground->Alpha();
  // With a duration of 0.25 and frames of 0.1 seconds, the steps are 0.4, 0.8 and, capped, 1. A
  // duration of zero skips the loop and its division, and the line after it sets the final alpha.
  for (float t = 0; t < fadeDuration;) {
    t += Time::Delta();
    imgBackground->SetAlpha(std::lerp(from, toAlpha, std::min(t / fadeDuration, 1.f)));
    co_await NextFrame();
  }
  imgBackground->SetAlpha(toAlpha);
}

void PnlDialogue::HideBody() {
  for (const Ref<Node>& box : {centerRoot, leftRoot, rightRoot}) Show(box, false);
  HideChoices();
}

// --- One line

bool PnlDialogue::TappedNow() { return Input::PressedNow() && !UIManager::FetchPanel<RecCommon>(); }

Routine PnlDialogue::Speak(DialogueLine line) {
  SetupLine(line);
  // The effects are not awaited: they run while the text is being typed.
  for (const DialogueEffectRef& effect : line.effects) effectPlayer.Play(effect);
  co_await TypeText(line.typeSpeed);
}

void PnlDialogue::SetupLine(const DialogueLine& line) {
  Show(centerRoot, line.mode == DialogueMode::Center);
  Show(leftRoot, line.mode == DialogueMode::Left);
  Show(rightRoot, line.mode == DialogueMode::Right);
  if (line.mode == DialogueMode::Center) {
    SetSprite(imgCenterPortrait, line.portrait);
    activeContent = txtCenter;
  } else {
    // Any mode but Center and Left uses the widgets on the right.
    const bool left = line.mode == DialogueMode::Left;
    SetSprite(left ? imgLeftAvatar : imgRightAvatar, line.avatar);
    Show(left ? leftFrame : rightFrame, line.avatar.Get() != nullptr);
    ShowText(left ? txtLeftName : txtRightName, line.speakerName);
    activeContent = left ? txtLeftContent : txtRightContent;
  }
  ShowText(activeContent, line.text);
  // Each box has its own mark, so it is looked up again for each line. It stays hidden until
  // WaitAdvanceClick shows it.
  nextMark = activeContent ? activeContent->GetNode().Parent()->Find("ImgNext") : nullptr;
  Show(nextMark, false);
}

// `shown` keeps fractions between frames: at 30 characters a second and 0.02 seconds a frame it
// goes 0.6, 1.2, 1.8, and so shows 0, 1, 1 characters. A speed of zero means the default, and a
// negative one shows the whole text at once. A tap only completes the text; going on takes
// another.
Routine PnlDialogue::TypeText(float typeSpeed) {
  if (!activeContent) co_return;
  const float speed = typeSpeed == 0 ? defaultTypeSpeed : typeSpeed;
  const int total = activeContent->CharacterCount();
  for (float shown = 0; speed > 0 && shown < float(total);) {
    if (TappedNow()) {
      PlayClickSound();
      break;
    }
    shown += speed * Time::Delta();
    activeContent->SetVisibleCharacters(std::min(total, int(shown)));
    co_await NextFrame();
  }
  activeContent->SetVisibleCharacters(total);
}

// A frame passes before and after the tap, so that one tap never counts twice.
Routine PnlDialogue::WaitAdvanceClick() {
  Show(nextMark, true);
  do co_await NextFrame();
  while (!TappedNow());
  PlayClickSound();
  co_await NextFrame();
}

// --- Choices

Routine PnlDialogue::ShowChoices(DialogueLine line) {
  // The pointers lead into `line`, which is this routine's own copy and lives as long as the
  // routine does.
  std::vector<const DialogueChoice*> visible;
  for (const DialogueChoice& choice : line.choices)
    if (RedDotSystem::IsChoiceUnlocked(choice)) visible.push_back(&choice);
  // An answer left from an earlier line would end the wait below at once.
  chosen.reset();
  if (visible.empty()) co_return;
  // Without a place for the cells, the first unlocked choice counts as the answer.
  if (!choiceRoot) {
    chosen = *visible.front();
    co_return;
  }

  choiceRoot->SetActive(true);
  choiceRoot->SetAnchoredPosition({0, line.mode == DialogueMode::Center ? choiceYCenter : choiceYSides});
  const float step = choiceCellHeight + choiceCellGap;
  // Centres the column: with a step of 180 + 32 = 212, three cells stand at 212, 0 and -212, and
  // two at 106 and -106.
  const float startY = step * float(visible.size() - 1) / 2;
  std::vector<Ref<CelDialogueChoice>> cells;
  for (const DialogueChoice* choice : visible) {
    const Ref<CelDialogueChoice> cell = co_await UIManager::AddCell<CelDialogueChoice>(choiceRoot, this);
    cell->GetNode().SetAnchoredPosition({0, startY - step * float(cells.size())});
    // The callback holds its own copy of the choice, so it does not depend on the routine's line.
    cell->SetData(choice->text, [this, choice = *choice] {
      RedDotSystem::MarkChoiceSeen(choice);
      chosen = choice;
    });
    cell->SetRedDot(RedDotSystem::HasChoiceRedDot(*choice));
    GuideTarget::Bind(&cell->GetNode(), Format("Choice_{0}_{1}", ToName(choice->action), choice->param));
    cells.push_back(cell);
  }

  for (float sinceRefresh = 0; !chosen;) {
    sinceRefresh += Time::Delta();
    if (sinceRefresh >= kRedDotInterval) {
      sinceRefresh = 0;
      for (size_t i = 0; i < cells.size(); ++i) cells[i]->SetRedDot(RedDotSystem::HasChoiceRedDot(*visible[i]));
    }
    co_await NextFrame();
  }
  HideChoices();
}

void PnlDialogue::HideChoices() {
  // The loop takes the first child until none is left, so it relies on Destroy detaching the cell
  // at once.
  if (!choiceRoot) return;
  while (Node* cell = choiceRoot->Child(0)) Destroy(cell);
  choiceRoot->SetActive(false);
}

}  // namespace sixfold
