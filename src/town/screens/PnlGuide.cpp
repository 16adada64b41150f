/*
 * Lays a touch-blocking mask over the game, with or without a hole, and plays speech bubbles on
 * top of it. Both kinds of mask go through ShowMask, which lifts the mutes of the previous step
 * before a new hole sets its own. `mutedGraphics` holds controls of other panels that were
 * switched off, so they must be given back whenever the mask changes, hides or is destroyed.
 * LateUpdate keeps the panel above those opened later and moves the toast and the skip button out
 * of the way. A skip is only requested here; WaitClick and PlayBubble notice the request and stop.
 */
#include "town/screens/PnlGuide.h"

#include "engine/ui/Pointer.h"
#include "shell/AudioManager.h"
#include "shell/UIManager.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/PanelEffects.h"
#include "town/GuideManager.h"

namespace sixfold {
namespace {

// Grows the bounds on all four sides: with a padding of 10, a node 100 wide gives 120, starting 10
// further left.
Rect PaddedBounds(const Node& node, float padding) {
  const Rect bounds = Screen::Bounds(node);
  return {bounds.x - padding, bounds.y - padding, bounds.width + 2 * padding, bounds.height + 2 * padding};
}

// Rectangles that only touch at an edge do not overlap.
bool Overlap(const Rect& a, const Rect& b) {
  return a.x < b.Right() && b.x < a.Right() && a.y < b.Top() && b.y < a.Top();
}

}  // namespace

void PnlGuide::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("mask", mask, "MaskRoot")("imgGlow", imgGlow)("btnSkip", btnSkip);
  fields("bubbleGroup", bubbleGroup, "BubbleRoot")("imgPortrait", imgPortrait);
  fields("imgBubble", imgBubble)("txtBubble", txtBubble);
  fields("maskColor", maskColor)("glowSizeScale", glowSizeScale);
  fields("breathScale", breathScale)("breathDuration", breathDuration);
  fields("bubbleEnterFade", bubbleEnterFade)("bubblePopScale", bubblePopScale)("bubblePopDuration", bubblePopDuration);
  fields("portraitRise", portraitRise)("linePunchScale", linePunchScale)("lineFadeDuration", lineFadeDuration);
  fields.On<&PnlGuide::OnBtnSkipClick>();
}

void PnlGuide::Awake() {
  if (imgPortrait) {
    defaultPortrait = imgPortrait->GetSprite();
    basePortraitPos = imgPortrait->GetNode().AnchoredPosition();
  }
  if (bubbleGroup) baseBubblePos = bubbleGroup->GetNode().AnchoredPosition();
  if (btnSkip) baseSkipPos = btnSkip->AnchoredPosition();
  // The glow lies around the hole and would otherwise take the tap meant for the control in it.
  if (imgGlow) imgGlow->SetTapTarget(false);
  if (mask) mask->SetColor(maskColor.WithAlpha(0));
  // Must come after the positions are stored, because hiding the bubble puts the portrait back to
  // `basePortraitPos`.
  HideAll();
}

// Panels that open during a guide must not cover it, but toasts and the loading screen do.
void PnlGuide::LateUpdate() {
  PlaceSkipButton();
  if (!IsShowing() || UIManager::IsLoading()) return;
  Node* toast = UIManager::ShowingToast();
  if (!toast) return GetNode().MoveToLast();
  // The order from the top becomes toast, guide, everything else.
  toast->MoveToLast();
  GetNode().MoveBefore(*toast);
  PlaceToast(*toast);
}

// Next to the bubble's words or to the control in the hole, if it would cover them.
void PnlGuide::PlaceToast(Node& toast) const {
  const bool speaks = bubbleGroup && bubbleGroup->GetNode().Active();
  if (speaks ? !imgBubble : !mask || !mask->HasHole()) return;
  const Rect covered = Screen::Bounds(toast), kept = speaks ? Screen::Bounds(imgBubble->GetNode()) : mask->HoleRect();
  if (!Overlap(covered, kept)) return;
  constexpr float kGap = 20;
  // Both are heights for the toast's centre. If the kept area spans 200 to 300 and the toast is
  // 100 high, above is 300 + 20 + 50 = 370 and below is 200 - 20 - 50 = 130. Above wins as long as
  // the toast's upper edge, here 420, stays under the top of the canvas.
  const float above = kept.Top() + kGap + covered.height / 2, below = kept.y - kGap - covered.height / 2;
  toast.SetAnchoredPosition({0, above + covered.height / 2 < kCanvasSize.y / 2 ? above : below});
}

// The muted controls belong to panels that may live on, and would stay dead to touch without the
// restore.
void PnlGuide::BeforeDestroy() {
  glowTween.Kill();
  KillBubbleTweens();
  RestoreMutedGraphics();
}

