/*
 * Sets up and answers the shared question dialog. The static functions open a panel, then call
 * Show, which puts buttons, layout and labels into their plain state, and afterwards add what
 * differs: a red Yes, a single button or a checkbox. That order matters, because Show brings the
 * No button back and hides the checkbox row. Both buttons lead to Answer, which lets one callback
 * through. Sizes and positions are worked out from the template values that Awake records.
 */
#include "shell/screens/RecCommon.h"

#include "shell/UIManager.h"
#include "shell/ui/GuideTarget.h"
#include "shell/ui/OptionalParts.h"

namespace sixfold {
namespace {

void SetLabel(const Ref<Text>& text, const std::string& label, const char* otherwise) {
  ShowText(text, label.empty() ? otherwise : label);
}

}  // namespace

void RecCommon::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("txtMessage", txtMessage)("btnYes", btnYes)("txtYes", txtYes)("btnNo", btnNo)("txtNo", txtNo);
  fields("toggleRoot", toggleRoot)("btnCheck", btnCheck)("imgCheckBox", imgCheckBox)("imgCheck", imgCheck);
  fields("txtCheck", txtCheck);
  fields.On<&RecCommon::OnBtnCheckClick>();
}

void RecCommon::Awake() {
  if (btnYes) btnYesOriginX = btnYes->GetNode().AnchoredPosition().x;
  if (!txtMessage) return;
  messagePosDefault = txtMessage->GetNode().AnchoredPosition();
  messageSizeDefault = txtMessage->GetNode().SizeDelta();
  dialogSizeDefault = txtMessage->GetNode().Parent()->SizeDelta();
}

// --- Opening

Task<> RecCommon::Open(Ref<UIBase> owner, std::function<void(RecCommon& dialog)> setUp) {
  // Under a SynchronousScope no dialog opens, so neither callback runs.
  if (SynchronousScope::Active()) co_return;
  const Ref<RecCommon> dialog = co_await UIManager::OpenPanel<RecCommon>();
  dialog->CloseWith(owner.Get());
  setUp(*dialog);
}

void RecCommon::Confirm(Message message, Action onConfirm, Action onCancel, std::string yesLabel, std::string noLabel,
                        Deed deed) {
  // Captured by copy, because the panel may open only after this function has returned and its
  // parameters are gone.
  Open(message.owner, [=](RecCommon& dialog) {
    dialog.Show(message.text, onConfirm, onCancel, yesLabel, noLabel);
    dialog.ShowDeed(deed);
  });
}

void RecCommon::ConfirmSingle(Message message, Action onConfirm, std::string yesLabel) {
  Open(message.owner, [=](RecCommon& dialog) {
    dialog.Show(message.text, onConfirm, nullptr, yesLabel, {});
    dialog.HideCancel();
  });
}

void RecCommon::ConfirmWithToggle(Message message, std::string toggleLabel, std::function<void(bool)> onConfirm,
                                  Action onCancel, std::string yesLabel, std::string noLabel, Deed deed) {
  Open(message.owner, [=](RecCommon& dialog) {
    // The tick is read when the player answers, not when the dialog is set up, when it is still
    // off.
    const auto confirm = [onConfirm, at = Ref<RecCommon>(&dialog)] {
      if (onConfirm) onConfirm(at->checkOn);
    };
    dialog.Show(message.text, confirm, onCancel, yesLabel, noLabel);
    dialog.ShowDeed(deed);
    // Has to come after Show, which hides the row and gives its space to the message.
    dialog.ShowToggle(toggleLabel);
  });
}

Task<bool> RecCommon::Ask(Message message, std::string yesLabel, std::string noLabel, Deed deed) {
  // Without a dialog the answer is no, so a caller does not go ahead unconfirmed.
  if (SynchronousScope::Active()) co_return false;
  const Ref<RecCommon> dialog = co_await UIManager::OpenPanel<RecCommon>();
  const TaskSource<bool> answer;
  dialog->CloseWith(message.owner.Get());
  dialog->Closed.Add([answer] { answer.Complete(false); });
  dialog->Show(
      std::move(message.text), [answer] { answer.Complete(true); }, [answer] { answer.Complete(false); }, yesLabel,
      noLabel);
  dialog->ShowDeed(deed);
  co_return co_await answer.GetTask();
}

// --- Setting up

