// Painting: everything here works on one horizontal band of the target and may run beside other bands.
#include <algorithm>
#include <cmath>

#include "engine/draw/Commands.h"
#include "engine/draw/Pixels.h"

namespace sixfold::raster {
namespace {

using namespace pixels;
using Float4 = float __attribute__((vector_size(16)));
using Int4 = int32_t __attribute__((vector_size(16)));

// --- A row of premultiplied pixels onto another
void BlendRow(uint32_t* below, const uint32_t* above, int count) {
  ForRow(below, count, [=](Four old, int i) { return Over(old, Load(above + i)); });
}

// Plain ignores the color, Tinted multiplies by it channel by channel, and the remaining look
// takes only the picture's alpha and paints that in the color.
void BlendRow(uint32_t* below, const uint32_t* above, int count, Look look, uint32_t color) {
  const Four wide = All(color);
  if (look == Look::Plain)
    BlendRow(below, above, count);
  else if (look == Look::Tinted)
    ForRow(below, count, [=](Four old, int i) { return Over(old, Multiply(Load(above + i), wide)); });
  else
    ForRow(below, count, [=](Four old, int i) { return Over(old, Scale(wide, Alpha(Load(above + i)))); });
}

void FillRow(uint32_t* below, int count, uint32_t color) {
  if (color >> 24 == 255)
    std::fill_n(below, count, color);
  else {
    // The color is premultiplied, so it is added as it is and only the old pixel is weighted: an
    // alpha of 128 leaves the old one a weight of 127.
    const Four above = All(color);
    const Lanes rest = 255 - Alpha(above);
    ForRow(below, count, [=](Four old, int) { return above + Scale(old, rest); });
  }
}

// --- Pictures on whole pixels
void PaintCopy(const Command& c, const Canvas& target, const PixelRect& area) {
  const bool solid = c.look == Look::Plain;
  for (int y = area.top; y < area.bottom; ++y) {
    const RowSpan& span = c.print->Span(y - c.y);
    // Moved back by c.x, so that the same target x indexes both rows.
    const uint32_t* from = c.print->Row(y - c.y) - c.x;
    uint32_t* to = target.Row(y);
    const int begin = std::max(area.left, c.x + span.begin), end = std::min(area.right, c.x + span.end);
    const int solidBegin = std::max(begin, c.x + span.solidBegin), solidEnd = std::min(end, c.x + span.solidEnd);
    // The three pieces meet without overlapping, because the solid part was cut to begin and end.
    // With begin 10, solid 14 to 40 and end 45, 4 pixels are blended, 26 copied and 5 blended.
    // Shorter solid runs are blended along with the rest.
    if (solid && solidEnd - solidBegin >= 8) {
      BlendRow(to + begin, from + begin, solidBegin - begin);
      std::copy(from + solidBegin, from + solidEnd, to + solidBegin);
      BlendRow(to + solidEnd, from + solidEnd, end - solidEnd);
    } else if (begin < end) {
      BlendRow(to + begin, from + begin, end - begin, c.look, c.color);
    }
  }
}

// --- Pictures between pixels: each is made of four of the print, all with the same weights.
void PaintShifted(const Command& c, const Canvas& target, const PixelRect& area, uint32_t* line) {
  const int right = c.partX, down = c.partY;
  // The factor 0x10001 puts the weight into both 16-bit halves of each pixel's lane.
  const auto all = [](int weight) { return Lanes(All(uint32_t(weight) * 0x10001)); };
  // The offsets count sixteenths of a pixel, and the four weights add up to 256, which the shift
  // by 8 takes out again. With right 4 and down 8 they are 96, 32, 96 and 32.
  const Lanes here = all((16 - right) * (16 - down)), left = all(right * (16 - down));
  const Lanes above = all((16 - right) * down), corner = all(right * down);
  for (int y = area.top; y < area.bottom; ++y) {
    const uint32_t* row = c.print->Row(y - c.y) - c.x + area.left;
    // Each target pixel also needs the print's pixels to the left and above, so at the picture's
    // first column and row the print must be readable one pixel outside itself.
    const uint32_t* rowAbove = row - c.print->Stride();
    const int count = area.Width();
    for (int i = 0; i < count; i += 4) {
      const Four a = Load(row + i), b = Load(row + i - 1), d = Load(rowAbove + i), e = Load(rowAbove + i - 1);
      // Alternate channels are handled apart so that each has 16 bits: at most 255 * 256 + 128 =
      // 65408, which still fits.
      const Lanes even = Even(a) * here + Even(b) * left + Even(d) * above + Even(e) * corner + 128;
      const Lanes odd = Odd(a) * here + Odd(b) * left + Odd(d) * above + Odd(e) * corner + 128;
      Store(line + i, Join(even >> 8, odd >> 8));
    }
    BlendRow(target.Row(y) + area.left, line, count, c.look, c.color);
  }
}

// --- Pictures scaled or turned
struct Range {
  int64_t begin, end;
  // Keeps the steps at which start + step * i lies in [low, high).
  void Keep(int64_t start, int64_t step, int64_t low, int64_t high) {
    // Without a step the value is the same everywhere, so the range stays whole or becomes empty.
    if (step == 0) {
      if (start < low || start >= high) end = begin;
      return;
    }
    // Negating everything turns a falling line into a rising one. For whole numbers, [low, high)
    // then becomes [1 - high, 1 - low): [0, 10) turns into [-9, 1).
    if (step < 0) {
      const int64_t lowest = 1 - high;
      start = -start, step = -step, high = 1 - low, low = lowest;
    }
    // Division drops the fraction towards zero, so rounding up needs a form for each sign: with
    // step 2, a way of 7 gives 4 and a way of -7 gives -3.
    const auto firstAtLeast = [&](int64_t value) {  // the first i with start + step * i >= value
      const int64_t way = value - start;
      return way <= 0 ? -(-way / step) : (way + step - 1) / step;
    };
    // With start 5, step -2 and [0, 10), this keeps the steps from -2 up to but not including 3,
    // whose values are 9, 7, 5, 3 and 1. The end may fall before the begin, which callers must
    // treat as empty.
    begin = std::max(begin, firstAtLeast(low)), end = std::min(end, firstAtLeast(high));
  }
};

// Mixes two by two pixels, first down and then across, with weights out of 256 and rounding each
// time. All four are read even when a weight is 0, so the pixel to the right and the row below
// must be readable.
uint32_t Between(const uint32_t* row, ptrdiff_t stride, uint16_t right, uint16_t down) {
  using Short8 = uint16_t __attribute__((vector_size(16)));
  using Byte8 = uint8_t __attribute__((vector_size(8)));
  Byte8 upper, lower;
  std::memcpy(&upper, row, 8), std::memcpy(&lower, row + stride, 8);
  const Short8 sum = (__builtin_convertvector(upper, Short8) * uint16_t(256 - down) +
                      __builtin_convertvector(lower, Short8) * down + 128) >>
                     8;
  // Brings the right pixel into the low half, where it lines up with the left one.
  const Short8 other = __builtin_shufflevector(sum, sum, 4, 5, 6, 7, 4, 5, 6, 7);
  const Short8 pixel = (sum * uint16_t(256 - right) + other * right + 128) >> 8;
  const Byte8 bytes = __builtin_convertvector(pixel, Byte8);
  uint32_t result;
  std::memcpy(&result, &bytes, 4);
  return result;
}

void PaintSampled(const Command& c, const Transform2D& toPrint, const Canvas& target, const PixelRect& area,
                  uint32_t* line) {
  constexpr float kOne = 65536;
  const Print& print = *c.print;
  // Fixed point with 16 bits of fraction. The clamp keeps the product near 6.6e13, far inside 64
  // bits, even for extreme transforms.
  const auto fixed = [](float value) { return std::llround(std::clamp(value, -1e9f, 1e9f) * kOne); };
  const int64_t stepX = fixed(toPrint.a), stepY = fixed(toPrint.b);
  for (int y = area.top; y < area.bottom; ++y) {
    // Taken at the middle of column 0, so that the steps of the range are target columns
    // themselves.
    const Vec2 at = toPrint.Apply({0.5f, float(y) + 0.5f});
    // Measured from the middle of the print's first pixel.
    const int64_t x0 = fixed(at.x - 0.5f), y0 = fixed(at.y - 0.5f);
    Range range{area.left, area.right};
    // Starts one whole pixel before the print, so that its first column and row blend with what
    // lies just outside it.
    range.Keep(x0, stepX, -65536, int64_t(print.Width()) << 16);
    range.Keep(y0, stepY, -65536, int64_t(print.Height()) << 16);
    if (range.begin >= range.end) continue;
    int64_t u = x0 + stepX * range.begin, v = y0 + stepY * range.begin;
    const int count = int(range.end - range.begin);
    // The shift rounds down for negative positions too: -0.25 is stored as -16384, which gives
    // pixel -1 and a weight of 192 out of 256, or 0.75 of the way to pixel 0.
    for (int i = 0; i < count; ++i, u += stepX, v += stepY)
      line[i] =
          Between(print.Row(int(v >> 16)) + (u >> 16), print.Stride(), uint16_t(u >> 8 & 255), uint16_t(v >> 8 & 255));
    BlendRow(target.Row(y) + range.begin, line, count, c.look, c.color);
  }
}

// --- Shapes with soft edges
float Inside(float distance) { return std::clamp(distance + 0.5f, 0.0f, 1.0f); }

// Each plane gives a distance that is positive inside, and coverage runs from 0 to 1 over the
// pixel around the edge. Planes are multiplied to keep what lies inside all of them; a joined
// shape multiplies the uncovered parts instead, which keeps what lies inside at least one.
void PaintEdged(const Command& c, const Shape& shape, const Canvas& target, const PixelRect& area, uint32_t* line) {
  const Float4 steps = {0, 1, 2, 3}, none = {}, full = {1, 1, 1, 1};
  const Four color = All(c.color);
  for (int y = area.top; y < area.bottom; ++y) {
    // There is room for four planes, so shape.count must not be larger.
    Float4 starts[4], slopes[4];
    // Between these all planes hold fully, and no pixel needs measuring.
    float innerBegin = float(area.left), innerEnd = shape.joined ? innerBegin : float(area.right);
    for (int i = 0; i < shape.count; ++i) {
      const Shape::Plane& p = shape.planes[i];
      const float start = p.a * 0.5f + p.b * (float(y) + 0.5f) + p.c;
      // The added half turns distance into coverage before clamping: -0.5 becomes 0 and 0.5
      // becomes 1. The steps spread it over four neighboring pixels.
      starts[i] = start + 0.5f + steps * p.a;
      slopes[i] = none + p.a;
      // Solves for the x at which the distance reaches 0.5, then moves one pixel inwards so that
      // cutting off the fraction never takes in a partly covered pixel. With a = 1 and start =
      // -9.5 the limit is 10 and the full part begins at 11.
      if (p.a > 0)
        innerBegin = std::max(innerBegin, (0.5f - start) / p.a + 1);
      else if (p.a < 0)
        innerEnd = std::min(innerEnd, (0.5f - start) / p.a - 1);
      else if (start < 0.5f)
        innerEnd = innerBegin;
    }
    const int inner = int(std::clamp(innerBegin, float(area.left), float(area.right)));
    // Bounded below by inner, so limits that cross give an empty middle instead of a negative
    // count, and the two soft parts still cover the row once.
    const int innerStop = int(std::clamp(innerEnd, float(inner), float(area.right)));
    const auto soft = [&](int begin, int end) {
      for (int x = begin; x < end; x += 4) {
        Float4 covered = full;
        for (int i = 0; i < shape.count; ++i) {
          Float4 part = starts[i] + slopes[i] * float(x);
          part = part > none ? part : none;
          part = part < full ? part : full;
          covered *= shape.joined ? 1 - part : part;
        }
        if (shape.joined) covered = 1 - covered;
        // Coverage becomes 0 to 255 and is copied into both halves of the lane, so that all four
        // channels are scaled alike.
        const Four amount = Four(__builtin_convertvector(covered * 255 + 0.5f, Int4));
        Store(line + (x - begin), Scale(color, Lanes(amount | amount << 16)));
      }
      BlendRow(target.Row(y) + begin, line, end - begin);
    };
    soft(area.left, inner);
    FillRow(target.Row(y) + inner, innerStop - inner, c.color);
    soft(innerStop, area.right);
  }
}

// --- Meshes
void PaintTriangle(const Command& c, const Triangle& t, const Canvas& target, PixelRect area) {
  area = area.Cut(t.box);
  for (int y = area.top; y < area.bottom; ++y) {
    const float dy = float(y) + 0.5f;
    uint32_t* row = target.Row(y);
    for (int x = area.left; x < area.right; ++x) {
      const float dx = float(x) + 0.5f;
      float covered = 1;
      for (const Triangle::Edge& edge : t.edges) {
        const float distance = edge.a * dx + edge.b * dy + edge.c;
        // A soft edge fades; a hard one is decided at the pixel's middle. A distance of exactly 0
        // is inside on the normal side and outside on the flipped one, so two triangles that share
        // an edge this way don't both paint that pixel.
        if (edge.soft)
          covered *= Inside(edge.flipped ? -distance : distance);
        else if (edge.flipped ? distance >= 0 : distance < 0)
          covered = 0;
      }
      if (covered <= 0) continue;
      const float fromX = dx - t.origin.x, fromY = dy - t.origin.y;
      uint32_t pixel = 0;
      for (int channel = 0; channel < 4; ++channel) {
        const float value = std::clamp(t.color[channel].At(fromX, fromY), 0.0f, 255.0f);
        // Coverage scales all four channels, alpha included, which is right only for premultiplied
        // colors.
        pixel |= uint32_t(value * covered + 0.5f) << (8 * channel);
      }
      if (c.print) {
        // u and v change evenly across the triangle only in the form multiplied by w, so they are
        // divided by it for each pixel; that keeps textures straight in perspective.
        const float depth = 1 / t.w.At(fromX, fromY);
        // The clamp keeps the picture's edge from mixing with what lies beyond. In a print 8 wide,
        // 7.9 becomes 7.4 and then 7, with a weight of 0 for the next pixel.
        const float u = std::clamp(t.u.At(fromX, fromY) * depth - 0.5f, 0.0f, float(c.print->Width() - 1));
        const float v = std::clamp(t.v.At(fromX, fromY) * depth - 0.5f, 0.0f, float(c.print->Height() - 1));
        const int left = int(std::floor(u)), top = int(std::floor(v));
        const uint32_t texel = Between(c.print->Row(top) + left, c.print->Stride(), uint16_t((u - float(left)) * 256),
                                       uint16_t((v - float(top)) * 256));
        pixel = Multiply(All(texel), All(pixel))[0];
      }
      row[x] = pixels::Over(All(row[x]), All(pixel))[0];
    }
  }
}

}  // namespace

// An outline fades with its text.
uint32_t TextColors::Of(const TextMark& mark) const {
  // Marks with their own color and outlines take only the alpha of the text color, but the whole
  // tint. With text.a and tint.a both 0.5, their alpha is multiplied by 0.25.
  const Color faded = tint.WithAlpha(tint.a * text.a);
  return ToPixel(mark.ownColor ? mark.color * faded : mark.outline ? outline * faded : text * tint);
}

void PaintMarks(const Canvas& target, const PixelRect& box, int x, int y, std::span<const TextMark> marks,
                const TextColors& colors) {
  for (const TextMark& mark : marks) {
    const int left = x + mark.x, top = y + mark.y;
    const PixelRect area = box.Cut({left, top, left + mark.width, top + mark.height});
    if (area.Empty()) continue;
    const uint32_t color = colors.Of(mark);
    // A mark without coverage is a plain rectangle in its color.
    if (!mark.coverage) {
      for (int row = area.top; row < area.bottom; ++row) FillRow(target.Row(row) + area.left, area.Width(), color);
      continue;
    }
    const Four wide = All(color);
    for (int row = area.top; row < area.bottom; ++row) {
      // One byte per pixel in rows of mark.width, skipping what the box cut off: for row 2 of a
      // mark 12 wide that lost 3 columns on the left, the offset is 27.
      const uint8_t* coverage = mark.coverage + (row - top) * mark.width + (area.left - left);
      ForRow(target.Row(row) + area.left, area.Width(), [&](Four old, int i) {
        using Byte4 = uint8_t __attribute__((vector_size(4)));
        Byte4 bytes;
        // Four bytes are read even for a mark narrower than four pixels, so its coverage must be
        // readable that far.
        std::memcpy(&bytes, coverage + i, 4);
        const Four amount = __builtin_convertvector(bytes, Four);
        return Over(old, Scale(wide, Lanes(amount | amount << 16)));
      });
    }
  }
}

namespace {

// Paints in two passes: FindVisible goes from the last command to the first and drops what is
// hidden, then Paint walks that list from its back, which restores the original order. Both passes
// use scratch_.masks as a stack, so every BeginMask needs its EndMask. Bands that run at the same
// time need a scratch each.
class Band {
 public:
  Band(const Commands& commands, const Canvas& target, int width, int top, int bottom, BandScratch& scratch)
      : commands_(commands), target_(target), area_{0, top, width, bottom}, scratch_(scratch) {}

