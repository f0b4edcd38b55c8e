#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "lumo/transfer/YHeaderDatenErstellerBasis.h"

// The header of a process that moves to another company: its customer, its regions, and all master data that it and
// its documents refer to. There the host adds the own ids, and hands it to Y_VorgangReferenzAktualisierer.
class Y_VorgangHeaderDatenErsteller : public Y_HeaderDatenErstellerBasis, public Y_AnyBelegVisitor {
  Y_CLASS(Y_VorgangHeaderDatenErsteller)
  Y_VorgangHeaderDatenErsteller(Y_VkVorgang* vorgang, Y_ExchangeItemClass& header, IWorkerThread* thread)
      : Y_HeaderDatenErstellerBasis(header, thread), m_vorgang(vorgang) {}
  Y_VorgangHeaderDatenErsteller(Y_VkVorgang* vorgang, IWorkerThread* thread)
      : Y_HeaderDatenErstellerBasis(thread), m_vorgang(vorgang) {}
  bool DoWork();
  bool VisitVkVorgang(Y_VkVorgang* vorgang) override;

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  bool AddRegion(const Y_LStringW& wessen, const IRegionalschema* schema, const Y_LStringW& sprache,
                 const Y_LStringW& fehlerKey);
  template <class Ersteller, class Table>
  bool AddTabelle(Table* table);

  Y_VkVorgang* const m_vorgang;
};
