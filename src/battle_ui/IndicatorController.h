// Marks over the fighters that the player may pick.
#pragma once
#include <functional>

#include "battle/Character.h"
#include "shell/UIEvent.h"

namespace sixfold {

class IndicatorController : public Component {
 public:
  // The pick is told by SelectTarget, or to the callback alone.
  void ShowIndicators(const CharacterList& targets, std::function<void(Character*)> onPick = nullptr);
  void HideIndicators();
  bool IsShowing() const { return isShowing; }

 private:
  void SelectOne(Ref<Character> target);
  bool isShowing = false;
};

class Indicator : public UIEvent {
 public:
  void Highlight();
  void UnHighlight();
};

}  // namespace sixfold
