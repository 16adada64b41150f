// A text laid out in lines: plain, or with the tags <color=#RRGGBB>, <color=#RRGGBBAA>, <b>, <s>, <size=N> and <br>.
// Its metrics depend only on the fonts, not on the window or its size.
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

  // Characters in the colour `ink` are filled with `core`, and `ink` becomes their outline unless their text has
  // one. It makes one colour readable that is too close to the backgrounds. Set it before any text is drawn.
  static void SetHalo(Color ink, Color core);

  // Redoes only the work that a change requires, so it is cheap to call every frame.
  void Set(std::string_view text, const TextStyle& style, Vec2 box);

  float PreferredWidth() const;   // of the longest line, unwrapped
  float PreferredHeight() const;  // of all lines, wrapped to the box
  int LineCount() const;

  int CharacterCount() const;            // excludes tags; includes spaces and line breaks
  void SetVisibleCharacters(int count);  // the first ones only; -1: all
  int VisibleCharacters() const;

  // A character's rectangle for placing a caret, from the box's lower left corner and as high as its line. The index
  // after the last character gives the end of the text.
  Rect CharacterRect(int index) const;
  int CharacterAt(Vec2 point) const;  // the index before which a tap puts the caret

  struct Body;
  Body& GetBody() const { return *body_; }  // for the painter

 private:
  std::unique_ptr<Body> body_;
};

}  // namespace sixfold
