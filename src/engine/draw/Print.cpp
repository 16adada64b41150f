/*
 * Resamples bitmaps and video pictures to exactly the size in which they are drawn, and measures
 * which parts of the result are opaque. Taps::Build works out, for one axis, which source pixels
 * count for each target pixel; both Resample functions build one set for columns and one for rows,
 * sum the rows first and then sum across. They fill a strip of rows at a time and keep their
 * scratch data per thread. Afterwards the spans of all rows must be set, by MeasureRows or
 * MarkRowsOpaque, before MeasureSolid reads them.
 */
#include "engine/draw/Print.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <span>
#include <tuple>
#include <utility>

#include "engine/draw/Pixels.h"

namespace sixfold::raster {
namespace {

using Lane4 = float __attribute__((vector_size(16)));
using Byte4 = uint8_t __attribute__((vector_size(4)));
using Int4 = int32_t __attribute__((vector_size(16)));

Lane4 ToFloats(uint32_t pixel) { return __builtin_convertvector(std::bit_cast<Byte4>(pixel), Lane4); }

// Rounded, and brought back to where a premultiplied pixel may lie: a sharp filter swings beyond it.
uint32_t ToPixel(Lane4 value) {
  const Lane4 none = {}, full = {255, 255, 255, 255};
  value = value > none ? value : none;
  value = value < full ? value : full;
  // Lane 3 is the alpha. No color may exceed it in a premultiplied pixel: with an alpha of 100.2,
  // a red of 103.7 is lowered to 100.2 and stored as 100.
  const Lane4 alpha = {value[3], value[3], value[3], value[3]};
  value = value < alpha ? value : alpha;
  return std::bit_cast<uint32_t>(__builtin_convertvector(__builtin_convertvector(value + 0.5f, Int4), Byte4));
}

// The weighted sum of consecutive rows, one for each weight.
void SumRows(const uint32_t* first, ptrdiff_t stride, std::span<const float> weights, std::span<Lane4> sums) {
  using Lane16 = float __attribute__((vector_size(64)));
  using Byte16 = uint8_t __attribute__((vector_size(16)));
  // Four pixels, or sixteen floats, are summed at once; the last one to three are done singly, so
  // nothing is read or written past the end of `sums`.
  size_t x = 0;
  for (; x + 4 <= sums.size(); x += 4) {
    Lane16 sum = {};
    for (ptrdiff_t row = 0; const float weight : weights)
      sum += __builtin_convertvector(Byte16(pixels::Load(first + row++ * stride + x)), Lane16) * weight;
    std::memcpy(&sums[x], &sum, sizeof sum);
  }
  for (; x < sums.size(); ++x) {
    sums[x] = Lane4{};
    for (ptrdiff_t row = 0; const float weight : weights) sums[x] += ToFloats((first + row++ * stride)[x]) * weight;
  }
}

// Which source pixels make up each pixel of one axis, and how much each counts.
struct Taps {
  struct Pixel {
    // `weights` is the index of the pixel's first entry in both lists below, which run in
    // parallel.
    int first, count, weights;
  };
  std::vector<Pixel> pixels;
  std::vector<float> weights;
  std::vector<uint16_t> parts;  // the same in 256ths
  int first = 0, end = 0;       // all source pixels that are used

  // For the pixels `begin` to `stop` of an axis `size` long, onto which `from` to `to` of the source is drawn.
  void Build(float from, float to, int sourceSize, int begin, int stop, int size, float (*filter)(float, float));

  // The source pixels behind the pixels `begin` to `stop`, counted from the first one built.
  std::pair<int, int> Reach(int begin, int stop) const {
    // Either end may reach further left, since a mirrored part, with `from` above `to`, runs
    // backwards through the source.
    const Pixel &a = pixels[size_t(begin)], &b = pixels[size_t(stop - 1)];
    return {std::min(a.first, b.first), std::max(a.first + a.count, b.first + b.count)};
  }

  std::span<const float> WeightsOf(const Pixel& pixel) const {
    return {&weights[size_t(pixel.weights)], size_t(pixel.count)};
  }

