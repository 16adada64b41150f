/*
 * Fills one cell of the batch release list with a portrait, a count and a highlight, and reports
 * clicks to its owner.
 */
#include "roster/screens/CelBatchRelease.h"

#include "data/ConfigManager.h"
#include "data/configs/CharacterConfig.h"
#include "shell/ui/OptionalParts.h"

namespace sixfold {

void CelBatchRelease::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgHighlight", imgHighlight)("imgHead", imgHead)("txtCount", txtCount)("btnSelect", btnSelect, ".");
}

// The callback receives the cell itself, so one handler can serve the whole list. Selection is
// cleared because a refilled cell may show another character.
void CelBatchRelease::SetData(std::string id, int count, std::function<void(CelBatchRelease&)> onSelect) {
  characterId = std::move(id);
  SetCount(count);
  SetSelected(false);
  Bind(btnSelect.Get(), [this, onSelect] { onSelect(*this); });
  ShowPicture(imgHead, ConfigManager::GetCharacterConfig(characterId).headPath);
}

void CelBatchRelease::SetCount(int count) { txtCount->SetText(Format("×{0}", count)); }

}  // namespace sixfold
