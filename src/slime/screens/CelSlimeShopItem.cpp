/*
 * Fills one shop row from a Goods value. SetData sets every text, colour, button state and picture
 * again, so nothing of the previous goods remains when a row is reused.
 */
#include "slime/screens/CelSlimeShopItem.h"

#include "data/DataManager.h"
#include "data/GameColors.h"
#include "data/SlimeAdventureData.h"
#include "engine/ui/Layout.h"
#include "shell/ui/OptionalParts.h"

namespace sixfold {

void CelSlimeShopItem::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgIcon", imgIcon)("txtName", txtName)("txtInfo", txtInfo)("txtPrice", txtPrice)("imgDim", imgDim);
  fields("btnExchange", btnExchange)("txtExchange", txtExchange, "BtnExchange/TxtLabel");
}

void CelSlimeShopItem::SetData(const Goods& goods) {
  EnsureBound();
  txtName->SetText(goods.name);
  txtInfo->SetText(goods.infoText);
  txtPrice->SetText(std::to_string(goods.cost));
  // Points equal to the cost suffice: with 100 points, a cost of 100 keeps the normal colour and
  // 101 gets the lack colour.
  const bool lacks = DataManager::GetSlimeAdventureData().Points() < goods.cost;
  txtPrice->SetColor(lacks ? GameColors::Lack : priceNormalColor);
  RebuildLayout(*txtPrice->GetNode().Parent());
  txtExchange->SetText(goods.available ? "兑换" : "已兑换");
  imgDim->SetActive(!goods.available);
  btnExchange->SetInteractable(goods.available);
  // Only availability decides whether the button reacts. Lacking points dulls it but leaves it
  // interactable.
  btnExchange->SetDull(lacks);
  Bind(btnExchange.Get(), goods.onClick);
  ShowPicture(imgIcon, goods.iconPath);
}

}  // namespace sixfold
