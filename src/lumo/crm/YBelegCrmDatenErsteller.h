#pragma once
#include "lumo/crm/YCrmDatenErstellerBasis.h"
#include "lumo/documents/YAnyBelegVisitor.h"

// What a CRM system is told about a quote, an order, a delivery note, an invoice or a credit note. The other kinds
// have no such data, and that is no failure; what partners exchange is refused.
class Y_BelegCrmDatenErsteller : public Y_CrmDatenErstellerBasis, public Y_AnyBelegVisitor {
  Y_CLASS(Y_BelegCrmDatenErsteller)
  explicit Y_BelegCrmDatenErsteller(IWorkerThread* thread);  // into "crmdaten"
  Y_BelegCrmDatenErsteller(Y_ExchangeItemClass* ziel, IWorkerThread* thread);

  bool DoWork(IBeleg* beleg, const Y_AtLangtextExportFormat& langText, const Y_AtPictureExportFormat& picture);

 protected:
  bool BaseBelegDataToExchangeItem(IBeleg& beleg, Item& item);
  bool BelegsummenToExchangeItem(IBeleg& beleg, Item& item);
  bool VorgangDataToExchangeItem(const IBeleg& beleg, Item& item);

 private:
  bool VisitBeleg(IBeleg& beleg) override;
};
