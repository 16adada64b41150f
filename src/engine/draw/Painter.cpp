#include "engine/draw/Painter.h"

#include <algorithm>
#include <cmath>
#include <thread>

#include "engine/draw/Recorder.h"

namespace sixfold {
namespace {

constexpr int kBandHeight = 40;
constexpr int kMostThreads = 4;  // a frame is short: more threads cost more to wake than they save

int HelpfulThreads() { return std::clamp(int(std::thread::hardware_concurrency()), 1, kMostThreads); }

}  // namespace

using namespace raster;

struct Painter::Body : Recorder {
  using Recorder::Recorder;
  std::vector<BandScratch> bands;
};

Painter::Painter(int threads) : body_(std::make_unique<Body>(threads > 0 ? threads : HelpfulThreads())) {}
Painter::~Painter() = default;

void Painter::Begin(Bitmap& target, const Transform2D& canvasToPixels) {
  body_->target = &target;
  body_->toPixels = canvasToPixels;
  body_->scale = std::sqrt(std::fabs(canvasToPixels.Determinant()));
  body_->commands.Clear();
  body_->clips.assign(1, {{0, 0, target.Width(), target.Height()}});
  PictureStore::Get().NextFrame(body_->scale);
  FontStore::Get().NextFrame();
}

void Painter::End() {
  while (body_->clips.size() > 1) body_->EndClip();
  PictureStore::Get().MakeWanted(body_->workers);
  Bitmap& target = *body_->target;
  const Canvas canvas{target.Row(0), target.Stride()};
  const int bands = (target.Height() + kBandHeight - 1) / kBandHeight;
  body_->bands.resize(size_t(bands));
  body_->workers.Run(bands, [&](int band) {
    const int top = band * kBandHeight;
    PaintBand(body_->commands, canvas, target.Width(), top, std::min(top + kBandHeight, target.Height()),
              body_->bands[size_t(band)]);
  });
}

void Painter::Clear(Color color) {
  const PixelRect all{0, 0, body_->target->Width(), body_->target->Height()};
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
void Painter::PopMask() { body_->EndClip(); }

}  // namespace sixfold
