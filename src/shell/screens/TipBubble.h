// A tooltip beside a skill, an item or a reward. The next touch anywhere closes it and still reaches what is
// underneath.
#pragma once
#include <optional>

#include "engine/ui/Graphic.h"
#include "shell/ui/UIBase.h"

namespace sixfold {

SIXFOLD_ENUM(TipAlign, Above, Below, Left, Right, AboveLeft, AboveRight, BelowLeft, BelowRight)

// Its invisible root covers the screen, so the bubble can be placed anywhere. It is hidden between uses, never
// destroyed.
class TipBubble : public UIBase {
 public:
  void ShowAt(const Node& anchor);
  void Hide() { ShowSwitch(false); }
  // Omitted arguments use the template's values.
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
  Vec2 spacing{0, 30}, defaultSpacing = spacing;           // the distance from the anchor, or the offset along it
  float margin = 8;                                        // from the screen's edges
  float maxTextWidth = 640;
};

}  // namespace sixfold
