#pragma once
#include "platform/core/YReport.h"
#include "platform/fwd.h"

class Y_SingletonManager {
 public:
  using Release = void(bool byManager);
  using Report  = void(Y_Report& report);
  static void RegisterSingleton(Release* release, IObject* object, Report* report);
  static void UnRegisterSingleton(Release* release, IObject* object);
  static void ReleaseAll();                            // newest first; the host at its end, a test between cases
  static void GetReport(Y_Report& report);
};
template <class T> class Y_Singleton {                 // Y_Singleton<Y_SupportedArtikelEntryModes>::GetInstance()
 public:
  static T&   GetInstance();                           // made and registered on first use, also from two threads
  static void ReleaseInstance(bool byManager);         // false: unregisters first; then deletes
  static void ReportInstance(Y_Report& report);        // class name or "<empty>", then the address
};
