/*
 * Keeps pictures resampled to their drawn size, and loads, remakes and evicts them as frames go
 * by. Want finds or creates a print, queues a job if its content is out of date and starts loading
 * the file; MakeWanted later waits for the files and fills all queued prints in parallel.
 * NextFrame advances the frame counter, against which the age of prints and source pixels is
 * measured. Prints belong to their picture's body, while the store holds plain pointers to bodies,
 * so Remove must be called before a body dies.
 */
#include "engine/draw/PictureStore.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Log.h"

namespace sixfold::raster {
namespace {

constexpr size_t kEnoughBytes = 24 << 20;    // of prints; beyond, those out of sight go
constexpr uint32_t kFramesWithoutUse = 120;  // then what a file can give again goes
constexpr uint32_t kFramesBetweenLooks = 30;
constexpr size_t kSizesAtOnce = 8;
constexpr int kRowsAtOnce = 64;

std::string PathOf(const Texture::Body& body, const Texture::Body::Source& source) {
  std::string path = body.path;
  if (&source == &body.half) path.insert(std::min(path.rfind('.'), path.size()), "@half");
  return path;
}

}  // namespace

PictureStore& PictureStore::Get() {
  static auto* store = new PictureStore;  // textures may outlive everything else
  return *store;
}

void PictureStore::Add(Texture::Body& body) { bodies_.push_back(&body); }

// Queued jobs point into the body, so they must go with it. Its prints are not freed here; they
// just leave the total.
void PictureStore::Remove(Texture::Body& body) {
  std::erase(bodies_, &body);
  std::erase_if(jobs_, [&](const Job& job) { return job.body == &body; });
  for (const auto& kept : body.prints) bytes_ -= kept->print.Bytes();
}

template <class F>
void PictureStore::Drop(Texture::Body& body, F&& unwanted) {
  std::erase_if(body.prints, [&](const std::unique_ptr<KeptPrint>& kept) {
    if (!unwanted(*kept)) return false;
    bytes_ -= kept->print.Bytes();
    return true;
  });
}

void PictureStore::NextFrame(float scale) {
  ++frame_;
  if (scale != scale_)
    for (Texture::Body* body : bodies_) Drop(*body, [](const KeptPrint&) { return true; });
  scale_ = scale;
  if (frame_ % kFramesBetweenLooks == 0) Forget();
}

void PictureStore::Forget() {
  // Runs right after the counter advances, so a print drawn in the previous frame has age 1 and
  // survives even when memory is short. Otherwise prints may stay unused for 1200 frames.
  const uint32_t longest = bytes_ > kEnoughBytes ? 1 : 10 * kFramesWithoutUse;
  for (Texture::Body* body : bodies_) {
    Drop(*body, [&](const KeptPrint& kept) { return frame_ - kept.lastFrame > longest; });
    // Without a path the pixels could not be loaded again, so they stay.
    if (body->path.empty()) continue;
    // Resetting the source also clears `read`, which allows another load. A half size that turned
    // out empty is skipped and keeps its `read`, so the missing file is not tried again.
    for (Texture::Body::Source* source : {&body->whole, &body->half})
      if (!source->pixels.Empty() && frame_ - source->lastFrame > kFramesWithoutUse) *source = {};
  }
}

const Print* PictureStore::FindMade(Texture::Body& body, const PrintForm& form) {
  for (const auto& kept : body.prints) {
    if (kept->form != form || kept->version != body.version) continue;
    kept->lastFrame = frame_;
    return &kept->print;
  }
  return nullptr;
}

const Print* PictureStore::Want(Texture::Body& body, const PrintForm& form, Workers& loaders) {
  KeptPrint* found = nullptr;
  for (const auto& kept : body.prints)
    if (kept->form == form) found = kept.get();
  // The limit drops only prints older than the previous frame, so those wanted in this frame, to
  // which jobs point, remain.
  if (!found) {
    // A picture whose size changes in each frame leaves its earlier sizes behind.
    if (body.prints.size() >= kSizesAtOnce)
      Drop(body, [&](const KeptPrint& kept) { return frame_ - kept.lastFrame > 1; });
    // Held by pointer, so that its address stays valid when the vector grows. Its version 0
    // differs from a body's, which starts at 1, so a job follows below.
    body.prints.push_back(std::make_unique<KeptPrint>(KeptPrint{form, Print(form.width, form.height)}));
    found = body.prints.back().get();
    bytes_ += found->print.Bytes();
  }
  found->lastFrame = frame_;
  if (found->version != body.version) {
    // Set when queued, not when made, so that wanting the same form twice in a frame adds one job.
    found->version = body.version;
    jobs_.push_back({&body, found, body.video.y ? nullptr : &SourceFor(body, form)});
    StartReading(jobs_.back(), loaders);
  }
  return &found->print;
}

Texture::Body::Source& PictureStore::SourceFor(Texture::Body& body, const PrintForm& form) const {
  // Pixels of the whole picture that are already loaded serve any size, so reading the half would
  // gain nothing.
  if (body.path.empty() || !body.whole.pixels.Empty() || (body.half.read && body.half.pixels.Empty()))
    return body.whole;
  // The corners of a stretched picture keep their scale; everything else is drawn at that of the whole.
  const float seenWidth = form.border.None() ? float(form.width) : float(form.edges.left + form.edges.right);
  const float seenHeight = form.border.None() ? float(form.height) : float(form.edges.top + form.edges.bottom);
  const float width = form.border.None() ? body.size.x * form.part.width : form.border.left + form.border.right;
  const float height = form.border.None() ? body.size.y * form.part.height : form.border.bottom + form.border.top;
  // Both directions must fit. A picture 200 units wide and high uses the half at 100 by 100
  // pixels, but the whole at 120 by 100. The added 1 allows for rounding.
  return seenWidth <= width * 0.5f + 1 && seenHeight <= height * 0.5f + 1 ? body.half : body.whole;
}

void PictureStore::Read(Texture::Body& body, Texture::Body::Source& source) const {
  if (source.read || body.path.empty()) return;
  source.pixels = Bitmap::Load(PathOf(body, source));
  source.read = true;
}

void PictureStore::StartReading(const Job& job, Workers& loaders) const {
  if (!job.source || job.source->read || job.source->reading.valid() || job.body->path.empty()) return;
  // The task has its own copy of the path and does not touch the body while loading. It is shared
  // because a packaged task cannot be copied.
  const auto task =
      std::make_shared<std::packaged_task<Bitmap()>>(std::bind_front(Bitmap::Load, PathOf(*job.body, *job.source)));
  job.source->reading = task->get_future();
  loaders.Post([task] { (*task)(); });
}

void PictureStore::FinishReading(Workers& loaders) {
  loaders.RunPosted();
  for (const Job& job : jobs_) {
    if (!job.source || !job.source->reading.valid()) continue;
    // Taking the result waits for the loader and leaves the future invalid, so further jobs with
    // the same source skip it.
    job.source->pixels = job.source->reading.get();
    job.source->read = true;
    if (job.source == &job.body->whole && job.source->pixels.Empty())
      Log::Error("Unreadable picture: " + job.body->path);
  }
}

bool PictureStore::MakeWanted(Workers& workers, Workers& loaders) {
  if (jobs_.empty()) return false;
  FinishReading(loaders);
  for (Job& job : jobs_) {  // a picture may lack a half-size file
    if (job.source != &job.body->half || !job.source->pixels.Empty()) continue;
    // These jobs now need the whole picture, which may not have been requested yet; hence the
    // second round of waiting.
    job.source = &job.body->whole;
    StartReading(job, loaders);
  }
  FinishReading(loaders);
  pieces_.clear();
  for (size_t i = 0; i < jobs_.size(); ++i) {
    const Job& job = jobs_[i];
    if (job.source) job.source->lastFrame = frame_;
    // Prints are cut into pieces that all threads share, so a large one does not occupy a single
    // thread: 150 rows start pieces at 0, 64 and 128.
    for (int row = 0; row < job.kept->form.height; row += kRowsAtOnce) pieces_.push_back({int(i), row});
  }
  const bool onlyVideos = std::ranges::none_of(jobs_, [](const Job& job) { return job.source; });
  (onlyVideos ? workers : loaders).Run(int(pieces_.size()), [&](int index) {
    const auto [job, row] = pieces_[size_t(index)];
    MakeRows(jobs_[size_t(job)], row, std::min(row + kRowsAtOnce, jobs_[size_t(job)].kept->form.height));
  });
  for (const Job& job : jobs_) {
    job.kept->print.MeasureSolid();
    // Replaced only after all pieces are done, because MakeRows passes the earlier video to
    // Resample along with the new one.
    job.kept->video = job.body->video;
  }
  jobs_.clear();
  return true;
}

void PictureStore::MakeRows(const Job& job, int begin, int end) const {
  const PrintForm& form = job.kept->form;
  Print& print = job.kept->print;
  const VideoPicture& video = job.body->video;
  const Vec2 pixels = job.source ? Vec2(float(job.source->pixels.Width()), float(job.source->pixels.Height()))
                                 : Vec2(float(video.width), float(video.height));
  // An unreadable picture has no pixels; its rows are skipped here but still measured below.
  if (pixels.x > 0 && pixels.y > 0) {
    const Vec2 perUnit{pixels.x / job.body->size.x, pixels.y / job.body->size.y};
    // Three columns and three rows, of which those without a border are empty.
    const float left = form.part.x * pixels.x, right = form.part.Right() * pixels.x;
    // Parts count upwards from the bottom, pixel rows downwards from the top. The lowest quarter
    // of a picture 400 pixels high thus covers rows 300 to 400.
    const float top = (1 - form.part.Top()) * pixels.y, bottom = (1 - form.part.y) * pixels.y;
    float columns[4] = {left, left + form.border.left * perUnit.x, right - form.border.right * perUnit.x, right};
    float rows[4] = {top, top + form.border.top * perUnit.y, bottom - form.border.bottom * perUnit.y, bottom};
    // Reversed limits make the source run backwards: 0, 10, 90, 100 become 100, 90, 10, 0. The
    // edges need no swap, as they are already given for the sides where they are seen.
    if (form.flipX) std::reverse(columns, columns + 4);
    if (form.flipY) std::reverse(rows, rows + 4);
    const int x[4] = {0, form.edges.left, form.width - form.edges.right, form.width};
    const int y[4] = {0, form.edges.top, form.height - form.edges.bottom, form.height};
    for (int row = 0; row < 3; ++row) {
      const int from = std::max(begin, y[row]), to = std::min(end, y[row + 1]);
      for (int column = 0; column < 3 && from < to; ++column) {
        // The field is passed whole, with the piece's rows beside it, so that every piece maps
        // print to source in the same way.
        const PixelRect field{x[column], y[row], x[column + 1], y[row + 1]};
        if (field.Empty()) continue;
        const SourceRect source{columns[column], rows[row], columns[column + 1], rows[row + 1]};
        if (job.source)
          Resample(job.source->pixels, source, print, field, from, to);
        else
          Resample(video, job.kept->video, source, print, field, from, to);
      }
    }
  }
  job.source ? print.MeasureRows(begin, end) : print.MarkRowsOpaque(begin, end);
}

}  // namespace sixfold::raster
