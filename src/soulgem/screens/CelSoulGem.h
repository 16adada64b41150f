/*
 * Declares a reusable list cell that shares ownership of the gem it shows, so that the gem
 * outlives its removal from a list while the cell still shows it. SetData has to come first, since
 * the other calls work on the gem or the look that it has set.
 */
#pragma once
#include <functional>

#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"
#include "soulgem/SoulGemSystem.h"

namespace sixfold {

// One gem in a list. Its lock button locks and unlocks the gem, and saves.
class CelSoulGem : public UIBase {
 public:
  using GemAction = std::function<void(const SoulGemPtr& gem)>;

  // `data` must not be null, because its fields are read at once. Both callbacks may be empty.
  void SetData(SoulGemPtr data, std::string stateText, Color stateColor, bool equippedHere, GemAction onClick,
               GemAction onLockToggled = nullptr);
  void ShowState(std::string text, Color color);
  void SetChecked(bool isChecked);
  void RefreshLock();
  const SoulGemPtr& Gem() const { return gem; }
  Button* SelectButton() const { return btnSelect.Get(); }
  void Describe(Fields& fields) override;

 private:
  void CaptureDefaultBg();
  void TintBackground(std::optional<Color> tint);  // none: the template's colour
  void ToggleLock(const GemAction& onLockToggled);

  Ref<Image> imgBg, imgGem;
  Ref<Text> txtStars, txtLevel, txtMain, txtSubs, txtState;
  Ref<Button> btnSelect;
  Ref<Image> imgLock;
  Ref<Button> btnLock;
  SpriteRef spriteLocked, spriteUnlocked;
  SoulGemPtr gem;
  // Empty until the first tint.
  std::optional<Color> defaultBgColor;
};

}  // namespace sixfold
