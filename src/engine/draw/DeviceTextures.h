// The graphics chip's copies of prints, glyphs and video pictures. Everything can be uploaded again at any time.
#pragma once
#include <SDL.h>

#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/draw/Commands.h"

namespace sixfold::raster {

SDL_BlendMode PremultipliedOver();

// Each getter returns null if the chip refuses the texture.
class DeviceTextures {
 public:
  static constexpr int kAtlasSide = 2048;

  explicit DeviceTextures(SDL_Renderer* renderer) : renderer_(renderer) {}
  void NextFrame();  // drops what has not been drawn for a while

  // With the print's transparent rim: two pixels wider and higher. `flat`: its shape in white.
  SDL_Texture* Of(const Print& print, bool flat);
  SDL_Texture* Of(const VideoQuad& video);
  SDL_Texture* Layer(size_t index, int width, int height);  // a render target, for masks

  SDL_Texture* Atlas();
  std::optional<SDL_Point> PlaceOf(const TextMark& glyph);  // in the atlas; null when that is full
  void EmptyAtlas();

 private:
  struct Destroy {
    void operator()(SDL_Texture* texture) const { SDL_DestroyTexture(texture); }
  };
  struct Kept {
    std::unique_ptr<SDL_Texture, Destroy> texture;
    int width = 0, height = 0;
    uint32_t version = 0, lastFrame = 0;
  };
  bool Prepare(Kept& kept, uint32_t format, int access, int width, int height);  // true if the texture is a new one
  const uint32_t* Whitened(const Print& print);

  SDL_Renderer* renderer_;
  uint32_t frame_ = 0;
  std::unordered_map<uint64_t, Kept> prints_, videos_;
  std::vector<Kept> layers_;
  std::vector<uint32_t> scratch_;

  // The atlas fills in shelves, from the top left.
  Kept atlas_;
  std::unordered_map<const uint8_t*, SDL_Point> glyphs_;
  SDL_Point next_{};
  int shelfHeight_ = 0;
  uint32_t fontGeneration_ = 0;
};

}  // namespace sixfold::raster
