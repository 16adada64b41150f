/*
 * Asks the X server directly for what SDL doesn't tell. The server is reached only if `IsUsed`
 * holds; under another video driver the scale is 1, errors are left alone and modifiers stay as
 * they are. Two functions borrow SDL's own connection through `DisplayOf`, while `DesktopScale`
 * opens and closes one of its own and so needs no window.
 */
#include "engine/draw/X11.h"

#include <SDL.h>
#include <SDL_syswm.h>
#include <X11/Xlib.h>

#include <algorithm>
#include <cstring>

#include "engine/core/Text.h"

namespace sixfold::x11 {
namespace {

Display* DisplayOf(SDL_Window* window) {
  SDL_SysWMinfo info;
  SDL_VERSION(&info.version);
  return IsUsed() && SDL_GetWindowWMInfo(window, &info) ? info.info.x11.display : nullptr;
}

}  // namespace

bool IsUsed() {
  const char* driver = SDL_GetCurrentVideoDriver();
  return driver && std::strcmp(driver, "x11") == 0;
}

float DesktopScale() {
  constexpr double kUsualDpi = 96, kMost = 4;
  Display* display = IsUsed() ? XOpenDisplay(nullptr) : nullptr;
  if (!display) return 1;
  const char* dpi = XGetDefault(display, "Xft", "dpi");
  // 192 dpi gives 2; 72 dpi gives 0.75, which is raised to 1 below.
  const double scale = dpi ? ParseDouble(dpi).value_or(kUsualDpi) / kUsualDpi : 1;
  XCloseDisplay(display);
  return float(std::clamp(scale, 1.0, kMost));
}

void IgnoreErrors(SDL_Window* window, const std::function<void()>& during) {
  Display* display = DisplayOf(window);
  // The work is still done, just without a handler.
  if (!display) return during();
  const XErrorHandler before = XSetErrorHandler([](Display*, XErrorEvent*) { return 0; });
  during();
  XSync(display, False);  // the server reports them late
  XSetErrorHandler(before);
}

void ForgetReleasedModifiers(SDL_Window* window) {
  constexpr struct {
    int known;
    unsigned pressed;
  } kModifiers[] = {{KMOD_CTRL, ControlMask}, {KMOD_ALT, Mod1Mask}, {KMOD_GUI, Mod4Mask}};
  const SDL_Keymod known = SDL_GetModState();
  if (!(known & (KMOD_CTRL | KMOD_ALT | KMOD_GUI))) return;
  Display* display = DisplayOf(window);
  if (!display) return;
  ::Window root, child;
  int x, y;
  unsigned pressed = 0;
  XQueryPointer(display, DefaultRootWindow(display), &root, &child, &x, &y, &x, &y, &pressed);
  if (XQLength(display) > 0) return;  // SDL has yet to read what came in the meantime
  int now = known;
  // Only takes modifiers away: one that is pressed but that SDL doesn't know of is not added.
  for (const auto& modifier : kModifiers)
    if (!(pressed & modifier.pressed)) now &= ~modifier.known;
  if (now != known) SDL_SetModState(SDL_Keymod(now));
}

}  // namespace sixfold::x11
