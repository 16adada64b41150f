// The button of a character list's filter: its label names the filter in force, and a press toggles the popup.
// It sits on a kit button (with a "TxtLabel") whose click handler is "OnFilterClick".
#pragma once
#include <functional>

#include "shell/ui/UIBase.h"

namespace sixfold {

class CelFilter;
class CharacterFilterState;
class Text;

class FilterButton : public Component {
 public:
  // The popup becomes a child of `panel`. The state must outlive the button.
  void Setup(UIBase* panel, CharacterFilterState* state, std::function<void()> onChanged);
  void RefreshLabel();  // also fits the button's width to the label
  Task<> OnFilterClick();
  void Describe(Fields& fields) override;

 private:
  Ref<Text> txtLabel;
  Ref<UIBase> panel;
  Ref<CelFilter> popup;
  CharacterFilterState* state = nullptr;
  std::function<void()> changed;
};

}  // namespace sixfold
