#pragma once
#include "shell/ui/UIBase.h"

namespace sixfold {

class CanvasGroup;

// A full-screen panel that fades in, with its art on a stage that is scaled to cover it.
class StagePanel : public UIBase {
 public:
  void Describe(Fields& fields) override;

 protected:
  static constexpr const char* kChaosBackdropVideo = "Assets/Videos/UI/Bg_SummonChaos.mp4";

  explicit StagePanel(float stageArtWidth) : stageArtWidth(stageArtWidth) {}
  void FitStage();
  void PlayEntrance();

  float videoFadeDuration = 0.25f;

 private:
  Ref<CanvasGroup> canvasGroup;
  Ref<Node> stageRect;
  float stageArtWidth, stageArtHeight = 2800;  // for a stage that has no size
  float entranceDuration = 0.35f;
};

}  // namespace sixfold
