// The loading screen: a background that fades over the view, and small figures that hop one after another.
#pragma once
#include <vector>

#include "engine/tween/Tween.h"
#include "engine/ui/Graphic.h"

namespace sixfold {

class LoadingUI : public Component {
 public:
  // A scene switch waits for this.
  bool HasCompletedOneLoop() const { return hasCompletedOneLoop; }
  void RestartLoading();  // for a new switch while it is still visible
  void StartFadeOut();    // hides itself at the end
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  void Reset();
  void FadeIn();
  void FadeTo(float alpha, std::function<void()> then);
  void StartAnimation();
  void StopAnimation();
  void ShowFigures(bool show);

  float moveOffset = 25, moveDuration = 0.5f, delayBetweenImages = 0.2f, fadeDuration = 0.5f;
  Ref<Node> nodeLoadingImages;
  Ref<Text> txtLoading;
  Ref<Image> backgroundImage;
  std::vector<Ref<Image>> loadingImages;
  std::vector<Vec2> originalPositions;
  Tween animationSequence, fadeSequence, loopTimer;
  bool hasCompletedOneLoop = false;
};

}  // namespace sixfold
