// The formation editor: who fights in front, who assists from behind. Every change counts at once.
#pragma once
#include <functional>

#include "data/Enums.h"
#include "shell/UIBase.h"

namespace sixfold {

class PnlFormation : public UIBase {
 public:
  Task<> Open() { return OpenWithContext(FormationKey::Explore); }
  // Shows the active formation: whoever opens the editor for another one switches to it first.
  Task<> OpenWithContext(FormationKey key);
  Task<> OpenForSlimeAdventure(bool forceConfirmation, std::function<void()> onConfirm = nullptr);
  static bool IsSlimeAdventureContextOpen();
};

}  // namespace sixfold
