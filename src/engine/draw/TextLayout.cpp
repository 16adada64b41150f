/*
 * Lays out a text in its box and turns it into marks and a picture for the painter. Set runs Read,
 * Break and Place in this order, as each builds on the glyphs and lines that the one before has
 * left. Layout is in units, y up from the box's lower left corner; Draw brings it to pixels, y
 * down, and Picture paints the marks of the last Draw into a print. Both results are kept in the
 * Body until Forget or a new Draw drops them. The halo colours are shared by all texts.
 */
#include "engine/draw/TextLayout.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <optional>

#include "engine/core/Text.h"
#include "engine/draw/TextBody.h"

namespace sixfold {

using namespace raster;

namespace {

constexpr float kAbove = 0.88f;  // of a Chinese character's square, the part above the baseline

// --- Marks
struct Manner {
  // Counts only with ownColor; otherwise the style's colour is used.
  Color color;
  bool ownColor = false;
  bool bold = false, struck = false;
  float size = 0;
};

// Takes # and 6 or 8 hex digits, with or without quotes. In #FFE56480 the last two digits are
// alpha, 128 / 255.
std::optional<Color> ReadColor(std::string_view value) {
  if (value.size() >= 2 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
  if (value.empty() || value[0] != '#') return {};
  value.remove_prefix(1);
  uint32_t number = 0;
  const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number, 16);
  // from_chars stops at the first character that is no hex digit, so the end must be compared as
  // well.
  if (error != std::errc() || end != value.data() + value.size()) return {};
  if (value.size() == 6) return Color::FromHex(number);
  if (value.size() == 8) return Color::FromHex(number >> 8, float(number & 255) / 255);
  return {};
}

// Keeps a stack of manners, the innermost last. The starting manner is never removed, so Now has
// one to return even after surplus closing tags.
class MarkReader {
 public:
  explicit MarkReader(const Manner& start) : manners_{start} {}
  const Manner& Now() const { return manners_.back(); }

  // Takes in a tag like "color=#FFE564" or "/b". False when it's none of ours.
  bool Take(std::string_view tag) {
    if (tag.starts_with('/')) return Close(tag.substr(1));
    Manner next = Now();
    // Without "=" the name is the whole tag and the value is empty.
    const size_t equals = std::min(tag.find('='), tag.size());
    const std::string_view name = tag.substr(0, equals), value = tag.substr(std::min(equals + 1, tag.size()));
    if (name == "color") {
      const std::optional<Color> color = ReadColor(value);
      if (!color) return false;
      next.color = *color, next.ownColor = true;
    } else if (name == "size") {
      const std::optional<float> size = ParseFloat(value);
      // The negated comparison refuses NaN as well.
      if (!size || !(*size > 0) || *size > 2000) return false;
      next.size = *size;
    } else if (tag == "b") {
      // The whole tag is compared, not the name: "b=1" is none of ours.
      next.bold = true;
    } else if (tag == "s") {
      next.struck = true;
    } else {
      return false;
    }
    manners_.push_back(next);
    names_.push_back(Letter(name));
    return true;
  }

 private:
  static char Letter(std::string_view name) {
    return name == "color" ? 'c' : name == "size" ? 'z' : name == "b" ? 'b' : name == "s" ? 's' : '\0';
  }

  // Ends the innermost tag of that name; what was opened inside it and left open ends with it.
  bool Close(std::string_view name) {
    const char letter = Letter(name);
    if (!letter) return false;
    // With c, z, b open, closing "size" finds 1 and leaves c with two manners. A closing tag
    // without its opening one changes nothing but is still taken in, so it doesn't show as text.
    const size_t at = names_.rfind(letter);
    if (at != names_.npos) names_.resize(at), manners_.resize(at + 1);
    return true;
  }