void RecCommon::Show(std::string message, Action confirmAction, Action cancelAction, const std::string& yesLabel,
                     const std::string& noLabel) {
  onConfirm = std::move(confirmAction);
  onCancel = std::move(cancelAction);
  if (btnNo) btnNo->SetActive(true);
  SetYesX(btnYesOriginX);
  HideToggle();
  ShowText(txtMessage, std::move(message));
  // Measures the text inside its current box, so the layout from HideToggle and the message must
  // both be in place.
  MakeRoom();
  SetLabel(txtYes, yesLabel, "确 定");
  SetLabel(txtNo, noLabel, "取 消");
  Bind(btnYes.Get(), [this] { Answer(&RecCommon::onConfirm); });
  if (btnYes) GuideTarget::Bind(&btnYes->GetNode(), "BtnConfirmYes");
  Bind(btnNo.Get(), [this] { Answer(&RecCommon::onCancel); });
}

void RecCommon::Answer(Action RecCommon::* action) {
  // Taken out before Close, and both members are emptied, so a second click finds nothing to call.
  // The local copy also lets the callback open another dialog without touching this one's members.
  const Action answer = std::exchange(this->*action, nullptr);
  onConfirm = onCancel = nullptr;
  Close();
  if (answer) answer();
}

// A long message makes the dialog higher.
void RecCommon::MakeRoom() {
  if (!txtMessage) return;
  Node& message = txtMessage->GetNode();
  // A text that needs 400 in a box of 320 lacks 80, and both the box and the dialog grow by that.
  // One that needs 200 lacks 0; nothing shrinks.
  const Vec2 missing{0, std::max(0.f, txtMessage->PreferredHeight() - message.SizeDelta().y)};
  message.SetSizeDelta(message.SizeDelta() + missing);
  // Added to the template's size and not the current one, because Show and ShowToggle each come
  // through here and the growth would add up.
  message.Parent()->SetSizeDelta(dialogSizeDefault + missing);
}

// As the kit's BtnDanger looks.
void RecCommon::ShowDeed(Deed deed) {
  if (deed != Deed::Final || !btnYes || !txtYes) return;
  btnYes->GetNode().Get<Image>()->SetSprite("Assets/Sprites/UI/Btn_Danger.png");
  txtYes->SetColor(Color::FromHex(0xFFF6E4));
}

void RecCommon::HideCancel() {
  if (btnNo) btnNo->SetActive(false);
  // The lone Yes moves to x 0; Show returns it to its place beside No.
  SetYesX(0);
}

void RecCommon::SetYesX(float x) {
  if (btnYes) btnYes->GetNode().SetAnchoredPosition({x, btnYes->GetNode().AnchoredPosition().y});
}

void RecCommon::SetMessageLayout(Vec2 position, Vec2 size) {
  if (!txtMessage) return;
  txtMessage->GetNode().SetAnchoredPosition(position);
  txtMessage->GetNode().SetSizeDelta(size);
}

// --- The box to tick

void RecCommon::ShowToggle(std::string label) {
  if (!toggleRoot) return;
  toggleRoot->SetActive(true);
  // Undoes HideToggle's layout to free the row's space. The box now has another size, so MakeRoom
  // must measure again.
  SetMessageLayout(messagePosDefault, messageSizeDefault);
  MakeRoom();
  ShowText(txtCheck, std::move(label));
  // Read before SetCheckOn paints the box with it; otherwise the white default would replace the
  // template's colour.
  if (imgCheckBox) checkBoxOffColor = imgCheckBox->GetColor();
  SetCheckOn(false);
}

// The message takes the row's place.
void RecCommon::HideToggle() {
  if (toggleRoot) toggleRoot->SetActive(false);
  // Only the width comes from the template; the place and the height of 320 are fixed.
  SetMessageLayout({0, 80}, {messageSizeDefault.x, 320});
}

void RecCommon::SetCheckOn(bool on) {
  // Kept apart from the images, so the answer is right even in a layout that lacks them.
  checkOn = on;
  if (imgCheck) imgCheck->SetActive(on);
  if (imgCheckBox) imgCheckBox->SetColor(on ? kCheckBoxOnColor : checkBoxOffColor);
}

void RecCommon::OnBtnCheckClick() {
  PlayClickSound();
  SetCheckOn(!checkOn);
}

}  // namespace sixfold
