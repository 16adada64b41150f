#pragma once
#include <functional>

#include "engine/ui/Controls.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

// A dialog with one or two buttons and an optional checkbox. It closes before it calls back, and calls back at most
// once.
class RecCommon : public UIBase {
 public:
  using Action = std::function<void()>;
  enum class Deed { Common, Final };  // what is final destroys something for good: its Yes is red
  // The text, and the panel that the dialog belongs to: {question, this}. When that panel closes, the dialog closes
  // unanswered, so the callbacks need not check whether the panel still exists.
  struct Message {
    Message(const char* text, UIBase* owner = nullptr) : text(text), owner(owner) {}
    Message(std::string text, UIBase* owner = nullptr) : text(std::move(text)), owner(owner) {}
    std::string text;
    Ref<UIBase> owner;
  };
  // Each opens a dialog of its own. Empty labels are "确 定" and "取 消".
  static void Confirm(Message message, Action onConfirm, Action onCancel = nullptr, std::string yesLabel = {},
                      std::string noLabel = {}, Deed deed = Deed::Common);
  static void ConfirmSingle(Message message, Action onConfirm = nullptr, std::string yesLabel = {});
  static void ConfirmWithToggle(Message message, std::string toggleLabel, std::function<void(bool ticked)> onConfirm,
                                Action onCancel = nullptr, std::string yesLabel = {}, std::string noLabel = {},
                                Deed deed = Deed::Common);
  // The awaitable form of Confirm. False if the player cancels or the dialog is closed without an answer. Time passes
  // meanwhile: check again whatever the question depended on.
  static Task<bool> Ask(Message message, std::string yesLabel = {}, std::string noLabel = {}, Deed deed = Deed::Common);

  void Show(std::string message, Action confirmAction, Action cancelAction, const std::string& yesLabel,
            const std::string& noLabel);
  void ShowDeed(Deed deed);
  void HideCancel();
  void ShowToggle(std::string label);
  void HideToggle();
  void SetYesX(float x);
  void SetMessageLayout(Vec2 position, Vec2 size);
  void SetCheckOn(bool on);
  void OnBtnCheckClick();
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;

 private:
  static Task<> Open(Ref<UIBase> owner, std::function<void(RecCommon& dialog)> setUp);
  void Answer(Action RecCommon::* action);
  void MakeRoom();

  static constexpr Color kCheckBoxOnColor{0.62f, 0.52f, 0.22f, 1};
  Ref<Text> txtMessage;
  Ref<Button> btnYes, btnNo;
  Ref<Text> txtYes, txtNo;
  Ref<Node> toggleRoot;
  Ref<Button> btnCheck;
  Ref<Image> imgCheckBox, imgCheck;
  Ref<Text> txtCheck;
  Action onConfirm, onCancel;
  bool checkOn = false;
  Color checkBoxOffColor = kWhite;
  float btnYesOriginX = 0;  // from the template, like those below
  Vec2 messagePosDefault, messageSizeDefault, dialogSizeDefault;
};

}  // namespace sixfold
