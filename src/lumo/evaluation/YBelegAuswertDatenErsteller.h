#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "lumo/evaluation/YAuswertDatenErstellerBasis.h"

// The evaluation data of a quote, an order, an invoice or a credit note: head, dates, positions with their costs,
// totals lines and payment terms. The other kinds have none, and that is no failure.
class Y_BelegAuswertDatenErsteller : public Y_AuswertDatenErstellerBasis, public Y_AnyBelegVisitor {
  Y_CLASS(Y_BelegAuswertDatenErsteller)
  explicit Y_BelegAuswertDatenErsteller(IWorkerThread* thread);  // into "auswertdaten"
  Y_BelegAuswertDatenErsteller(Y_ExchangeItemClass* ziel, IWorkerThread* thread);

  bool DoWork(IBeleg* beleg, const Y_AtLangtextExportFormat& langText, const Y_AtPictureExportFormat& picture);

 protected:
  bool BaseBelegDataToExchangeItem(const IBeleg& beleg, Item& item);
  bool VorgangDataToExchangeItem(const IBeleg& beleg, Item& item);
  bool TermineToExchangeItem(const IBeleg& beleg, Item& item);
  bool ZahlungsReferenzToExchangeItem(const IBeleg& beleg, Item& item);

 private:
  bool VisitBeleg(IBeleg& beleg) override;
  static void AddGpInfo(Item& item, const Y_QuendObjInfo& gp);
};
