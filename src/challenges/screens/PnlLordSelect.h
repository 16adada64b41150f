#pragma once
#include <functional>

#include "engine/ui/Canvas.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// All lords in a grid. Choosing an unlocked one reports it and closes the panel.
class PnlLordSelect : public UIBase {
 public:
  using Selected = std::function<void(const std::string& characterId)>;
  void Open(Selected selected);
  void OnCellClick(const std::string& characterId, bool unlocked, int unlockClearedLevel);
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 private:
  Task<> BuildGridSafe();

  Ref<CanvasGroup> canvasGroup;
  Ref<Node> grid;
  float entranceDuration = 0.25f;
  Selected onSelected;
};

}  // namespace sixfold
