/*
 * Keeps textures on the graphics chip and uploads pixels only when a texture is new or its content
 * has another version. Prepare makes the textures and marks them as used in this frame; the
 * getters then fill them. NextFrame has to run before the drawing of each frame, because it counts
 * the frames, drops prints and videos that went unused, and empties the atlas when the font store
 * starts a new generation. Glyphs share the atlas, where PlaceOf gives each a field of its own.
 */
#include "engine/draw/DeviceTextures.h"

#include <algorithm>

#include "engine/draw/FontStore.h"

namespace sixfold::raster {
namespace {
constexpr uint32_t kFramesWithoutUse = 120;
}

SDL_BlendMode PremultipliedOver() {
  // The source's colours already contain its alpha, so they are added whole: result = source +
  // below * (1 - source alpha).
  return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                    SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
}

void DeviceTextures::NextFrame() {
  ++frame_;
  for (auto* kept : {&prints_, &videos_})
    std::erase_if(*kept, [&](const auto& entry) { return frame_ - entry.second.lastFrame > kFramesWithoutUse; });
  // Glyphs are known by the address of their coverage, which a new generation uses again.
  if (std::exchange(fontGeneration_, FontStore::Get().Generation()) != FontStore::Get().Generation()) EmptyAtlas();
}

bool DeviceTextures::Prepare(Kept& kept, uint32_t format, int access, int width, int height) {
  kept.lastFrame = frame_;
  // False means either that the old texture still fits or, below, that none could be made, so
  // callers must also look at the texture itself.
  if (kept.texture && kept.width == width && kept.height == height) return false;
  kept.texture.reset(SDL_CreateTexture(renderer_, format, access, width, height));
  kept.width = width, kept.height = height;
  if (!kept.texture) return false;
  SDL_SetTextureScaleMode(kept.texture.get(), SDL_ScaleModeLinear);
  return true;
}

const uint32_t* DeviceTextures::Whitened(const Print& print) {
  // The rim lies around the print in memory, so its top left pixel is one row up and one to the
  // left.
  const uint32_t* first = print.Row(-1) - 1;
  scratch_.resize(size_t(print.Stride()) * size_t(print.Height() + 2));
  std::transform(first, first + scratch_.size(), scratch_.begin(),
                 [](uint32_t pixel) { return (pixel >> 24) * 0x01010101u; });
  return scratch_.data();
}

SDL_Texture* DeviceTextures::Of(const Print& print, bool flat) {
  // The print and its silhouette have separate textures, at an even and an odd key.
  Kept& kept = prints_[print.Id() * 2 + flat];
  const bool fresh =
      Prepare(kept, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, print.Width() + 2, print.Height() + 2);
  if (kept.texture && (fresh || kept.version != print.Version()))
    SDL_UpdateTexture(kept.texture.get(), nullptr, flat ? Whitened(print) : print.Row(-1) - 1, print.Stride() * 4);
  kept.version = print.Version();
  return kept.texture.get();
}

SDL_Texture* DeviceTextures::Of(const VideoQuad& video) {
  const VideoPicture& picture = *video.picture;
  SDL_SetYUVConversionMode(picture.fullRange   ? SDL_YUV_CONVERSION_JPEG
                           : picture.wideGamut ? SDL_YUV_CONVERSION_BT709
                                               : SDL_YUV_CONVERSION_BT601);
  // A picture that changes its colour format gets another texture: id 5 in full range without wide
  // gamut has the key 22.
  Kept& kept = videos_[video.textureId * 4 + picture.fullRange * 2 + picture.wideGamut];
  const bool fresh = Prepare(kept, SDL_PIXELFORMAT_IYUV, SDL_TEXTUREACCESS_STATIC, picture.width, picture.height);
  if (kept.texture && (fresh || kept.version != video.version))
    SDL_UpdateYUVTexture(kept.texture.get(), nullptr, picture.y, picture.yStride, picture.u, picture.uvStride,
                         picture.v, picture.uvStride);
  kept.version = video.version;
  return kept.texture.get();
}

SDL_Texture* DeviceTextures::Layer(size_t index, int width, int height) {
  // Growing moves the owners but not the textures, so pointers to lower layers stay valid.
  if (index >= layers_.size()) layers_.resize(index + 1);
  Prepare(layers_[index], SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, width, height);
  return layers_[index].texture.get();
}

// --- Glyphs. They are drawn on whole pixels and never scaled, so they need no gaps between them.

SDL_Texture* DeviceTextures::Atlas() {
  if (Prepare(atlas_, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, kAtlasSide, kAtlasSide))
    SDL_SetTextureScaleMode(atlas_.texture.get(), SDL_ScaleModeNearest);
  return atlas_.texture.get();
}

std::optional<SDL_Point> DeviceTextures::PlaceOf(const TextMark& glyph) {
  if (const auto known = glyphs_.find(glyph.coverage); known != glyphs_.end()) return known->second;
  // With next_.x at 2040 a glyph 12 wide would end at 2052, beyond 2048, so a new shelf starts
  // below the tallest glyph of this one.
  if (next_.x + glyph.width > kAtlasSide) next_ = {0, next_.y + std::exchange(shelfHeight_, 0)};
  if (next_.x + glyph.width > kAtlasSide || next_.y + glyph.height > kAtlasSide) return {};
  scratch_.resize(size_t(glyph.width) * glyph.height);
  std::transform(glyph.coverage, glyph.coverage + scratch_.size(), scratch_.begin(),
                 [](uint8_t coverage) { return coverage * 0x01010101u; });
  const SDL_Rect field{next_.x, next_.y, glyph.width, glyph.height};
  SDL_UpdateTexture(Atlas(), &field, scratch_.data(), glyph.width * 4);
  next_.x += glyph.width;
  shelfHeight_ = std::max(shelfHeight_, int(glyph.height));
  return glyphs_[glyph.coverage] = {field.x, field.y};
}

void DeviceTextures::EmptyAtlas() {
  // The texture keeps its old pixels until new glyphs overwrite them. Quads that use old places
  // must be sent before this.
  glyphs_.clear();
  next_ = {};
  shelfHeight_ = 0;
}

}  // namespace sixfold::raster
