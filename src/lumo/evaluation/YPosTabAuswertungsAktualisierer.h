#pragma once
#include "lumo/evaluation/YErneuerungsVisitor.h"

// Renews the prices and technical data of entries from the host's modules. An entry for which no usable answer comes
// keeps its data, and the log says so under its name. Each work reads the master data anew, unless the caller has done
// so for many.
class Y_PosTabAuswertungsAktualisierer : public Y_ErneuerungsVisitor {
  Y_CLASS(Y_PosTabAuswertungsAktualisierer)
  Y_PosTabAuswertungsAktualisierer(int mode, IWorkerThread* thread) : Y_ErneuerungsVisitor(mode, thread) {}

  bool DoWork(IPosTabEntry* entry, Y_ErrorLog& log);  // with the entries below it
  // These three renew the entry alone, from other data than its own. What was agreed for it stays where it costs the
  // same with them.
  bool DoWork(Y_KonstruktionsEntry* entry, const Y_ArchiveRef& technikdaten, const Y_ArchiveRef& grunddaten,
              Y_ErrorLog& log);
  bool DoWork(Y_KonstruktionsEntry* entry, const X_Double& breite, const X_Double& hoehe, Y_ErrorLog& log);
  bool DoWork(Y_TechnikArtikelEntry* entry, const Y_ArchiveRef& technikdaten, Y_ErrorLog& log);

  bool VisitKonstruktionsEntry(Y_KonstruktionsEntry* entry) override;

 protected:
  IWorkSpace* GetWorkSpace() const override;
  bool GetsOnlyLangText(const IPosTabEntry& entry) const override;
  Y_AtArtikelPreisBasis GetPreisBasisFuer(const IPosTabEntry& entry) const override;

 private:
  bool Begin(const IPosTabEntry* entry, Y_ErrorLog& log);
  bool Rebuild(Y_KonstruktionsEntry& entry, const Y_ExchangeItemClass& params);

  bool m_bIsFolgePos = false;  // a construction has been visited before
};
