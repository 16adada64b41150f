// A laid out text, as the painter sees it. For the drawing code only.
#pragma once
#include <string>
#include <vector>

#include "engine/draw/Commands.h"
#include "engine/draw/FontStore.h"
#include "engine/draw/TextLayout.h"

namespace sixfold {

inline bool IsSpace(char32_t c) { return c == ' ' || c == '\t' || c == 0x3000; }

struct TextLayout::Body {
  struct Glyph {
    char32_t code = 0;
    raster::Character character;
    float size = 0, x = 0, advance = 0;  // units, x from the line's start
    Color color;
    bool ownColor = false, struck = false;
  };
  struct Line {
    int first = 0, end = 0;
    float width = 0, height = 0, x = 0, baseline = 0;  // in the box, from its lower left corner
  };

  std::string text;
  TextStyle style;
  Vec2 box;
  int visible = -1;
  std::vector<Glyph> glyphs;
  std::vector<Line> lines;
  float preferredWidth = 0, preferredHeight = 0;
  Rect area;  // that the lines may touch, in the box

  void Read();                    // parses the markup into glyphs
  void Break();                   // into lines
  void Settle(size_t paragraph);  // moves the breaks of the paragraph that begins with that line to better places
  void Measure(Line& line);       // places its glyphs in it
  void Place();                   // the lines in the box
  void AlignColumns();            // centred lines with one wide space each: those stand below each other

  // --- For the painter. Pixels are counted from the box's lower left corner, y down, `part` being where that corner
  // lies within its pixel.
  struct Drawn {
    float scale = 0;
    Vec2 part;
    uint32_t generation = 0;
    std::vector<raster::TextMark> marks;
    raster::PixelRect bounds;
  } drawn;
  std::shared_ptr<const raster::Print> picture;  // of the marks, made when the text moves or fades

  const Drawn& Draw(float scale, Vec2 part);
  std::shared_ptr<const raster::Print> Picture();  // of what Draw returned last
  void Forget() { drawn.scale = 0, picture.reset(); }
};

}  // namespace sixfold
