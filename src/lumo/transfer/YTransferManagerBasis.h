#pragma once
#include "lumo/fwd.h"
#include "platform/core/IWorkerThread.h"
#include "platform/core/YError.h"
#include "platform/core/YExchangeItem.h"
#include "platform/core/YObject.h"

// What the workers share that the host starts for one transfer file. Their errors add up from run to run.
class Y_TransferManagerBasis : public IObject {
 public:
  Y_Error& GetError() { return m_error; }

 protected:
  explicit Y_TransferManagerBasis(IWorkerThread* thread) : m_thread(thread) {}
  bool HasToAbort() const { return m_thread && m_thread->HasToAbort(); }
  void ReportPhase(const Y_LStringW& key) const;

  IWorkerThread* m_thread;  // may be null
  Y_Error m_error;
};

class Y_TransferImportBasis : public Y_TransferManagerBasis {
 protected:
  using Y_TransferManagerBasis::Y_TransferManagerBasis;
  virtual bool CanProcessBeleg(const Y_TransferBelegHeader& header, Y_Error& error) const;  // all but shops and tenders
  static bool RequireQuelle(bool passt, Y_Error& error);

  // Reads the file and its header, and lets the work make of them what it can. Whatever the data make it throw is a
  // failure with a reason.
  using HeaderLeser = bool (*)(const Y_ExchangeItemClass* root, Y_TransferBelegHeader& header, Y_Error& error);
  using Arbeit = std::function<bool(Y_ExchangeItemClass& root, Y_TransferBelegHeader& header)>;
  bool Importiere(const Y_FileName& datei, HeaderLeser liesHeader, const Arbeit& arbeit);
};