  void Paint() {
    FindVisible();
    for (size_t i = scratch_.visible.size(); i-- > 0;) {
      const Command& command = commands_.list[size_t(scratch_.visible[i])];
      if (command.kind == Command::BeginMask)
        BeginMask(command);
      else if (command.kind == Command::EndMask)
        EndMask(command);
      else
        PaintOne(command, target_, command.box.Cut(area_));
    }
  }

 private:
  // From the last command to the first: what lies under something opaque needs no painting.
  void FindVisible() {
    scratch_.visible.clear(), scratch_.solid.clear(), scratch_.masks.clear(), scratch_.saved.clear();
    scratch_.visible.reserve(commands_.list.capacity());  // what moves into the band must not make it grow
    scratch_.solid.reserve(kMostSolid);
    // Rows are stored four pixels at a time and can run up to three past the end, hence the spare
    // room.
    scratch_.line.resize(size_t(area_.right) + 8), scratch_.shape.resize(size_t(area_.right) + 8);
    for (size_t i = commands_.list.size(); i-- > 0;) {
      const Command& command = commands_.list[i];
      const PixelRect seen = command.box.Cut(area_);
      if (command.kind == Command::BeginMask) {  // what is inside a mask covers nothing outside
        // Walking backwards, the EndMask came first and noted how many rectangles there were;
        // going back to that number forgets those found inside the mask.
        scratch_.solid.resize(scratch_.masks.back());
        scratch_.masks.pop_back();
      }
      // One rectangle must cover the command alone; two that cover it only together don't hide it.
      const bool hidden = seen.Empty() || std::any_of(scratch_.solid.begin(), scratch_.solid.end(),
                                                      [&](const PixelRect& solid) { return solid.Covers(seen); });
      // Must come before the skip below, because the matching BeginMask pops its entry whether
      // hidden or not.
      if (command.kind == Command::EndMask) scratch_.masks.push_back(scratch_.solid.size());
      if (hidden) continue;
      scratch_.visible.push_back(int(i));
      const PixelRect solid = Solid(command).Cut(seen);
      if (solid.Area() >= kWorthwhile && scratch_.solid.size() < kMostSolid) scratch_.solid.push_back(solid);
    }
  }

