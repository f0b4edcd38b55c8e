#pragma once
#include "lumo/fwd.h"
#include "platform/core/YErrorLog.h"

// What the runs share that renew entries through the host's modules: they tell their progress, file what goes wrong
// under the entry's name, walk its accessories to the end, and leave an entry as it was when the answer is of no use.
class Y_LaufBericht {
 public:
  static bool AktualisiereStdData();  // reloads what times and prices are calculated by; true

  // Lets the entry take an answer. False: it refused, or a value was unreadable; the log says why, and the entry has
  // its old data back.
  static bool TakeAntwort(IPosTabEntry& entry, const Y_ExchangeItem* antwort, Y_ErrorLog& log,
                          const std::function<bool()>& update);

 protected:
  Y_LaufBericht(const Y_LStringW& progressKey, Y_ErrorLog* log, IWorkerThread* thread);

  void ReportProgress(const IPosTabEntry* position);  // a step of the run
  void ReportProgress(const Y_LStringW& text) const;  // within a step

  // Into the log, if there is one. The user sees it at once when he watches the run, or when there is no log.
  void ReportError(const IPosTabEntry* entry, const Y_Error& error) const { Report(entry, AT_Error, error); }
  void ReportHint(const IPosTabEntry* entry, const Y_Error& hint) const { Report(entry, AT_Hint, hint); }
  void ReportError(const IPosTabEntry* entry, const Y_ErrorLog& log) const;
  void ReportHint(const IPosTabEntry* entry, const Y_ErrorLog& log) const;
  void ReportLog(const IPosTabEntry* entry, const Y_ErrorLog& log) const;  // each message as what it is

  // All accessories, or all lines of one, also after a failure. A module may add or remove some meanwhile.
  bool VisitZubehoere(IPosTabEntry* entry, IPosTabEntryVisitor& visitor) const;

  Y_ErrorLog* m_pErrorLog;  // these two are not owned, and may be null
  IWorkerThread* m_pWorkerThread;
  int m_nProgressPos = 0, m_nProgressCount = 0;

 private:
  void Report(const IPosTabEntry* entry, AT_ErrorType type, const Y_Error& error) const;
  void Show(const IPosTabEntry* entry, AT_ErrorType type, Y_Error error) const;

  Y_LStringW m_sProgressText;  // with a place for the position number
};
