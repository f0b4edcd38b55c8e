#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "lumo/transfer/YReferenzAktualisiererBasis.h"

// Gives a process from another company, with all its documents, the master data of this one. The host has put the own
// ids into the header. A failure does not undo what was replaced before it.
class Y_VorgangReferenzAktualisierer : public Y_ReferenzAktualisiererBasis, public Y_AnyBelegVisitor {
  Y_CLASS(Y_VorgangReferenzAktualisierer)
  Y_VorgangReferenzAktualisierer(Y_VkVorgang* vorgang, const Y_ExchangeItemClass* header, IWorkerThread* thread)
      : Y_ReferenzAktualisiererBasis(header, thread), m_vorgang(vorgang) {}
  bool DoWork();
  bool VisitVkVorgang(Y_VkVorgang* vorgang) override;

 protected:
  bool PrepareErsetzungsMap();

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  void CheckWaehrung(const Y_VkVorgang& vorgang);
  void DiscardFremdesVerzeichnis(Y_VkVorgang& vorgang);  // one outside the own root folder; a hint names it
  template <class Aktualisierer, class Table>
  bool UpdateTabelle(Table* table);

  Y_VkVorgang* const m_vorgang;
  X_Id m_fremdesGebiet, m_eigenesGebiet;  // the sales area of the process
  // Fetched first: a down payment takes its order's sums when asked for its table, which must be the old ones.
  std::map<const IBeleg*, Y_AbzTab*> m_abzTabs;
};
