/*
 * Marks the characters that can be targeted and reports the one picked. ShowIndicators places a
 * mark on each valid target, and CoverBodies lays a touchable copy of the sprite over each enemy
 * that has one, so that mark and body lead to the same SelectOne. The choice goes to the callback
 * if one was given, otherwise out as a SelectTarget event. Marks and bodies are recycled together,
 * because a body keeps a pointer to its mark.
 */
#include "battle_ui/IndicatorController.h"

#include <algorithm>
#include <functional>

#include "battle/Ally.h"
#include "battle/BattleEvents.h"
#include "battle_ui/CelBattle.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/SpriteRenderer.h"
#include "shell/ui/GuideTarget.h"
#include "shell/ui/OptionalParts.h"
#include "town/GuideManager.h"

namespace sixfold {

void IndicatorController::Describe(Fields& fields) {
  fields("indicatorPrefab", indicatorPrefab, "Indicator")("bodyPrefab", bodyPrefab)("txtHint", txtHint);
}

void IndicatorController::Awake() {
  indicatorPool.emplace(indicatorPrefab.Get(), 3, &GetNode());
  bodyPool.emplace(bodyPrefab.Get(), 3, bodyPrefab->Parent());
}

void IndicatorController::OnDestroy() {
  HideIndicators();
  indicatorPool->Dispose();
  bodyPool->Dispose();
}

void IndicatorController::ShowIndicators(const CharacterList& targets, std::function<void(Character*)> onPick) {
  HideIndicators();
  // Has to follow HideIndicators, which clears the callback.
  pickCallback = std::move(onPick);
  bool namesFirstEnemy = GuideManager::RunningGuideId() == "SlimeAbsorbIntro";
  std::vector<Marked> enemies;
  for (const Ref<Character>& target : targets) {
    if (!target || !target->Data()) continue;
    isShowing = true;
    Node* node = indicatorPool->Fetch();
    auto* indicator = node->Get<Indicator>();
    node->SetAnchoredPosition(GetNode().ToLocal(target->GetEffectRenderContext().Position));
    node->SetSize(MarkSize(*target));
    indicator->SetPick([this, target] { SelectOne(target); });
    const bool isFirstEnemy = namesFirstEnemy && !target->IsAlly();
    // The guide's special name goes to the first enemy alone; later ones are bound by their
    // character id.
    if (isFirstEnemy) namesFirstEnemy = false;
    const SpriteRenderer* drawing = target->IsAlly() ? nullptr : target->GetSpriteRenderer();
    if (drawing && drawing->GetSprite()) enemies.emplace_back(target, indicator);
    GuideTarget::Bind(node, isFirstEnemy ? "FirstEnemyIndicator" : "Indicator_" + target->Data()->CharacterId());
  }
  CoverBodies(std::move(enemies));
  // Stays hidden if every target was skipped.
  Show(txtHint, isShowing);
}

// All marks lie above all bodies. Who stands nearer is drawn later, and so takes the touch.
void IndicatorController::CoverBodies(std::vector<Marked> enemies) {
  // Sorted from high to low: enemies at heights 3, 1 and -2 are laid down in that order, so the
  // one at -2 ends on top. Equal heights keep the order of the targets.
  std::ranges::stable_sort(enemies, std::greater(),
                           [](const Marked& one) { return one.first->GetNode().WorldPosition().y; });
  for (const auto& [target, mark] : enemies) {
    Node* node = bodyPool->Fetch();
    // Recycled nodes keep no useful order among their siblings, so each is moved to the end as it
    // is placed.
    node->MoveToLast();
    auto* body = node->Get<TargetBody>();
    body->Cover(*target->GetSpriteRenderer(), *mark);
    body->SetPick([this, target] { SelectOne(target); });
  }
}

// On a party card the mark frames the card, where it hides neither the face nor the gauges.
Vec2 IndicatorController::MarkSize(Character& target) const {
  constexpr Vec2 kAroundCard{14, 32};
  const Ally* ally = target.AsAlly();
  const CelBattle* cell = ally ? ally->FindCell() : nullptr;
  // A card of 200 by 300 gets a mark of 214 by 332. Targets without a card get the prefab's size.
  return cell ? cell->GetNode().Size() + kAroundCard : indicatorPrefab->Size();
}

void IndicatorController::HideIndicators() {
  pickCallback = nullptr;
  isShowing = false;
  Show(txtHint, false);
  indicatorPool->RecycleAll();
  bodyPool->RecycleAll();
}

void IndicatorController::SelectOne(Ref<Character> target) {
  // Copied because HideIndicators clears the member. Hiding comes before the call, so that a
  // callback which shows new marks does not have them removed again.
  if (const auto onPick = pickCallback) {
    HideIndicators();
    return onPick(target.Get());
  }
  EventManager::FireEvent(BattleEvents::SelectTarget, target);
  HideIndicators();
}

// --- One enemy's drawing

void TargetBody::Describe(Fields& fields) {
  UIEvent::Describe(fields);
  fields("image", image, ".");
}

void TargetBody::Cover(const SpriteRenderer& drawing, Indicator& itsMark) {
  mark = &itsMark;
  const Rect seen = drawing.Bounds();
  Node& node = GetNode();
  // Both corners are converted to the parent's space, so the size fits there too: corners (100,
  // 50) and (300, 350) give the middle (200, 200) and the size 200 by 300.
  const Vec2 low = node.Parent()->ToLocal(seen.Min()), high = node.Parent()->ToLocal(seen.Max());
  node.SetAnchoredPosition((low + high) / 2);
  node.SetSize(high - low);
  // Mirrored through the scale, which leaves the size positive.
  node.SetScale({drawing.flipX ? -1.f : 1.f, 1});
  image->SetSprite(drawing.GetSprite());
}

void TargetBody::Highlight() {
  // Passed on to the mark, so touching the body lights up the same sign as touching the mark.
  if (mark) mark->Highlight();
}

void TargetBody::UnHighlight() {
  if (mark) mark->UnHighlight();
}

// --- One mark

void Indicator::Describe(Fields& fields) {
  UIEvent::Describe(fields);
  fields("image", image, ".");
}

void Indicator::Highlight() { image->SetColor({1, 0, 0}); }
void Indicator::UnHighlight() { image->SetColor(kWhite); }

}  // namespace sixfold
