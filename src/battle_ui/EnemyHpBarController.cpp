/*
 * Keeps a pooled bar above each living character passed to ShowHpBar. ShowHpBar sets the first
 * values at once; from then on LateUpdate moves each bar with its target, eases its lengths
 * towards the current values and recycles it once the target is dead or gone. HideHpBar and
 * ClearAll remove bars earlier. The cell type at the end does the drawing and tolerates missing
 * parts.
 */
#include "battle_ui/EnemyHpBarController.h"

#include "battle/Enemy.h"
#include "battle/SkillTypeUtil.h"
#include "battle_ui/Parts.h"
#include "data/GameColors.h"
#include "engine/core/Log.h"
#include "engine/ui/Controls.h"
#include "shell/ui/OptionalParts.h"
#include "shell/ui/RichText.h"

namespace sixfold {
namespace {

constexpr float kTrialInfoScale = 1.5f;

float ScaleOf(const Character& target) { return target.Data()->IsTrialRevivingBoss() ? kTrialInfoScale : 1; }

std::string ElementSuffix(ElementType element) {
  if (element == ElementType::None) return {};
  return " " + Colored(GameColors::ForElement(element), SkillTypeUtil::GetElementName(element));
}

void SetPart(const Ref<Slider>& bar, float ratio) {
  // A ratio outside 0 to 1, such as HP above the maximum, is cut to the ends of the bar.
  if (bar) bar->SetValue(std::clamp(ratio, 0.f, 1.f));
}

void MovePart(const Ref<Slider>& bar, float ratio, float speed) {
  if (!bar) return;
  // Moves at a constant speed and never past the goal. At speed 4 and 60 frames a second a step is
  // about 0.067, so a whole bar takes a quarter of a second.
  const float step = speed * Time::Delta(), left = std::clamp(ratio, 0.f, 1.f) - bar->Value();
  bar->SetValue(bar->Value() + std::clamp(left, -step, step));
}

}  // namespace

void EnemyHpBarController::Describe(Fields& fields) {
  fields("celEnemyHpPrefabPath", celEnemyHpPrefabPath)("offset", offset)("infoOffset", infoOffset);
  fields("infoTextHeight", infoTextHeight)("topSafeMargin", topSafeMargin)("lerpSpeed", lerpSpeed);
  fields("sideSafeMargin", sideSafeMargin);
}

void EnemyHpBarController::ShowHpBar(Character* target) {
  // A character has at most one bar, so a repeated call changes nothing.
  if (!target || !target->IsAlive() || FindBar(target) != bars.end()) return;
  auto* cell = FetchCell<CelEnemyHp>(barPool, celEnemyHpPrefabPath, &GetNode());
  if (!cell) return Log::Warning("未找到敌人血条预制件: " + celEnemyHpPrefabPath);
  const CharacterAttributes& now = target->BattleAttributes();
  // Set directly rather than eased, because a recycled cell may still hold the lengths of its
  // previous target.
  cell->SetRatio(Ratio(now.Hp(), now.MaxHp()));
  cell->SetSpRatio(Ratio(now.Sp(), now.MaxSp()));
  cell->SetShieldVisible(now.Shield() > 0);
  cell->SetBoss(target->AsEnemy() && target->AsEnemy()->HasBossLook());
  cell->GetNode().SetScale(ScaleOf(*target));
  bars.push_back({target, cell});
  // The text has to be set before Place, which measures its width.
  ShowInfo(bars.back());
  Place(bars.back());
}

void EnemyHpBarController::ShowInfo(Bar& bar) {
  const CharacterData& data = *bar.target->Data();
  // Remembered so that Follow rebuilds the text only when the element changes, not every frame.
  bar.shownElement = data.GetElement();
  if (data.IsTrialRevivingBoss())
    bar.cell->SetInfoPhase(data.Name(), data.TrialPhaseKillCount() + 1, bar.shownElement);
  else
    bar.cell->SetInfo(data.Name(), data.Level(), bar.shownElement);
}

void EnemyHpBarController::HideHpBar(Character* target) {
  const auto bar = FindBar(target);
  if (bar == bars.end()) return;
  Recycle(*bar);
  bars.erase(bar);
}

std::vector<EnemyHpBarController::Bar>::iterator EnemyHpBarController::FindBar(Character* target) {
  return std::ranges::find(bars, Ref<Character>(target), &Bar::target);
}

void EnemyHpBarController::ClearAll() {
  for (const Bar& bar : bars) Recycle(bar);
  bars.clear();
}

void EnemyHpBarController::Recycle(const Bar& bar) {
  // The pool exists whenever there is a bar, since a bar is added only after FetchCell has
  // delivered its cell. The cell itself may already be gone.
  if (bar.cell) barPool->Recycle(&bar.cell->GetNode());
}

// After everything that moves fighters.
void EnemyHpBarController::LateUpdate() {
  // Gone targets are handled inside the predicate, so the cell returns to the pool in the same
  // pass that drops its entry.
  std::erase_if(bars, [this](Bar& bar) {
    const bool isGone = !bar.target || !bar.target->IsAlive();
    isGone ? Recycle(bar) : Follow(bar);
    return isGone;
  });
}

void EnemyHpBarController::Follow(Bar& bar) {
  if (bar.target->Data()->GetElement() != bar.shownElement) ShowInfo(bar);
  Place(bar);
  const CharacterAttributes& now = bar.target->BattleAttributes();
  bar.cell->LerpRatio(Ratio(now.Hp(), now.MaxHp()), lerpSpeed);
  bar.cell->LerpSpRatio(Ratio(now.Sp(), now.MaxSp()), lerpSpeed);
  bar.cell->SetShieldVisible(now.Shield() > 0);
}

// Over the sprite's top; where the screen ends before that, as far down as needed. The line of text above the bar is
// wider than the bar, and moves inwards where the screen ends beside it.
void EnemyHpBarController::Place(const Bar& bar) {
  const Node& area = GetNode();
  const float scale = ScaleOf(*bar.target);
  const SpriteRenderer* sprite = bar.target->GetSpriteRenderer();
  Vec2 at;
  if (sprite && sprite->GetSprite()) {
    const Rect seen = sprite->Bounds();
    at = area.ToLocal({seen.Center().x, seen.Top()});
    // Heights are measured from the centre of the area, so half its size is the top edge. With the
    // default margins and scale 1, the anchor stays 30 + 24 + 32 + 72 = 158 below that edge.
    const float limit = area.Size().y / 2 - (topSafeMargin + (offset.y + infoOffset + infoTextHeight) * scale);
    at.y = std::min(at.y, limit);
  } else {
    // Without a sprite there are no bounds to take a top from, so the node's own position is used.
    at = area.ToLocal(bar.target->GetNode().WorldPosition());
  }
  at += offset * scale;
  bar.cell->SetUIPos(at);
  Node* info = bar.cell->InfoTransform();
  if (!info) return;
  const float width = info->Get<Text>()->PreferredWidth() * scale;
  // How far the middle of the text may lie from the centre. In an area 1920 wide, a text of 400
  // gives (1920 - 400) / 2 - 16 = 744. A text too wide to fit gives 0 and is centred on the area.
  const float room = std::max(0.f, (area.Size().x - width) / 2 - sideSafeMargin);
  // Only the correction relative to the bar is set: with the bar at 900 and room for 744 it is
  // -156. Dividing by the scale turns it into the units of the scaled bar.
  info->SetAnchoredPosition({(std::clamp(at.x, -room, room) - at.x) / scale, infoOffset * scale});
}

// --- A bar

void CelEnemyHp::Describe(Fields& fields) {
  UIBase::Describe(fields);
  fields("hpBar", hpBar, "?HpBar")("spBar", spBar, "?SpBar")("shieldBar", shieldBar, "?ShieldBar");
  fields("txtInfo", txtInfo, "?Info")("bossMark", bossMark, "?")("width", width)("bossWidth", bossWidth);
}

void CelEnemyHp::SetInfo(const std::string& enemyName, int level, ElementType element) {
  ShowText(txtInfo, Format("Lv.{0} {1}", level, enemyName) + ElementSuffix(element));
}
void CelEnemyHp::SetInfoPhase(const std::string& enemyName, int phase, ElementType element) {
  ShowText(txtInfo, Format("第{0}形态", phase) + " " + enemyName + ElementSuffix(element));
}
void CelEnemyHp::SetRatio(float ratio) { SetPart(hpBar, ratio); }
void CelEnemyHp::SetSpRatio(float ratio) { SetPart(spBar, ratio); }
void CelEnemyHp::LerpRatio(float ratio, float speed) { MovePart(hpBar, ratio, speed); }
void CelEnemyHp::LerpSpRatio(float ratio, float speed) { MovePart(spBar, ratio, speed); }

void CelEnemyHp::SetShieldVisible(bool hasShield) {
  if (!shieldBar) return;
  shieldBar->SetActive(hasShield);
  // Shown full whatever the amount, as the caller passes only whether there is a shield.
  if (hasShield) shieldBar->SetValue(1);
}

void CelEnemyHp::SetBoss(bool isBoss) {
  GetNode().SetSize({isBoss ? bossWidth : width, GetNode().Size().y});
  Show(bossMark, isBoss);
}

Node* CelEnemyHp::InfoTransform() const { return txtInfo ? &txtInfo->GetNode() : nullptr; }

}  // namespace sixfold
