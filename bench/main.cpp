// Runs all benchmarks and prints their ratios, with those that miss their limit marked.
#include <malloc.h>

#include <cstdio>
#include <cstring>
#include <map>
#include <string>
#include <vector>

#include "Ratio.h"

namespace {
struct Comparison { const char *what, *ours, *yardstick; double limit; };
std::vector<Comparison>& Comparisons() {
  static std::vector<Comparison> all;
  return all;
}

class FastestTimes : public benchmark::ConsoleReporter {
 public:
  void ReportRuns(const std::vector<Run>& runs) override {
    for (const Run& run : runs) {
      if (run.run_type != Run::RT_Iteration || run.error_occurred) continue;
      double& time = times[run.run_name.function_name];
      const double now = run.real_accumulated_time / run.iterations;
      if (time == 0 || now < time) time = now;
    }
    ConsoleReporter::ReportRuns(runs);
  }
  std::map<std::string, double> times;
};
}  // namespace

Ratio::Ratio(const char* what, const char* ours, const char* yardstick, double limit) {
  Comparisons().push_back({what, ours, yardstick, limit});
}

int main(int argc, char** argv) {
  // Freed memory stays in the process. Otherwise whoever gives it back pays again for each page in the next round, and
  // on some machines that costs more than the work that is compared.
  mallopt(M_TRIM_THRESHOLD, 2'000'000'000);
  mallopt(M_MMAP_THRESHOLD, 1 << 30);

  std::vector<char*> arguments(argv, argv + argc);
  char repetitions[] = "--benchmark_repetitions=3";     // the fastest of three: other work on the machine only adds
  arguments.insert(arguments.begin() + 1, repetitions);
  argc = int(arguments.size());
  benchmark::Initialize(&argc, arguments.data());
  FastestTimes reporter;
  benchmark::RunSpecifiedBenchmarks(&reporter);

  int missed = 0;
  std::printf("\n%-64s %8s %8s\n", "Times the time of the yardstick", "measured", "at most");
  for (const Comparison& c : Comparisons()) {
    const double ours = reporter.times[c.ours], yardstick = reporter.times[c.yardstick];
    if (ours == 0 || yardstick == 0) continue;          // filtered out
    const bool tooSlow = ours / yardstick > c.limit;
    missed += tooSlow;
    std::printf("%-64s %8.2f %8.2f%s\n", c.what, ours / yardstick, c.limit, tooSlow ? "  MISSED" : "");
  }
  return missed != 0;
}
