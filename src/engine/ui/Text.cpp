/*
 * Lays out a styled string in a box and draws it, narrowed to the box if shrinking is on. Colour
 * and alignment have fields of their own, which Style merges into the shared style before a layout
 * is set. Measuring and drawing share one layout object through LayoutIn, so a returned layout
 * holds only until the next call with another box.
 */
#include "engine/ui/Graphic.h"

namespace sixfold {

constexpr std::string_view EnumText(FontFamily) { return "Text, Title"; }

void Text::SetText(std::string text) {
  if (text == text_) return;
  text_ = std::move(text);
  GetNode().MarkLayout();
}

const TextStyle& Text::Style() const {
  style_.color = color_;
  // Alignment counts along rows of three: 5 gives horizontal 2 and vertical 1, and SetStyle packs
  // them again as 1 * 3 + 2.
  style_.horizontal = HorizontalAlign(int(align_) % 3);
  style_.vertical = VerticalAlign(int(align_) / 3);
  return style_;
}

void Text::SetStyle(const TextStyle& style) {
  if (style == Style()) return;
  style_ = style;
  color_ = style.color;
  align_ = Align(int(style.vertical) * 3 + int(style.horizontal));
  GetNode().MarkLayout();
}

void Text::SetFontSize(float size) {
  if (size == style_.size) return;
  style_.size = size;
  GetNode().MarkLayout();
}

void Text::SetOutline(Color color, float width) { style_.outlineColor = color, style_.outlineWidth = width; }

// Its own alpha is left to the painter, so that a fading text is not set again.
TextLayout& Text::LayoutIn(Vec2 box) const {
  // Must come before the alpha is set to 1, since it copies color_ with its alpha into the style.
  // Draw puts that alpha into the tint.
  Style();
  style_.color.a = 1;
  layout_.Set(text_, style_, box);
  layout_.SetVisibleCharacters(visible_);
  return layout_;
}

const TextLayout& Text::Layout() const { return LayoutIn(GetNode().Size()); }
float Text::PreferredWidth() const { return Layout().PreferredWidth(); }
float Text::PreferredHeight() const { return Layout().PreferredHeight(); }
// A text that can wrap or shrink gives way to its neighbours, so it asks for no width.
float Text::MinWidth() const { return style_.wrap || shrink_ ? 0 : PreferredWidth(); }

Rect Text::Extent(const Rect& rect) {
  const TextLayout& layout = LayoutIn(rect.Size());
  // Overhang is added on both sides, as the alignment may push the text either way. Size 20 with
  // outline 2, laid out 130 wide in a box of 100 without wrapping, gives x = 12 + 30 and a result
  // 184 wide.
  const bool wraps = style_.wrap && rect.width > 0;
  const float leaning = style_.size / 2 + style_.outlineWidth;
  const float x = leaning + (wraps ? 0 : std::max(0.f, layout.PreferredWidth() - rect.width));
  const float y = leaning + std::max(0.f, layout.PreferredHeight() - rect.height);
  return {rect.x - x, rect.y - y, rect.width + 2 * x, rect.height + 2 * y};
}

// About the point from which its lines are aligned.
Transform2D Text::Shrinking(const TextLayout& layout, Vec2 box) const {
  const float wide = shrink_ ? layout.PreferredWidth() : 0;
  if (wide <= box.x || box.x <= 0) return {};
  const float scale = box.x / wide;
  // The point that stays put while the text shrinks. For a centred text 200 wide in a box of 100
  // the scale is 0.5, the pivot 50 and the shift 25, so 50 still maps to 50.
  const Vec2 pivot{box.x * float(style_.horizontal) / 2, box.y * (1 - float(style_.vertical) / 2)};
  return Transform2D::Place(pivot * (1 - scale), 0, {scale, scale});
}

void Text::Draw(Painter& painter, const DrawnAt& at) {
  if (text_.empty()) return;
  const TextLayout& layout = LayoutIn(at.rect.Size());
  const Transform2D shrinking = Shrinking(layout, at.rect.Size());
  painter.DrawText(layout, at.toCanvas * Transform2D::Shift(at.rect.Min()) * shrinking,
                   tint_ * kWhite.WithAlpha(color_.a * at.alpha), at.moving);
}

void Text::Describe(Fields& fields) {
  Graphic::Describe(fields);
  fields("text", text_)("font", style_.font)("size", style_.size)("bold", style_.bold)("align", align_);
  fields("outline", style_.outlineColor)("outlineWidth", style_.outlineWidth)("wrap", style_.wrap);
  fields("shrink", shrink_);
  fields("lineSpacing", style_.lineSpacing)("markup", style_.markup);
}

}  // namespace sixfold
