#include "battle_ui/IndicatorController.h"

#include "battle/Ally.h"
#include "battle/BattleEvents.h"
#include "battle_ui/CelBattle.h"
#include "engine/ui/Graphic.h"
#include "shell/ui/GuideTarget.h"
#include "town/GuideManager.h"

namespace sixfold {

void IndicatorController::Describe(Fields& fields) { fields("indicatorPrefab", indicatorPrefab, "Indicator"); }

void IndicatorController::Awake() { indicatorPool.emplace(indicatorPrefab.Get(), 3, &GetNode()); }

void IndicatorController::OnDestroy() {
  HideIndicators();
  indicatorPool->Dispose();
}

void IndicatorController::ShowIndicators(const CharacterList& targets, std::function<void(Character*)> onPick) {
  HideIndicators();
  pickCallback = std::move(onPick);
  bool namesFirstEnemy = GuideManager::RunningGuideId() == "SlimeAbsorbIntro";
  for (const Ref<Character>& target : targets) {
    if (!target || !target->Data()) continue;
    isShowing = true;
    Node* node = indicatorPool->Fetch();
    auto* indicator = node->Get<Indicator>();
    node->SetAnchoredPosition(GetNode().ToLocal(target->GetEffectRenderContext().Position));
    node->SetSize(MarkSize(*target));
    indicator->SetPick([this, target] { SelectOne(target); });
    const bool isFirstEnemy = namesFirstEnemy && !target->IsAlly();
    if (isFirstEnemy) namesFirstEnemy = false;
    GuideTarget::Bind(node, isFirstEnemy ? "FirstEnemyIndicator" : "Indicator_" + target->Data()->CharacterId());
  }
}

// On a party card the mark frames the card, where it hides neither the face nor the gauges.
Vec2 IndicatorController::MarkSize(Character& target) const {
  constexpr Vec2 kAroundCard{14, 32};
  const Ally* ally = target.AsAlly();
  const CelBattle* cell = ally ? ally->FindCell() : nullptr;
  return cell ? cell->GetNode().Size() + kAroundCard : indicatorPrefab->Size();
}

void IndicatorController::HideIndicators() {
  pickCallback = nullptr;
  isShowing = false;
  indicatorPool->RecycleAll();
}

void IndicatorController::SelectOne(Ref<Character> target) {
  if (const auto onPick = pickCallback) {
    HideIndicators();
    return onPick(target.Get());
  }
  EventManager::FireEvent(BattleEvents::SelectTarget, target);
  HideIndicators();
}

// --- One mark

void Indicator::Describe(Fields& fields) {
  UIEvent::Describe(fields);
  fields("image", image, ".");
}

void Indicator::Highlight() { image->SetColor({1, 0, 0}); }
void Indicator::UnHighlight() { image->SetColor(kWhite); }

}  // namespace sixfold
