/*
 * Takes a grave through its states: filled but invisible, revealed and selectable, showing its
 * actions, and vacated. SetData starts from SetEmpty, so the last occupant's actions and fade are
 * gone before the new one is written. A non-empty uid marks an occupied grave, and RevealInfo does
 * nothing without it.
 */
#include "collection/screens/CelTomb.h"

#include "data/ConfigManager.h"
#include "data/Servant.h"
#include "data/configs/CharacterConfig.h"
#include "engine/tween/Tween.h"
#include "shell/ui/OptionalParts.h"

namespace sixfold {
namespace {

constexpr Color kCostNormal{1, 0.9f, 0.4f, 1}, kCostLack{0.85f, 0.2f, 0.2f, 1};

}  // namespace

void CelTomb::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgTomb", imgTomb)("info", info)("imgHead", imgHead)("txtName", txtName)("txtLevel", txtLevel);
  fields("btnSelect", btnSelect)("actions", actions)("btnRevive", btnRevive)("txtCost", txtCost);
  fields("btnRelease", btnRelease)("infoFade", infoFade);
}

void CelTomb::SetData(const Servant& servant, std::function<void(CelTomb&)> onSelect, UidAction onRevive,
                      UidAction onRelease) {
  SetEmpty();
  uid = servant.UID();
  txtName->SetText(servant.DisplayName());
  txtLevel->SetText(Format("Lv.{0}", servant.Level()));
  const CharacterConfig* config = ConfigManager::FindCharacterConfig(servant.CharacterId());
  // A servant whose character has no config still gets a name and level, with a null picture.
  ShowPicture(imgHead, config ? Assets::Load<Sprite>(config->headPath) : nullptr);
  btnRelease->SetActive(servant.GetRace() != Race::Chaos);
  Bind(btnSelect.Get(), [this, onSelect] { onSelect(*this); });
  // The handlers hold their own copy of the uid, so Clear can empty the field while one of them is
  // running.
  Bind(btnRevive.Get(), [onRevive, uid = uid] { onRevive(uid); });
  Bind(btnRelease.Get(), [onRelease, uid = uid] { onRelease(uid); });
}

void CelTomb::SetEmpty() {
  SetActive(true);
  Clear();
  info->SetAlpha(0);
}

// Also stops a running reveal, which would otherwise show the next occupant or an empty grave as selectable.
void CelTomb::Clear() {
  uid.clear();
  HideActions();
  btnSelect->SetInteractable(false);
  Tweens::Kill(info.Get());
}

void CelTomb::RevealInfo() {
  if (uid.empty()) return;  // the page was turned while the grave was still rising
  Tweens::Alpha(info.Get(), 1, infoFade).OnComplete([button = btnSelect] { button->SetInteractable(true); });
}

void CelTomb::ShowActions(int cost, bool affordable) {
  actions->SetActive(true);
  txtCost->SetText(ToText(cost));
  txtCost->SetColor(affordable ? kCostNormal : kCostLack);
}

void CelTomb::PlayVacate() {
  // Must come before the fade-out, since it kills the tweens of info and would stop that one too.
  Clear();
  Tweens::Alpha(info.Get(), 0, infoFade);
  // Whatever still moves the grave is finished first, so the punches start from its resting place
  // and not from a point halfway.
  Tweens::Complete(imgTomb.Get());
  Tweens::PunchPosition(imgTomb.Get(), {0, 14}, 0.45f, 8, 0.6f);
  Tweens::PunchRotation(imgTomb.Get(), 4, 0.45f, 8, 0.6f);
}

}  // namespace sixfold
