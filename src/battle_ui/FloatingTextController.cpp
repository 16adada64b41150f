#include "battle_ui/FloatingTextController.h"

#include "engine/core/Numbers.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Graphic.h"

namespace sixfold {

void FloatingTextController::Describe(Fields& fields) {
  fields("floatingTextPrefab", floatingTextPrefab, "TxtFloating");
  fields("textColor", textColor)("outlineWidth", outlineWidth)("floatDistance", floatDistance)("duration", duration);
  fields("fadeDelay", fadeDelay)("samePositionInterval", samePositionInterval)("positionGridSize", positionGridSize);
}

void FloatingTextController::Awake() { textPool.emplace(&floatingTextPrefab->GetNode(), 5, &GetNode()); }

void FloatingTextController::ShowFloatingText(Vec2 worldPosition, const std::string& content, Color outlineColor,
                                              Vec2 offset, float fontScale, std::optional<Color> color) {
  Node* node = textPool->Fetch();
  auto* text = node->Get<Text>();
  const Vec2 from = GetNode().ToLocal(worldPosition) + offset;
  text->SetText(content);
  text->SetFontSize(floatingTextPrefab->Style().size * fontScale);
  text->SetOutline(outlineColor, outlineWidth);
  text->SetColor(color.value_or(textColor).WithAlpha(0));
  node->SetAnchoredPosition(from);
  node->MoveToLast();

  const float delay = GetSamePositionDelay(from);
  Sequence()
      .AppendInterval(delay)
      .AppendCallback([text] { text->SetAlpha(1); })
      .Append(Tweens::MoveY(node, from.y + floatDistance, duration).SetEase(Ease::OutCubic))
      .Insert(delay + fadeDelay, Tweens::Alpha(text, 0, duration - fadeDelay))
      .BindTo(text)
      .OnComplete([this, node] { textPool->Recycle(node); });
}

void FloatingTextController::Clear() {
  for (Text* text : GetNode().GetAllBelow<Text>()) Tweens::Complete(text);
}

float FloatingTextController::GetSamePositionDelay(Vec2 uiPos) {
  double& free = nextAvailableTime[{RoundToInt(uiPos.x / positionGridSize), RoundToInt(uiPos.y / positionGridSize)}];
  const double now = Time::Now(), start = std::max(now, free);
  free = start + samePositionInterval;
  return float(start - now);
}

}  // namespace sixfold
