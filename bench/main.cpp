// Runs all benchmarks and prints their ratios, with those that miss their limit marked.
#include <malloc.h>

#include <cstdio>
#include <cstring>
#include <map>
#include <string>
#include <vector>

#include "Growth.h"
#include "Ratio.h"
#include "platform/core/YError.h"
#include "platform/core/YFileName.h"
#include "platform/screen/YResource.h"

namespace {
struct Comparison {
  std::string what, ours, yardstick;
  double limit, size;
};
std::vector<Comparison>& Comparisons() {
  static std::vector<Comparison> all;
  return all;
}
struct Counted {
  const char *what, *benchmark, *counter;
  double limit;
};
std::vector<Counted>& Counts() {
  static std::vector<Counted> all;
  return all;
}

bool IsMissed(const char* what, double measured, double limit) {
  const bool missed = measured > limit;
  std::printf("%-72s %8.2f %8.2f%s\n", what, measured, limit, missed ? "  MISSED" : "");
  return missed;
}

class FastestTimes : public benchmark::ConsoleReporter {
 public:
  void ReportRuns(const std::vector<Run>& runs) override {
    for (const Run& run : runs) {
      if (run.run_type != Run::RT_Iteration || run.error_occurred) continue;
      double& time = times[run.run_name.function_name];
      const bool isReal = !run.run_name.time_type.empty();  // asked for with UseRealTime, where a disk counts
      const double now = (isReal ? run.real_accumulated_time : run.cpu_accumulated_time) / run.iterations;
      if (time == 0 || now < time) time = now;
      for (const auto& [name, counter] : run.counters)
        counters[run.run_name.function_name + '/' + name] = counter.value;
    }
    ConsoleReporter::ReportRuns(runs);
  }
  std::map<std::string, double> times, counters;
};
}  // namespace

Ratio::Ratio(std::string what, std::string ours, std::string yardstick, double limit, double size) {
  Comparisons().push_back({what, ours, yardstick, limit, size});
}
Count::Count(const char* what, const char* benchmark, const char* counter, double limit) {
  Counts().push_back({what, benchmark, counter, limit});
}

int main(int argc, char** argv) {
  // Freed memory stays in the process. Otherwise whoever gives it back pays again for each page in the next round, and
  // on some machines that costs more than the work that is compared.
  mallopt(M_TRIM_THRESHOLD, 2'000'000'000);
  mallopt(M_MMAP_THRESHOLD, 1 << 30);

  if (!YGetResource()->Load(Y_FileName(L"res", true), L"de", NoError())) {
    std::puts("Run it from the folder of the project: the reports need res/.");
    return 2;
  }

  std::vector<char*> arguments(argv, argv + argc);
  char repetitions[] = "--benchmark_repetitions=3";  // the fastest of three: other work on the machine only adds
  arguments.insert(arguments.begin() + 1, repetitions);
  argc = int(arguments.size());
  benchmark::Initialize(&argc, arguments.data());
  Scenes::RegisterJobs();
  FastestTimes reporter;
  benchmark::RunSpecifiedBenchmarks(&reporter);
  Scenes::Leave();

  int missed = 0;
  std::printf("\n%-72s %8s %8s\n", "Times the time of the yardstick", "measured", "at most");
  for (const Comparison& c : Comparisons()) {
    const double ours = reporter.times[c.ours], yardstick = reporter.times[c.yardstick];
    if (ours == 0 || yardstick == 0) continue;  // filtered out
    missed += IsMissed(c.what.c_str(), ours / (yardstick * c.size), c.limit);
  }
  std::printf("\n%-72s %8s %8s\n", "Counts", "measured", "at most");
  for (const Counted& c : Counts()) {
    const auto counter = reporter.counters.find(std::string(c.benchmark) + '/' + c.counter);
    if (counter != reporter.counters.end()) missed += IsMissed(c.what, counter->second, c.limit);
  }
  return missed != 0;
}
