/*
 * Opens a dialog for one line of text and hands the result to one of two callbacks. Show opens the
 * panel and Setup fills it; the confirm button and the field's submit event share one handler.
 * Both ways out empty the callbacks before closing, so a repeated click or submit has nothing left
 * to call.
 */
#include "shell/screens/RecInput.h"

#include "engine/core/Text.h"
#include "shell/UIManager.h"
#include "shell/ui/OptionalParts.h"

namespace sixfold {

void RecInput::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("txtTitle", txtTitle)("inputField", inputField);
  fields("btnConfirm", btnConfirm)("txtConfirm", txtConfirm)("btnCancel", btnCancel)("txtCancel", txtCancel);
  fields.On<&RecInput::OnBtnConfirmClick>().On<&RecInput::OnBtnCancelClick>();
}

namespace {

Task<> Open(std::function<void(RecInput& dialog)> setUp) {
  const Ref<RecInput> dialog = co_await UIManager::OpenPanel<RecInput>();
  setUp(*dialog);
}

}  // namespace

void RecInput::Show(std::string title, std::string defaultText, Confirmed onConfirm, std::function<void()> onCancel,
                    int maxLength, UIBase* owner) {
  // Copies are captured, since the panel may open after Show has returned.
  Open([=](RecInput& dialog) {
    dialog.CloseWith(owner);
    dialog.Setup(title, defaultText, onConfirm, onCancel, maxLength);
  });
}

void RecInput::Setup(std::string title, std::string defaultText, Confirmed confirmAction,
                     std::function<void()> cancelAction, int maxLength) {
  onConfirm = std::move(confirmAction);
  onCancel = std::move(cancelAction);
  ShowText(txtTitle, std::move(title));
  if (inputField) {
    inputField->SetLimit(maxLength);
    inputField->SetText(std::move(defaultText));
    inputField->submitted.Add(this, [this](const std::string&) { OnBtnConfirmClick(); });
    inputField->Focus();
  }
  ShowText(txtConfirm, "确 定");
  ShowText(txtCancel, "取 消");
}

void RecInput::OnBtnConfirmClick() {
  PlayClickSound();
  // Taken before Close, while the field still exists. Without a field the text is empty and counts
  // as cancelled.
  std::string text(inputField ? Trim(inputField->GetText()) : "");
  const Confirmed confirm = std::exchange(onConfirm, nullptr);
  const auto cancel = std::exchange(onCancel, nullptr);
  Close();
  // Three spaces trim to nothing and call cancel, so confirm can rely on a text that is not empty.
  if (text.empty()) {
    if (cancel) cancel();
  } else if (confirm) {
    confirm(std::move(text));
  }
}

void RecInput::OnBtnCancelClick() {
  PlayClickSound();
  onConfirm = nullptr;
  const auto cancel = std::exchange(onCancel, nullptr);
  Close();
  if (cancel) cancel();
}

}  // namespace sixfold
