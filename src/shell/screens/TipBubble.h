// A bubble of text beside what was touched: a skill, an item, a reward. The next touch anywhere closes it, and goes
// through it to what lies below.
#pragma once
#include <optional>

#include "engine/ui/Graphic.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

SIXFOLD_ENUM(TipAlign, Above, Below, Left, Right, AboveLeft, AboveRight, BelowLeft, BelowRight)

// Covers the screen, unseen, so that its bubble may stand anywhere. Hidden between uses, never destroyed.
class TipBubble : public UIBase {
 public:
  void ShowAt(const Node& anchor);
  void Hide() { ShowSwitch(false); }
  // Without an argument the template's own.
  void ApplyPosition(std::optional<TipAlign> alignOverride = {}, std::optional<Vec2> spacingOverride = {});
  void Describe(Fields& fields) override;

 protected:
  void Awake() override;
  void Update() override;
  void ShowText(Text& text, std::string content, const Node& anchor);

 private:
  void PositionBubble(const Node& anchor);

  Ref<Node> bubble;
  int64_t openFrame = -1;
  TipAlign align = TipAlign::Above, defaultAlign = align;  // the side of the anchor
  Vec2 spacing{0, 30}, defaultSpacing = spacing;           // away from the anchor; beside its middle, a shift
  float margin = 8;                                        // from the screen's edges
  float maxTextWidth = 640;
};

}  // namespace sixfold