  // Clear replaces pixels whatever its alpha, so it hides what is below even when it is
  // transparent. A tinted copy doesn't count, since the tint may lower its alpha.
  static PixelRect Solid(const Command& command) {
    if (command.kind == Command::Clear) return command.box;
    if (command.kind == Command::Fill && command.color >> 24 == 255) return command.box;
    if (command.kind == Command::Copy && command.look == Look::Plain)
      return command.print->Solid().Moved(command.x, command.y);
    return {};
  }

  // Canvas and area are parameters so that EndMask can paint a mask's shape into its own row
  // buffer with the same code.
  void PaintOne(const Command& c, const Canvas& to, const PixelRect& area) {
    if (area.Empty()) return;
    switch (c.kind) {
      case Command::Clear:
        for (int y = area.top; y < area.bottom; ++y) std::fill_n(to.Row(y) + area.left, area.Width(), c.color);
        break;
      case Command::Fill:
        for (int y = area.top; y < area.bottom; ++y) FillRow(to.Row(y) + area.left, area.Width(), c.color);
        break;
      case Command::Copy:
        PaintCopy(c, to, area);
        break;
      case Command::Shifted:
        PaintShifted(c, to, area, scratch_.line.data());
        break;
      case Command::Sampled:
        PaintSampled(c, commands_.placements[size_t(c.first)], to, area, scratch_.line.data());
        break;
      case Command::Edged:
        PaintEdged(c, commands_.shapes[size_t(c.first)], to, area, scratch_.line.data());
        break;
      case Command::Mesh:
        for (int i = 0; i < c.count; ++i) PaintTriangle(c, commands_.triangles[size_t(c.first + i)], to, area);
        break;
      case Command::Text: {
        const TextInk& text = commands_.texts[size_t(c.first)];
        PaintMarks(to, area, c.x, c.y, std::span(commands_.marks).subspan(text.first, text.count), text.colors);
        break;
      }
      case Command::Video:
      case Command::BeginMask:
      case Command::EndMask:
        break;
    }
  }

