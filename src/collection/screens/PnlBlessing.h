#pragma once
#include "collection/screens/DevotionLabels.h"
#include "data/Enums.h"
#include "engine/ui/Canvas.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class CelBlessing;

// The church's shrine: one card for each blessing.
class PnlBlessing : public UIBase {
 public:
  Task<> Open();
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 private:
  void RefreshDevotion();
  Task<> OnCardClick(BlessingType type);

  Ref<CanvasGroup> canvasGroup;
  DevotionLabels labels;
  Ref<Image> imgDevotionFill;
  Ref<Node> blessingContainer;
  std::vector<SpriteRef> emblemSprites;  // by BlessingType; may be shorter
  float fadeInDuration = 0.25f;
  std::vector<Ref<CelBlessing>> cells;
};

}  // namespace sixfold
