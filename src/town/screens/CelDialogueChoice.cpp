/*
 * Shows one choice as a button with a text and a click handler, and can put a red dot on it.
 */
#include "town/screens/CelDialogueChoice.h"

#include "shell/ui/OptionalParts.h"
#include "shell/ui/RedDotWidget.h"

namespace sixfold {

void CelDialogueChoice::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("button", button, ".")("txtLabel", txtLabel, "TxtLabel");
}

void CelDialogueChoice::SetData(std::string text, std::function<void()> onClick) {
  ShowText(txtLabel, std::move(text));
  Bind(button.Get(), std::move(onClick));
}

void CelDialogueChoice::SetRedDot(bool show) {
  // Hiding a dot that was never shown makes none; Show then gets a null Ref.
  if (!redDot && show) redDot = RedDotWidget::Attach(&GetNode(), {-24, -24}, 48);
  Show(redDot, show);
}

}  // namespace sixfold
