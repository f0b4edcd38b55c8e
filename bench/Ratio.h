#pragma once
#include <benchmark/benchmark.h>

#include <string>

// Compares two benchmarks of one run, so that the result does not depend on the machine: "ours" may take at most
// `limit` times the time of "yardstick". At file scope: static Ratio archive("store an archive", "ArchiveStore",
// "PlainStore", 2.0); `size` is how many times the work of the yardstick ours has to do.
struct Ratio {
  Ratio(std::string what, std::string ours, std::string yardstick, double limit, double size = 1);
};

// Holds a counter of a benchmark against the most that it may be.
struct Count {
  Count(const char* what, const char* benchmark, const char* counter, double limit);
};
