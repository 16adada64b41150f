/*
 * Owns the SDL window, or only a bitmap when headless, and turns system events into those of the
 * game. A frame is either painted through the `GraphicsDevice` or written by the processor into
 * `frame`; `Present` then blackens what lies outside the canvas and shows it. If the device
 * breaks, `Device` drops it and the bitmap takes over, so callers have to ask for it anew.
 * `showsLastFrame` connects the parts: `Present` sets it, whatever spoils the picture clears it,
 * and `CopyShownCanvas` relies on it.
 */
#include "engine/draw/Window.h"

#include <SDL.h>

#include <algorithm>
#include <cmath>
#include <csignal>
#include <cstring>
#include <filesystem>
#include <stdexcept>

#include "engine/core/Log.h"
#include "engine/draw/GraphicsDevice.h"
#include "engine/draw/X11.h"

namespace sixfold {
namespace {

// Written in a signal handler, which may do little more than set a flag of this type. `Next` turns
// it into a Quit event.
volatile std::sig_atomic_t quitAsked = 0;
// After the first SIGINT or SIGTERM the default action is back, so a second one ends a program
// that no longer polls its events.
void AskToQuit(int signal) {
  quitAsked = 1;
  std::signal(signal, signal == SIGHUP ? SIG_IGN : SIG_DFL);  // a terminal that closes sends SIGHUP twice
}

InputKey KeyOf(const SDL_Keysym& key) {
  // Other combinations give None rather than their plain key, so Ctrl+Left does not move like
  // Left. Pasting is handled before, in `TranslateKey`.
  if (key.mod & (KMOD_CTRL | KMOD_GUI)) {
    switch (key.sym) {
      case SDLK_a:
        return InputKey::SelectAll;
      case SDLK_c:
        return InputKey::Copy;
      case SDLK_x:
        return InputKey::Cut;
      default:
        return InputKey::None;
    }
  }
  switch (key.sym) {
    case SDLK_BACKSPACE:
      return InputKey::Backspace;
    case SDLK_DELETE:
      return InputKey::Delete;
    case SDLK_LEFT:
      return InputKey::Left;
    case SDLK_RIGHT:
      return InputKey::Right;
    case SDLK_HOME:
      return InputKey::Home;
    case SDLK_END:
      return InputKey::End;
    case SDLK_RETURN:
    case SDLK_RETURN2:
    case SDLK_KP_ENTER:
      return InputKey::Enter;
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
      return InputKey::Escape;
    default:
      return InputKey::None;
  }
}

// In the middle of what taskbars and the window's own frame leave of the screen. As large as the desktop shows other
// programs, if that fits.
SDL_Rect PlaceOnScreen(int width, int height) {
  constexpr int kCentered = SDL_WINDOWPOS_CENTERED;
  const float scale = x11::DesktopScale();
  const int titleBar = int(40 * scale);
  SDL_Rect free;
  // Without usable bounds, SDL centres the window in the size asked for, unscaled.
  if (SDL_GetDisplayUsableBounds(0, &free) != 0 || free.w <= 0 || free.h <= titleBar)
    return {kCentered, kCentered, width, height};
  free.h -= titleBar;
  if (!x11::IsUsed()) free.y += titleBar;  // on X11, a window's position is that of its frame
  // The smallest of the three keeps the proportions. At scale 1, a window of 600 x 1200 on a free
  // area of 1920 x 640 has 600 rows left below the title bar, so it shrinks by 0.5 to 300 x 600
  // and starts at x = 810.
  const float fit = std::min({scale, float(free.w) / float(width), float(free.h) / float(height)});
  width = int(float(width) * fit), height = int(float(height) * fit);
  return {free.x + (free.w - width) / 2, free.y + (free.h - height) / 2, width, height};
}

void SetIcon(SDL_Window* window, const Bitmap& icon) {
  if (icon.Empty()) return;
  std::vector<uint32_t> pixels;  // not premultiplied
  pixels.reserve(size_t(icon.Width() * icon.Height()));
  // The colour is converted at full alpha, so that it is not multiplied, and the alpha byte is
  // then taken from the icon's own pixel.
  for (int y = 0; y < icon.Height(); ++y)
    for (int x = 0; x < icon.Width(); ++x)
      pixels.push_back((ToPixel(icon.At(x, y).WithAlpha(1)) & 0xFFFFFF) | (icon.Row(y)[x] & 0xFF000000));
  // The surface only borrows `pixels`, which must outlive it. SDL makes its own copy for the
  // window, so both can go at the end.
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), icon.Width(), icon.Height(), 32,
                                                            icon.Width() * 4, SDL_PIXELFORMAT_ARGB8888);
  SDL_SetWindowIcon(window, surface);
  SDL_FreeSurface(surface);
}

