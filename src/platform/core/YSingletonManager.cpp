/*
 * Keeps one list, guarded by a lock, of the singletons that exist, each with the functions to
 * release and to report it. Y_Singleton registers an object when it makes it, and ReleaseAll takes
 * the list down from its end. Functions of the singletons are called without the lock, since they
 * may come back here.
 */
#include "platform/core/YSingletonManager.h"

#include "platform/core/YObject.h"
#include "platform/core/YReport.h"

namespace {
struct Singleton {
  Y_SingletonManager::Release* release;
  IObject* object;
  Y_SingletonManager::Report* report;
};
struct Registry {
  std::mutex lock;
  std::vector<Singleton> singletons;  // oldest first
};
Registry& GetRegistry() {
  static Registry registry;
  return registry;
}
}  // namespace

void Y_SingletonManager::RegisterSingleton(Release* release, IObject* object, Report* report) {
  const std::lock_guard guard(GetRegistry().lock);
  GetRegistry().singletons.push_back({release, object, report});
}

void Y_SingletonManager::UnRegisterSingleton(Release* release, IObject* object) {
  const std::lock_guard guard(GetRegistry().lock);
  // The release function is the same for every object of a class. Only the address tells the one
  // that goes from a successor that another thread has registered meanwhile.
  std::erase_if(GetRegistry().singletons,
                [&](const Singleton& singleton) { return singleton.release == release && singleton.object == object; });
}

// One at a time and without the lock: an object that goes may release others, or make them once more.
void Y_SingletonManager::ReleaseAll() {
  for (;;) {
    std::unique_lock guard(GetRegistry().lock);
    if (GetRegistry().singletons.empty()) return;
    const Singleton newest = GetRegistry().singletons.back();
    GetRegistry().singletons.pop_back();
    guard.unlock();
    // The entry is already off the list, so true spares the object unregistering. One that is made
    // during this call lands at the end of the list and goes in the next turn.
    newest.release(true);
  }
}

void Y_SingletonManager::GetReport(Y_Report& report) {
  std::unique_lock guard(GetRegistry().lock);
  // Works on a copy, because a report function that makes a singleton would otherwise wait for the
  // lock its own thread holds.
  const std::vector<Singleton> singletons = GetRegistry().singletons;
  guard.unlock();
  report.AddFormat(Y_ReportEntry::Table, true);
  for (const Singleton& singleton : singletons) {
    report.AddFormat(Y_ReportEntry::Row, true);
    singleton.report(report);
    report.AddFormat(Y_ReportEntry::Row, false);
  }
  report.AddFormat(Y_ReportEntry::Table, false);
}

void Y_SingletonManager::ReportObject(Y_Report& report, const IObject* object) {
  report.AddElement(Y_ReportEntry::Cell, object ? object->ClassName() : L"<empty>");
  report.AddFormat(Y_ReportEntry::Cell, true);
  report.AddStringFormat(L"0x%x", object);
  report.AddFormat(Y_ReportEntry::Cell, false);
}
