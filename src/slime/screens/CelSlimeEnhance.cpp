/*
 * Fills one enhancement cell from a Row, as often as its owner calls SetData. BindComponents first
 * remembers the template's cost colour and label position, because SetData overwrites both and
 * must be able to put them back when a cell changes from lacking to affordable or from full to
 * upgradable.
 */
#include "slime/screens/CelSlimeEnhance.h"

#include "data/GameColors.h"
#include "engine/core/Numbers.h"
#include "shell/ui/OptionalParts.h"

namespace sixfold {

void CelSlimeEnhance::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgIcon", imgIcon)("txtLvBadge", txtLvBadge, "ImgIconBg/TxtLv")("txtName", txtName)("txtDesc", txtDesc);
  fields("btnUpgrade", btnUpgrade)("txtUpgrade", txtUpgrade)("imgCost", imgCost)("txtCost", txtCost);
  fields("levelSegments", levelSegments, "LevelBar/*");
  fields("segmentOnColor", segmentOnColor)("segmentOffColor", segmentOffColor);
}

void CelSlimeEnhance::BindComponents() {
  costNormalColor = txtCost->GetColor();
  upgradeNormalPosition = txtUpgrade->GetNode().AnchoredPosition();
}

void CelSlimeEnhance::SetData(const Row& row, std::function<void()> onClick) {
  ShowPicture(imgIcon, row.icon);
  txtLvBadge->SetText(Format("Lv.{0}", row.level));
  RefreshLevelSegments(row.level, row.maxLevel);
  txtName->SetText(row.name);
  txtDesc->SetText(row.desc);

  const bool canUpgrade = row.level < row.maxLevel;
  txtUpgrade->SetText(canUpgrade ? "升级" : "已满级");
  // At the maximum level the price is hidden, so the label leaves its place beside it for the
  // default position.
  txtUpgrade->GetNode().SetAnchoredPosition(canUpgrade ? upgradeNormalPosition : Vec2{});
  imgCost->SetActive(canUpgrade);
  txtCost->SetActive(canUpgrade);
  txtCost->SetText(ToText(row.cost));
  txtCost->SetColor(row.costLack ? GameColors::Lack : costNormalColor);
  btnUpgrade->SetInteractable(canUpgrade);
  Bind(btnUpgrade.Get(), std::move(onClick));
}

void CelSlimeEnhance::RefreshLevelSegments(int level, int maxLevel) {
  const int count = int(levelSegments.size());
  // Level 2 of 5 on ten segments lights 4. A maximum below 1 lights none and avoids a division by
  // zero, and rounding can leave a low level dark: 1 of 10 on four segments gives 0.4, so 0.
  const int lit = maxLevel < 1 ? 0 : RoundToInt(float(level) / float(maxLevel) * float(count));
  for (int i = 0; i < count; ++i) levelSegments[size_t(i)]->SetColor(i < lit ? segmentOnColor : segmentOffColor);
}

}  // namespace sixfold
