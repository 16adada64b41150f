/*
 * Shows one character as a codex cell, darkened and with its unknown mark while locked, and
 * reports taps by character id.
 */
#include "collection/screens/CelCodex.h"

#include "data/configs/CharacterConfig.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/PanelEffects.h"

namespace sixfold {

using namespace effects;

void CelCodex::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgIcon", imgIcon)("txtName", txtName)("txtUnknown", txtUnknown, "?")("btnSelect", btnSelect, ".");
}

void CelCodex::SetData(const CharacterConfig& config, bool unlocked, std::function<void(const std::string&)> onSelect) {
  txtName->SetText(config.characterName);
  imgIcon->SetColor(unlocked ? kWhite : kSilhouette);
  ShowPicture(imgIcon, config.headPath);
  Show(txtUnknown, !unlocked);
  // The id is copied into the handler, which then needs neither the config nor this cell's fields
  // when the tap comes.
  Bind(btnSelect.Get(), [onSelect, id = config.characterId] { onSelect(id); });
}

void CelCodex::SetRedDot(bool show) { ShowRedDot(redDot, GetNode(), {-16, -16}, show); }

}  // namespace sixfold
