/*
 * Makes textures from files, bitmaps or nothing, and replaces their contents while they live. The
 * three factories fill a `Body` and pass it to the private constructor, which enters it in the
 * `PictureStore`; the destructor takes it out again. Pictures from files are not decoded here
 * unless their size cannot be read from the header. `AlphaAt` has the store read what it needs on
 * demand.
 */
#include "engine/draw/Texture.h"

#include <algorithm>
#include <cstdio>

#include "engine/draw/PictureStore.h"

namespace sixfold {

using namespace raster;

namespace {

// The size in the file's header, or that of the decoded picture.
Vec2 ReadSize(const std::string& path) {
  // A PNG's first 24 bytes end with its width and height, four bytes each, highest first, so no
  // decoding is needed: 0, 0, 4, 0 gives 1024.
  uint8_t head[24] = {};
  if (std::FILE* file = std::fopen(path.c_str(), "rb")) {
    const size_t got = std::fread(head, 1, sizeof head, file);
    std::fclose(file);
    const auto number = [&](int at) {
      return float(head[at] << 24 | head[at + 1] << 16 | head[at + 2] << 8 | head[at + 3]);
    };
    if (got == sizeof head && head[1] == 'P' && head[2] == 'N' && head[3] == 'G') return {number(16), number(20)};
  }
  const Bitmap pixels = Bitmap::Load(path);
  return {float(pixels.Width()), float(pixels.Height())};
}

Vec2 SizeOf(const Bitmap& pixels) { return {float(pixels.Width()), float(pixels.Height())}; }

}  // namespace

Texture::Texture(std::unique_ptr<Body> body) : body_(std::move(body)) { PictureStore::Get().Add(*body_); }
Texture::~Texture() { PictureStore::Get().Remove(*body_); }

std::shared_ptr<Texture> Texture::FromFile(std::string path, Vec2 size) {
  auto body = std::make_unique<Body>();
  // The path is still needed here, so it is moved only afterwards.
  body->size = size == Vec2() ? ReadSize(path) : size;
  body->path = std::move(path);
  return std::shared_ptr<Texture>(new Texture(std::move(body)));
}

std::shared_ptr<Texture> Texture::FromBitmap(Bitmap pixels, Vec2 size) {
  auto texture = Dynamic(size == Vec2() ? SizeOf(pixels) : size);
  texture->SetPicture(std::move(pixels));
  return texture;
}

std::shared_ptr<Texture> Texture::Dynamic(Vec2 size) {
  auto body = std::make_unique<Body>();
  body->size = size;
  return std::shared_ptr<Texture>(new Texture(std::move(body)));
}

Vec2 Texture::Size() const { return body_->size; }

void Texture::SetPicture(Bitmap pixels) {
  body_->whole.pixels = std::move(pixels);
  body_->whole.read = true;
  // A video frame left here would make `AlphaAt` answer 1 everywhere.
  body_->video = {};
  ++body_->version;
}

void Texture::SetPicture(VideoPicture picture) {
  body_->whole = {};
  body_->video = std::move(picture);
  ++body_->version;
}

float Texture::AlphaAt(Vec2 point) const {
  if (point.x < 0 || point.y < 0 || point.x >= 1 || point.y >= 1) return 0;
  if (body_->video.y) return 1;
  const PictureStore& store = PictureStore::Get();
  // Either size will do for a tap. The whole picture is read only if there is no half one.
  if (body_->whole.pixels.Empty()) store.Read(*body_, body_->half);
  if (body_->half.pixels.Empty()) store.Read(*body_, body_->whole);
  const Bitmap& pixels = body_->whole.pixels.Empty() ? body_->half.pixels : body_->whole.pixels;
  return pixels.At(int(point.x * float(pixels.Width())), int((1 - point.y) * float(pixels.Height()))).a;
}

}  // namespace sixfold
