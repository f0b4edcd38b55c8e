#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "lumo/documents/YBelegListe.h"
#include "platform/trade/YVisitor.h"

// Finds the documents that a document comes from, and writes them as "refbeleg". Its list only grows.
class Y_BelegUrBelegDatenErsteller : public Y_DataVisitor, public Y_AnyBelegVisitor {
  Y_CLASS(Y_BelegUrBelegDatenErsteller)
  enum AT_Mode { AusHauptAuftrag = 1 };  // an order comes from its main order, not from the quotes that it took over
  explicit Y_BelegUrBelegDatenErsteller(IWorkerThread* thread) : Y_BelegUrBelegDatenErsteller(0, thread) {}
  Y_BelegUrBelegDatenErsteller(int mode, IWorkerThread* thread);  // into an item of its own
  Y_BelegUrBelegDatenErsteller(Y_ExchangeItemClass* ziel, IWorkerThread* thread) : Y_DataVisitor(thread, ziel) {}
  Y_BelegUrBelegDatenErsteller(Y_ExchangeItemClass* ziel, int mode, IWorkerThread* thread)
      : Y_DataVisitor(thread, ziel, mode) {}

  bool DoWork(IBeleg* beleg) { return beleg && VisitBeleg(*beleg); }
  const Y_BelegListe& GetUrBelege() const { return m_urBelege; }
  bool HasUrBelege() const { return !m_urBelege.IsEmpty(); }
  const Y_LStringW& GetErsteNummer() const { return m_ersteNummer; }  // also of a damaged one, which is not in the list

 protected:
  bool BelegListeToExchangeItem(const Y_BelegListe& belege);

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  bool Ermittle(IBeleg& beleg);
  bool Write(const Y_String_Array& nummern, const X_Id& einziger);

  Y_BelegListe m_urBelege;
  Y_LStringW m_ersteNummer;
};
