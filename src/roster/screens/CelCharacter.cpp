/*
 * Shows one character in a list and reports clicks by index. SetData fills the cell and can be
 * called again for another character; the portrait arrives later through SetHead. SetVisual,
 * SetDim and SetPicked change only the look, and the first two share the Fade helper.
 */
#include "roster/screens/CelCharacter.h"

#include "data/ICharacterData.h"
#include "engine/core/Text.h"
#include "engine/tween/Tween.h"
#include "shell/ResourceManager.h"
#include "shell/ui/GuideTarget.h"
#include "shell/ui/RedDotWidget.h"

namespace sixfold {

constexpr float kRedDotSize = 32;
constexpr float kPickedScale = 1.12f, kPickTime = 0.15f;

void CelCharacter::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgHead", imgHead)("headFrame", headFrame, "Head")("txtName", txtName)("txtLevel", txtLevel)("btn", btn, ".");
  fields("checkmark", checkmark)("imgDead", imgDead)("imgStar", imgStar);
}

void CelCharacter::SetData(int newIndex, const ICharacterData& data, std::function<void(int)> whenClicked) {
  index = newIndex;
  onClick = std::move(whenClicked);
  txtName->SetText(data.Name());
  txtLevel->SetText(Format("Lv.{0}", data.Level()));
  // Not awaited, so the rest of the cell is set up while the portrait loads.
  SetHead(data.HeadPath());
  SetChecked(false);
  SetDead(false);
  SetStarred(false);
  Bind(btn.Get(), [this] { OnClick(); });
}

void CelCharacter::OnClick() {
  // Calls a copy, because the handler may refill this cell and so replace onClick while it is
  // still running.
  if (const auto callback = onClick) callback(index);
}

Task<> CelCharacter::SetHead(std::string path) {
  // An empty path raises the token, too, so that an older load cannot bring its portrait back.
  const int token = ++headToken;
  const Sprite* head = path.empty() ? nullptr : co_await ResourceManager::LoadResource<Sprite>(path);
  // If load 4 finishes after load 5 was started, 4 no longer equals headToken and is dropped. The
  // image itself may also be gone by then.
  if (!imgHead || token != headToken) co_return;
  imgHead->SetSprite(head);
  imgHead->SetEnabled(head != nullptr);
}

void CelCharacter::SetChecked(bool on) { checkmark->SetActive(on); }
void CelCharacter::SetDead(bool dead) { imgDead->SetActive(dead); }
void CelCharacter::SetStarred(bool starred) { imgStar->SetActive(starred); }

// Hiding a dot that was never shown creates nothing.
void CelCharacter::ShowRedDot(Ref<Node>& dot, bool show, float x) {
  if (!dot && show) dot = RedDotWidget::Attach(headFrame.Get(), {x, -4}, kRedDotSize);
  if (dot) dot->SetActive(show);
}

void CelCharacter::SetVisual(float t) {
  t = std::clamp(t, 0.f, 1.f);
  // Skips repeated values while a wheel moves. The initial -1 lies outside the clamped range, so
  // the first call always applies.
  if (std::abs(t - lastVisualT) < 1e-6f) return;
  lastVisualT = t;
  // Halfway, at 0.5, the scale is 0.85 and the alpha 0.725; in the middle of the wheel both are 1.
  GetNode().SetScale(0.7f + 0.3f * t);
  Fade(0.45f + 0.55f * t);
}

void CelCharacter::SetDim(bool dim) {
  lastVisualT = -1;  // the wheel's look applies anew
  Fade(dim ? 0.4f : 1);
}

// The marks and red dots are not in this list and keep their full strength.
void CelCharacter::Fade(float alpha) {
  for (Graphic* graphic : {static_cast<Graphic*>(imgHead.Get()), static_cast<Graphic*>(txtName.Get()),
                           static_cast<Graphic*>(txtLevel.Get())})
    graphic->SetAlpha(alpha);
}

void CelCharacter::SetPicked(bool picked) {
  // Stops the previous scaling, so that quick changes do not leave two tweens pulling at one
  // scale.
  Tweens::Kill(&GetNode());
  Tweens::ScaleTo(&GetNode(), picked ? kPickedScale : 1, kPickTime).SetEase(Ease::OutBack);
}

void CelCharacter::BindGuideKey(std::string key) { GuideTarget::Bind(&GetNode(), std::move(key)); }

}  // namespace sixfold
