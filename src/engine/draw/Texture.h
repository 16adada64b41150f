// A picture to draw: from a file, from pixels in memory, or a video frame that is replaced continually. Files are read
// on first use and cached in the sizes in which they are drawn.
#pragma once
#include <memory>
#include <string>

#include "engine/draw/Bitmap.h"

namespace sixfold {

// One decoded video picture, planes 4:2:0. `owner` keeps the planes alive as long as they are needed.
struct VideoPicture {
  const uint8_t *y = nullptr, *u = nullptr, *v = nullptr;
  int yStride = 0, uvStride = 0;
  int width = 0, height = 0;
  bool fullRange = false;  // else luma 16 to 235
  bool wideGamut = true;   // BT.709, as high definition has it; else BT.601
  std::shared_ptr<const void> owner;
};

class Texture {
 public:
  // `size` is in canvas units, from the art's index; the default is one unit per pixel. If "X@half" exists beside "X",
  // with the same extension, it is read instead whenever it is sharp enough.
  static std::shared_ptr<Texture> FromFile(std::string path, Vec2 size = {});
  static std::shared_ptr<Texture> FromBitmap(Bitmap pixels, Vec2 size = {});
  static std::shared_ptr<Texture> Dynamic(Vec2 size);  // transparent until it gets a picture

  ~Texture();
  Texture(const Texture&) = delete;
  Texture& operator=(const Texture&) = delete;

  Vec2 Size() const;
  // The picture's alpha at a point of its area, (0, 0) lower left, (1, 1) upper right: for taps on a shape.
  float AlphaAt(Vec2 point) const;

  // New contents, between two frames. The size in units stays.
  void SetPicture(Bitmap pixels);
  void SetPicture(VideoPicture picture);

  struct Body;
  Body& GetBody() const { return *body_; }  // for the painter

 private:
  explicit Texture(std::unique_ptr<Body> body);
  std::unique_ptr<Body> body_;
};

}  // namespace sixfold