// Without any of these, SDL's search for a display only prints other libraries' complaints.
bool MayHaveDisplay() {
  // With an error code, a failing `exists` returns false instead of throwing.
  std::error_code error;
  return std::strcmp(SDL_GetPlatform(), "Linux") != 0 || std::filesystem::exists("/dev/dri", error) ||
         std::ranges::any_of(std::array{"DISPLAY", "WAYLAND_DISPLAY", "SDL_VIDEODRIVER"},
                             [](const char* name) { return SDL_getenv(name) != nullptr; });
}

}  // namespace

// At most one of `device` and `surface` is in use. Sizes are in pixels and come from whichever is
// painted on, while `canvas` is in units.
struct Window::Body {
  Vec2 canvas;
  SDL_Window* window = nullptr;
  SDL_Surface* surface = nullptr;
  std::unique_ptr<GraphicsDevice> device;
  Bitmap frame;
  bool direct = false;  // the frame is the window's own memory
  bool hidden = false, typing = false, showsLastFrame = false;
  void (*onHangUp)(int) = SIG_DFL;  // before there was a window

  int Width() const { return device ? device->Area().Width() : frame.Width(); }
  int Height() const { return device ? device->Area().Height() : frame.Height(); }
  // The smaller ratio, so that the whole canvas is visible and bars fill the rest.
  float Scale() const { return std::min(float(Width()) / canvas.x, float(Height()) / canvas.y); }

