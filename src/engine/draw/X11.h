// What SDL doesn't offer on X11, the usual window system of Linux. Under any other, nothing happens.
#pragma once
#include <functional>

struct SDL_Window;

namespace sixfold::x11 {

bool IsUsed();

// How much larger than usual the desktop shows everything, as on a screen of very high resolution.
float DesktopScale();

// Ignores what the X server calls an error meanwhile. Otherwise the first one ends the program.
void IgnoreErrors(SDL_Window* window, const std::function<void()>& during);

// An input method may keep the release of a key for itself, and SDL then takes Ctrl for pressed for ever.
void ForgetReleasedModifiers(SDL_Window* window);

}  // namespace sixfold::x11
