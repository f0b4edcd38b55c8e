#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "Ratio.h"

// A large scene takes longer to build than most jobs take on it, so the jobs share it. Only one stands at a time, for
// the master data are those of the process; that is also why these jobs run after all other benchmarks.
class Scenes {
 public:
  static void RegisterJobs() {
    for (const auto& add : s_jobs) add();
  }
  static void Leave() { s_scene.reset(); }

 protected:
  template <class Scene>
  static Scene& Enter(int size) {
    static std::weak_ptr<void> standing;
    static int standingSize = 0;
    if (standing.expired() || standingSize != size) {
      Leave();
      standing = s_scene = std::make_shared<Scene>(standingSize = size);
    }
    return *static_cast<Scene*>(s_scene.get());
  }

  static inline std::vector<std::function<void()>> s_jobs;

 private:
  static inline std::shared_ptr<void> s_scene;
};

// Jobs that may cost, for each of 10,000 positions, at most 3 times what they cost for each of 1,000: what no longer
// fits into the processor's caches costs twice as much, and work that is repeated for each position five times and
// more. They run as "Name/1000" and "Name/10000" on a Scene(positions), which is a TestVorgang.
template <class Scene>
class Growth : Scenes {
 public:
  struct Job {
    std::string name, what;
    std::function<bool(Scene&)> work;
    std::function<bool(Scene&)> prepare = nullptr;  // before each round, and not measured
  };

  Growth(std::initializer_list<Job> jobs) {
    for (const int size : {1000, 10000})
      for (const Job& job : jobs)
        s_jobs.push_back([=] {
          benchmark::RegisterBenchmark((job.name + '/' + std::to_string(size)).c_str(), Run, job, size)
              ->Unit(benchmark::kMillisecond)
              ->MinTime(0.2);
        });
    for (const Job& job : jobs)
      Ratio(job.what + ", each of 10,000 against 1,000", job.name + "/10000", job.name + "/1000", 3, 10);
  }

 private:
  static void Run(benchmark::State& state, const Job& job, int size) {
    Scene& scene = Enter<Scene>(size);
    for (auto _ : state) {
      state.PauseTiming();
      scene.services.calls.clear();
      scene.errors.Clear();
      scene.Verlange(!job.prepare || job.prepare(scene), "preparing " + job.name);
      state.ResumeTiming();
      scene.Verlange(job.work(scene), job.name);
    }
  }
};
