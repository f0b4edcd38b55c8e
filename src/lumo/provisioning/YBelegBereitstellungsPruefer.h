#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "platform/core/YObjArray.h"
#include "platform/trade/YVisitor.h"

// Before a document is provisioned: logs what is wrong with the technical articles and attachments that have a record
// of their own in a technique module. Findings are no failure; the caller decides by the log.
class Y_BelegBereitstellungsPruefer : public Y_Visitor, public Y_AnyEntryVisitor {
  Y_CLASS(Y_BelegBereitstellungsPruefer)
  explicit Y_BelegBereitstellungsPruefer(IWorkerThread* thread = nullptr) : Y_Visitor(thread) {}

  bool DoWork(IBeleg* beleg, Y_ErrorLog& log) { return Check(beleg, nullptr, log); }
  bool DoWork(IBeleg* beleg, const Y_Kid_Array& positionen, Y_ErrorLog& log);
  static bool IsPosInKidList(const Y_ID& kid, const Y_Kid_Array& positionen) { return positionen.pFind(kid); }
  void ReportProgress(const IPosTabEntry* entry);

 private:
  bool Check(IBeleg* beleg, const Y_Kid_Set* auswahl, Y_ErrorLog& log);
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;

  struct {
    Y_ErrorLog* Log = nullptr;
    const Y_Kid_Set* Auswahl = nullptr;  // null: all positions
    int Geprueft = 0, Anzahl = 0;
  } m_lauf;
};
