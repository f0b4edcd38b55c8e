#pragma once
#include "lumo/postab/IPosTabEntryVisitor.h"
#include "lumo/production/YLaufBericht.h"
#include "platform/core/YRefBasisSC.h"

// Has the technique module run a script on the data of constructions, and writes its answers back into them.
class Y_TechnikDatenVisitorBasis : public IPosTabEntryVisitor, protected Y_LaufBericht {
  Y_CLASSNAME(Y_TechnikDatenVisitorBasis)
  bool DoWork(IPosTabEntry* entry, const Y_ArchiveRef& skript);
  // These positions in this order, with the sums and variants that refer to them, then the subtotals; the document's
  // totals are the caller's business. A position that fails does not end the run; a cancellation and an unknown id do.
  bool DoWork(Y_PosTab* posTab, const Y_Kid_Array& positionen, const Y_ArchiveRef& skript);

  bool VisitKonstruktionsEntry(Y_KonstruktionsEntry* entry) override = 0;
  bool VisitAnbauEntry(Y_AnbauEntry* entry) override = 0;

 protected:
  Y_TechnikDatenVisitorBasis(const Y_LStringW& progressKey, Y_ErrorLog* log, IWorkerThread* thread)
      : Y_LaufBericht(progressKey, log, thread) {}
  bool HasToAbort() const;

  bool ProcessKonstruktion(Y_KonstruktionsEntry* entry, const Y_LStringW& service, const Y_LStringW& skriptKey);
  std::unique_ptr<Y_ExchangeItemClass> AskModule(const IPosTabEntry& entry, const Y_LStringW& service,
                                                 const Y_ExchangeItemClass& anfrage) const;  // null: reported
  bool TakeOver(IPosTabEntry& entry, Y_ExchangeItemClass& antwort,
                const std::function<bool(Y_ErrorLog&)>& update) const;

  Y_ArchiveRef m_skript;
};
