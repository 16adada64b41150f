// A text set in lines: plain, or with the marks <color=#RRGGBB>, <color=#RRGGBBAA>, <b>, <s>, <size=N> and <br>.
// Sizes come from the fonts alone: they are the same with and without a window, and at each window size.
#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/Geometry.h"
#include "engine/draw/Font.h"

namespace sixfold {

enum class HorizontalAlign : unsigned char { Left, Center, Right };
enum class VerticalAlign : unsigned char { Top, Middle, Bottom };

struct TextStyle {
  FontFamily font = FontFamily::Text;
  float size = 34;  // units
  Color color = kWhite;
  bool bold = false;
  bool markup = true;  // off: tags are shown as text
  bool wrap = true;    // into lines no wider than the box
  Color outlineColor = kBlack;
  float outlineWidth = 0;  // units around each stroke
  float lineSpacing = 1;   // times the font's own line height
  HorizontalAlign horizontal = HorizontalAlign::Left;
  VerticalAlign vertical = VerticalAlign::Top;
  bool operator==(const TextStyle&) const = default;
};

class TextLayout {
 public:
  TextLayout();
  ~TextLayout();
  TextLayout(TextLayout&&) noexcept;
  TextLayout& operator=(TextLayout&&) noexcept;

  // Works only where something changed, and then only as much as that needs: call it as often as you like.
  void Set(std::string_view text, const TextStyle& style, Vec2 box);

  float PreferredWidth() const;   // of the longest line, unwrapped
  float PreferredHeight() const;  // of all lines, wrapped to the box
  int LineCount() const;

  int CharacterCount() const;            // marks are no characters, spaces and line breaks are
  void SetVisibleCharacters(int count);  // the first ones only; -1: all
  int VisibleCharacters() const;

  // For a caret, in the box from its lower left corner: where the character stands, its line's height included.
  // The index after the last one is the text's end.
  Rect CharacterRect(int index) const;
  int CharacterAt(Vec2 point) const;  // the index before which a tap puts the caret

  struct Body;
  Body& GetBody() const { return *body_; }  // for the painter

 private:
  std::unique_ptr<Body> body_;
};

}  // namespace sixfold
