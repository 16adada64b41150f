// Caches prints, which are pictures resampled to the size in which they are drawn. For the drawing code only.
#pragma once
#include <future>
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Painter.h"
#include "engine/draw/Print.h"
#include "engine/draw/Texture.h"
#include "engine/draw/Workers.h"

namespace sixfold {
namespace raster {

// What a print shows: a part of a picture, perhaps mirrored, perhaps with edges that are not stretched.
struct PrintForm {
  int width = 0, height = 0;
  bool flipX = false, flipY = false;
  Rect part{0, 0, 1, 1};  // in fractions of the picture
  Border border;          // in units
  PixelRect edges;        // the border's widths in the print, on the sides where they are seen
  bool operator==(const PrintForm&) const = default;
};

struct KeptPrint {
  PrintForm form;
  Print print;
  uint32_t lastFrame = 0, version = 0;  // `version`: of the picture that it shows
  VideoPicture video;                   // that it shows, if it is a video frame
};

}  // namespace raster

struct Texture::Body {
  struct Source {
    Bitmap pixels;
    uint32_t lastFrame = 0;
    bool read = false;            // loading was attempted
    std::future<Bitmap> reading;  // while a loader decodes it
  };

  static inline uint64_t lastId = 0;
  const uint64_t id = ++lastId;
  Vec2 size;
  std::string path;
  Source whole, half;
  VideoPicture video;
  uint32_t version = 1;
  std::vector<std::unique_ptr<raster::KeptPrint>> prints;
};

namespace raster {

class PictureStore {
 public:
  static PictureStore& Get();

  void Add(Texture::Body& body);
  void Remove(Texture::Body& body);

  // Call once a frame, before drawing. Evicts unused prints, and all prints when the scale changes.
  void NextFrame(float scale);

  // The print, which may still have to be made by MakeWanted. The loaders start to load its file at once, while the
  // rest of the frame is recorded.
  const Print* Want(Texture::Body& body, const PrintForm& form, Workers& loaders);
  const Print* FindMade(Texture::Body& body, const PrintForm& form);  // null if it hasn't been made yet
  bool MakeWanted(Workers& workers, Workers& loaders);                // false if no print had to be made

  void Read(Texture::Body& body, Texture::Body::Source& source) const;

 private:
  struct Job {
    Texture::Body* body;
    KeptPrint* kept;
    Texture::Body::Source* source;  // null for a video
  };
  Texture::Body::Source& SourceFor(Texture::Body& body, const PrintForm& form) const;
  void MakeRows(const Job& job, int begin, int end) const;
  void StartReading(const Job& job, Workers& loaders) const;
  void FinishReading(Workers& loaders);
  void Forget();
  template <class F>
  void Drop(Texture::Body& body, F&& unwanted);

  std::vector<Texture::Body*> bodies_;
  std::vector<Job> jobs_;
  std::vector<std::pair<int, int>> pieces_;  // job and first row
  uint32_t frame_ = 1;
  float scale_ = 0;
  size_t bytes_ = 0;  // of all prints
};

}  // namespace raster
}  // namespace sixfold
