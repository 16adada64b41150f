// Pictures and texts: which print to draw them from, and how.
#include <algorithm>
#include <cmath>

#include "engine/draw/Recorder.h"

namespace sixfold::raster {
namespace {

// 2048 by 2048 just meets the area limit.
constexpr int kMostPixels = 4096, kMostArea = 4 << 20;  // of a print; what is larger is drawn from a smaller one
constexpr float kMostTextScale = 40;

float ScaleX(const Transform2D& t) { return std::hypot(t.a, t.b); }
float ScaleY(const Transform2D& t) { return std::hypot(t.c, t.d); }
bool Same(float scale, float other) { return std::fabs(scale / other - 1) < 0.001f; }

void Dye(Command& command, const Paint& paint) {
  command.look = paint.flat ? Look::Flat : paint.color == kWhite ? Look::Plain : Look::Tinted;
  command.color = ToPixel(paint.color);
}

// Two opposite edges never overlap.
void FitEdges(int& a, int& b, int room) {
  // The first edge is cut in proportion and the second takes the rest, so rounding leaves no gap:
  // 10 and 20 in a room of 16 become 5 and 11.
  if (a + b <= room) return;
  a = int(int64_t(a) * room / std::max(a + b, 1));
  b = room - a;
}

// The border and both flips must be set in the form before this call, as the edges are derived
// from them.
void SizeForm(PrintForm& form, float width, float height, float scaleX, float scaleY) {
  form.width = std::clamp(Round(width), 1, kMostPixels);
  form.height = std::clamp(Round(height), 1, kMostPixels);
  form.edges = {Round(form.border.left * scaleX), Round(form.border.top * scaleY), Round(form.border.right * scaleX),
                Round(form.border.bottom * scaleY)};
  // In a mirrored print the left border stands on the right.
  if (form.flipX) std::swap(form.edges.left, form.edges.right);
  if (form.flipY) std::swap(form.edges.top, form.edges.bottom);
  FitEdges(form.edges.left, form.edges.right, form.width);
  FitEdges(form.edges.top, form.edges.bottom, form.height);
}

}  // namespace

void Recorder::Picture(Texture::Body& texture, Rect part, Border border, const Transform2D& transform, Rect rect,
                       const Paint& paint) {
  if (paint.color.a <= 0 || paint.fillAmount <= 0 || rect.width <= 0 || rect.height <= 0) return;
  const Transform2D m = toPixels * transform;
  const float scaleX = ScaleX(m), scaleY = ScaleY(m);
  const Box bounds = PixelBounds(m, rect);
  if (texture.size.x <= 0 || texture.size.y <= 0 || scaleX <= 0 || scaleY <= 0) return;
  // Tested before the store is asked, so pictures out of sight order no prints.
  if (Visible(Around(bounds)).Empty()) return;
  // The fill becomes a clip, and the picture is drawn whole inside it. The copy's amount of 1 ends
  // the recursion after one step.
  if (paint.fillAmount < 1) {
    Paint whole = paint;
    whole.fillAmount = 1;
    BeginFill(transform, rect, paint);
    Picture(texture, part, border, transform, rect, whole);
    EndClip();
    return;
  }

  const VideoPicture& video = texture.video;
  // SDL has no conversion for full-range BT.709.
  if (takesVideos && video.y && border.None() && !paint.flat && !(video.fullRange && video.wideGamut)) {
    // `first` is the index of the entry pushed next, so it must be taken before the push. The
    // entry points into the texture, which has to outlive the commands.
    Add(Command::Video, Visible(Around(bounds))).first = int(commands.videos.size());
    commands.videos.push_back({&video, texture.id, texture.version, part, rect, m, paint.color});
    return;
  }

  PictureStore& store = PictureStore::Get();
  PrintForm form{.part = part, .border = border};
  const PixelRect snapped = Snapped(bounds);
  if (Upright(m, rect) && snapped.Width() <= kMostPixels && snapped.Height() <= kMostPixels &&
      snapped.Area() <= kMostArea) {
    // Canvas y runs up and pixel y down, so an unmirrored picture has a negative m.d.
    form.flipX = m.a < 0, form.flipY = m.d > 0;
    // A still picture gets a print of exactly its snapped size, and its pixels are copied one to
    // one.
    if (!paint.moving) {
      SizeForm(form, float(snapped.Width()), float(snapped.Height()), scaleX, scaleY);
      if (!Visible(snapped).Empty()) Copied(*store.Want(texture, form, loaders), snapped, paint);
      return;
    }
    // What moves without growing is drawn from the print that it has when it stands still.
    SizeForm(form, rect.width * scaleX, rect.height * scaleY, scaleX, scaleY);
    // Only at the canvas's own scale is a print ordered. At another scale one that exists already
    // will do; without one, the picture is sampled below.
    const bool usual = Same(scaleX, scale) && Same(scaleY, scale);
    if (const Print* print = usual ? store.Want(texture, form, loaders) : store.FindMade(texture, form))
      return Shifted(*print, bounds, paint);
    // Sampled mirrors through the transform, so a flipped print would be mirrored twice.
    form.flipX = form.flipY = false;
  }
  // Nothing is gained by a print finer than the picture itself, unless its edges keep their width.
  const float stepX = paint.moving ? scale * NearestStep(scaleX / scale) : scaleX;
  const float stepY = paint.moving ? scale * NearestStep(scaleY / scale) : scaleY;
  // Half of a 256 pixel wide picture gets a print of at most 128 pixels, however large it is
  // drawn.
  const float mostX = border.None() ? texture.size.x * part.width : kMostPixels / 2.0f;
  const float mostY = border.None() ? texture.size.y * part.height : kMostPixels / 2.0f;
  SizeForm(form, std::min(rect.width * stepX, mostX), std::min(rect.height * stepY, mostY), stepX, stepY);
  Sampled(*store.Want(texture, form, loaders), m, rect, paint);
}

// `x` and `y` keep the print's unclipped corner: with at.left = -5 and a box from 0, column 5 of
// the print lies at the box's left edge.
void Recorder::Copied(const Print& print, const PixelRect& at, const Paint& paint) {
  const PixelRect box = Visible(at);
  if (box.Empty()) return;
  Command& command = Add(Command::Copy, box);
  Dye(command, paint);
  command.print = &print;
  command.x = at.left, command.y = at.top;
}

// Positions are rounded to sixteenths of a pixel: 10.3 becomes 165, that is pixel 10 and 5
// sixteenths. Shift and mask also hold below zero: -0.25 becomes -4, pixel -1 and 12 sixteenths.
void Recorder::Shifted(const Print& print, const Box& bounds, const Paint& paint) {
  const int x = int(std::floor(bounds.left * 16 + 0.5f)), y = int(std::floor(bounds.top * 16 + 0.5f));
  const int left = x >> 4, top = y >> 4;
  const PixelRect whole{left, top, left + print.Width(), top + print.Height()};
  if ((x & 15) == 0 && (y & 15) == 0) return Copied(print, whole, paint);
  // Between pixels the print reaches into one more column and row.
  const PixelRect box = Visible({left, top, whole.right + 1, whole.bottom + 1});
  if (box.Empty()) return;
  Command& command = Add(Command::Shifted, box);
  Dye(command, paint);
  command.print = &print;
  command.x = left, command.y = top;
  command.partX = uint8_t(x & 15), command.partY = uint8_t(y & 15);
}

void Recorder::Sampled(const Print& print, const Transform2D& m, Rect rect, const Paint& paint) {
  const PixelRect box = Visible(Around(PixelBounds(m, rect)));
  if (box.Empty()) return;
  Command& command = Add(Command::Sampled, box);
  Dye(command, paint);
  command.print = &print;
  command.first = int(commands.placements.size());
  // Maps the rectangle's upper left corner to the print's 0, 0 and turns y around. With the
  // inverse of `m` applied first, a target pixel leads straight to its place in the print.
  const float perX = float(print.Width()) / rect.width, perY = float(print.Height()) / rect.height;
  const Transform2D toPrint{perX, 0, 0, -perY, -rect.x * perX, rect.Top() * perY};
  commands.placements.push_back(toPrint * m.Inverse());
}

// Draw must have run before, since the picture is made of its marks. The commands hold the picture
// too, so it stays when the text forgets its own.
const Print& Recorder::TextPicture(TextLayout::Body& text) {
  return *commands.textPictures.emplace_back(text.Picture());
}

// A text that stands still is drawn glyph by glyph. Otherwise it becomes a picture once, and that moves, turns or
// fades: so an outline never shines through its text.
void Recorder::Text(TextLayout::Body& text, const Transform2D& transform, Color tint, bool moving) {
  const Transform2D m = toPixels * transform;
  const float size = ScaleY(m), alpha = tint.a * text.style.color.a;
  if (alpha <= 0 || size <= 0 || ScaleX(m) <= 0 || Visible(Around(PixelBounds(m, text.area))).Empty()) return;
  const bool upright = Upright(m, {0, 0, text.box.x, text.box.y}) && m.a > 0 && m.d < 0 && Same(m.a, size);
  const Paint paint{.color = tint.WithAlpha(alpha)};

  if (upright && !moving && size <= kMostTextScale) {
    // The position splits into a whole pixel and a sixteenth: 12.3 gives 12 and 0.25. Few distinct
    // parts let Draw return its kept marks more often.
    const int x = int(std::floor(m.tx)), y = int(std::floor(m.ty));
    const auto sixteenths = [](float value) { return std::floor(value * 16) / 16; };
    const TextLayout::Body::Drawn& drawn = text.Draw(size, {sixteenths(m.tx - float(x)), sixteenths(m.ty - float(y))});
    const PixelRect bounds = drawn.bounds.Moved(x, y), box = Visible(bounds);
    if (drawn.bounds.Empty() || box.Empty()) return;
    if (alpha < 1 && text.style.outlineWidth > 0) return Copied(TextPicture(text), bounds, paint);
    Command& command = Add(Command::Text, box);
    command.x = x, command.y = y;
    command.first = int(commands.texts.size());
    // The marks are copied, and found by start and count, because a later Draw replaces the text's
    // own. The start must be read before they are inserted.
    commands.texts.push_back(
        {commands.marks.size(), drawn.marks.size(), {text.style.color, text.style.outlineColor, tint}});
    commands.marks.insert(commands.marks.end(), drawn.marks.begin(), drawn.marks.end());
    return;
  }

  // While the scale is animated the text is drawn in steps and stretched between them, not drawn
  // anew each frame. The part is zero, so moving does not change the marks.
  const float step = std::min(moving ? scale * NearestStep(size / scale) : size, kMostTextScale);
  const PixelRect drawn = text.Draw(step, {}).bounds;
  if (drawn.Empty()) return;
  // Back from pixels to units, y up again: a lower edge at row 12 and step 2 lies at -6.
  const Rect rect{float(drawn.left) / step, float(-drawn.bottom) / step, float(drawn.Width()) / step,
                  float(drawn.Height()) / step};
  const Box bounds = PixelBounds(m, rect);
  if (Visible(Around(bounds)).Empty()) return;
  if (upright && Same(size, step))
    Shifted(TextPicture(text), bounds, paint);
  else
    Sampled(TextPicture(text), m, rect, paint);
}

}  // namespace sixfold::raster
