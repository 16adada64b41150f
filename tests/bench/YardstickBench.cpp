// The yardstick scene: 2,000 nodes, 300 blended pictures of about 100 pixels of which 40 move, 150 texts of 10
// characters of which 10 change, in each frame.
#include <unistd.h>
#include <chrono>
#include <cstdio>

#include "bench/Goal.h"
#include "engine/core/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Renderer.h"

namespace sixfold {
namespace {

constexpr int kNodes = 2000, kCells = 50, kPictures = 6, kTexts = 3, kMoving = 40, kChanging = 10;

// The step for drawing keeps a pointer to this object, so a scene must stay where it was built.
class Yardstick {
 public:
  explicit Yardstick(bool pixels) {
    Node* canvas = &MakeCanvas("Canvas", SortingLayer::MainCanvas)->GetNode();
    for (int i = 0; i < kCells; ++i) AddCell(canvas, i);
    Node* plain = Node::Create("Plain", canvas);
    // Fills up to the full count. The canvas and this parent are 2 nodes, and each cell has 1 + 4
    // * 9 = 37, as a picture or text takes three holders and a leaf. That makes 2 + 50 * 37 =
    // 1852, which leaves 148 to add.
    for (int i = 2 + kCells * (1 + 4 * (kPictures + kTexts)); i < kNodes; ++i) Node::Create("Node", plain);
    world.AddStep(FrameStep::Layout, [] { RunMarkedLayout(); });
    world.AddStep(FrameStep::Draw, [this, pixels] {
      painter_.Begin(frame_, {0.4f, 0, 0, -0.4f, 252, 560});
      painter_.Clear(kBlack);
      renderer_.Draw(world, painter_);
      // This call is the difference between the two benchmarks. The rest of the frame is the same
      // in both.
      if (pixels) painter_.End();
    });
  }

  void Step() {
    ++count_;
    // The index shifts the phase, so the pictures do not move in step. The height climbs from 0 to
    // 14.7 in 50 frames and falls back to 0.
    for (size_t i = 0; i < moving_.size(); ++i)
      moving_[i]->SetAnchoredPosition({20 * std::sin(float(count_) * 0.05f + float(i)), 0.3f * float(count_ % 50)});
    for (size_t i = 0; i < changing_.size(); ++i) {
      std::string text;
      // Frame 1 gives the first text the digits 3456789012, frame 2 gives 6802468024. The eighth
      // digit stands still, since its factor is 10, but the text as a whole changes from frame to
      // frame.
      for (int k = 0; k < 10; ++k) text += kDigits[(count_ * (k + 3) + int(i)) % 10];
      changing_[i]->SetText(text);
    }
    world.Step();
  }

  World world;

 private:
  static constexpr const char* kDigits[] = {"零", "一", "二", "三", "四", "五", "六", "七", "八", "九"};

  // The holders stretch with their parent, while the leaf does not, so the caller has to give it a
  // size. A change of depth also changes the 4 in the constructor's node count.
  static Node* Deep(Node* parent) {
    for (int i = 0; i < 3; ++i) {
      parent = Node::Create("Holder", parent);
      parent->Stretch();
    }
    return Node::Create("Leaf", parent);
  }

  void AddCell(Node* canvas, int index) {
    static constexpr const char* kArt[kPictures] = {"Item/Item_Gold", "Item/Item_Crystal", "Btn_Round",
                                                    "Slot_Normal",    "Badge_Grade",       "Item/Item_DemonBlood"};
    Node* cell = Node::Create("Cell", canvas);
    cell->SetSizeDelta({250, 250});
    // Five columns and ten rows around the centre: cell 0 at (-500, -1215), cell 49 at (500,
    // 1215). At a scale of 0.4 these are the pixels (52, 1046) and (452, 74), both inside the
    // frame.
    cell->SetAnchoredPosition({float(index % 5) * 250 - 500, float(index / 5) * 270 - 1215});
    for (int i = 0; i < kPictures; ++i) {
      Image* image = Deep(cell)->Add<Image>();
      // Each cell shows all six pictures, but starts one further than the cell before it, so
      // neighbours stack them in a different order.
      image->SetSprite(Format("Assets/Sprites/UI/{0}.png", kArt[(index + i) % kPictures]));
      image->GetNode().SetSizeDelta({250, 250});
      // One picture per cell, so the 40 that move are spread over the first 40 cells.
      if (i == kPictures - 1 && moving_.size() < kMoving) moving_.push_back(&image->GetNode());
    }
    for (int i = 0; i < kTexts; ++i) {
      Text* text = Deep(cell)->Add<Text>();
      text->GetNode().SetSizeDelta({360, 50});
      text->GetNode().SetAnchoredPosition({0, float(i) * 60 - 60});
      text->SetText("一二三四五六七八九十");
      // Likewise the first text of each of the first ten cells.
      if (i == 0 && changing_.size() < kChanging) changing_.push_back(text);
    }
  }

  std::vector<Ref<Node>> moving_;
  std::vector<Ref<Text>> changing_;
  int count_ = 0;
  Bitmap frame_{504, 1120};
  Painter painter_;
  Renderer renderer_;
};

// The second number in statm is the count of resident pages, and the first is skipped. With pages
// of 4096 bytes, 12,800 of them are 50 MB. If the file cannot be read, the result is 0.
double MegabytesInUse() {
  long pages = 0;
  if (FILE* file = std::fopen("/proc/self/statm", "r")) {
    if (std::fscanf(file, "%*d %ld", &pages) != 1) pages = 0;
    std::fclose(file);
  }
  return double(pages) * double(sysconf(_SC_PAGESIZE)) / (1 << 20);
}

void YardstickFrameInMemory(benchmark::State& state) {
  // Includes the building of the scene. The library may call this function several times to find
  // its number of iterations, and the static below keeps the time of the first call.
  const auto start = std::chrono::steady_clock::now();
  Yardstick scene(true);
  scene.Step();
  // Later ones find fonts and pictures in memory.
  static const double firstFrame =
      std::chrono::duration<double, std::milli>(std::chrono::steady_clock::now() - start).count();
  for (auto _ : state) scene.Step();
  TimeGoal(6.5);
  Measure("its first frame, in a running process", firstFrame, "ms");
  Measure("memory", MegabytesInUse(), "MB", 60);
}
BENCHMARK(YardstickFrameInMemory);

void YardstickWithoutPixels(benchmark::State& state) {
  Yardstick scene(false);
  for (auto _ : state) scene.Step();
  TimeGoal(0.3);
}
BENCHMARK(YardstickWithoutPixels);

}  // namespace
}  // namespace sixfold
