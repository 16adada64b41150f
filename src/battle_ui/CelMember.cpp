/*
 * Draws one character on a card, or an empty slot when there is none, and lets the card be picked
 * for a swap. SetCharacter stores the shared data and redraws everything; later changes to the
 * character appear when one of the refresh or update methods is called, as the card does not poll.
 * Awake must run before anything else, because it records the template's colours and scale that
 * the highlight and the full-SP pulse return to.
 */
#include "battle_ui/CelMember.h"

#include "battle_ui/Parts.h"
#include "engine/assets/Assets.h"
#include "engine/core/Text.h"
#include "engine/ui/Controls.h"
#include "shell/ui/OptionalParts.h"

namespace sixfold {

void CelMember::Describe(Fields& fields) {
  UIBase::Describe(fields);
  // Members listed with a "?" are tested for null or passed to Show and ShowText, whereas txtName,
  // txtHp and hpBar are used directly and have to be present.
  fields("nodeCharacter", nodeCharacter, "?Node_Character");
  fields("imgHighlight", imgHighlight)("imgDead", imgDead)("imgHead", imgHead);
  fields("headFrame", headFrame, "?Node_Character/Head");
  fields("txtName", txtName)("txtLevel", txtLevel, "?")("hpBar", hpBar)("txtHp", txtHp);
  fields("spBar", spBar, "?")("txtSp", txtSp, "?")("shieldBar", shieldBar, "?")("txtShield", txtShield, "?");
  fields("spFullColor", spFullColor)("spFullPulseDuration", spFullPulseDuration);
}

void CelMember::Awake() {
  EnsureBound();
  // These values must be read before ShowEmptySlot, which writes them back through SetHighlight
  // and StopSpFullEffect.
  highlightDefaultColor = imgHighlight->GetColor();
  if (spBar) spFillImage = spBar->Fill();
  if (spFillImage) spFillNormalColor = spFillImage->GetColor();
  if (txtSp) txtSpNormalColor = txtSp->GetColor(), txtSpNormalScale = txtSp->GetNode().Scale();
  // The qualified name bypasses an override, which would otherwise run before the derived class
  // has finished its own Awake.
  CelMember::ShowEmptySlot();
}

void CelMember::BeforeDestroy() { StopSpFullEffect(); }

// --- Who it shows

void CelMember::SetCharacter(std::shared_ptr<ICharacterData> data) {
  characterData = std::move(data);
  if (!characterData) return ShowEmptySlot();
  const auto* character = dynamic_cast<const CharacterData*>(characterData.get());
  txtName->SetText(character ? character->GetBattleDisplayName() : characterData->Name());
  ShowText(txtLevel, Format("Lv.{0}", characterData->Level()));
  Show(txtLevel, true);
  RefreshHead();
  Show(imgHead, true);
  Show(headFrame, true);
  SetHpVisible(true);
  SetSpVisible(true);
  // Comes after the bars are made visible, since it decides whether the shield is shown and
  // whether the SP pulse starts.
  RefreshStatus();
}

void CelMember::ShowEmptySlot() {
  txtName->SetText({});
  Show(txtLevel, false);
  Show(imgHead, false);
  Show(headFrame, false);
  SetHpVisible(false);
  SetSpVisible(false);
  SetShieldVisible(false);
  SetDead(false);
  SetHighlight(false);
}

const std::string& CelMember::UID() const {
  // Static, so that the returned reference stays valid when there is no character.
  static const std::string nobody;
  return characterData ? characterData->UID() : nobody;
}

bool CelMember::CheckUID(const std::any& param) const {
  // The pointer form of any_cast gives null for another type instead of throwing. The event must
  // therefore carry a std::string; a const char* does not match. An empty slot matches nothing,
  // not even an empty string.
  const auto* uid = std::any_cast<std::string>(&param);
  return uid && characterData && *uid == characterData->UID();
}

// --- What it shows of them

void CelMember::RefreshHead() {
  if (characterData && imgHead) imgHead->SetSprite(Assets::Load<Sprite>(characterData->HeadPath()));
}

void CelMember::RefreshStatus() {
  if (!characterData) return;
  UpdateHp();
  UpdateSp();
  UpdateShield();
  SetDead(characterData->IsDead());
}

void CelMember::UpdateHp() {
  if (!characterData) return;
  const CharacterAttributes& now = characterData->BattleAttributes();
  hpBar->SetValue(Ratio(now.Hp(), now.MaxHp()));
  txtHp->SetText(Format("{0} / {1}", now.Hp(), now.MaxHp()));
}

void CelMember::UpdateSp() {
  if (!characterData || !spBar || !txtSp) return;
  const CharacterAttributes& now = characterData->BattleAttributes();
  spBar->SetValue(Ratio(now.Sp(), now.MaxSp()));
  txtSp->SetText(Format("{0} / {1}", now.Sp(), now.MaxSp()));
  UpdateSpFullEffect();
}

void CelMember::UpdateShield() {
  if (!characterData) return;
  const int shield = characterData->BattleAttributes().Shield();
  SetShieldVisible(shield > 0);
  if (shield <= 0) return;
  // The bar has no maximum to measure against, so it is full whenever there is a shield, and the
  // number alone tells how much is left.
  if (shieldBar) shieldBar->SetValue(1);
  ShowText(txtShield, ToText(shield));
}

void CelMember::SetDead(bool flag) {
  Show(imgDead, flag);
  // Clearing the mark re-evaluates the pulse, so a revived member whose SP is still full starts
  // pulsing again.
  flag ? StopSpFullEffect() : UpdateSpFullEffect();
}

void CelMember::SetHeadAlpha(float alpha) {
  if (imgHead) imgHead->SetAlpha(alpha);
}

void CelMember::SetHpVisible(bool flag) {
  Show(hpBar, flag);
  Show(txtHp, flag);
}

void CelMember::SetSpVisible(bool flag) {
  Show(spBar, flag);
  Show(txtSp, flag);
  if (!flag) StopSpFullEffect();
}

void CelMember::SetShieldVisible(bool flag) {
  Show(shieldBar, flag);
  Show(txtShield, flag);
  if (!flag && txtShield) txtShield->SetText({});
}

// --- Full SP pulses, at the same pace in an automatic battle

void CelMember::UpdateSpFullEffect() {
  const CharacterAttributes* now = characterData ? &characterData->BattleAttributes() : nullptr;
  // The test for a positive maximum keeps a member with 0 / 0 SP from counting as full.
  const bool isFull = now && !characterData->IsDead() && now->MaxSp() > 0 && now->Sp() >= now->MaxSp();
  isFull ? PlaySpFullEffect() : StopSpFullEffect();
}

void CelMember::PlaySpFullEffect() {
  // UpdateSp gets here on every refresh at full SP; a pulse already running is left alone, so it
  // does not jump back to its start.
  if (spFullSequence.Active() || !txtSp) return;
  // Restores the normal look first, so that the yoyo swings between that and the full colour.
  StopSpFullEffect();
  Sequence pulse;
  pulse.Join(Tweens::ColorTo(spFillImage.Get(), spFullColor, spFullPulseDuration))
      .Join(Tweens::ColorTo(txtSp.Get(), spFullColor, spFullPulseDuration))
      .Join(Tweens::ScaleTo(&txtSp->GetNode(), txtSpNormalScale * 1.08f, spFullPulseDuration));
  spFullSequence = pulse.SetLoops(-1, LoopType::Yoyo).SetRealTime().BindTo(this);
}

void CelMember::StopSpFullEffect() {
  // Killing the loop can leave colours and scale halfway, hence the resets below. It is harmless
  // to repeat when no pulse runs.
  spFullSequence.Kill();
  if (spFillImage) spFillImage->SetColor(spFillNormalColor);
  if (!txtSp) return;
  txtSp->SetColor(txtSpNormalColor);
  txtSp->GetNode().SetScale(txtSpNormalScale);
}

// --- Changing places

void CelMember::SetSwapSelectable(bool flag, std::function<void(int)> onClick) {
  swapSelectable = flag;
  onSwapClick = std::move(onClick);
  GetNode().GetOrAdd<ReadFirst>()->SetEnabled(flag);  // a second tap takes the choice back
  SetHighlight(false);
}

void CelMember::SetSwapHighlight(bool flag) {
  SetHighlight(flag);
  // Finishes an earlier scale or punch on this node first, so that the two do not both drive its
  // scale.
  Tweens::Complete(&GetNode());
  Tweens::ScaleTo(&GetNode(), flag ? 1.12f : 1, 0.15f).SetEase(Ease::OutBack);
}

void CelMember::OnPointerClick(const PointerEvent&) {
  if (!swapSelectable) return;
  PlayClickSound();
  const auto onClick = onSwapClick;  // a swap may end the mode, and with it this callback
  // The card's position among its siblings serves as the slot number, so the cards must lie under
  // their parent in slot order.
  if (onClick) onClick(GetNode().SiblingIndex());
}

// --- Marks and effects

void CelMember::SetHighlight(bool flag) {
  // ShowSwapCandidate may have tinted the image, so the default colour is restored whether the
  // highlight goes on or off.
  imgHighlight->SetColor(highlightDefaultColor);
  Show(imgHighlight, flag);
}

void CelMember::ShowSwapCandidate(Color color) {
  if (!imgHighlight) return;
  imgHighlight->SetColor(color);
  Show(imgHighlight, true);
}

void CelMember::ClearSwapCandidate() {
  if (imgHighlight) SetHighlight(false);
}

void CelMember::PlaySwapEffect() {
  Tweens::Complete(&GetNode());
  Tweens::PunchScale(&GetNode(), {0.2f, 0.2f}, 0.3f, 6, 0.8f);
}

void CelMember::PlayEnterEffect() {
  if (!nodeCharacter || !characterData) return;
  Tweens::Complete(nodeCharacter.Get());
  // Grows from 0.4 to full size; OutBack overshoots slightly before settling at 1.
  nodeCharacter->SetScale(0.4f);
  Tweens::ScaleTo(nodeCharacter.Get(), 1, 0.3f).SetEase(Ease::OutBack);
}

Vec2 CelMember::EffectAnchorPosition() const {
  return nodeCharacter ? nodeCharacter->WorldPosition() : GetNode().WorldPosition();
}

}  // namespace sixfold
