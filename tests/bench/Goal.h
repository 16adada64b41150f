// What a measurement should stay under. ./bench prints each figure beside its goal, and "over" where it misses.
//
//   void Frame(benchmark::State& state) {
//     for (auto _ : state) DrawFrame();
//     TimeGoal(3);
//     Measure("memory", UsedMegabytes(), "MB", 60);
//   }
//   BENCHMARK(Frame);
#pragma once
#include <benchmark/benchmark.h>

#include <string>

namespace sixfold {

void TimeGoal(double milliseconds);  // for one pass of the benchmark's loop

// Any other figure. Without a goal it is only printed.
void Measure(const std::string& name, double value, const std::string& unit, double goal = 0);

}  // namespace sixfold
