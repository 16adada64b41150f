/*
 * Runs the loading screen in stages: the background fades in, then the figures appear and hop, and
 * a timer reports the first loop as completed. Fading out hides the figures first and deactivates
 * the screen at the end. Reset, on enabling and disabling, returns everything to the start.
 */
#include "shell/ui/LoadingUI.h"

#include "shell/UIManager.h"

namespace sixfold {

void LoadingUI::Describe(Fields& fields) {
  fields("moveOffset", moveOffset)("moveDuration", moveDuration)("delayBetweenImages", delayBetweenImages);
  fields("fadeDuration", fadeDuration)("nodeLoadingImages", nodeLoadingImages)("txtLoading", txtLoading);
  fields("backgroundImage", backgroundImage, ".");
}

void LoadingUI::Awake() {
  for (Image* image : nodeLoadingImages->GetAllBelow<Image>()) {
    loadingImages.push_back(image);
    // Pushed in step with loadingImages, so that one index finds a figure and its resting
    // position.
    originalPositions.push_back(image->GetNode().AnchoredPosition());
  }
}

void LoadingUI::OnEnable() {
  Reset();
  FadeIn();
}
void LoadingUI::OnDisable() { Reset(); }

void LoadingUI::Reset() {
  StopAnimation();
  fadeSequence.Kill();
  backgroundImage->SetAlpha(0);
  ShowFigures(false);
}

void LoadingUI::ShowFigures(bool show) {
  txtLoading->SetActive(show);
  nodeLoadingImages->SetActive(show);
}

void LoadingUI::FadeTo(float alpha, std::function<void()> then) {
  // A fade still running is stopped first, so that two never drive the same alpha. RestartLoading
  // relies on this to turn a fade-out back into a fade-in.
  fadeSequence.Kill();
  fadeSequence = Tweens::Alpha(backgroundImage.Get(), alpha, fadeDuration).OnComplete(std::move(then));
}

void LoadingUI::FadeIn() {
  FadeTo(1, [this] {
    UIManager::ReleasePicture();
    StartAnimation();
  });
}

void LoadingUI::RestartLoading() {
  StopAnimation();
  ShowFigures(false);
  FadeIn();
}

void LoadingUI::StartFadeOut() {
  StopAnimation();
  ShowFigures(false);
  FadeTo(0, [this] { SetActive(false); });
}

void LoadingUI::StartAnimation() {
  StopAnimation();
  ShowFigures(true);
  hasCompletedOneLoop = false;
  Sequence hops;
  for (size_t i = 0; i < loadingImages.size(); ++i) {
    Node* figure = &loadingImages[i]->GetNode();
    const Vec2 rest = originalPositions[i];
    // Figure i starts i delays after the first: with a delay of 0.2, the third starts at 0.4.
    hops.Insert(delayBetweenImages * float(i),
                Sequence()
                    .Append(Tweens::Move(figure, rest + Vec2{0, moveOffset}, moveDuration).SetEase(Ease::InOutQuad))
                    .Append(Tweens::Move(figure, rest, moveDuration).SetEase(Ease::InOutQuad)));
  }
  // Without figures there is nothing to loop, but the timer below still runs, so a scene switch
  // that waits for it can go on.
  if (!loadingImages.empty()) animationSequence = hops.SetLoops(-1);
  const float animationDuration = delayBetweenImages * float(loadingImages.size()) + moveDuration;
  loopTimer = Tweens::Delayed(animationDuration, [this] { hasCompletedOneLoop = true; }).SetRealTime().BindTo(this);
}

void LoadingUI::StopAnimation() {
  loopTimer.Kill();
  hasCompletedOneLoop = false;
  if (!animationSequence.Active()) return;
  animationSequence.Kill();
  // A killed hop leaves its figure in mid-air, so each one goes back to its resting position.
  for (size_t i = 0; i < loadingImages.size(); ++i)
    loadingImages[i]->GetNode().SetAnchoredPosition(originalPositions[i]);
}

}  // namespace sixfold
