#pragma once
#include <functional>

#include "roster/CharacterFilterState.h"
#include "shell/UIBase.h"

namespace sixfold {

// The popup in which the player changes a list's filter. The list's panel owns the state and hears of every change.
class CelFilter : public UIBase {
 public:
  void Setup(CharacterFilterState* filterState, std::function<void()> onChanged);
  void Show();
  void Hide();
  void Toggle();
};

}  // namespace sixfold