  // The arguments of the last Build. At first the filter in it is null, so the first call can't be
  // mistaken for a repeated one.
  std::tuple<float, float, int, int, int, int, float (*)(float, float)> builtFor;
};

// Filters: the weight of a source pixel so far from the middle, where one target pixel is as wide as `wide` of them.
float Sharp(float distance, float wide) {
  const float x = std::fabs(distance) / wide;
  if (x < 1) return (1.5f * x - 2.5f) * x * x + 1;
  // The weight is negative here, for example -0.0625 at 1.5, which keeps edges crisp but lets sums
  // leave the range of a byte; ToPixel brings them back.
  if (x < 2) return ((-0.5f * x + 2.5f) * x - 4) * x + 2;
  return 0;
}
// How much of a source pixel lies under the target pixel. With `wide` at 3, a distance of 1 counts
// fully, 1.5 counts half and 2 nothing; at 1 this is plain linear interpolation.
float Area(float distance, float wide) { return std::clamp(wide / 2 + 0.5f - std::fabs(distance), 0.0f, 1.0f); }

void Taps::Build(float from, float to, int sourceSize, int begin, int stop, int size, float (*filter)(float, float)) {
  const std::tuple arguments{from, to, sourceSize, begin, stop, size, filter};
  if (std::exchange(builtFor, arguments) == arguments) return;  // each strip of a picture has the same columns
  pixels.clear(), weights.clear(), parts.clear();
  const float step = (to - from) / float(size);
  // When enlarging, the step is below one source pixel, but the filter must not get narrower than
  // one or it could miss all of them.
  const float wide = std::max(1.0f, std::fabs(step));
  // The tolerance absorbs rounding errors in the part: one from 9.9995 to 20.0005 uses the pixels
  // 10 to 19 and lets no neighbor bleed in. The clamps leave at least one pixel, even for an empty
  // part.
  const int lowest = std::clamp(int(std::floor(std::min(from, to) + 0.001f)), 0, sourceSize - 1);
  const int highest = std::clamp(int(std::ceil(std::max(from, to) - 0.001f)) - 1, lowest, sourceSize - 1);
  first = sourceSize, end = 0;
  for (int i = begin; i < stop; ++i) {
    const float center = from + (float(i) + 0.5f) * step;
    // The pixels whose middles are within two widths of the center, as far as Sharp reaches. They
    // may lie outside the source.
    const int a = int(std::ceil(center - 2 * wide - 0.5f)), b = int(std::floor(center + 2 * wide - 0.5f));
    int low = std::clamp(a, lowest, highest), high = std::clamp(b, lowest, highest);
    const size_t start = weights.size();
    weights.resize(start + size_t(high - low + 1));
    float sum = 0;
    for (int s = a; s <= b; ++s) {  // beyond the edge the last pixel goes on
      const float weight = filter(float(s) + 0.5f - center, wide);
      weights[start + size_t(std::clamp(s, low, high) - low)] += weight;
      sum += weight;
    }
    // A narrow filter leaves the outer pixels without weight.
    for (; low < high && weights.back() == 0; --high) weights.pop_back();
    for (; low < high && weights[start] == 0; ++low) weights.erase(weights.begin() + ptrdiff_t(start));
    // The parts of a pixel must add up to exactly 256, or a plain area would change its brightness
    // and the 16-bit sums in Plane::Fill could overflow. `left` is what remains to be given out.
    int left = 256;
    for (size_t w = start; w < weights.size(); ++w) {
      weights[w] /= sum;
      const int part = std::clamp(int(weights[w] * 256 + 0.5f), 0, left);
      parts.push_back(uint16_t(part)), left -= part;
    }
    // The middle pixel gets what rounding left over: three equal weights give 85 each, 255 in all,
    // so the middle one becomes 86.
    parts[start + size_t(high - low) / 2] += uint16_t(left);
    pixels.push_back({low, high - low + 1, int(start)});
    first = std::min(first, low), end = std::max(end, high + 1);
  }
}

}  // namespace

// A row has room for a border pixel on each side and three spare ones, rounded up to a multiple of
// four: a width of 10 needs 15 and gets 16. NewPixels clears the memory, so the border starts out
// transparent. Widths have to fit the 16 bits of a RowSpan.
Print::Print(int width, int height)
    : width_(width),
      height_(height),
      stride_((width + 2 + 3 + 3) & ~3),
      pixels_(NewPixels<uint32_t>(size_t(stride_) * (height + 2))),
      spans_(size_t(height)) {}

void Print::Clear() { std::fill_n(pixels_.get(), size_t(stride_) * (height_ + 2), 0); }

// Trims the transparent pixels at both ends, then looks for the longest opaque run between them;
// of equally long runs the first wins. In a fully transparent row all four values end up at the
// width, so both ranges are empty.
void Print::MeasureRows(int begin, int end) {
  for (int y = begin; y < end; ++y) {
    const uint32_t* row = Row(y);
    int from = 0, to = width_;
    while (from < to && row[from] == 0) ++from;
    while (to > from && row[to - 1] == 0) --to;
    int bestBegin = from, bestEnd = from;
    for (int x = from; x < to;) {
      while (x < to && row[x] >> 24 != 255) ++x;
      const int start = x;
      while (x < to && row[x] >> 24 == 255) ++x;
      if (x - start > bestEnd - bestBegin) bestBegin = start, bestEnd = x;
    }
    spans_[size_t(y)] = {uint16_t(from), uint16_t(bestBegin), uint16_t(bestEnd), uint16_t(to)};
  }
}

void Print::MarkRowsOpaque(int begin, int end) {
  // The pixels aren't looked at, so the caller must know that each of them has an alpha of 255.
  std::fill(spans_.begin() + begin, spans_.begin() + end, RowSpan{0, 0, uint16_t(width_), uint16_t(width_)});
}

// Grows a rectangle row by row, each time towards the side that leaves the larger area, and keeps
// the largest seen. It is always the intersection of solid runs, so it holds opaque pixels only.
// With solid runs of 2 to 8, 0 to 10 and 9 to 10 in three rows, it starts with 10 pixels, takes in
// the upper row for 12, and finds nothing in common with the lower one. If the middle row has no
// solid run, the result is empty. There must be at least one row.
void Print::MeasureSolid() {
  ++version_;
  solid_ = {};
  const int middle = height_ / 2;
  // From the middle row outwards; narrower rows are taken in as long as the area grows.
  PixelRect now{spans_[size_t(middle)].solidBegin, middle, spans_[size_t(middle)].solidEnd, middle + 1};
  int up = middle - 1, down = middle + 1;
  while (!now.Empty()) {
    // Kept aside, as the area may shrink for some rows and still grow past the old best later.
    if (now.Area() > solid_.Area()) solid_ = now;
    const auto with = [&](int y) {
      const RowSpan& span = spans_[size_t(y)];
      return PixelRect{std::max<int>(now.left, span.solidBegin), std::min(now.top, y),
                       std::min<int>(now.right, span.solidEnd), std::max(now.bottom, y + 1)};
    };
    // Past the last row on a side the candidate is empty, so the loop ends when both sides are
    // used up.
    const PixelRect above = up >= 0 ? with(up) : PixelRect(), below = down < height_ ? with(down) : PixelRect();
    const bool upwards = above.Area() > below.Area();
    now = upwards ? above : below;
    upwards ? --up : ++down;
  }
}

void Resample(const Bitmap& from, const SourceRect& part, Print& print, const PixelRect& to, int begin, int end) {
  const int left = int(part.left), top = int(part.top);
  const PixelRect same{left, top, left + to.Width(), top + to.Height()};
  // A part on whole pixels that keeps its size is copied unfiltered. The casts above cut off
  // fractions, so a part that starts at 3.5 differs from `same` and is resampled.
  if (part == SourceRect{float(same.left), float(same.top), float(same.right), float(same.bottom)}) {
    for (int y = begin; y < end; ++y)
      std::copy_n(from.Row(top + y - to.top) + left, to.Width(), print.Row(y) + to.left);
    return;
  }
  struct Scratch {
    Taps across, down;
    std::vector<Lane4> sums;
  };
  // Strips can be made on several threads at once, and each thread keeps its taps for the next
  // strip.
  thread_local Scratch scratch;
  auto& [across, down, sums] = scratch;
  across.Build(part.left, part.right, from.Width(), 0, to.Width(), to.Width(), Sharp);
  // Only the rows of this strip are built, so down.pixels[0] belongs to the row `begin`.
  down.Build(part.top, part.bottom, from.Height(), begin - to.top, end - to.top, to.Height(), Sharp);
  // Holds just the source columns in use; hence across.first is subtracted wherever it is indexed.
  sums.resize(size_t(across.end - across.first));
  for (int y = begin; y < end; ++y) {
    const Taps::Pixel& rows = down.pixels[size_t(y - begin)];
    SumRows(from.Row(rows.first) + across.first, from.Stride(), down.WeightsOf(rows), sums);
    uint32_t* out = print.Row(y) + to.left;
    for (const Taps::Pixel& pixel : across.pixels) {
      Lane4 sum = {};
      const Lane4* source = &sums[size_t(pixel.first - across.first)];
#pragma clang loop vectorize(disable) unroll(disable)  // there are only a few
      for (const float weight : across.WeightsOf(pixel)) sum += *source++ * weight;
      *out++ = ToPixel(sum);
    }
  }
}

namespace {

// One plane of a video picture, brought to the target's size row by row.
struct Plane {
  const uint8_t* pixels;
  int stride;
  Taps across, down;
  std::vector<uint16_t> sums;
  std::vector<float> row;

