/*
 * Checks how a window fits the canvas into its pixels, turns system events into the game's own,
 * and takes part in signal handling. Events are pushed into SDL's queue and come back through
 * Next(), which also reports the signals raised here. Tests that count events first empty the
 * queue, since opening a window may leave some in it. Signal handlers belong to the whole process,
 * so those tests depend on the order in which windows are made and destroyed.
 */
#include "engine/draw/Window.h"

#include <SDL.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>

namespace sixfold {
namespace {

TEST(Window, FitsTheCanvasBetweenBars) {
  // The canvas spans 1260 by 2800 units with its origin in the middle. Here the height decides:
  // 1120 / 2800 = 0.4 pixels per unit, so the canvas is 504 pixels wide and leaves a bar of 48 on
  // each side.
  Window window({.width = 600, .height = 1120, .headless = true});
  ASSERT_TRUE(window.Headless());
  Bitmap& frame = window.Frame();
  // White goes into the bars as well, so the black found there afterwards must come from
  // Present().
  for (int y = 0; y < frame.Height(); ++y) std::fill_n(frame.Row(y), frame.Width(), ToPixel(kWhite));
  window.Present();
  EXPECT_EQ(window.CanvasToPixels().Apply({-630, 1400}), Vec2(48, 0));
  EXPECT_EQ(frame.At(47, 500), kBlack);
  EXPECT_EQ(frame.At(48, 500), kWhite);
  EXPECT_EQ(frame.At(551, 0), kWhite);
  EXPECT_EQ(frame.At(552, 0), kBlack);

  // Now the width decides: 252 / 1260 = 0.2, the canvas is 560 pixels high, and bars of 20 lie
  // above and below.
  window.Resize(252, 600);
  EXPECT_EQ(window.Frame().Height(), 600);
  EXPECT_EQ(window.CanvasToPixels().Apply({0, 1400}), Vec2(126, 20));
}

// The test's driver has no accelerated renderer at all.
TEST(Window, FallsBackToTheProcessorIfNoRendererStarts) {
  // The GPU is asked for by name, yet the window must come up with a frame in memory instead of a
  // device.
  Window window({.painter = PainterChoice::Gpu});
  EXPECT_FALSE(window.Device());
  ASSERT_FALSE(window.Frame().Empty());
  window.Present();
  EXPECT_TRUE(window.ShowsLastFrame());
}

TEST(Window, ShowsItsLastFrameUntilSomethingSpoilsIt) {
  Window window({.title = "test"});
  WindowEvent event;
  while (window.Next(event)) {
  }
  for (const auto& [what, stillShows] : {std::pair(SDL_WINDOWEVENT_LEAVE, true),
                                         {SDL_WINDOWEVENT_FOCUS_LOST, true},
                                         {SDL_WINDOWEVENT_EXPOSED, false},
                                         {SDL_WINDOWEVENT_SIZE_CHANGED, false},
                                         {SDL_WINDOWEVENT_MINIMIZED, false}}) {
    // Presenting again makes the last frame valid, so each event is judged by itself.
    window.Present();
    SDL_Event change = {.type = SDL_WINDOWEVENT};
    change.window.event = uint8_t(what);
    SDL_PushEvent(&change);
    // The events take effect as Next() reads them, so the queue is drained before the question is
    // asked.
    while (window.Next(event)) {
    }
    EXPECT_EQ(window.ShowsLastFrame(), stillShows) << what;
  }
}

// Under the test's driver the window is real to the library, if to nobody else.
TEST(Window, HandsOutWhatThePlayerDoes) {
  Window window({.title = "test"});
  ASSERT_FALSE(window.Headless());
  WindowEvent event;
  while (window.Next(event)) {
  }

  const auto push = [](SDL_Event e) { SDL_PushEvent(&e); };
  // Starts from a canvas point and finds its pixel, so the test holds for whatever size the window
  // has.
  const Vec2 pixel = window.CanvasToPixels().Apply({200, -300});
  SDL_Event press = {.type = SDL_MOUSEBUTTONDOWN};
  press.button.button = SDL_BUTTON_RIGHT;
  push(press);  // means nothing
  press.button.button = SDL_BUTTON_LEFT;
  press.button.x = int(pixel.x), press.button.y = int(pixel.y);
  push(press);
  SDL_Event typed = {.type = SDL_TEXTINPUT};
  std::snprintf(typed.text.text, sizeof typed.text.text, "团");
  push(typed);
  SDL_Event window_ = {.type = SDL_WINDOWEVENT};
  // Minimising and hiding come one after the other, but the game may be told of them just once.
  for (const int what : {SDL_WINDOWEVENT_MINIMIZED, SDL_WINDOWEVENT_HIDDEN, SDL_WINDOWEVENT_RESTORED}) {
    window_.window.event = uint8_t(what);
    push(window_);
  }

  ASSERT_TRUE(window.Next(event));
  EXPECT_EQ(event.kind, WindowEvent::PointerDown);
  // The pixel was cut to whole numbers, so the way back can miss by a few canvas units.
  EXPECT_NEAR(event.position.x, 200, 3);
  EXPECT_NEAR(event.position.y, -300, 3);
  ASSERT_TRUE(window.Next(event));
  EXPECT_EQ(event.text, "团");
  ASSERT_TRUE(window.Next(event));
  EXPECT_EQ(event.kind, WindowEvent::Hidden);  // once
  ASSERT_TRUE(window.Next(event));
  EXPECT_EQ(event.kind, WindowEvent::Shown);
  EXPECT_FALSE(window.Next(event));

  // raise() returns after the handler has run, so the request is there for the next call.
  std::raise(SIGTERM);
  ASSERT_TRUE(window.Next(event));
  EXPECT_EQ(event.kind, WindowEvent::Quit);
  EXPECT_FALSE(window.Next(event));
}

// As after `sixfold 2>&1 | head`.
TEST(Window, TheGameOutlivesWhoeverReadItsLog) {
  // By default a write to a pipe without a reader kills the process. The test sets that default
  // itself, so that surviving the write below is the window's doing.
  std::signal(SIGPIPE, SIG_DFL);
  int ends[2];
  ASSERT_EQ(pipe(ends), 0);
  close(ends[0]);
  {
    // The window is made and gone again before the write: the protection has to outlast it.
    const Window window({.headless = true});
  }
  EXPECT_EQ(write(ends[1], "log", 3), -1) << "also while the program ends";
  EXPECT_EQ(errno, EPIPE);
  close(ends[1]);
}

TEST(Window, IsAskedToQuitWhenItsTerminalCloses) {
  // Sets a known starting point and keeps the earlier handler for the last line.
  const auto before = std::signal(SIGHUP, SIG_DFL);
  WindowEvent event;
  {
    Window window({.headless = true});
    std::raise(SIGHUP);
    ASSERT_TRUE(window.Next(event));
    EXPECT_EQ(event.kind, WindowEvent::Quit);
    std::raise(SIGHUP);  // the shell sends one, the kernel another
    EXPECT_FALSE(window.Next(event));
  }
  // signal() returns the handler it replaces, so this one call checks that the window put the
  // default back and sets up the ignored signal for the second half.
  EXPECT_EQ(std::signal(SIGHUP, SIG_IGN), SIG_DFL);
  {
    Window window({.headless = true});
    std::raise(SIGHUP);
    EXPECT_FALSE(window.Next(event)) << "under nohup";
  }
  // A window that finds the signal ignored must leave it so, during its life and after.
  EXPECT_EQ(std::signal(SIGHUP, before), SIG_IGN);
}

}  // namespace
}  // namespace sixfold
