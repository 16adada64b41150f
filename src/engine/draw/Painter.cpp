/*
 * Turns drawing calls into a list of commands and paints that list when the frame ends, in bands
 * on worker threads or on the graphics chip. Begin picks the target and resets the recorded state,
 * the drawing calls forward to the recorder, and End closes open clips, has the wanted prints made
 * and then paints. Both targets share the recording, so they differ only in the last step. End
 * also keeps a copy of the commands, by which the next frame can be found unchanged.
 */
#include "engine/draw/Painter.h"

#include <algorithm>
#include <cmath>
#include <thread>

#include "engine/draw/GraphicsDevice.h"
#include "engine/draw/Recorder.h"

namespace sixfold {
namespace {

constexpr int kBandHeight = 40;
// In a usual frame, more threads cost more to wake than they save. Loading pictures is rare, and takes much longer.
constexpr int kMostThreads = 4, kMostLoaders = 8;

// A chosen number is taken as it is; only the detected one is limited. With 16 cores the painter
// gets 4 workers and 8 loaders. The lower limit of 1 covers systems that report 0 cores.
int ThreadCount(int chosen, int most) {
  return chosen > 0 ? chosen : std::clamp(int(std::thread::hardware_concurrency()), 1, most);
}

}  // namespace

using namespace raster;

struct Painter::Body : Recorder {
  using Recorder::Recorder;

  void Begin(const PixelRect& targetArea, const Transform2D& canvasToPixels) {
    toPixels = canvasToPixels;
    // The determinant is the factor for areas, so its root is the one for lengths: doubling both
    // axes gives 4, hence 2. A mirroring transform has a negative determinant, which the absolute
    // value covers.
    scale = std::sqrt(std::fabs(canvasToPixels.Determinant()));
    takesVideos = device != nullptr;
    commands.Clear();
    clips.assign(1, {targetArea});
    PictureStore::Get().NextFrame(scale);
    FontStore::Get().NextFrame();
  }

  void PaintBands() {
    const Canvas canvas{bitmap->Row(0), bitmap->Stride()};
    // Rounds up, so that a remainder gets a band of its own: 1090 rows make 28 bands, the last one
    // 10 rows high.
    const int count = (bitmap->Height() + kBandHeight - 1) / kBandHeight;
    // Sized before the threads start, because they hold references to the elements.
    bands.resize(size_t(count));
    workers.Run(count, [&](int band) {
      const int top = band * kBandHeight;
      PaintBand(commands, canvas, bitmap->Width(), top, std::min(top + kBandHeight, bitmap->Height()),
                bands[size_t(band)]);
    });
  }

  Bitmap* bitmap = nullptr;  // one of these two is the target
  GraphicsDevice* device = nullptr;
  std::vector<BandScratch> bands;
  Commands lastCommands;  // for comparing only: their pointers may dangle
  uint32_t lastFontGeneration = 0;
};

Painter::Painter(int threads)
    : body_(std::make_unique<Body>(ThreadCount(threads, kMostThreads), ThreadCount(threads, kMostLoaders))) {}
Painter::~Painter() = default;

void Painter::Begin(Bitmap& target, const Transform2D& canvasToPixels) {
  body_->bitmap = &target, body_->device = nullptr;
  body_->Begin({0, 0, target.Width(), target.Height()}, canvasToPixels);
}

void Painter::Begin(GraphicsDevice& target, const Transform2D& canvasToPixels) {
  body_->bitmap = nullptr, body_->device = &target;
  body_->Begin(target.Area(), canvasToPixels);
}

bool Painter::End(bool targetShowsLastFrame) {
  Body& body = *body_;
  while (body.clips.size() > 1) body.EndClip();
  // Must precede painting, since recorded pictures may refer to prints that have no pixels yet.
  const bool newPrints = PictureStore::Get().MakeWanted(body.workers, body.loaders);
  const uint32_t fonts = FontStore::Get().Generation();
  const bool newGlyphs = std::exchange(body.lastFontGeneration, fonts) != fonts;
  // Equal commands are not enough: a new video frame is written into the same print, so the
  // commands look alike while the pixels differ.
  if (targetShowsLastFrame && !newPrints && !newGlyphs && body.commands == body.lastCommands) return false;
  body.device ? body.device->Paint(body.commands) : body.PaintBands();
  body.lastCommands = body.commands;
  return true;
}

void Painter::Clear(Color color) {
  // The lowest clip is the whole target, whatever has been pushed since.
  const PixelRect all = body_->clips.front().box;
  if (all.Empty()) return;
  body_->Add(Command::Clear, all).color = ToPixel(color);
}

void Painter::FillRect(const Transform2D& transform, Rect rect, Color color, bool moving) {
  body_->Filled(transform, rect, color, moving);
}

void Painter::DrawTexture(const Texture& texture, const Transform2D& transform, Rect rect, const Paint& paint) {
  body_->Picture(texture.GetBody(), {0, 0, 1, 1}, {}, transform, rect, paint);
}

void Painter::DrawPart(const Texture& texture, Rect part, const Transform2D& transform, Rect rect, const Paint& paint) {
  body_->Picture(texture.GetBody(), part, {}, transform, rect, paint);
}

void Painter::DrawSliced(const Texture& texture, Border border, const Transform2D& transform, Rect rect,
                         const Paint& paint) {
  body_->Picture(texture.GetBody(), {0, 0, 1, 1}, border, transform, rect, paint);
}

void Painter::DrawMesh(const Transform2D& transform, std::span<const MeshVertex> vertices,
                       std::span<const uint16_t> indices, const Texture* texture) {
  body_->Mesh(transform, vertices, indices, texture ? &texture->GetBody() : nullptr);
}

void Painter::DrawText(const TextLayout& layout, const Transform2D& transform, Color tint, bool moving) {
  body_->Text(layout.GetBody(), transform, tint, moving);
}

void Painter::PushClip(const Transform2D& transform, Rect rect) { body_->BeginClip(transform, rect); }
void Painter::PopClip() { body_->EndClip(); }

void Painter::PushMask(const Texture& texture, const Transform2D& transform, Rect rect, Border border) {
  body_->BeginMask([&] { body_->Picture(texture.GetBody(), {0, 0, 1, 1}, border, transform, rect, {}); });
}
// Masks and clips lie on one stack, so both are closed in the same way, in reverse order of
// opening.
void Painter::PopMask() { body_->EndClip(); }

}  // namespace sixfold
