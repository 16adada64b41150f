// The window: shows finished frames and delivers input events. When headless, it draws only into memory. Positions are
// in canvas units from the canvas's centre, y up. The canvas is letterboxed into the window.
#pragma once
#include <memory>
#include <string>

#include "engine/core/Geometry.h"
#include "engine/draw/Bitmap.h"

namespace sixfold {

class GraphicsDevice;

enum class InputKey : unsigned char {
  None,
  Backspace,
  Delete,
  Left,
  Right,
  Home,
  End,
  Enter,
  Escape,
  SelectAll,
  Copy,
  Cut
};

struct WindowEvent {
  enum Kind : unsigned char {
    PointerDown,
    PointerMove,
    PointerUp,    // the mouse, or the first finger
    Scroll,       // the mouse wheel: `position` the pointer's, `scroll` in steps, up and right positive
    TextInput,    // typed, composed or pasted `text`
    TextEditing,  // `text` still being composed, shown at the caret; empty when that ends
    KeyDown,
    Resized,
    Hidden,
    Shown,  // Hidden: minimised or in the background; Shown: back again
    Quit    // closed, or ended by SIGINT, SIGTERM or SIGHUP; a second SIGINT or SIGTERM ends the program at once
  };
  Kind kind = Quit;
  InputKey key = InputKey::None;
  Vec2 position, scroll;
  std::string text;
};

// Who paints. If the graphics chip's renderer cannot start or keeps failing, the processor paints after all.
enum class PainterChoice : unsigned char { Cpu, Gpu };

struct WindowOptions {
  std::string title;
  std::string icon;  // a picture's path
  int width = 504, height = 1120;
  Vec2 canvas{1260, 2800};
  bool headless = false;
  PainterChoice painter = PainterChoice::Cpu;
};

class Window {
 public:
  explicit Window(const WindowOptions& options);  // throws std::runtime_error if there is no display
  ~Window();
  Window(const Window&) = delete;
  Window& operator=(const Window&) = delete;

  bool Headless() const;
  bool Next(WindowEvent& event);  // false when there is no more

  // The pixels of the next frame, with the canvas's place in them. Valid until Present, Next or Resize.
  Bitmap& Frame();
  GraphicsDevice* Device();  // null if the processor paints; otherwise paint on this, not on Frame
  Transform2D CanvasToPixels() const;
  bool ShowsLastFrame() const;  // false before the first frame, and after it was uncovered, resized or lost
  Bitmap CopyShownCanvas();     // empty unless it shows the last frame
  void Present();               // paints the bars and shows the frame

  void Resize(int width, int height);
  void StartTextInput(Rect field);  // the area that the input method must not cover, in canvas units
  void StopTextInput();

 private:
  struct Body;
  std::unique_ptr<Body> body_;
};

}  // namespace sixfold