// An undimmed mask counts too, since it is active even though its alpha is zero.
bool PnlGuide::IsShowing() const {
  return (mask && mask->GetNode().Active()) || (bubbleGroup && bubbleGroup->GetNode().Active());
}

// --- The mask

// It fades: between two steps the mask is clear for a frame, which would be a flash.
void PnlGuide::ShowMask(float darkness) {
  constexpr float kFade = 0.12f;
  mask->SetActive(true);
  // An earlier fade would otherwise pull the alpha towards its own goal.
  Tweens::Kill(mask.Get());
  Tweens::Alpha(mask.Get(), darkness, kFade);
  // Puts the guide on top right away instead of at the end of the frame.
  LateUpdate();
  RestoreMutedGraphics();
  RefreshSkipButton();
}

void PnlGuide::ShowHoleMask(const Node& target, float padding) {
  if (!mask) return;
  ShowMask(maskColor.a);
  UpdateHole(target, padding);
  // Only after ShowMask, whose restore would undo these mutes.
  MuteHoleIntruders(target, padding);
  StartGlowBreath();
}

// Moves the hole and the glow but leaves the mutes as ShowHoleMask chose them. Both corners are
// converted to the mask's local space, so the size is right there even if its scale differs from
// the screen's.
void PnlGuide::UpdateHole(const Node& target, float padding) {
  if (!mask) return;
  const Rect onScreen = PaddedBounds(target, padding);
  const Vec2 min = Screen::ToLocal(mask->GetNode(), onScreen.Min());
  const Vec2 size = Screen::ToLocal(mask->GetNode(), onScreen.Max()) - min;
  mask->SetHole({min.x, min.y, size.x, size.y});
  if (!imgGlow) return;
  imgGlow->GetNode().SetAnchoredPosition(mask->HoleRect().Center());
  imgGlow->GetNode().SetSize(size * glowSizeScale);
}

void PnlGuide::ShowFullMask(bool dimmed) {
  if (!mask) return;
  ShowMask(dimmed ? maskColor.a : 0);
  mask->ClearHole();
  StopGlowBreath();
}

void PnlGuide::HideMask() {
  if (mask) {
    // Needs the colour as it was shown, so it comes before the alpha is cleared.
    effects::LeaveVeil(GetNode(), mask->GetColor());
    Tweens::Kill(mask.Get());
    mask->SetAlpha(0);
    mask->SetActive(false);
  }
  RestoreMutedGraphics();
  StopGlowBreath();
  RefreshSkipButton();
}

// The mask goes last, because HideMask refreshes the skip button, which must find both parts
// hidden.
void PnlGuide::HideAll() {
  HideBubble();
  HideMask();
}

void PnlGuide::MuteHoleIntruders(const Node& target, float padding) {
  const Rect hole = PaddedBounds(target, padding);
  for (Graphic* graphic : World::Get().FindAll<Graphic>()) {
    const Node& node = graphic->GetNode();
    // Controls that already took no taps are left out; the restore would otherwise switch them on.
    // The target's own children and the guide's graphics keep their taps.
    if (!graphic->TapTarget() || node.Below(target) || node.Below(GetNode())) continue;
    if (!Overlap(Screen::Bounds(node), hole)) continue;
    graphic->SetTapTarget(false);
    mutedGraphics.push_back(graphic);
  }
}

void PnlGuide::RestoreMutedGraphics() {
  for (const Ref<Graphic>& graphic : mutedGraphics)
    if (graphic) graphic->SetTapTarget(true);
  mutedGraphics.clear();
}

void PnlGuide::StartGlowBreath() {
  Show(imgGlow, true);
  // A glow that is already breathing goes on without a jump when the next hole follows directly.
  // The loop has no end of its own; StopGlowBreath kills it.
  if (!imgGlow || glowTween.Active()) return;
  imgGlow->GetNode().SetScale(1);
  glowTween = Tweens::ScaleTo(&imgGlow->GetNode(), breathScale, breathDuration)
                  .SetEase(Ease::InOutSine)
                  .SetLoops(-1, LoopType::Yoyo);
}

void PnlGuide::StopGlowBreath() {
  glowTween.Kill();
  Show(imgGlow, false);
}

// --- Skipping

void PnlGuide::SetSkipAllowed(bool allowed) {
  skipAllowed = allowed;
  RefreshSkipButton();
}

// Depends on two things, so it is called when skipping is allowed or forbidden and when the mask
// changes.
void PnlGuide::RefreshSkipButton() { Show(btnSkip, skipAllowed && IsShowing()); }

// The panel on top may have a node "SkipPlace", where the button covers nothing.
void PnlGuide::PlaceSkipButton() {
  // Runs in each LateUpdate, as the top panel can change while the guide stays.
  if (!btnSkip || !btnSkip->Active()) return;
  if (const Node* place = UIManager::FindInTopPanel("SkipPlace"))
    btnSkip->SetWorldPosition(place->WorldPosition());
  else
    btnSkip->SetAnchoredPosition(baseSkipPos);
}

