#pragma once
#include <functional>

#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

struct CharacterConfig;

// A lord in the grid of PnlLordSelect. A locked one is dimmed and names the level that unlocks it.
class CelLordSelect : public UIBase {
 public:
  using Select = std::function<void(const std::string& characterId, bool unlocked, int unlockClearedLevel)>;
  static std::string LockText(int unlockClearedLevel);

  void SetData(const CharacterConfig& config, bool unlocked, int unlockClearedLevel, Select onSelect);
  void SetHighlight(bool on);
  void SetRedDot(bool show);
  void Describe(Fields& fields) override;

 private:
  Ref<Image> imgIcon;
  Ref<Text> txtName, txtLock;
  Ref<Node> imgHighlight, imgLock, redDot;
  Ref<Button> btnSelect;
  Color dimColor{0.45f, 0.45f, 0.45f, 1};
};

}  // namespace sixfold