  // One longer than names_: the tag at names_[i] led to manners_[i + 1].
  std::vector<Manner> manners_;
  std::string names_;
};

// Empty until SetHalo is called, and an empty ink equals no colour.
constinit std::optional<Color> haloInk;
constinit Color haloCore;

// Compared at full alpha, so a faded text keeps its halo.
bool HasHalo(Color color) { return haloInk == color.WithAlpha(1); }

// In units. Below a pixel it would blur the strokes instead of lying behind them.
float HaloWidth(float size, float scale) { return std::max(size * 0.07f, 1 / scale); }

// If two styles are equal after this, they differ in colours at most and share one layout.
TextStyle WithoutColors(TextStyle style) {
  style.color = style.outlineColor = kWhite;
  return style;
}

}  // namespace

void TextLayout::Body::Read() {
  glyphs.clear();
  const std::u32string codes = ToCodepoints(text);
  MarkReader marks({.bold = style.bold, .size = style.size});
  const auto add = [&](char32_t code) {
    const Manner& manner = marks.Now();
    Glyph& glyph = glyphs.emplace_back();
    glyph.code = code;
    glyph.size = manner.size;
    glyph.color = manner.color, glyph.ownColor = manner.ownColor, glyph.struck = manner.struck;
    // A line break stays among the glyphs, without character or width, so it counts in all
    // indices.
    if (code == '\n') return;
    glyph.character = FontStore::Get().Find(style.font, manner.bold, code == '\t' ? U' ' : code);
    glyph.advance = glyph.character.advance * manner.size;
  };
  for (size_t i = 0; i < codes.size(); ++i) {
    if (codes[i] == '\r') continue;
    if (style.markup && codes[i] == '<') {
      const size_t end = codes.find(U'>', i);
      // At most 31 characters may stand between the brackets; otherwise "<" is plain text.
      if (end != codes.npos && end - i <= 32) {
        const std::string tag = ToUtf8(std::u32string_view(codes).substr(i + 1, end - i - 1));
        if (tag == "br") add('\n');
        // A tag that is refused falls through: its "<" is added as text and reading goes on with
        // the next character.
        if (tag == "br" || marks.Take(tag)) {
          i = end;
          continue;
        }
      }
    }
    add(codes[i]);
  }
}

void TextLayout::Body::Place() {
  // A line's height is spread evenly around the squares of its characters: text stands in the middle of a button.
  const float high = FontStore::Get().LineHeight(style.font);
  preferredHeight = 0;
  for (Line& line : lines) {
    // A line without glyphs takes the last glyph's size, or the style's if there is none, so it
    // still has a height.
    float size = line.first == line.end ? (glyphs.empty() ? style.size : glyphs.back().size) : 0;
    for (int i = line.first; i < line.end; ++i) size = std::max(size, glyphs[size_t(i)].size);
    line.height = size * high;
    // Spacing counts between lines only: two lines of 20 at 1.5 take 30 + 20 = 50.
    const float step = &line == &lines.back() ? line.height : line.height * style.lineSpacing;
    // At size 20 and a line height of 1.4 the baseline lies 20 * (0.88 + 0.2) = 21.6 below the
    // line's top.
    line.baseline = preferredHeight + size * (kAbove + (high - 1) / 2);  // from the top, for now
    preferredHeight += step;
    const float room = box.x - line.width;
    line.x = style.horizontal == HorizontalAlign::Left     ? 0
             : style.horizontal == HorizontalAlign::Center ? room / 2
                                                           : room;
  }
  // Must come before the area is measured, as it moves lines sideways.
  if (style.horizontal == HorizontalAlign::Center) AlignColumns();
  const float room = box.y - preferredHeight;
  const float top = style.vertical == VerticalAlign::Top      ? box.y
                    : style.vertical == VerticalAlign::Middle ? box.y - room / 2
                                                              : preferredHeight;
  float left = INFINITY, right = -INFINITY;
  for (Line& line : lines) {
    // From here on the baseline counts up from the box's lower edge.
    line.baseline = top - line.baseline;
    left = std::min(left, line.x), right = std::max(right, line.x + line.width);
  }
  // Needs at least one line, even for an empty text.
  const float more = style.outlineWidth + lines.front().height / 2;  // strokes reach beyond their characters' squares
  area = {left - more, top - preferredHeight - more, right - left + 2 * more, preferredHeight + 2 * more};
}

void TextLayout::Body::AlignColumns() {
  // Gives the line's only wide space, or null if it has none or several: `exchange` hands back the
  // earlier one when a second is met.
  const auto gapOf = [&](const Line& line) -> const Glyph* {
    const Glyph* gap = nullptr;
    for (int i = line.first; i < line.end; ++i)
      if (glyphs[size_t(i)].code == 0x3000 && std::exchange(gap, &glyphs[size_t(i)])) return nullptr;
    return gap;
  };
  if (lines.size() < 2 || std::ranges::count_if(lines, gapOf) < 2) return;
  // The gap's middle goes to the box's middle: in a box of 300, a gap at 90 with width 20 puts the
  // line at 150 - 90 - 10 = 50. The clamp keeps the line in the box.
  for (Line& line : lines)
    if (const Glyph* gap = gapOf(line))
      line.x = std::clamp(box.x / 2 - gap->x - gap->advance / 2, 0.f, std::max(0.f, box.x - line.width));
}

// Marks are made anew only for another scale, part or font generation. Changes to glyphs, lines or
// the visible count must go through Forget, or the old marks would be returned.
const TextLayout::Body::Drawn& TextLayout::Body::Draw(float scale, Vec2 part) {
  FontStore& fonts = FontStore::Get();
  if (drawn.scale == scale && drawn.part == part && drawn.generation == fonts.Generation()) return drawn;
  drawn.scale = scale, drawn.part = part, drawn.generation = fonts.Generation();
  drawn.marks.clear();
  picture.reset();
  const int shown = visible < 0 ? int(glyphs.size()) : std::min(visible, int(glyphs.size()));

  // All outlines lie below all glyphs.
  for (const bool below : {true, false}) {
    for (const Line& line : lines) {
      // Rounded once for the line, so all its characters stand on the same pixel row.
      const int baseline = int(std::floor(part.y - line.baseline * scale + 0.5f));
      for (int i = line.first; i < std::min(line.end, shown); ++i) {
        const Glyph& glyph = glyphs[size_t(i)];
        // The style's outline goes before the halo below the glyphs. The glyph itself is still
        // drawn in the halo's core colour.
        const bool keepsOutline = below && style.outlineWidth > 0;
        const bool halo = !keepsOutline && HasHalo(glyph.ownColor ? glyph.color : style.color);
        const float around = halo ? HaloWidth(glyph.size, scale) : style.outlineWidth;
        const Color color = !halo ? glyph.color : below ? *haloInk : haloCore;
        if (glyph.code == '\n' || (below && around <= 0)) continue;
        const float x = (line.x + glyph.x) * scale + part.x;
        // Glyphs are placed to a quarter pixel: x = 10.3 gives 41, that is pixel 10 and part 1. So
        // each needs at most four shapes for one size.
        const int quarters = int(std::floor(x * 4 + 0.5f));
        if (!IsSpace(glyph.code)) {
          // Size and outline are in sixteenths of a pixel. An outline is at least 1 here, as 0
          // stands for the glyph itself.
          const GlyphKey key{.face = glyph.character.face,
                             .glyph = glyph.character.glyph,
                             .size = uint16_t(std::clamp(glyph.size * scale * 16 + 0.5f, 1.0f, 65535.0f)),
                             .part = uint8_t(quarters & 3),
                             .outline = uint8_t(below ? std::clamp(int(around * scale * 16 + 0.5f), 1, 255) : 0)};
          const GlyphShape& shape = fonts.Shape(key);
          if (shape.width > 0)
            drawn.marks.push_back({.coverage = shape.coverage,
                                   .x = int16_t((quarters >> 2) + shape.x),
                                   .y = int16_t(baseline + shape.y),
                                   .width = shape.width,
                                   .height = shape.height,
                                   .outline = below,
                                   .ownColor = halo || (glyph.ownColor && !below),
                                   .color = color});
        }
        // Outside the test for spaces, so the stroke runs on between words. At 20 pixels it is 1
        // thick and 7 above the baseline.
        if (glyph.struck && !below) {
          const int left = int(std::lround(x)), right = int(std::lround(x + glyph.advance * scale));
          const int thick = std::max(1, int(std::lround(glyph.size * scale * 0.06f)));
          drawn.marks.push_back({.x = int16_t(left),
                                 .y = int16_t(baseline - int(glyph.size * scale * 0.36f) - thick / 2),
                                 .width = uint16_t(std::max(0, right - left)),
                                 .height = uint16_t(thick),
                                 .ownColor = glyph.ownColor,
                                 .color = glyph.color});
        }
      }
    }
  }

  drawn.bounds = {};
  for (const TextMark& mark : drawn.marks) {
    const PixelRect box{mark.x, mark.y, mark.x + mark.width, mark.y + mark.height};
    PixelRect& all = drawn.bounds;
    // The first mark replaces the empty box; a union with it would always take in the point 0, 0.
    all = all.Empty() ? box
                      : PixelRect{std::min(all.left, box.left), std::min(all.top, box.top),
                                  std::max(all.right, box.right), std::max(all.bottom, box.bottom)};
  }
  return drawn;
}

// Draw must have run and left bounds that aren't empty. The style's alpha is left out here because
// Recorder::Text applies it to the whole picture.
std::shared_ptr<const Print> TextLayout::Body::Picture() {
  if (picture) return picture;
  const PixelRect& all = drawn.bounds;
  const auto made = std::make_shared<Print>(all.Width(), all.Height());
  PaintMarks({made->Row(0), made->Stride()}, {0, 0, all.Width(), all.Height()}, -all.left, -all.top, drawn.marks,
             {style.color.WithAlpha(1), style.outlineColor, kWhite});
  made->MeasureRows(0, all.Height());
  made->MeasureSolid();
  return picture = made;
}

TextLayout::TextLayout() : body_(std::make_unique<Body>()) {}
// Defined here because unique_ptr needs the complete Body to delete it. A text that was moved from
// has no Body and may only be assigned to or destroyed.
TextLayout::~TextLayout() = default;
TextLayout::TextLayout(TextLayout&&) noexcept = default;
TextLayout& TextLayout::operator=(TextLayout&&) noexcept = default;

void TextLayout::SetHalo(Color ink, Color core) { haloInk = ink, haloCore = core; }

void TextLayout::Set(std::string_view text, const TextStyle& style, Vec2 box) {
  Body& b = *body_;
  // Without lines nothing was laid out yet, so even an empty text goes through the first time.
  const bool sameText = !b.lines.empty() && b.text == text;
  const bool sameLook = b.style == style;
  if (sameText && sameLook && b.box == box) return;
  // Halo colours and outlines are stored in the marks, so gaining or losing a halo needs new ones.
  const bool sameHalo = HasHalo(b.style.color) == HasHalo(style.color);
  if (sameText && sameHalo && b.box == box && WithoutColors(b.style) == WithoutColors(style)) {
    b.style = style;
    // The marks refer to the style's colours without holding them and can stay; the picture has
    // them painted in.
    b.picture.reset();
    return;
  }
  const bool sameGlyphs = sameText && sameLook;
  b.text = text;
  b.style = style;
  b.box = box;
  // If only the box has changed, the glyphs stay and just the lines are made again.
  if (!sameGlyphs) b.Read();
  b.Break();
  b.Place();
  b.Forget();
}

float TextLayout::PreferredWidth() const { return body_->preferredWidth; }
float TextLayout::PreferredHeight() const { return body_->preferredHeight; }
int TextLayout::LineCount() const { return int(body_->lines.size()); }
// Line breaks count, accepted tags don't.
int TextLayout::CharacterCount() const { return int(body_->glyphs.size()); }
int TextLayout::VisibleCharacters() const { return body_->visible; }

// Only Draw heeds the count. The layout is that of the whole text, so lines don't move while
// characters appear.
void TextLayout::SetVisibleCharacters(int count) {
  if (body_->visible == count) return;
  body_->visible = count;
  body_->Forget();
}

Rect TextLayout::CharacterRect(int index) const {
  const Body& b = *body_;
  if (b.lines.empty()) return {};
  index = std::clamp(index, 0, int(b.glyphs.size()));
  // The search leaves out the last line, which is then the answer for an index at the text's end.
  const auto line =
      std::find_if(b.lines.begin(), b.lines.end() - 1, [&](const Body::Line& l) { return index < l.end; });
  // Past the last glyph the rectangle has no width and stands at that glyph's right side, as a
  // caret would.
  const bool end = index >= line->end;
  const Body::Glyph* glyph = line->first == line->end ? nullptr : &b.glyphs[size_t(end ? index - 1 : index)];
  const float x = !glyph ? 0 : glyph->x + (end ? glyph->advance : 0);
  // The line's part below the baseline, the counterpart to Place: at size 20 and 1.4 it is 0.32 *
  // 20 = 6.4, which with 21.6 above makes 28.
  const float below = (1 - kAbove + (FontStore::Get().LineHeight(b.style.font) - 1) / 2) *
                      (line->height / FontStore::Get().LineHeight(b.style.font));
  return {line->x + x, line->baseline - below, end || !glyph ? 0 : glyph->advance, line->height};
}

int TextLayout::CharacterAt(Vec2 point) const {
  const Body& b = *body_;
  for (const Body::Line& line : b.lines) {
    const bool last = &line == &b.lines.back();
    // Lines are tried from the top, so a point above the text belongs to the first line and one
    // below it to the last.
    if (!last && point.y < CharacterRect(line.first).y) continue;
    int index = line.first;
    // In all but the last line the index stops at the final glyph, because line.end already
    // belongs to the next line. A glyph is passed once the point lies beyond its middle.
    const int end = !last && line.end > line.first ? line.end - 1 : line.end;
    while (index < end && point.x > line.x + b.glyphs[size_t(index)].x + b.glyphs[size_t(index)].advance / 2) ++index;
    return index;
  }
  return 0;
}

}  // namespace sixfold
