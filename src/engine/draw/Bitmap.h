// Pixels in memory: 32 bits each, 0xAARRGGBB, colours premultiplied by alpha, top row first.
#pragma once
#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "engine/core/Geometry.h"
#include "engine/draw/PixelMemory.h"

namespace sixfold {

// A packed picture holds the pixels as they lie in memory, in a gzip stream after a signature and the size. It is as
// small as a PNG file and loads several times as fast. The build packs every picture (tools/pack_pictures.cpp).
inline constexpr std::string_view kPackedExtension = ".pixels";

class Bitmap {
 public:
  Bitmap() = default;
  Bitmap(int width, int height);  // all transparent
  // A view of pixels owned elsewhere, such as a window's surface. `stride` is the distance between rows, in pixels.
  static Bitmap Over(uint32_t* pixels, int width, int height, int stride);

  // PNG files and packed pictures. Empty when the file is missing or broken.
  static Bitmap Load(const std::string& path);
  static Bitmap Decode(std::span<const std::byte> file);
  bool SavePng(const std::string& path) const;
  bool SavePacked(const std::string& path) const;

  bool Empty() const { return width_ <= 0 || height_ <= 0; }
  int Width() const { return width_; }
  int Height() const { return height_; }
  int Stride() const { return stride_; }
  uint32_t* Row(int y) { return pixels_ + ptrdiff_t(y) * stride_; }
  const uint32_t* Row(int y) const { return pixels_ + ptrdiff_t(y) * stride_; }
  Color At(int x, int y) const;  // not premultiplied

 private:
  PixelMemory<uint32_t> own_;
  uint32_t* pixels_ = nullptr;
  int width_ = 0, height_ = 0, stride_ = 0;
};

// A colour as one premultiplied pixel, and back.
uint32_t ToPixel(Color color);
Color FromPixel(uint32_t pixel);

}  // namespace sixfold
