/*
 * Draws a trinket's cell and leaves its meaning to the screen that owns it. SetData brings the
 * cell to a plain state, without corner text, price, dimming or highlight, and the screen then
 * adds what its mode needs. Those setters must therefore come after SetData, or they are undone.
 */
#include "collection/screens/CelTrinket.h"

#include "collection/TrinketSystem.h"
#include "data/DataManager.h"
#include "data/Limits.h"
#include "data/PlayerData.h"
#include "data/configs/TrinketConfig.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/PanelEffects.h"

namespace sixfold {

using namespace effects;

void CelTrinket::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgIcon", imgIcon)("txtName", txtName)("txtCorner", txtCorner)("txtPrice", txtPrice);
  fields("imgHighlight", imgHighlight, "ImgSelected")("imgUpgradeFlash", imgUpgradeFlash);
  fields("btnSelect", btnSelect, ".")("dimColor", dimColor);
}

// The trinket must not be null, as its icon and name are read at once. The red dot is not reset
// here.
void CelTrinket::SetData(const TrinketConfig* trinket, std::function<void(const TrinketConfig*)> onSelect) {
  config = trinket;
  Bind(btnSelect.Get(), [onSelect, trinket] { onSelect(trinket); });
  ShowPicture(imgIcon, config->icon.Get());
  txtName->SetText(config->trinketName);
  SetCorner({});
  SetPrice({});
  SetDim(false);
  SetHighlight(false);
}

void CelTrinket::SetCorner(const std::string& text) {
  txtCorner->SetActive(!text.empty());
  txtCorner->SetText(text);
}

// The rank is read at the time of the call, so it has to be called again after an upgrade. Rank 2
// of 6 reads "2/6阶".
void CelTrinket::ShowRankInCorner() {
  const int rank = DataManager::GetPlayerData().GetTrinketRank(config->trinketId);
  SetCorner(Format("{0}/{1}阶", rank, kMaxTrinketRank));
}

void CelTrinket::SetPrice(const std::string& text, Color color) {
  txtPrice->SetActive(!text.empty());
  txtPrice->SetText(text);
  txtPrice->SetColor(color);
}

void CelTrinket::SetDim(bool dim) {
  imgIcon->SetColor(dim ? dimColor : kWhite);
  txtName->SetColor(dim ? dimColor : kWhite);
}

void CelTrinket::SetHighlight(bool on) { imgHighlight->SetActive(on); }

void CelTrinket::SetRedDot(bool show) { ShowRedDot(redDot, GetNode(), {0, 0}, show); }

void CelTrinket::PlayUpgradeFlash() {
  Punch(GetNode(), 0.15f, 0.4f);
  // A flash still fading from the last upgrade is stopped first; its end would hide the image in
  // the middle of this one.
  Tweens::Kill(imgUpgradeFlash.Get());
  imgUpgradeFlash->SetActive(true);
  imgUpgradeFlash->SetAlpha(0.6f);
  Tweens::Alpha(imgUpgradeFlash.Get(), 0, 0.4f).OnComplete([flash = imgUpgradeFlash] { flash->SetActive(false); });
  // The corner is punched only while it is shown, as it is empty on some screens.
  if (txtCorner->GetNode().Active()) Punch(txtCorner->GetNode(), 0.25f, 0.25f);
}

}  // namespace sixfold
