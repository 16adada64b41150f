// Assembles the engine and runs frames: window events → touches → world → layout → drawing.
#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/core/World.h"
#include "engine/draw/Window.h"
#include "engine/ui/Pointer.h"

namespace sixfold {

class Renderer;
class Texture;

class Engine {
 public:
  explicit Engine(const WindowOptions& options);
  ~Engine();
  Engine(const Engine&) = delete;
  static Engine& Get() { return *current_; }

  void Frame(double seconds);  // `seconds` of real time since the last frame
  // Frames at 60 a second until the window closes, a signal comes or `seconds` have passed (0: no limit).
  void Run(double seconds = 0);
  void Quit() { quitting_ = true; }
  bool Quitting() const { return quitting_; }

  Window& GetWindow() { return *window_; }
  Renderer& GetRenderer();
  World& GetWorld() { return world_; }
  PointerSystem& Pointers() { return *pointers_; }

  // Headless tests turn drawing off, except for frames that they inspect.
  void SetDrawing(bool draws) { drawing_ = draws; }
  const Bitmap& LastFrame() { return window_->Frame(); }  // headless only
  const Bitmap& DrawNow();                                // lays out and draws without advancing the world
  std::shared_ptr<Texture> CopyShownPicture();            // the canvas as the player sees it; null if that is unknown
  bool SavePicture(const std::string& path) { return DrawNow().SavePng(path); }

 private:
  struct Systems;
  void ReadWindow();
  void Draw();
  bool Paint(bool onGraphicsChip, bool onlyIfChanged);  // false if nothing was painted
  static inline Engine* current_ = nullptr;
  World world_;
  std::unique_ptr<Window> window_;
  std::unique_ptr<PointerSystem> pointers_;
  std::unique_ptr<Systems> systems_;
  bool drawing_ = true, quitting_ = false, hidden_ = false;
};

}  // namespace sixfold
