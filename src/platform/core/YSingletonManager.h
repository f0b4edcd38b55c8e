#pragma once
#include <atomic>
#include <mutex>

#include "platform/fwd.h"

// Knows every object that is made once on first use, to delete and to report them.
class Y_SingletonManager {
 public:
  using Release = void(bool byManager);
  using Report = void(Y_Report& report);
  static void RegisterSingleton(Release* release, IObject* object, Report* report);
  static void UnRegisterSingleton(Release* release, IObject* object);
  static void ReleaseAll();                 // newest first; the host at its end, a test between cases
  static void GetReport(Y_Report& report);  // a table with a row for each
  static void ReportObject(Y_Report& report, const IObject* object);  // class name or "<empty>", then the address
};

template <class T>
class Y_Singleton {  // the one object of its class
 public:
  static T& GetInstance() {  // made and registered on first use, also from two threads
    if (T* instance = s_instance.load(std::memory_order_acquire)) return *instance;
    const std::lock_guard guard(s_lock);
    if (!s_instance) {
      std::unique_ptr<T> made(new T);
      Y_SingletonManager::RegisterSingleton(ReleaseInstance, made.get(), ReportInstance);
      s_instance = made.release();
    }
    return *s_instance;
  }
  static void ReleaseInstance(bool byManager) {  // false: unregisters first; then deletes
    std::unique_lock guard(s_lock);
    const std::unique_ptr<T> instance(s_instance.exchange(nullptr));
    guard.unlock();
    if (instance && !byManager) Y_SingletonManager::UnRegisterSingleton(ReleaseInstance, instance.get());
  }
  static void ReportInstance(Y_Report& report) { Y_SingletonManager::ReportObject(report, s_instance.load()); }

 private:
  inline static std::atomic<T*> s_instance = nullptr;
  inline static std::mutex s_lock;
};
