#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "lumo/transfer/YHeaderDatenErstellerBasis.h"

// Tells the host which process and which documents it has imported, and the dates that old documents still keep
// themselves.
class Y_VorgangImportHeaderDatenErsteller : public Y_HeaderDatenErstellerBasis, public Y_AnyBelegVisitor {
  Y_CLASS(Y_VorgangImportHeaderDatenErsteller)
  Y_VorgangImportHeaderDatenErsteller(Y_VkVorgang* vorgang, Y_ExchangeItemClass& item)
      : Y_HeaderDatenErstellerBasis(item, nullptr), m_vorgang(vorgang) {}
  bool DoWork() { return VisitVkVorgang(m_vorgang); }
  bool VisitVkVorgang(Y_VkVorgang* vorgang) override;

 private:
  bool VisitBeleg(IBeleg& beleg) override;

  Y_VkVorgang* const m_vorgang;
};
