// Paints a frame's commands with the graphics chip, through SDL's renderer. For the drawing code and the window only.
//
// It takes the same commands as the processor's bands, so both give the same picture. Prints are uploaded as textures
// when first drawn, glyphs go into one atlas, and videos stay YUV until the chip converts them.
#pragma once
#include <memory>

#include "engine/draw/Bitmap.h"
#include "engine/draw/Print.h"

struct SDL_Window;

namespace sixfold {

namespace raster {
struct Commands;
}

class GraphicsDevice {
 public:
  static std::unique_ptr<GraphicsDevice> Open(SDL_Window* window);  // null if no suitable renderer starts
  ~GraphicsDevice();

  raster::PixelRect Area() const;
  void Paint(const raster::Commands& commands);
  void BlackenOutside(const raster::PixelRect& area);
  bool Present();  // waits for the display's refresh; false if a part of the frame could not be painted
  Bitmap Read();   // the painted frame

  void ForgetTextures();  // after the device was lost: the next frame uploads what it needs again
  bool Broken() const;    // it has failed for several frames in a row, and the processor should take over

 private:
  struct Body;
  explicit GraphicsDevice(std::unique_ptr<Body> body);
  std::unique_ptr<Body> body_;
};

}  // namespace sixfold
