/*
 * Draws one gem into a list cell and passes presses on to the owner of the list. SetData does the
 * whole job and can be called again when the cell gets another gem, because it replaces the gem
 * and redraws what depends on it. The background has one colour at a time: the tint for a worn
 * gem, the tint for a checked one, or the colour that the template had before the first tint. The
 * lock button changes the gem itself, and the owner hears of it afterwards.
 */
#include "soulgem/screens/CelSoulGem.h"

#include "data/GameColors.h"
#include "data/SaveManager.h"
#include "shell/ui/OptionalParts.h"
#include "soulgem/SoulGemArt.h"

namespace sixfold {
namespace {

constexpr Color kEquippedBgColor{0.5569f, 0.4784f, 0.1922f, 1}, kCheckedBgColor{0.2f, 0.42f, 0.2f, 1};
constexpr Color kLockOnColor{1, 0.85f, 0.3f, 1}, kLockOffColor{1, 1, 1, 0.1f};

}  // namespace

void CelSoulGem::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgBg", imgBg, "?")("imgGem", imgGem, "?")("btnSelect", btnSelect, "?");
  fields("txtStars", txtStars, "?")("txtLevel", txtLevel, "?")("txtMain", txtMain, "?");
  fields("txtSubs", txtSubs, "?")("txtState", txtState, "?");
  fields("imgLock", imgLock, "?")("btnLock", btnLock, "?");
  fields("spriteLocked", spriteLocked)("spriteUnlocked", spriteUnlocked);
}

void CelSoulGem::SetData(SoulGemPtr data, std::string stateText, Color stateColor, bool equippedHere, GemAction onClick,
                         GemAction onLockToggled) {
  gem = std::move(data);
  TintBackground(equippedHere ? std::optional(kEquippedBgColor) : std::nullopt);
  // The callbacks get a copy of the pointer: they may rebuild the list, which gives this cell another gem.
  Bind(btnSelect.Get(), [this, onClick] {
    if (onClick) onClick(SoulGemPtr(gem));
  });
  RefreshLock();
  Bind(btnLock.Get(), [this, onLockToggled] { ToggleLock(onLockToggled); });

  ShowText(txtStars, Format("{0}★", gem->StarCap));
  if (txtStars) txtStars->SetColor(GameColors::ForElement(gem->Element));
  ShowText(txtLevel, Format("Lv.{0}/{1}", gem->Level, SoulGemSystem::GetLevelCap(gem.get())));
  ShowText(txtMain, SoulGemSystem::FormatAffix(gem->MainAffix, SoulGemSystem::GetMainAffixValue(gem.get())));
  ShowText(txtSubs, Format("副词条 {0}/{1}", gem->Subs().size(), gem->StarCap));
  ShowState(std::move(stateText), stateColor);
  if (!imgGem) return;
  imgGem->SetSprite(SoulGemArt::LoadGemSprite(gem->Element));
  // Without a sprite the picture is hidden. It is shown again when a reused cell gets a gem that
  // has one.
  imgGem->SetActive(imgGem->GetSprite() != nullptr);
}

void CelSoulGem::ShowState(std::string text, Color color) {
  ShowText(txtState, std::move(text));
  if (txtState) txtState->SetColor(color);
}

// Unchecking goes back to the template's colour, even if SetData had tinted the cell as worn.
void CelSoulGem::SetChecked(bool isChecked) {
  TintBackground(isChecked ? std::optional(kCheckedBgColor) : std::nullopt);
}

void CelSoulGem::RefreshLock() {
  if (!imgLock || !gem) return;
  imgLock->SetSprite((gem->Locked ? spriteLocked : spriteUnlocked).Get());
  imgLock->SetColor(gem->Locked ? kLockOnColor : kLockOffColor);
}

// The gem is changed and marked for saving before the callback runs, so the owner already sees the
// new lock state when it refreshes its list.
void CelSoulGem::ToggleLock(const GemAction& onLockToggled) {
  gem->SetLocked(!gem->Locked);
  SaveManager::MarkDirty();
  RefreshLock();
  if (onLockToggled) onLockToggled(SoulGemPtr(gem));
}

void CelSoulGem::CaptureDefaultBg() {
  // Taken once, before the first tint. Reading it again later would take a tint for the template's
  // colour.
  if (!defaultBgColor) defaultBgColor = imgBg->GetColor();
}

void CelSoulGem::TintBackground(std::optional<Color> tint) {
  if (!imgBg) return;
  CaptureDefaultBg();
  // A tint replaces only the red, green and blue. The alpha stays the template's: on a background
  // with alpha 0.5, the tints with alpha 1 also show at 0.5.
  imgBg->SetColor(tint.value_or(*defaultBgColor).WithAlpha(defaultBgColor->a));
}

}  // namespace sixfold
