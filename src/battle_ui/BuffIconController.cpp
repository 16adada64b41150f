/*
 * Keeps one row of pooled icons per fighter and moves it along with the fighter. A refresh drops
 * the old row, fetches a cell for each buff and stores the new row. From then on LateUpdate places
 * it anew until the fighter is dead or gone, when the icons return to the pool. CelBuff is the
 * single cell, with a picture and a stack count.
 */
#include "battle_ui/BuffIconController.h"

#include <algorithm>

#include "battle/Ally.h"
#include "battle_ui/CelBattle.h"
#include "battle_ui/Parts.h"
#include "battle_ui/PnlBattle.h"
#include "engine/core/Log.h"
#include "engine/ui/Graphic.h"
#include "shell/UIManager.h"

namespace sixfold {

void BuffIconController::Describe(Fields& fields) {
  fields("celBuffPrefabPath", celBuffPrefabPath)("offset", offset)("spacing", spacing)("maxWidth", maxWidth);
}

void BuffIconController::RefreshBuffIcons(Character* target, const std::vector<Ref<Buff>>& buffs) {
  ClearBuffIcons(target);
  // The old row is already gone here, so a dead fighter or an empty list simply leaves no icons.
  if (!target || !target->IsAlive() || buffs.empty()) return;
  Row row{target, {}};
  for (const Ref<Buff>& buff : buffs) {
    auto* icon = FetchCell<CelBuff>(iconPool, celBuffPrefabPath, &GetNode());
    if (!icon) return Log::Warning("未找到Buff图标预制件: " + celBuffPrefabPath);
    icon->SetData(buff->Icon().Get(), buff->StackCount());
    // Each new icon goes before its siblings, so the children stand in the reverse order of the
    // buffs.
    icon->GetNode().MoveToFirst();
    row.icons.push_back(icon);
  }
  Place(row);
  rows.push_back(std::move(row));
}

void BuffIconController::ClearBuffIcons(Character* target) {
  const auto row = std::ranges::find(rows, Ref<Character>(target), &Row::target);
  if (row == rows.end()) return;
  Recycle(*row);
  rows.erase(row);
}

void BuffIconController::ClearAll() {
  for (const Row& row : rows) Recycle(row);
  rows.clear();
}

void BuffIconController::Recycle(const Row& row) {
  for (const Ref<CelBuff>& icon : row.icons)
    if (icon) iconPool->Recycle(&icon->GetNode());
}

// After everything that moves fighters and cards.
void BuffIconController::LateUpdate() {
  // The predicate also does the work: it recycles the icons of a row about to be erased and places
  // the rows that stay.
  std::erase_if(rows, [this](const Row& row) {
    const bool isGone = !row.target || !row.target->IsAlive();
    isGone ? Recycle(row) : Place(row);
    return isGone;
  });
}

void BuffIconController::Place(const Row& row) {
  const Vec2 middle = GetNode().ToLocal(AnchorOf(*row.target)) + offset;
  constexpr float kLeastScale = 0.7f, kOverlap = 1.1f;
  const float count = float(row.icons.size()), gaps = count - 1;
  // With the default sizes, 6 icons keep full size and only move closer, to a step of 64.4. 8
  // icons shrink to about 0.75, and 10 stop at 0.7 with a step of about 38, which still fills
  // exactly 394.
  const float scale = std::clamp(kOverlap * maxWidth / (count * spacing), kLeastScale, 1.f);
  // A lone icon has no gaps to divide by and sits in the middle.
  const float step = gaps > 0 ? std::min(spacing, (maxWidth - spacing * scale) / gaps) : 0;
  const bool isMasked = IsMasked(row);
  for (size_t i = 0; i < row.icons.size(); ++i) {
    // Hidden, not recycled, so the row comes back by itself once the rearranging ends.
    row.icons[i]->SetActive(!isMasked);
    row.icons[i]->GetNode().SetScale(scale);
    row.icons[i]->SetUIPos(middle + Vec2{step * (float(i) - gaps / 2), 0});
  }
}

// The icons lie over the mask that darkens the enemies while the party is rearranged.
bool BuffIconController::IsMasked(const Row& row) {
  const PnlBattle* panel = row.target->AsAlly() ? nullptr : UIManager::FetchPanel<PnlBattle>();
  return panel && panel->IsRearranging();
}

Vec2 BuffIconController::AnchorOf(Character& target) {
  const Ally* ally = target.AsAlly();
  // An ally without a card is treated like an enemy: its sprite's bounds decide, or its node when
  // there is no sprite.
  if (const CelBattle* cell = ally ? ally->FindCell() : nullptr) return cell->BuffAnchorPosition();
  const SpriteRenderer* sprite = target.GetSpriteRenderer();
  if (!sprite || !sprite->GetSprite()) return target.GetNode().WorldPosition();
  const Rect seen = sprite->Bounds();
  return {seen.Center().x, seen.y};
}

// --- An icon

void CelBuff::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("imgBuff", imgBuff, "?ImgBuff")("txtCount", txtCount, "?TxtCount");
}

void CelBuff::SetData(const Sprite* icon, int stackCount) {
  if (!imgBuff)
    Log::Warning("CelBuff缺少ImgBuff图标节点");
  else if (!icon)
    Log::Warning("Buff配置缺少图标引用");
  else
    imgBuff->SetSprite(icon);
  if (!txtCount) return;
  txtCount->SetActive(stackCount > 0);
  if (stackCount > 0) txtCount->SetText(ToText(stackCount));
}

}  // namespace sixfold
