/*
 * Shows rising, fading texts taken from a pool. ShowFloatingText prepares a text invisibly, asks
 * GetSamePositionDelay how long it must wait, and leaves the rest to one tween sequence that
 * reveals, moves, fades and finally recycles it. While a text is showing it is listed in visible,
 * where LateUpdate lifts older texts clear of newer ones.
 */
#include "battle_ui/FloatingTextController.h"

#include <algorithm>

#include "engine/core/Numbers.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Graphic.h"

namespace sixfold {
namespace {

constexpr float kLineHeight = 1.05f;  // in font sizes

// "+12" is a number; "1.5" is a word because of its point. Empty content counts as a number.
bool IsNumber(const std::string& content) { return content.find_first_not_of("+-0123456789") == content.npos; }

// In the controller's space, with what it has been pushed up.
Rect Occupied(const Text& text) {
  const Vec2 middle = text.GetNode().AnchoredPosition() + text.GetNode().wobble.position;
  const Vec2 size{text.PreferredWidth(), text.Style().size * kLineHeight + text.Style().outlineWidth};
  return {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
}

}  // namespace

void FloatingTextController::Describe(Fields& fields) {
  fields("floatingTextPrefab", floatingTextPrefab, "TxtFloating");
  fields("numberScale", numberScale);
  fields("textColor", textColor)("outlineWidth", outlineWidth)("floatDistance", floatDistance)("duration", duration);
  fields("fadeDelay", fadeDelay)("samePositionInterval", samePositionInterval)("positionGridSize", positionGridSize);
  fields("wordInterval", wordInterval);
}

void FloatingTextController::Awake() { textPool.emplace(&floatingTextPrefab->GetNode(), 5, &GetNode()); }

void FloatingTextController::ShowFloatingText(Vec2 worldPosition, const std::string& content, Color outlineColor,
                                              Vec2 offset, float fontScale, std::optional<Color> color) {
  Node* node = textPool->Fetch();
  auto* text = node->Get<Text>();
  const Vec2 from = GetNode().ToLocal(worldPosition) + offset;
  const bool isNumber = IsNumber(content);
  text->SetText(content);
  text->SetFontSize(floatingTextPrefab->Style().size * fontScale * (isNumber ? numberScale : 1));
  text->SetOutline(outlineColor, outlineWidth);
  text->SetColor(color.value_or(textColor).WithAlpha(0));
  node->SetAnchoredPosition(from);
  // A pooled node may still carry the lift from its last use.
  node->wobble.position = {};
  node->MoveToLast();

  const float delay = GetSamePositionDelay(from, !isNumber);
  Sequence()
      .AppendInterval(delay)
      .AppendCallback([this, text] {
        text->SetAlpha(1);
        // Listed on appearing, not on sending, so a waiting text pushes nothing up. Appending then
        // keeps the list ordered by appearance.
        visible.push_back(text);
      })
      .Append(Tweens::MoveY(node, from.y + floatDistance, duration).SetEase(Ease::OutCubic))
      .Insert(delay + fadeDelay, Tweens::Alpha(text, 0, duration - fadeDelay))
      .BindTo(text)
      .OnComplete([this, text] {
        std::erase(visible, Ref<Text>(text));
        textPool->Recycle(&text->GetNode());
      });
}

// From the newest to the oldest, each is lifted over all newer ones that it touches.
void FloatingTextController::LateUpdate() {
  for (auto older = visible.rbegin(); older != visible.rend(); ++older) {
    for (auto newer = visible.rbegin(); newer != older;) {
      const Rect upper = Occupied(**older), lower = Occupied(**newer++);
      // The distance that puts the older text's bottom edge on the newer one's top: with that top
      // at 100 and the bottom at 70, it is 30. Below half a unit the two count as clear, which
      // also keeps rounding from restarting the loop.
      const float lift = lower.Top() - upper.y;
      const bool isBeside = upper.x >= lower.Right() || lower.x >= upper.Right();
      if (lift < 0.5f || isBeside || upper.Top() <= lower.y) continue;
      (*older)->GetNode().wobble.position.y += lift;
      newer = visible.rbegin();  // up there it may touch one that it was clear of
    }
  }
}

void FloatingTextController::Clear() {
  // Completes the tweens instead of killing them, because OnComplete is what unlists and recycles
  // a text.
  for (Text* text : GetNode().GetAllBelow<Text>()) Tweens::Complete(text);
}

float FloatingTextController::GetSamePositionDelay(Vec2 uiPos, bool isWord) {
  // Positions that round to the same grid cell share a queue.
  Place& place = places[{RoundToInt(uiPos.x / positionGridSize), RoundToInt(uiPos.y / positionGridSize)}];
  const double now = Time::Now();
  std::erase_if(place.starts, [&](double start) { return start + samePositionInterval <= now; });
  const bool isInList = isWord && place.wordFrame == Time::Frame();
  // Words sent in the same frame follow one another by wordInterval; anything else asks to start
  // now.
  double start = isInList ? place.wordStart + wordInterval : now;
  // The starts are sorted, so one pass finds a free time. With 10.0 and 10.2 taken and an interval
  // of 0.2, a request for 10.0 moves to 10.2 and then to 10.4.
  for (const double taken : place.starts)
    if (std::abs(start - taken) < samePositionInterval) start = taken + samePositionInterval;
  // Inserted in order, since the pass above relies on it.
  place.starts.insert(std::ranges::upper_bound(place.starts, start), start);
  if (isWord) place.wordFrame = Time::Frame(), place.wordStart = start;
  return float(start - now);
}

}  // namespace sixfold
