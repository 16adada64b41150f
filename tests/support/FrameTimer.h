// While one exists, it is told how long each frame of TestGame::Run took, from reading the input to showing the
// picture.
#pragma once
#include <chrono>
#include <functional>

#include "engine/Engine.h"

class FrameTimer {
 public:
  explicit FrameTimer(std::function<void(double milliseconds)> report) : report(std::move(report)) { current = this; }
  ~FrameTimer() { current = nullptr; }
  FrameTimer(const FrameTimer&) = delete;

  static void RunFrame(sixfold::Engine& engine, double seconds) {
    using Clock = std::chrono::steady_clock;
    const Clock::time_point start = Clock::now();
    engine.Frame(seconds);
    if (current) current->report(std::chrono::duration<double, std::milli>(Clock::now() - start).count());
  }

 private:
  static inline FrameTimer* current = nullptr;
  std::function<void(double)> report;
};
