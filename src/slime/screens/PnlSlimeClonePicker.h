// Asks which slime the player wants a clone of. It buys nothing itself.
#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

class PnlSlimeClonePicker : public UIBase {
 public:
  // Calls back once, before the panel closes; not at all when it is dismissed.
  void Open(std::function<void(const std::string& characterId)> whenPicked);
  void PickAndClose(const std::string& characterId);
  void Describe(Fields& fields) override;

 private:
  void OnBtnCloseClick();

  Ref<Text> txtTitle;
  std::vector<Ref<Button>> memberButtons;
  std::function<void(const std::string& characterId)> onPicked;
};

}  // namespace sixfold
