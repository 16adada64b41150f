// A print: a picture resampled to exactly the size in which it is drawn. For the drawing code only.
#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/draw/Bitmap.h"
#include "engine/draw/Texture.h"

namespace sixfold::raster {

// A rectangle of whole pixels, y down. `right` and `bottom` are exclusive.
struct PixelRect {
  int left = 0, top = 0, right = 0, bottom = 0;
  constexpr bool operator==(const PixelRect&) const = default;
  constexpr int Width() const { return right - left; }
  constexpr int Height() const { return bottom - top; }
  constexpr bool Empty() const { return left >= right || top >= bottom; }
  constexpr int64_t Area() const { return Empty() ? 0 : int64_t(Width()) * Height(); }
  constexpr PixelRect Cut(const PixelRect& o) const {
    return {std::max(left, o.left), std::max(top, o.top), std::min(right, o.right), std::min(bottom, o.bottom)};
  }
  constexpr bool Covers(const PixelRect& o) const {
    return left <= o.left && top <= o.top && right >= o.right && bottom >= o.bottom;
  }
  constexpr PixelRect Moved(int x, int y) const { return {left + x, top + y, right + x, bottom + y}; }
};

// A row's coverage: pixels outside [begin, end) are transparent, and those in [solidBegin, solidEnd) are opaque.
struct RowSpan {
  uint16_t begin = 0, solidBegin = 0, solidEnd = 0, end = 0;
};

class Print {
 public:
  Print(int width, int height);

  int Width() const { return width_; }
  int Height() const { return height_; }
  int Stride() const { return stride_; }
  uint64_t Id() const { return id_; }            // never used again, unlike its address
  uint32_t Version() const { return version_; }  // counts the calls of MeasureSolid
  // A transparent pixel surrounds the picture, so that sampling between pixels needs no care at the edges, and rows may
  // be read three pixels too far.
  uint32_t* Row(int y) { return pixels_.get() + ptrdiff_t(y + 1) * stride_ + 1; }
  const uint32_t* Row(int y) const { return pixels_.get() + ptrdiff_t(y + 1) * stride_ + 1; }
  const RowSpan& Span(int y) const { return spans_[size_t(y)]; }
  const PixelRect& Solid() const { return solid_; }  // a large opaque part
  size_t Bytes() const { return size_t(stride_) * (height_ + 2) * 4; }

  void Clear();
  void MeasureRows(int begin, int end);     // after the pixels of these rows changed
  void MarkRowsOpaque(int begin, int end);  // instead of measuring them
  void MeasureSolid();                      // after all rows were measured

 private:
  int width_, height_, stride_;
  PixelMemory<uint32_t> pixels_;
  std::vector<RowSpan> spans_;
  PixelRect solid_;
  static inline uint64_t lastId_ = 0;
  uint64_t id_ = ++lastId_;
  uint32_t version_ = 0;
};

// A part of a picture, in fractional pixels from its top left corner.
struct SourceRect {
  float left = 0, top = 0, right = 0, bottom = 0;
  constexpr bool operator==(const SourceRect&) const = default;
};

// Fills the rows `begin` to `end` of the field `to` of a print with the part, shrunk or enlarged to that size.
void Resample(const Bitmap& from, const SourceRect& part, Print& print, const PixelRect& to, int begin, int end);
// `shown` is the picture that the print shows so far, or an empty one.
void Resample(const VideoPicture& from, const VideoPicture& shown, const SourceRect& part, Print& print,
              const PixelRect& to, int begin, int end);

}  // namespace sixfold::raster
