/*
 * Wires window, pointers, world and drawing together and drives them frame by frame. The
 * constructor registers the work as steps of the world, so a frame is just one world step: it
 * reads the window's events, passes on touches, runs posted calls, lays out and draws. Run repeats
 * that at a steady pace until something sets the quit flag. DrawNow goes round the steps and draws
 * at once. The static pointer behind Engine::Get is valid from the constructor's start to the
 * destructor's end.
 */
#include "engine/Engine.h"

#include <malloc.h>

#include <thread>

#include "engine/assets/Template.h"
#include "engine/draw/GraphicsDevice.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Texture.h"
#include "engine/media/MediaSystem.h"
#include "engine/platform/Http.h"
#include "engine/platform/MainThread.h"
#include "engine/platform/Preferences.h"
#include "engine/platform/SideThread.h"
#include "engine/platform/SystemClock.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Renderer.h"

namespace sixfold {
namespace {
// Fresh memory from the system costs as much time as decoding a picture into it. So what pictures leave is used again.
void KeepFreedMemory() {
#ifdef __GLIBC__
  // Blocks below 16 MB now come from the heap and not from a mapping of their own, which would go
  // back to the system as soon as it is freed.
  mallopt(M_MMAP_THRESHOLD, 16 << 20);
  // Up to 48 MB of free memory may stay at the heap's top before it is given back.
  mallopt(M_TRIM_THRESHOLD, 48 << 20);
#endif
}

// Leaves free memory in this thread's heap that has been touched already, for the nodes and glyphs of new panels.
void WarmHeap(SideThread& toucher) {
  // One write in each 4 KB page is enough to make the system supply it: 2048 writes for 8 MB.
  constexpr size_t kBytes = 8 << 20, kPage = 4 << 10;
  // The block is allocated here, on the calling thread, and so comes from its heap; only the slow
  // touching happens on the other thread. `for_overwrite` matters: clearing the block would touch
  // every page right here. At 8 MB it stays below the mapping threshold set above, so freeing it
  // leaves the pages in the heap.
  toucher.Run([block = std::make_unique_for_overwrite<char[]>(kBytes)] {
    // Volatile keeps the compiler from dropping writes that nobody reads.
    for (size_t at = 0; at < kBytes; at += kPage) static_cast<volatile char&>(block[at]) = 0;
  });
}
}  // namespace

// Defined here so that the header needs no drawing headers. The constructor and destructor must
// therefore stay in this file, where the type is complete.
struct Engine::Systems {
  Painter painter;
  Renderer renderer;
  Bitmap readBack;
  SideThread heapToucher;
};

Engine::Engine(const WindowOptions& options)
    : window_(std::make_unique<Window>(options)),
      pointers_(std::make_unique<PointerSystem>()),
      systems_(std::make_unique<Systems>()) {
  // Set before the installs below, so that code they run can already use Engine::Get.
  current_ = this;
  KeepFreedMemory();
  world_.buildScene = BuildScene;
  world_.sceneLoaded.Add([this](const std::string&) {
    if (drawing_ && world_.frame > 1) WarmHeap(systems_->heapToucher);  // it would slow the first frame
  });
  world_.AddStep(FrameStep::Input, [this] {
    ReadWindow();
    pointers_->Dispatch();
  });
  world_.AddStep(FrameStep::Input, MainThread::RunPosted);
  Tweens::Install(world_);
  MediaSystem::Install(world_);
  world_.AddStep(FrameStep::Layout, RunMarkedLayout);
  // Tests both flags in each frame, so the world goes on stepping while nothing is drawn.
  world_.AddStep(FrameStep::Draw, [this] {
    if (drawing_ && !hidden_) Draw();
  });
  // The callback holds `this`; the destructor takes it away again.
  InputField::SetKeyboard(
      [this](bool on, Rect field) { on ? window_->StartTextInput(field) : window_->StopTextInput(); });
}

// The order counts: listeners hear of the end first, and what they then write to the preferences
// is still saved. Engine::Get works until the last line.
Engine::~Engine() {
  world_.NotifyQuit();
  Http::AbortAll();
  Preferences::Save();
  InputField::SetKeyboard(nullptr);
  current_ = nullptr;
}

Renderer& Engine::GetRenderer() { return systems_->renderer; }

void Engine::Frame(double seconds) { world_.Step(seconds); }

void Engine::Run(double seconds) {
  constexpr double kFrame = 1.0 / 60;
  SystemClock& clock = SystemClock::Current();
  const double start = clock.RealTime();
  double last = start;
  while (!quitting_) {
    // Each frame gets the time since the last one began, sleep included; the first gets almost 0.
    const double now = clock.RealTime();
    if (seconds > 0 && now - start >= seconds) break;
    Frame(now - last);
    last = now;
    // After 10 ms of work it sleeps about 6.7 ms. After 20 ms `left` is negative and the next
    // frame starts at once; the lost time isn't caught up, but that frame is told of the 20 ms.
    const double left = now + kFrame - clock.RealTime();
    if (left > 0) std::this_thread::sleep_for(std::chrono::duration<double>(left));
  }
}

void Engine::ReadWindow() {
  WindowEvent event;
  // Empties the whole queue, so several events can arrive within one frame.
  while (window_->Next(event)) {
    switch (event.kind) {
      case WindowEvent::PointerDown:
        pointers_->Down(event.position);
        break;
      case WindowEvent::PointerMove:
        pointers_->Move(event.position);
        break;
      case WindowEvent::PointerUp:
        pointers_->Up(event.position);
        break;
      case WindowEvent::Scroll:
        pointers_->Scroll(event.position, event.scroll);
        break;
      case WindowEvent::TextInput:
        // Without a current field the text is dropped.
        if (InputField* at = InputField::Current()) at->Type(event.text);
        break;
      case WindowEvent::TextEditing:
        if (InputField* at = InputField::Current()) at->Compose(event.text);
        break;
      case WindowEvent::KeyDown:
        if (InputField* at = InputField::Current()) at->Key(event.key);
        break;
      // Needs nothing here, because Paint asks the window for its scale each time.
      case WindowEvent::Resized:
        break;
      case WindowEvent::Hidden:
      case WindowEvent::Shown:
        hidden_ = event.kind == WindowEvent::Hidden;
        world_.NotifyPause(hidden_);
        // Comes after NotifyPause, so that it includes what listeners write on being paused.
        if (hidden_) Preferences::Save();
        break;
      case WindowEvent::Quit:
        // Only sets the flag: the current frame is completed before Run sees it.
        quitting_ = true;
        break;
    }
  }
}

bool Engine::Paint(bool onGraphicsChip, bool onlyIfChanged) {
  Painter& painter = systems_->painter;
  if (onGraphicsChip) {
    painter.Begin(*window_->Device(), window_->CanvasToPixels());
  } else {
    Bitmap& frame = window_->Frame();
    painter.Begin(frame, window_->CanvasToPixels());
  }
  painter.Clear(kBlack);
  systems_->renderer.Draw(world_, painter);
  return painter.End(onlyIfChanged);
}

void Engine::Draw() {
  MediaSystem::ShowPictures();
  const bool onGraphicsChip = window_->Device();
  // Presents only if Paint painted. Skipping an unchanged frame is allowed only while the window
  // still shows the last one.
  if (Paint(onGraphicsChip, window_->ShowsLastFrame())) window_->Present();
}

// Passes false for onlyIfChanged, because the caller wants a picture even if nothing has changed.
// With a graphics device the picture is read back before it is presented. The reference points to
// a member, so the next call can overwrite it.
const Bitmap& Engine::DrawNow() {
  RunMarkedLayout();
  MediaSystem::ShowPictures();
  GraphicsDevice* device = window_->Device();
  Paint(device, false);
  if (device) systems_->readBack = device->Read();
  window_->Present();
  return device ? systems_->readBack : LastFrame();
}

std::shared_ptr<Texture> Engine::CopyShownPicture() {
  // An empty bitmap stands for both cases, drawing turned off and no picture available, and
  // becomes null below.
  Bitmap shown = drawing_ ? window_->CopyShownCanvas() : Bitmap();
  return shown.Empty() ? nullptr : Texture::FromBitmap(std::move(shown), kCanvasSize);
}

}  // namespace sixfold
