#pragma once
#include <functional>
#include <string>

#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class SkinPortrait;

// The wardrobe of one character: its default look and its unlocked skins, below a portrait of the look in use.
class PnlSkin : public UIBase {
 public:
  void Open(std::string id, std::function<void()> whenChanged);
  void OnBtnCloseClick();
  void Describe(Fields& fields) override;

 private:
  Task<> BuildListSafe();
  Task<bool> BuildList();
  void RefreshSelection();
  void OnCellClick(const std::string& skinId);

  Ref<CanvasGroup> canvasGroup;
  Ref<Text> txtTitle;
  Ref<SkinPortrait> imgPortrait;
  Ref<Node> container;
  float entranceDuration = 0.25f;
  std::string characterId;
  std::function<void()> onChanged;
};

}  // namespace sixfold