void PnlGuide::OnBtnSkipClick() {
  PlayClickSound();
  GuideManager::RequestSkip();
}

// --- The bubble

Routine PnlGuide::PlayBubble(const Sprite* portrait, std::vector<std::string> lines, float drop) {
  ShowFullMask(true);
  // The mask is already up at this point, so a call without lines still blocks the screen.
  if (!bubbleGroup || lines.empty()) co_return;
  bubbleGroup->SetActive(true);
  bubbleGroup->GetNode().SetAnchoredPosition(baseBubblePos - Vec2{0, drop});
  if (imgPortrait) {
    imgPortrait->SetSprite(portrait ? portrait : defaultPortrait);
    imgPortrait->SetEnabled(imgPortrait->GetSprite() != nullptr);
  }
  PlayBubbleEntrance();
  for (size_t i = 0; i < lines.size(); ++i) {
    if (i > 0) PlayLineAdvance();
    SetLineText(lines[i]);
    AudioManager::PlayGuideBubbleSound();
    co_await WaitClick();
    // Leaves the remaining lines unsaid, but the dimmed mask stays up for the caller to remove.
    if (GuideManager::SkipRequested()) co_return HideBubble();
  }
  AudioManager::PlayGuideBubbleSound();
  HideBubble();
}

// A press on the skip button is no tap: on a guide's last line it would hide the button before its release. Nor is one
// on a line that has just come up: it is the second half of a double tap on the last one, or on what the guide pointed
// at.
Routine PnlGuide::WaitClick() {
  constexpr double kDoubleTap = 0.25;
  const double shownSince = Time::RealNow();
  const auto onSkip = [this] {
    return btnSkip && btnSkip->Active() && Screen::Bounds(*btnSkip).Contains(Input::Position());
  };
  // The skip request is looked at before the press, so a skip ends the wait without a tap. A press
  // 0.2 seconds after the line came up is ignored, one after 0.3 counts. Real time is used, so the
  // game's time scale does not stretch the limit.
  do {
    co_await NextFrame();
    if (GuideManager::SkipRequested()) co_return;
  } while (!Input::PressedNow() || onSkip() || Time::RealNow() - shownSince < kDoubleTap);
  co_await NextFrame();
}

void PnlGuide::PlayBubbleEntrance() {
  // Brings all parts to rest first; the starting values of the entrance are set after that.
  KillBubbleTweens();
  bubbleGroup->SetAlpha(0);
  Tweens::Alpha(bubbleGroup.Get(), 1, bubbleEnterFade);
  if (imgBubble) {
    imgBubble->GetNode().SetScale(bubblePopScale);
    Tweens::ScaleTo(&imgBubble->GetNode(), 1, bubblePopDuration).SetEase(Ease::OutBack);
  }
  if (imgPortrait) {
    imgPortrait->GetNode().SetAnchoredPosition(basePortraitPos - Vec2{0, portraitRise});
    Tweens::Move(&imgPortrait->GetNode(), basePortraitPos, bubblePopDuration);
  }
}

void PnlGuide::PlayLineAdvance() {
  if (!imgBubble) return;
  Node* bubble = &imgBubble->GetNode();
  Tweens::Kill(bubble);
  // A punch swings around the scale it starts from, so one that was cut short must not leave its
  // scale behind.
  bubble->SetScale(1);
  Tweens::PunchScale(bubble, {linePunchScale, linePunchScale}, bubblePopDuration, 6, 0.6f);
}

void PnlGuide::SetLineText(std::string line) {
  if (!txtBubble) return;
  txtBubble->SetText(std::move(line));
  lineTextTween.Kill();
  txtBubble->SetAlpha(0);
  lineTextTween = Tweens::Alpha(txtBubble.Get(), 1, lineFadeDuration);
}

void PnlGuide::HideBubble() {
  KillBubbleTweens();
  Show(bubbleGroup, false);
}

// Also puts alpha, scale and portrait position to their resting values, since a tween killed
// midway would leave the bubble half faded or out of place.
void PnlGuide::KillBubbleTweens() {
  lineTextTween.Kill();
  if (bubbleGroup) {
    Tweens::Kill(bubbleGroup.Get());
    bubbleGroup->SetAlpha(1);
  }
  if (imgBubble) {
    Tweens::Kill(&imgBubble->GetNode());
    imgBubble->GetNode().SetScale(1);
  }
  if (imgPortrait) {
    Tweens::Kill(&imgPortrait->GetNode());
    imgPortrait->GetNode().SetAnchoredPosition(basePortraitPos);
  }
}

}  // namespace sixfold
