#include "battle_ui/FloatingTextController.h"

#include "engine/core/Numbers.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Graphic.h"

namespace sixfold {
namespace {

constexpr int kPoolSize = 5;

}  // namespace

void FloatingTextController::Describe(Fields& fields) {
  fields("floatingTextPrefab", floatingTextPrefab, "TxtFloating");
  fields("textColor", textColor)("outlineWidth", outlineWidth)("floatDistance", floatDistance)("duration", duration);
  fields("fadeDelay", fadeDelay)("samePositionInterval", samePositionInterval)("positionGridSize", positionGridSize);
}

void FloatingTextController::Awake() {
  for (int i = 0; i < kPoolSize; ++i) textPool.emplace_back(AddText());
}

Text* FloatingTextController::AddText() {
  Node* copy = Instantiate(floatingTextPrefab->GetNode(), &GetNode());
  copy->SetActive(false);
  return copy->Get<Text>();
}

void FloatingTextController::ShowFloatingText(Vec2 worldPosition, const std::string& content, Color outlineColor,
                                              Vec2 offset, float fontScale, std::optional<Color> color) {
  Text* text = textPool.empty() ? AddText() : textPool.back().Get();
  if (!textPool.empty()) textPool.pop_back();
  const Vec2 from = GetNode().ToLocal(worldPosition) + offset;
  text->SetText(content);
  text->SetFontSize(floatingTextPrefab->Style().size * fontScale);
  text->SetOutline(outlineColor, outlineWidth);
  text->SetColor(color.value_or(textColor).WithAlpha(0));
  Node* node = &text->GetNode();
  node->SetAnchoredPosition(from);
  node->SetActive(true);
  node->MoveToLast();

  const float delay = GetSamePositionDelay(from);
  Sequence()
      .AppendInterval(delay)
      .AppendCallback([text] { text->SetAlpha(1); })
      .Append(Tweens::MoveY(node, from.y + floatDistance, duration).SetEase(Ease::OutCubic))
      .Insert(delay + fadeDelay, Tweens::Alpha(text, 0, duration - fadeDelay))
      .BindTo(text)
      .OnComplete([this, text] {
        text->SetActive(false);
        textPool.emplace_back(text);
      });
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
