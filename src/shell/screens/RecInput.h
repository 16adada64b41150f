#pragma once
#include <functional>

#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// Asks for one line of text. It closes before it calls back, and calls back once at most.
class RecInput : public UIBase {
 public:
  using Confirmed = std::function<void(std::string text)>;
  // The text is trimmed. An empty result counts as cancelled. The dialog closes unanswered with its owner.
  static void Show(std::string title, std::string defaultText, Confirmed onConfirm, std::function<void()> onCancel,
                   int maxLength, UIBase* owner = nullptr);

  void Setup(std::string title, std::string defaultText, Confirmed confirmAction, std::function<void()> cancelAction,
             int maxLength);
  void OnBtnConfirmClick();
  void OnBtnCancelClick();
  void Describe(Fields& fields) override;

 private:
  Ref<Text> txtTitle;
  Ref<InputField> inputField;
  Ref<Button> btnConfirm, btnCancel;
  Ref<Text> txtConfirm, txtCancel;
  Confirmed onConfirm;
  std::function<void()> onCancel;
};

}  // namespace sixfold
