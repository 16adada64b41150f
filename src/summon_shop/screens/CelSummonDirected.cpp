/*
 * Draws one character to pick and reports its id on a tap. The selection lives with the caller: a
 * tap changes nothing in this cell, so the frame and check mark move only when SetData is called
 * again.
 */
#include "summon_shop/screens/CelSummonDirected.h"

#include "data/GameColors.h"
#include "data/configs/CharacterConfig.h"
#include "engine/ui/Controls.h"
#include "shell/ui/OptionalParts.h"

namespace sixfold {

void CelSummonDirected::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgFrame", imgFrame, ".")("btnPick", btnPick, ".")("imgHead", imgHead)("imgCheck", imgCheck);
  fields("txtName", txtName)("frameNormalColor", frameNormalColor)("frameSelectedColor", frameSelectedColor);
}

void CelSummonDirected::SetData(const CharacterConfig* character, bool selected,
                                std::function<void(const std::string&)> onClick) {
  if (imgFrame) imgFrame->SetColor(selected ? frameSelectedColor : frameNormalColor);
  Show(imgCheck, selected);
  ShowText(txtName, character ? character->characterName : "");
  // Without a character the label keeps its last colour, which does not show because the text is
  // empty.
  if (txtName && character) txtName->SetColor(GameColors::ForElement(character->element));
  ShowPicture(imgHead, character ? character->headPath : "");
  // The handler holds the id instead of the character pointer. A null character reports an empty
  // id.
  Bind(btnPick.Get(), [onClick = std::move(onClick), characterId = character ? character->characterId : ""] {
    if (onClick) onClick(characterId);
  });
}

}  // namespace sixfold
