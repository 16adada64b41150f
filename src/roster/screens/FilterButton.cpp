/*
 * Keeps a button's label and width in step with a filter, and creates the filter's popup at the
 * first press, reusing it afterwards.
 */
#include "roster/screens/FilterButton.h"

#include "roster/screens/CelFilter.h"
#include "shell/UIManager.h"

namespace sixfold {
namespace {
constexpr float kHorizontalPadding = 48, kMinWidth = 160;
}

void FilterButton::Describe(Fields& fields) {
  fields("txtLabel", txtLabel, "TxtLabel");
  fields.On<&FilterButton::OnFilterClick>();
}

void FilterButton::Setup(UIBase* owner, CharacterFilterState* filterState, std::function<void()> onChanged) {
  panel = owner;
  state = filterState;
  changed = std::move(onChanged);
  RefreshLabel();
}

void FilterButton::RefreshLabel() {
  txtLabel->SetText(state->BuildButtonText());
  // A label 100 wide would need 148 and gets the minimum of 160; one 200 wide gets 248. The height
  // stays.
  GetNode().SetSize({std::max(kMinWidth, txtLabel->PreferredWidth() + kHorizontalPadding), GetNode().Size().y});
}

Task<> FilterButton::OnFilterClick() {
  UIBase::PlayClickSound();
  // A press before Setup only makes the sound.
  if (!state) co_return;
  if (!popup) {
    popup = co_await UIManager::AddCell<CelFilter>(&panel->GetNode(), panel);
    popup->Setup(state, [this] {
      RefreshLabel();
      if (changed) changed();
    });
  }
  popup->Toggle();
}

}  // namespace sixfold