  // On failure `window` stays null and SDL's error text says why; the constructor turns that into
  // an exception.
  void Open(const WindowOptions& options) {
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    SDL_SetHint(SDL_HINT_ORIENTATIONS, "Portrait PortraitUpsideDown");
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    if (!MayHaveDisplay()) return void(SDL_SetError("no display was found"));
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return;
    // Whoever names a driver in the environment gets it, even one that shows nothing.
    if (!SDL_getenv("SDL_VIDEODRIVER") && std::strcmp(SDL_GetCurrentVideoDriver(), "offscreen") == 0) {
      // Closing comes first, so that nothing SDL does while shutting down can replace the message
      // set next.
      Close();  // SDL's last resort shows nothing
      SDL_SetError("no display was found");
      return;
    }
    // Where the system takes finished pixels, that is quicker than any way through a graphics library.
    if (x11::IsUsed() || std::strcmp(SDL_GetCurrentVideoDriver(), "windows") == 0)
      SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    SDL_EnableScreenSaver();  // SDL turns it off
    const auto [x, y, width, height] = PlaceOnScreen(options.width, options.height);
    window =
        SDL_CreateWindow(options.title.c_str(), x, y, width, height, SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    if (window && !options.icon.empty()) SetIcon(window, Bitmap::Load(options.icon));
    if (window && options.painter == PainterChoice::Gpu) {
      x11::IgnoreErrors(window, [&] { device = GraphicsDevice::Open(window); });  // a broken driver's
      if (!device) Log::Warning("The graphics chip cannot be used; the processor paints");
    }
    // The surface is taken only without a device: SDL's window surface must not be mixed with
    // another way of drawing to the same window.
    if (window && (device || TakeSurface())) {
      SDL_SetWindowMinimumSize(window, width / 3, height / 3);
      // SDL may begin with text input switched on; here it waits for `StartTextInput`.
      SDL_StopTextInput();
      return;
    }
    Close();
  }

  // The device goes before the window it was opened on. Call this only after the video subsystem
  // was started, since it gives back that one start.
  void Close() {
    device.reset();
    if (window) SDL_DestroyWindow(window);
    window = nullptr, surface = nullptr;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }

  // Fetches the window's surface and fits `frame` to it. SDL invalidates the surface when the
  // window changes its size, so the old pointer must not be kept beyond that.
  bool TakeSurface() {
    if (device) return false;
    SDL_Surface* now = SDL_GetWindowSurface(window);
    if (!now) return false;
    const uint32_t format = now->format->format;
    // Both formats have the bitmap's own layout of 32 bits with blue lowest, so the painter can
    // write straight into them. Others need `frame` as a separate bitmap, which `Present`
    // converts.
    direct = (format == SDL_PIXELFORMAT_ARGB8888 || format == SDL_PIXELFORMAT_RGB888) && !SDL_MUSTLOCK(now);
    if (direct)
      frame = Bitmap::Over(static_cast<uint32_t*>(now->pixels), now->w, now->h, now->pitch / 4);
    else if (now->w != Width() || now->h != Height())
      frame = Bitmap(now->w, now->h);
    surface = now;
    return true;
  }

  // Its edges are rounded as the painter rounds a picture's, or a copy of the canvas would not cover it exactly.
  raster::PixelRect CanvasArea() const {
    // With a canvas of 1080 x 1920 and 1080 x 2400 pixels the scale is 1, so the area reaches from
    // row 240 to row 2160, with a bar of 240 rows above and below.
    const Vec2 half = canvas * (Scale() / 2), middle{float(Width()) / 2, float(Height()) / 2};
    const auto pixel = [](float edge) { return int(std::lround(edge)); };
    return {pixel(middle.x - half.x), pixel(middle.y - half.y), pixel(middle.x + half.x), pixel(middle.y + half.y)};
  }

  // `right` and `bottom` are the first pixels beyond the canvas. Rows that cross it are blackened
  // only at their two ends.
  void PaintBars() {
    const auto [left, top, right, bottom] = CanvasArea();
    const uint32_t black = ToPixel(kBlack);
    for (int y = 0; y < Height(); ++y) {
      uint32_t* row = frame.Row(y);
      if (y < top || y >= bottom) {
        std::fill_n(row, Width(), black);
      } else {
        std::fill_n(row, left, black);
        std::fill(row + right, row + Width(), black);
      }
    }
  }

  // Mouse positions are in window coordinates, which can be coarser than pixels. In a window of
  // 540 x 1200 with twice as many pixels each way and a canvas of 1080 x 1920, the point (269,
  // 599) has its middle at pixel (539, 1199) and becomes (-1, 1): the origin is the centre and y
  // points up.
  Vec2 ToCanvas(int x, int y) const {
    int width = 1, height = 1;
    SDL_GetWindowSize(window, &width, &height);
    const float perX = float(Width()) / float(std::max(width, 1)), perY = float(Height()) / float(std::max(height, 1));
    const Vec2 pixel{(float(x) + 0.5f) * perX, (float(y) + 0.5f) * perY};
    return {(pixel.x - float(Width()) / 2) / Scale(), (float(Height()) / 2 - pixel.y) / Scale()};
  }

  // False means that the event is of no interest to the game, even if it was acted upon here; `to`
  // counts only after true.
  bool Translate(const SDL_Event& from, WindowEvent& to) {
    switch (from.type) {
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP:
        if (from.button.button != SDL_BUTTON_LEFT) return false;
        to.kind = from.type == SDL_MOUSEBUTTONDOWN ? WindowEvent::PointerDown : WindowEvent::PointerUp;
        to.position = ToCanvas(from.button.x, from.button.y);
        return true;
      case SDL_MOUSEMOTION:
        to.kind = WindowEvent::PointerMove;
        to.position = ToCanvas(from.motion.x, from.motion.y);
        return true;
      case SDL_MOUSEWHEEL:
        to.kind = WindowEvent::Scroll;
        to.position = ToCanvas(from.wheel.mouseX, from.wheel.mouseY);
        to.scroll = {from.wheel.preciseX, from.wheel.preciseY};
        return true;
      case SDL_TEXTINPUT:
        to.kind = WindowEvent::TextInput;
        to.text = from.text.text;
        return true;
      case SDL_TEXTEDITING:
        to.kind = WindowEvent::TextEditing;
        to.text = from.edit.text;
        return true;
      case SDL_TEXTEDITING_EXT:
        to.kind = WindowEvent::TextEditing;
        to.text = from.editExt.text ? from.editExt.text : "";
        // SDL hands over this longer form, which a hint in `Open` allows, as memory that the
        // receiver has to free.
        SDL_free(from.editExt.text);
        return true;
      case SDL_KEYDOWN:
        return TranslateKey(from.key.keysym, to);
      case SDL_WINDOWEVENT:
        return TranslateWindow(from.window.event, to);
      case SDL_RENDER_TARGETS_RESET:
      case SDL_RENDER_DEVICE_RESET:
        // The graphics library has lost its textures, so the device must not go on using them.
        if (device) device->ForgetTextures();
        showsLastFrame = false;
        return false;
      case SDL_APP_WILLENTERBACKGROUND:
        return SetHidden(true, to);
      case SDL_APP_DIDENTERFOREGROUND:
        return SetHidden(false, to);
      case SDL_APP_TERMINATING:
      case SDL_QUIT:
        to.kind = WindowEvent::Quit;
        return true;
      default:
        return false;
    }
  }

  bool TranslateKey(const SDL_Keysym& key, WindowEvent& to) {
    // Pasted text arrives like typed text, so the receiver needs no case for it. An empty
    // clipboard gives no event, and outside text input the combination ends as None.
    if (typing && key.sym == SDLK_v && key.mod & (KMOD_CTRL | KMOD_GUI)) {
      char* text = SDL_GetClipboardText();
      to.kind = WindowEvent::TextInput;
      to.text = text ? text : "";
      SDL_free(text);
      return !to.text.empty();
    }
    to.kind = WindowEvent::KeyDown;
    to.key = KeyOf(key);
    return to.key != InputKey::None;
  }

  bool TranslateWindow(uint8_t event, WindowEvent& to) {
    switch (event) {
      case SDL_WINDOWEVENT_EXPOSED:
        showsLastFrame = false;
        return false;
      case SDL_WINDOWEVENT_SIZE_CHANGED:
        showsLastFrame = false;
        // Done before the event is passed on, so that the receiver already finds the new size.
        // With a device this does nothing.
        TakeSurface();
        to.kind = WindowEvent::Resized;
        return true;
      case SDL_WINDOWEVENT_MINIMIZED:
      case SDL_WINDOWEVENT_HIDDEN:
        return SetHidden(true, to);
      case SDL_WINDOWEVENT_RESTORED:
      case SDL_WINDOWEVENT_MAXIMIZED:
      case SDL_WINDOWEVENT_SHOWN:
        return SetHidden(false, to);
      default:
        return false;
    }
  }

  // Several system events can report one change, such as minimized and then hidden. Only the first
  // is passed on.
  bool SetHidden(bool now, WindowEvent& to) {
    if (hidden == now) return false;
    hidden = now;
    showsLastFrame = false;
    to.kind = now ? WindowEvent::Hidden : WindowEvent::Shown;
    return true;
  }
};

Window::Window(const WindowOptions& options) : body_(std::make_unique<Body>()) {
  std::signal(SIGPIPE, SIG_IGN);  // for good: whoever read the log may be gone, and the game logs until its end
  body_->canvas = options.canvas;
  if (!options.headless) {
    body_->Open(options);
    if (!body_->window) throw std::runtime_error(std::string("Cannot open a window: ") + SDL_GetError());
  }
  // Reached without a window only when headless, as a failed `Open` has thrown by now.
  if (!body_->window) body_->frame = Bitmap(options.width, options.height);
  // Cleared before the handlers are set, so that a request to an earlier window does not close
  // this one.
  quitAsked = 0;
  std::signal(SIGINT, AskToQuit);
  std::signal(SIGTERM, AskToQuit);
  body_->onHangUp = std::signal(SIGHUP, AskToQuit);
  // The handler had to be installed to learn the former one, so an ignored SIGHUP is restored
  // afterwards.
  if (body_->onHangUp == SIG_IGN) std::signal(SIGHUP, SIG_IGN);  // as under nohup
}

Window::~Window() {
  if (body_->window) body_->Close();
  std::signal(SIGINT, SIG_DFL);
  std::signal(SIGTERM, SIG_DFL);
  std::signal(SIGHUP, body_->onHangUp);
}

bool Window::Headless() const { return !body_->window; }

// Call it until it returns false, once per frame. A signal comes before waiting events and gives
// one Quit; events that `Translate` rejects are skipped.
bool Window::Next(WindowEvent& event) {
  event = {};
  if (quitAsked) {
    quitAsked = 0;
    event.kind = WindowEvent::Quit;
    return true;
  }
  SDL_Event next;
  while (body_->window && SDL_PollEvent(&next))
    if (body_->Translate(next, event)) return true;
  if (body_->window && body_->typing) x11::ForgetReleasedModifiers(body_->window);
  return false;
}

Bitmap& Window::Frame() {
  // Asked for each time, since a resize may have replaced the surface. The reference is good for
  // one frame only.
  if (body_->window) body_->TakeSurface();
  return body_->frame;
}

GraphicsDevice* Window::Device() {
  if (body_->device && body_->device->Broken()) {
    Log::Warning("The graphics chip fails; the processor paints from now on");
    // The device has to be gone first, because `TakeSurface` refuses while there is one.
    body_->device.reset();
    body_->TakeSurface();
    body_->showsLastFrame = false;
  }
  return body_->device.get();
}

bool Window::ShowsLastFrame() const { return body_->showsLastFrame; }

Bitmap Window::CopyShownCanvas() {
  if (!body_->showsLastFrame) return {};
  // The picture from the device is kept in `read`, so that `shown` can refer to it while the rows
  // are copied. Without a device, nothing is copied but the canvas itself.
  const Bitmap read = body_->device ? body_->device->Read() : Bitmap();
  const Bitmap& shown = body_->device ? read : body_->frame;
  const raster::PixelRect area = body_->CanvasArea();
  Bitmap copy(area.Width(), area.Height());
  for (int y = 0; y < copy.Height(); ++y) std::copy_n(shown.Row(area.top + y) + area.left, copy.Width(), copy.Row(y));
  return copy;
}

// The negative scale turns y downwards, as pixels count. With scale 1 and 1080 x 2400 pixels, (0,
// 960) becomes (540, 240), the same top edge as in `CanvasArea`.
Transform2D Window::CanvasToPixels() const {
  const float scale = body_->Scale();
  return {scale, 0, 0, -scale, float(body_->Width()) / 2, float(body_->Height()) / 2};
}

void Window::Present() {
  if (GraphicsDevice* device = body_->device.get()) {
    device->BlackenOutside(body_->CanvasArea());
    // Presenting can fail, and then there is no picture that could be copied or left standing.
    body_->showsLastFrame = device->Present();
    return;
  }
  // Set before the headless return, so that `CopyShownCanvas` works without a window too.
  body_->showsLastFrame = true;
  body_->PaintBars();
  if (!body_->window) return;
  if (!body_->surface) return;
  if (!body_->direct)
    SDL_ConvertPixels(body_->Width(), body_->Height(), SDL_PIXELFORMAT_ARGB8888, body_->frame.Row(0),
                      body_->frame.Stride() * 4, body_->surface->format->format, body_->surface->pixels,
                      body_->surface->pitch);
  SDL_UpdateWindowSurface(body_->window);
}

// A window is only asked to change; its surface follows with the size event in `Next`. A headless
// frame is replaced at once, and its contents are lost.
void Window::Resize(int width, int height) {
  body_->showsLastFrame = false;
  if (body_->window)
    SDL_SetWindowSize(body_->window, width, height);
  else
    body_->frame = Bitmap(width, height);
}

// Tells the system where the field is, so that it can put its list of candidates beside it. May be
// called again while typing if the field moves: the area is updated and the running input is not
// restarted.
void Window::StartTextInput(Rect field) {
  body_->typing = true;
  if (!body_->window) return;
  int width = 1, height = 1;
  SDL_GetWindowSize(body_->window, &width, &height);
  const Transform2D toPixels = CanvasToPixels();
  // SDL measures from the upper left in window coordinates, so the field's top edge is converted
  // to pixels and then divided by the pixel density, the reverse of `ToCanvas`.
  const Vec2 corner = toPixels.Apply({field.x, field.Top()});
  const float perX = float(width) / float(body_->Width()), perY = float(height) / float(body_->Height());
  const SDL_Rect area{int(corner.x * perX), int(corner.y * perY), int(field.width * toPixels.a * perX),
                      int(field.height * toPixels.a * perY)};
  SDL_SetTextInputRect(&area);
  if (!SDL_IsTextInputActive()) SDL_StartTextInput();
}

void Window::StopTextInput() {
  // SDL is asked only if input was started here; a repeated call does nothing.
  if (body_->window && body_->typing) SDL_StopTextInput();
  body_->typing = false;
}

}  // namespace sixfold
