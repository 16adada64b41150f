/*
 * Draws one slot of the formation from the values it is handed, skipping parts that are absent,
 * and leaves clicks to whoever takes its button.
 */
#include "battle_ui/FormationSlot.h"

#include "engine/core/Text.h"
#include "shell/ui/OptionalParts.h"

namespace sixfold {

void FormationSlot::Describe(Fields& fields) {
  fields("frame", frame, "?Frame")("colorFrame", colorFrame, "?ColorFrame")("head", head, "?Head");
  fields("glow", glow, "?ImgGlow")("imgStar", imgStar, "?ImgStar");
  fields("txtName", txtName, "?TxtName")("txtLevel", txtLevel, "?TxtLevel")("button", button, "?.");
}

void FormationSlot::SetFrameColor(Color color) {
  if (colorFrame) colorFrame->SetColor(color);
  if (!glow) return;
  glow->SetColor(color);
  // White stands for no highlight, so the glow is switched off for it.
  glow->SetEnabled(color != kWhite);
}

void FormationSlot::SetHead(const Sprite* sprite) { ShowPicture(head, sprite); }

void FormationSlot::SetInfo(const std::string& name, int level, bool starred) {
  const bool there = !name.empty();
  if (txtName) txtName->SetText(name), txtName->SetActive(there);
  if (txtLevel) txtLevel->SetText(Format("Lv.{0}", level)), txtLevel->SetActive(there);
  // The star needs a name as well, so an empty slot never shows one.
  Show(imgStar, there && starred);
}

}  // namespace sixfold
