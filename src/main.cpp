// sixfold [--headless] [--seconds N]
// Without a window it still plays, into memory. It ends by itself after so many seconds, if any are given.
// The exit code is 1 when an error was logged, 2 when the command line is wrong.
#include <cstdio>
#include <string_view>
#include <thread>

#include "engine/core/Text.h"
#include "engine/core/World.h"
#include "engine/draw/Window.h"

using namespace sixfold;

int main(int argc, char** argv) {
  WindowOptions options{.title = "六人行冒险团"};
  double seconds = 0;
  for (int i = 1; i < argc; ++i) {
    const std::string_view argument = argv[i];
    const auto value = argument == "--seconds" && i + 1 < argc ? ParseDouble(argv[++i]) : std::nullopt;
    if (argument == "--headless") {
      options.headless = true;
    } else if (value && *value > 0) {
      seconds = *value;
    } else {
      std::fputs("sixfold [--headless] [--seconds N]\n", stderr);
      return 2;
    }
  }

  Window window(options);
  World world;
  using Clock = std::chrono::steady_clock;
  const auto start = Clock::now();
  auto last = start;
  for (bool running = true; running;) {
    for (WindowEvent event; window.Next(event);) running &= event.kind != WindowEvent::Quit;
    const auto now = Clock::now();
    world.Step(std::chrono::duration<double>(now - last).count());
    last = now;
    Bitmap& picture = window.Frame();
    for (int y = 0; y < picture.Height(); ++y) std::fill_n(picture.Row(y), picture.Width(), 0xff1c1426);
    window.Present();
    if (seconds > 0 && std::chrono::duration<double>(now - start).count() >= seconds) running = false;
    std::this_thread::sleep_until(now + std::chrono::microseconds(16'667));
  }
  world.NotifyQuit();
  return Log::ErrorCount() > 0 ? 1 : 0;
}
