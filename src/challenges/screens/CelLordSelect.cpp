/*
 * Fills one lord's cell and hands its click back to the owner. SetData does the whole setup and
 * ends with the highlight off; SetHighlight and SetRedDot change the cell afterwards.
 */
#include "challenges/screens/CelLordSelect.h"

#include "data/configs/CharacterConfig.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/PanelEffects.h"

namespace sixfold {

void CelLordSelect::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgIcon", imgIcon)("txtName", txtName)("txtLock", txtLock)("imgLock", imgLock)("imgHighlight", imgHighlight);
  fields("btnSelect", btnSelect, ".")("dimColor", dimColor);
}

std::string CelLordSelect::LockText(int unlockClearedLevel) { return Format("通关关卡{0}后解锁", unlockClearedLevel); }

void CelLordSelect::SetData(const CharacterConfig& config, bool unlocked, int unlockClearedLevel, Select onSelect) {
  // The id is copied because config is only a reference. Locked cells report their clicks too, so
  // onSelect must look at the unlocked flag it receives.
  Bind(btnSelect.Get(), [=, id = config.characterId] { onSelect(id, unlocked, unlockClearedLevel); });
  txtName->SetText(config.characterName);
  txtName->SetColor(unlocked ? kWhite : dimColor);
  txtLock->SetText(unlocked ? "" : LockText(unlockClearedLevel));
  txtLock->SetActive(!unlocked);
  imgLock->SetActive(!unlocked);
  ShowPicture(imgIcon, config.headPath);
  imgIcon->SetColor(unlocked ? kWhite : dimColor);
  // A cell that is filled again must not keep its former highlight.
  SetHighlight(false);
}

void CelLordSelect::SetHighlight(bool on) { imgHighlight->SetActive(on); }
void CelLordSelect::SetRedDot(bool show) { effects::ShowRedDot(redDot, GetNode(), {-16, -16}, show); }

}  // namespace sixfold
