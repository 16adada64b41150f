// A full screen in a window of the usual size: 300 blended pictures of 100 pixels, 40 of them moving, and 150 texts of
// ten characters, ten of them new in each frame.
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cmath>
#include <filesystem>

#include "bench/Goal.h"
#include "engine/core/Text.h"
#include "engine/draw/Painter.h"
#include "engine/draw/TextLayout.h"
#include "engine/draw/Texture.h"
#include "engine/draw/Window.h"

namespace sixfold {
namespace {

// The 300 pictures share 60 files, so each texture is drawn five times in a frame.
constexpr int kPictures = 300, kFiles = 60, kTexts = 150;

struct PictureFiles {
  // The process id keeps benchmarks that run at the same time out of each other's folder.
  std::string folder = std::filesystem::temp_directory_path() / ("sixfold-bench-" + std::to_string(getpid()));
  PictureFiles() {
    std::filesystem::create_directories(folder);
    for (int i = 0; i < kFiles; ++i) {
      Save(Path(i), 250, i);
      Save(folder + "/" + std::to_string(i) + "@half.png", 125, i);
    }
  }
  ~PictureFiles() { std::filesystem::remove_all(folder); }
  std::string Path(int i) const { return folder + "/" + std::to_string(i) + ".png"; }

  static void Save(const std::string& path, int size, int seed) {
    Bitmap disc(size, size);
    const float middle = float(size) / 2;
    for (int y = 0; y < size; ++y)
      for (int x = 0; x < size; ++x) {
        // The distance to the disc's edge, negative outside it. It becomes the opacity: 5 pixels
        // inside gives 0.5, and from 9 pixels on it stays at 0.9, so even the middle has to be
        // blended.
        const float inside = middle - std::hypot(float(x) - middle, float(y) - middle);
        disc.Row(y)[x] = ToPixel({float(x) / float(size), float(y) / float(size), float(seed) / kFiles,
                                  std::clamp(inside / 10, 0.0f, 0.9f)});
      }
    disc.SavePng(path);
  }
};

class Screen {
 public:
  explicit Screen(const PictureFiles& files) : texts_(kTexts) {
    for (int i = 0; i < kFiles; ++i) textures_.push_back(Texture::FromFile(files.Path(i)));
  }

  void Draw(Painter& painter, Bitmap& target, const Transform2D& canvasToPixels) {
    // The first frame has to fill all the texts. Later ones replace only the first ten, and the
    // others keep their layout.
    for (int i = 0; i < (frame_ == 0 ? kTexts : 10); ++i) {
      std::u32string text;
      // Stays within 2,000 code points from 0x4E00, the start of the CJK ideographs. Text 1,
      // letter 2 in frame 3 gives 10 + 6 + 21 = 37, so 0x4E25. The frame's part makes the ten
      // texts differ from those of the frame before.
      for (int k = 0; k < 10; ++k) text += char32_t(0x4E00 + (i * 10 + k * 3 + frame_ * 7) % 2000);
      texts_[size_t(i)].Set(ToUtf8(text), {.size = 34, .wrap = false}, {360, 50});
    }
    painter.Begin(target, canvasToPixels);
    painter.Clear(Color::FromHex(0x2A1F33));
    for (int i = 0; i < kPictures; ++i) {
      // Two of the 15 columns in 20 rows: 40 pictures.
      const bool moving = i % 15 < 2;
      // The steps are fractions, so moving pictures mostly lie between whole positions. After 200
      // frames they jump back to their start and thus stay near their place.
      const Vec2 shift = moving ? Vec2(0.37f, 0.21f) * float(frame_ % 200) : Vec2();
      const Vec2 corner{-630 + float(i % 15) * 70, -1400 + std::floor(float(i) / 15) * 127};
      painter.DrawTexture(*textures_[size_t(i % kFiles)], Transform2D::Shift(corner + shift), {0, 0, 250, 250},
                          {.moving = moving});
    }
    // Three columns of 50 rows. The row comes from an integer division: text 4 is in column 1, row
    // 1.
    for (int i = 0; i < kTexts; ++i)
      painter.DrawText(texts_[size_t(i)], Transform2D::Shift({-620 + float(i % 3) * 410, -1390 + float(i / 3) * 55}));
    painter.End();
    ++frame_;
  }

 private:
  std::vector<std::shared_ptr<Texture>> textures_;
  std::vector<TextLayout> texts_;
  int frame_ = 0;
};

// In a process of its own, where no font and no picture has been read yet.
void OpenWindowAndDraw(benchmark::State& state) {
  const PictureFiles files;
  rusage used = {};
  for (auto _ : state) {
    const pid_t child = fork();
    if (child == 0) {
      if (!getenv("DISPLAY") && !getenv("WAYLAND_DISPLAY")) setenv("SDL_VIDEODRIVER", "dummy", 1);
      Window window({});
      Painter painter;
      Screen(files).Draw(painter, window.Frame(), window.CanvasToPixels());
      window.Present();
      // Leaves without running destructors. The child has a copy of `files`, whose destructor
      // would delete the pictures that the next pass still needs.
      _exit(0);
    }
    int result = 0;
    // Fills in what this one child has used. Each pass overwrites it, so the figures below are
    // those of the last child.
    wait4(child, &result, 0, &used);
    if (result != 0) return state.SkipWithError("the window's process failed");
  }
  TimeGoal(150);
  // Linux counts ru_maxrss in kilobytes.
  Measure("memory", double(used.ru_maxrss) / 1024, "MB", 60);
  const auto milliseconds = [](const timeval& time) {
    return double(time.tv_sec) * 1000 + double(time.tv_usec) / 1000;
  };
  Measure("work of all processors", milliseconds(used.ru_utime) + milliseconds(used.ru_stime), "ms");
}
BENCHMARK(OpenWindowAndDraw)->Iterations(3);

void DrawFrame(benchmark::State& state) {
  const PictureFiles files;
  Screen screen(files);
  Window window({.headless = true});
  Painter painter(int(state.range(0)));
  // The first frame lays out all 150 texts, so it is drawn before the measurement starts.
  screen.Draw(painter, window.Frame(), window.CanvasToPixels());
  for (auto _ : state) screen.Draw(painter, window.Frame(), window.CanvasToPixels());
  TimeGoal(state.range(0) == 1 ? 6.5 : 3);
}
BENCHMARK(DrawFrame)->ArgName("threads")->Arg(0)->Arg(1);

}  // namespace
}  // namespace sixfold