  void Start(const uint8_t* from, int fromStride, int width, int height, const SourceRect& part, const PixelRect& to,
             int begin, int end) {
    pixels = from, stride = fromStride;
    across.Build(part.left, part.right, width, 0, to.Width(), to.Width(), Area);
    down.Build(part.top, part.bottom, height, begin - to.top, end - to.top, to.Height(), Area);
    row.resize(size_t(to.Width()));
  }

  // Whether the source of a tile is the same in the plane of an earlier picture.
  bool Unchanged(const uint8_t* earlier, const PixelRect& tile) const {
    const auto [left, right] = across.Reach(tile.left, tile.right);
    const auto [top, bottom] = down.Reach(tile.top, tile.bottom);
    for (ptrdiff_t at = ptrdiff_t(top) * stride + left; at < ptrdiff_t(bottom) * stride; at += stride)
      if (std::memcmp(pixels + at, earlier + at, size_t(right - left)) != 0) return false;
    return true;
  }

  // Sums the source rows in 16 bits, then the columns in 32. As parts add up to 256, the first sum
  // is at most 255 * 256 = 65280 and the second 65280 * 256, which the final factor turns back
  // into 255. `y` counts from the first row of the strip, and only the columns from `begin` to
  // `end` of `row` are written.
  void Fill(int y, int begin, int end) {
    const Taps::Pixel& rows = down.pixels[size_t(y)];
    const auto [left, right] = across.Reach(begin, end);
    const size_t size = size_t(right - left);
    sums.assign(size, 0);
    for (int i = 0; i < rows.count; ++i) {
      const uint16_t weight = down.parts[size_t(rows.weights + i)];
      const uint8_t* source = pixels + ptrdiff_t(rows.first + i) * stride + left;
      uint16_t* sum = sums.data();
      for (size_t x = 0; x < size; ++x) sum[x] = uint16_t(sum[x] + source[x] * weight);
    }
    for (int x = begin; x < end; ++x) {
      const Taps::Pixel& pixel = across.pixels[size_t(x)];
      const uint16_t *source = &sums[size_t(pixel.first - left)], *part = &across.parts[size_t(pixel.weights)];
      uint32_t sum = uint32_t(source[0]) * part[0];
#pragma clang loop vectorize(disable) unroll(disable)  // there are two or three
      for (int i = 1; i < pixel.count; ++i) sum += uint32_t(source[i]) * part[i];
      row[size_t(x)] = float(sum) * (1 / 65536.0f);
    }
  }
};

bool SameLayout(const VideoPicture& a, const VideoPicture& b) {
  const auto layout = [](const VideoPicture& p) {
    // An empty picture has no `y` plane, so it never matches a real one and everything is
    // converted.
    return std::tuple(p.y != nullptr, p.width, p.height, p.yStride, p.uvStride, p.fullRange, p.wideGamut);
  };
  return layout(a) == layout(b);
}

}  // namespace

void Resample(const VideoPicture& from, const VideoPicture& shown, const SourceRect& part, Print& print,
              const PixelRect& to, int begin, int end) {
  thread_local Plane luma, blue, red;
  // The color planes have half the resolution both ways, with odd sizes rounded up: a width of 5
  // has 3 color columns.
  const SourceRect half{part.left / 2, part.top / 2, part.right / 2, part.bottom / 2};
  const int halfWidth = (from.width + 1) / 2, halfHeight = (from.height + 1) / 2;
  luma.Start(from.y, from.yStride, from.width, from.height, part, to, begin, end);
  blue.Start(from.u, from.uvStride, halfWidth, halfHeight, half, to, begin, end);
  red.Start(from.v, from.uvStride, halfWidth, halfHeight, half, to, begin, end);

  // The shares of red and blue in the brightness, after BT.709 or BT.601.
  const float redShare = from.wideGamut ? 0.2126f : 0.299f, blueShare = from.wideGamut ? 0.0722f : 0.114f;
  // Without the full range, brightness runs from 16 to 235: (235 - 16) * 255 / 219 gives 255.
  const float scale = from.fullRange ? 1.0f : 255.0f / 219, black = from.fullRange ? 0.0f : 16.0f;
  const float swing = from.fullRange ? 1.0f : 255.0f / 224;
  const float toRed = 2 * (1 - redShare) * swing, toBlue = 2 * (1 - blueShare) * swing;
  const float greenShare = 1 - redShare - blueShare;
  // Green isn't stored. It follows from the brightness being the weighted sum of all three colors,
  // so the red and blue differences are taken off in proportion to their shares.
  const float redToGreen = toRed * redShare / greenShare, blueToGreen = toBlue * blueShare / greenShare;
  const auto byte = [](float value) { return uint32_t(int32_t(std::min(std::max(value, 0.0f), 255.0f) + 0.5f)); };
  // Rows of `area` count from `begin` and columns from to.left. An empty area does nothing, which
  // the loop over the tiles relies on.
  const auto convert = [&](const PixelRect& area) {
    for (int y = area.top; y < area.bottom && !area.Empty(); ++y) {
      for (Plane* plane : {&luma, &blue, &red}) plane->Fill(y, area.left, area.right);
      uint32_t* out = print.Row(begin + y) + to.left;
      const float *light = luma.row.data(), *cb = blue.row.data(), *cr = red.row.data();
      for (int x = area.left, right = area.right; x < right; ++x) {
        const float l = (light[x] - black) * scale, b = cb[x] - 128, r = cr[x] - 128;
        out[x] = 0xFF000000 | byte(l + toRed * r) << 16 | byte(l - redToGreen * r - blueToGreen * b) << 8 |
                 byte(l + toBlue * b);
      }
    }
  };
  const PixelRect all{0, 0, to.Width(), end - begin};
  // Tiles are compared by their source alone, so the print must still hold `shown`, drawn with the
  // same part and field.
  if (!SameLayout(from, shown)) return convert(all);

  // Most of a backdrop stands still, and its decoder repeats those parts exactly: only runs of changed tiles are made.
  constexpr int kTileWidth = 32, kTileHeight = 16;
  for (int top = 0; top < all.bottom; top += kTileHeight) {
    // Starts with no width at the left edge and grows with each changed tile.
    PixelRect run = all.Cut({0, top, 0, top + kTileHeight});
    for (int left = 0; left < all.right; left += kTileWidth) {
      const PixelRect tile = all.Cut({left, top, left + kTileWidth, top + kTileHeight});
      if (luma.Unchanged(shown.y, tile) && blue.Unchanged(shown.u, tile) && red.Unchanged(shown.v, tile)) {
        // Ends the run before this tile and starts an empty one behind it. If only the third of
        // four tiles is unchanged, 0 to 64 is converted here and 96 to 128 after the loop.
        convert(run);
        run.left = tile.right;
      }
      run.right = tile.right;
    }
    convert(run);
  }
}

}  // namespace sixfold::raster
