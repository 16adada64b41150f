// Runs measurements and prints a line for each figure: its goal beside it, and "over" where it misses. ./bench calls it
// once for each of them.
#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "bench/Goal.h"
#include "engine/core/OrderedMap.h"
#include "engine/platform/Settings.h"

namespace sixfold {
namespace {

struct Figure {
  double value;
  std::string unit;
  double goal;
};
using Figures = OrderedMap<std::string, Figure>;

double timeGoal = 0;
Figures& Measured() {  // by the benchmark that runs
  static Figures figures;
  return figures;
}

std::string Write(double value, const std::string& unit) {
  char text[64];
  std::snprintf(text, sizeof text, "%.*f %s", value < 10 ? 3 : value < 1000 ? 1 : 0, value, unit.c_str());
  return text;
}

void Print(const std::string& name, const Figure& figure) {
  const bool goal = figure.goal > 0;
  std::printf("%-48s %14s %14s%s\n", name.c_str(), Write(figure.value, figure.unit).c_str(),
              goal ? Write(figure.goal, figure.unit).c_str() : "", goal && figure.value > figure.goal ? "  over" : "");
}

// Newer versions of the library have other names for it.
template <class Run>
std::string FailureOf(const Run& run) {
  if constexpr (requires { run.skip_message; })
    return run.skipped ? run.skip_message : "";
  else
    return run.error_occurred ? run.error_message : "";
}

class Table : public benchmark::BenchmarkReporter {
 public:
  bool ReportContext(const Context&) override { return true; }

  // The runs are repetitions of one benchmark. Other work on the machine only makes them slower: the best one counts.
  void ReportRuns(const std::vector<Run>& runs) override {
    if (runs[0].run_type == Run::RT_Aggregate) return;
    const std::string name =
        runs[0].run_name.function_name + (runs[0].run_name.args.empty() ? "" : "/") + runs[0].run_name.args;
    double best = 0;
    for (const Run& run : runs) {
      if (const std::string failure = FailureOf(run); !failure.empty()) {
        failed = true;
        std::printf("%-48s failed: %s\n", name.c_str(), failure.c_str());
        return;
      }
      const double time = run.real_accumulated_time * 1000 / double(run.iterations);
      best = best > 0 ? std::min(best, time) : time;
    }
    Print(name, {best, "ms", timeGoal});
    for (const auto& [what, figure] : Measured()) Print("  " + what, figure);
    std::fflush(stdout);
    timeGoal = 0;
    Measured().Clear();
  }

  bool failed = false;
};

}  // namespace

void TimeGoal(double milliseconds) { timeGoal = milliseconds; }

void Measure(const std::string& name, double value, const std::string& unit, double goal) {
  Measured().Set(name, {value, unit, goal});
}

}  // namespace sixfold

int main(int argc, char** argv) {
  sixfold::Settings::Set("time.hosts", std::vector<std::string>());  // measurements ask nobody outside
  setenv("SDL_AUDIODRIVER", "dummy", 1);
  benchmark::Initialize(&argc, argv);
  if (benchmark::ReportUnrecognizedArguments(argc, argv)) return 2;
  sixfold::Table table;
  benchmark::RunSpecifiedBenchmarks(&table);
  return table.failed;
}