  // What is inside a mask is painted as if there were none; at its end, the old pixels come back outside its shape.
  void BeginMask(const Command& command) {
    const PixelRect area = command.box.Cut(area_);
    // Notes where this mask's pixels start, so that nested masks can stack theirs behind.
    scratch_.masks.push_back(scratch_.saved.size());
    for (int y = area.top; y < area.bottom; ++y)
      scratch_.saved.insert(scratch_.saved.end(), target_.Row(y) + area.left, target_.Row(y) + area.right);
    // Spare pixels let EndMask load a full group of four at the end of the last row.
    scratch_.saved.insert(scratch_.saved.end(), 4, 0);
  }

  void EndMask(const Command& command) {
    const PixelRect area = command.box.Cut(area_);
    const uint32_t* saved = &scratch_.saved[scratch_.masks.back()];
    for (int y = area.top; y < area.bottom; ++y, saved += area.Width()) {
      uint32_t* shape = scratch_.shape.data();
      std::fill(shape + area.left, shape + area.right, 0);
      // With a stride of 0, every y leads to the same row, so one buffer serves the whole mask. It
      // must not be scratch_.line, which PaintOne may be using meanwhile.
      PaintOne(commands_.masks[size_t(command.first)], {shape, 0}, {area.left, y, area.right, y + 1});
      shape += area.left;
      // The shape's alpha decides: 255 keeps the new pixel, 0 brings back the saved one, and
      // values between mix them, which gives masks soft edges.
      ForRow(target_.Row(y) + area.left, area.Width(),
             [&](Four now, int i) { return Mix(Load(saved + i), now, Alpha(Load(shape + i))); });
    }
    // Drops this mask's pixels, so that those of the mask around it are last again.
    scratch_.saved.resize(scratch_.masks.back());
    scratch_.masks.pop_back();
  }

  // In pixels, such as 64 by 64. Together with the limit of 16 rectangles this bounds the time
  // spent on comparing; a rectangle left out only means that something hidden is painted anyway.
  static constexpr int64_t kWorthwhile = 4096;
  static constexpr size_t kMostSolid = 16;

  const Commands& commands_;
  const Canvas target_;
  const PixelRect area_;
  BandScratch& scratch_;
};

}  // namespace

void PaintBand(const Commands& commands, const Canvas& target, int width, int top, int bottom, BandScratch& scratch) {
  Band(commands, target, width, top, bottom, scratch).Paint();
}

}  // namespace sixfold::raster
