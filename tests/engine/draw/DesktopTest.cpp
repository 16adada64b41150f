// The window on a real desktop: an X server of the test's own.
#include <SDL.h>
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/assets/Assets.h"
#include "engine/draw/Window.h"
#include "support/VirtualDisplay.h"

// After all others: they define many short macros.
#include <SDL_syswm.h>
#include <X11/Xatom.h>

namespace sixfold {
namespace {

// SetOnRoot plays the desktop's part and has to run before a Window is made, so that the window
// finds the property when it opens.
class DesktopTest : public testing::Test {
 protected:
  // The body runs before the members are destroyed, so the connection closes while the display
  // behind it still exists.
  ~DesktopTest() override { XCloseDisplay(server); }

  // The count is in items, not bytes. With 32 bits Xlib reads an array of long, however wide a
  // long is, hence the type of the work area below.
  void SetOnRoot(const char* name, Atom type, int bits, const void* data, size_t count) {
    XChangeProperty(server, DefaultRootWindow(server), XInternAtom(server, name, False), type, bits, PropModeReplace,
                    static_cast<const unsigned char*>(data), int(count));
    // The window asks over another connection; without waiting here it could still find the old
    // value.
    XSync(server, False);
  }
  // Tries the ids upwards from 1 and gives the first window that exists, or null.
  static SDL_Window* Opened() {
    SDL_Window* window = nullptr;
    for (Uint32 id = 1; !window && id < 1000; ++id) window = SDL_GetWindowFromID(id);
    return window;
  }
  static SDL_Rect Place() {
    SDL_Rect place;
    SDL_GetWindowPosition(Opened(), &place.x, &place.y);
    SDL_GetWindowSize(Opened(), &place.w, &place.h);
    return place;
  }

  // Must stand before the connection: members are initialised in this order, and
  // XOpenDisplay(nullptr) takes the display's name from the environment.
  VirtualDisplay display;  // 1280 × 2560
  ::Display* server = XOpenDisplay(nullptr);
};

TEST_F(DesktopTest, TheWindowLeavesRoomForTaskbarsAndItsOwnFrame) {
  const long area[] = {80, 0, 1200, 1000};  // beside one on the left, and above one at the bottom
  SetOnRoot("_NET_WORKAREA", XA_CARDINAL, 32, area, 4);
  const Window window({});
  const SDL_Rect place = Place();
  EXPECT_EQ(place.w, 432);
  EXPECT_EQ(place.h, 960);
  EXPECT_EQ(place.x, 80 + (1200 - 432) / 2);
  EXPECT_EQ(place.y, 0);  // where a window manager puts the frame's corner
}

TEST_F(DesktopTest, TheWindowIsAsLargeAsTheDesktopShowsOthers) {
  // Twice 1120 is 2240, but four times would be 4480, more than the display's 2560, so there the
  // limit of 2400 shows.
  for (const auto& [resources, height] : {std::pair("Xft.dpi:\t192\n", 2240), {"Xft.dpi:\t384\n", 2400}, {"", 1120}}) {
    SetOnRoot("RESOURCE_MANAGER", XA_STRING, 8, resources, std::strlen(resources));
    const Window window({});
    EXPECT_EQ(Place().h, height) << resources;
  }
}

TEST_F(DesktopTest, WithABrokenOpenGlDriverTheProcessorPaints) {
  setenv("GALLIUM_DRIVER", "nothing", 1);
  Window window({.painter = PainterChoice::Gpu});
  // Taken back at once: the environment belongs to the whole process, and later tests would
  // inherit the broken driver.
  unsetenv("GALLIUM_DRIVER");
  EXPECT_FALSE(window.Device());
  EXPECT_FALSE(window.Frame().Empty());
  window.Present();
}

TEST_F(DesktopTest, TheDesktopSeesTheIconAndMaySaveTheScreen) {
  const Window window({.icon = Assets::Path("Assets/Sprites/UI/App_Icon@half.png")});
  EXPECT_TRUE(SDL_IsScreenSaverEnabled());
  SDL_SysWMinfo info;
  SDL_VERSION(&info.version);
  ASSERT_TRUE(SDL_GetWindowWMInfo(Opened(), &info));
  Atom type;
  int bits;
  unsigned long count = 0, more;
  unsigned char* data = nullptr;
  // SDL's requests must have arrived before the test asks over its own connection.
  XSync(info.info.x11.display, False);
  XGetWindowProperty(server, info.info.x11.window, XInternAtom(server, "_NET_WM_ICON", False), 0, 1 << 20, False,
                     XA_CARDINAL, &type, &bits, &count, &more, &data);
  // Width and height come first, then one number for each pixel.
  ASSERT_EQ(count, 2u + 256 * 256);
  const auto* numbers = reinterpret_cast<const unsigned long*>(data);
  EXPECT_EQ(numbers[0], 256u);
  EXPECT_EQ(numbers[2] >> 24 & 255, 0u) << "the corners are transparent";
  EXPECT_EQ(numbers[2 + 128 * 256 + 128] >> 24 & 255, 255u);
  XFree(data);
}

// Input methods keep the release of Ctrl when it was pressed while they composed a text.
TEST_F(DesktopTest, AModifierThatNobodyHoldsIsForgottenWhileTyping) {
  Window window({});
  WindowEvent event;
  // SDL now believes that Ctrl is held, though no key event will end it; draining the events has
  // to clear that.
  SDL_SetModState(KMOD_LCTRL);
  window.StartTextInput({0, 0, 100, 100});
  while (window.Next(event)) {
  }
  EXPECT_EQ(SDL_GetModState(), KMOD_NONE);
}

}  // namespace
}  // namespace sixfold
