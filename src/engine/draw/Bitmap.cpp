/*
 * Loads and saves pictures as PNG or in a packed format, and converts between plain colours and
 * premultiplied pixels. Load reads the whole file and Decode picks the format by its first eight
 * bytes, so a file's name plays no part. Both decoders check the size before they allocate, and
 * return an empty bitmap on failure. PNG holds plain colours, so they are multiplied by alpha
 * after decoding and divided by it before saving; the packed format keeps the pixels as they lie
 * in memory.
 */
#include "engine/draw/Bitmap.h"

#include <spng.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <fstream>
#include <vector>

#include "engine/draw/Pixels.h"
#include "engine/platform/Gzip.h"

namespace sixfold {
namespace {

constexpr int kMaxSide = 16384;
// 2^26 pixels of four bytes take 256 MB. The side limit alone would allow four times as many.
constexpr int64_t kMaxPixels = 1 << 26;
constexpr uint8_t kSignature[8] = {0x89, 'P', 'N', 'G', '\r', '\n', 0x1A, '\n'};

uint32_t Premultiplied(uint32_t r, uint32_t g, uint32_t b, uint32_t a) {
  // Divides by 255 with rounding but without a division. For c = 200 and a = 128 the first sum is
  // 25728; adding its 256th, 100, and shifting gives 100, and 25600 / 255 is 100.4.
  const auto times = [a](uint32_t c) { return (c * a + 128 + ((c * a + 128) >> 8)) >> 8; };
  return a << 24 | times(r) << 16 | times(g) << 8 | times(b);
}

using PngContext = std::unique_ptr<spng_ctx, decltype(&spng_ctx_free)>;

Bitmap DecodePng(std::span<const uint8_t> file) {
  const PngContext png(spng_ctx_new(SPNG_CTX_IGNORE_ADLER32), spng_ctx_free);  // each chunk has its own checksum
  spng_set_image_limits(png.get(), kMaxSide, kMaxSide);
  spng_set_png_buffer(png.get(), file.data(), file.size());
  spng_ihdr header;
  if (spng_get_ihdr(png.get(), &header) != 0 || int64_t(header.width) * header.height > kMaxPixels) return {};
  Bitmap result(int(header.width), int(header.height));
  const std::span pixels(result.Row(0), size_t(header.width) * header.height);
  if (spng_decode_image(png.get(), pixels.data(), pixels.size_bytes(), SPNG_FMT_RGBA8, SPNG_DECODE_TRNS) != 0)
    return {};
  if (spng_decode_chunks(png.get()) != 0) return {};  // the file is cut off after its pixels
  // The decoder writes the bytes R, G, B, A, so red is lowest in a little-endian word, while the
  // result has blue there.
  for (uint32_t& pixel : pixels) pixel = Premultiplied(pixel & 255, pixel >> 8 & 255, pixel >> 16 & 255, pixel >> 24);
  return result;
}

struct PackedHeader {
  uint8_t signature[8] = {0x89, 'P', 'I', 'X', 'E', 'L', 'S', 1};
  int32_t width = 0, height = 0;
};

Bitmap DecodePacked(std::span<const uint8_t> file) {
  PackedHeader header;
  // The signature must be compared first, because the copy overwrites the expected one.
  if (file.size() < sizeof header || !std::ranges::equal(header.signature, file.first(8))) return {};
  std::memcpy(&header, file.data(), sizeof header);
  const auto [shorter, longer] = std::minmax(header.width, header.height);
  if (shorter <= 0 || longer > kMaxSide || int64_t(shorter) * longer > kMaxPixels) return {};
  Bitmap result(header.width, header.height);
  const std::span pixels(reinterpret_cast<uint8_t*>(result.Row(0)), size_t(header.width) * header.height * 4);
  return Gzip::UnpackInto(file.subspan(sizeof header), pixels) ? std::move(result) : Bitmap();
}

}  // namespace

Bitmap::Bitmap(int width, int height)
    : own_(NewPixels<uint32_t>(size_t(width) * height)),
      pixels_(own_.get()),
      width_(width),
      height_(height),
      stride_(width) {}

Bitmap Bitmap::Over(uint32_t* pixels, int width, int height, int stride) {
  Bitmap view;
  // own_ stays empty, so the view frees nothing, and the pixels must outlive it.
  view.pixels_ = pixels, view.width_ = width, view.height_ = height, view.stride_ = stride;
  return view;
}

Bitmap Bitmap::Load(const std::string& path) {
  std::FILE* file = std::fopen(path.c_str(), "rb");
  if (!file) return {};
  std::vector<std::byte> bytes;
  std::fseek(file, 0, SEEK_END);
  const long size = std::ftell(file);
  std::rewind(file);
  // If ftell fails it gives -1 and the buffer stays empty; Decode then rejects it as shorter than
  // a signature.
  if (size > 0) bytes.resize(size_t(size));
  const bool whole = std::fread(bytes.data(), 1, bytes.size(), file) == bytes.size();
  std::fclose(file);
  return whole ? Decode(bytes) : Bitmap();
}

Bitmap Bitmap::Decode(std::span<const std::byte> file) {
  const std::span bytes(reinterpret_cast<const uint8_t*>(file.data()), file.size());
  if (bytes.size() < 8) return {};
  return std::equal(kSignature, kSignature + 8, bytes.data()) ? DecodePng(bytes) : DecodePacked(bytes);
}

bool Bitmap::SavePng(const std::string& path) const {
  if (Empty()) return false;
  std::vector<uint8_t> rgba;
  rgba.reserve(size_t(width_) * height_ * 4);
  for (int y = 0; y < height_; ++y)
    for (int x = 0; x < width_; ++x) {
      const Color c = At(x, y);
      // FromPixel caps the colours at 1, so the rounded value fits a byte.
      for (const float channel : {c.r, c.g, c.b, c.a}) rgba.push_back(uint8_t(channel * 255 + 0.5f));
    }

  std::FILE* out = std::fopen(path.c_str(), "wb");
  if (!out) return false;
  const PngContext png(spng_ctx_new(SPNG_CTX_ENCODER), spng_ctx_free);
  spng_ihdr header{uint32_t(width_), uint32_t(height_), 8, SPNG_COLOR_TYPE_TRUECOLOR_ALPHA};
  spng_set_png_file(png.get(), out);
  spng_set_ihdr(png.get(), &header);
  spng_set_option(png.get(), SPNG_IMG_COMPRESSION_LEVEL, 2);
  const bool written = spng_encode_image(png.get(), rgba.data(), rgba.size(), SPNG_FMT_PNG, SPNG_ENCODE_FINALIZE) == 0;
  // fclose must run even after a failed encoding, and its own result counts: it writes out what is
  // still buffered.
  return std::fclose(out) == 0 && written;
}

bool Bitmap::SavePacked(const std::string& path) const {
  if (Empty()) return false;
  constexpr int kLevel = 6;
  std::string plain;
  plain.reserve(size_t(width_) * height_ * 4);
  // Row by row, because the stride of a view may be larger than its width.
  for (int y = 0; y < height_; ++y) plain.append(reinterpret_cast<const char*>(Row(y)), size_t(width_) * 4);
  const PackedHeader header{.width = width_, .height = height_};
  std::ofstream out(path, std::ios::binary);
  out.write(reinterpret_cast<const char*>(&header), sizeof header) << AsText(Gzip::Pack(AsBytes(plain), kLevel));
  out.close();
  return out.good();
}

Color Bitmap::At(int x, int y) const {
  if (x < 0 || y < 0 || x >= width_ || y >= height_) return kClear;
  return FromPixel(Row(y)[x]);
}

uint32_t ToPixel(Color color) {
  const auto byte = [](float value) { return uint32_t(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f); };
  // Red 1 at alpha 0.5 becomes the bytes 255 and 128, and so the pixel 0x80800000.
  return Premultiplied(byte(color.r), byte(color.g), byte(color.b), byte(color.a));
}

Color FromPixel(uint32_t pixel) {
  const float alpha = float(pixel >> 24);
  // Without alpha the colour is lost, and the division below would be by zero.
  if (alpha == 0) return kClear;
  return {std::min(1.0f, float(pixel >> 16 & 255) / alpha), std::min(1.0f, float(pixel >> 8 & 255) / alpha),
          std::min(1.0f, float(pixel & 255) / alpha), alpha / 255};
}

}  // namespace sixfold
