#pragma once
#include "lumo/crm/YVekaIpsDatenErstellerBasis.h"
#include "lumo/documents/IBelegVisitor.h"

// An order or a production order for the IPS order interface. The other kinds have no such data, and that is no
// failure.
class Y_BelegVekaIpsDatenErsteller : public Y_VekaIpsDatenErstellerBasis, public IBelegVisitor {
  Y_CLASS(Y_BelegVekaIpsDatenErsteller)
  Y_BelegVekaIpsDatenErsteller(IWorkSpace* workSpace, IWorkerThread* thread);  // into "ipsdaten"
  Y_BelegVekaIpsDatenErsteller(IWorkSpace* workSpace, Y_ExchangeItemClass* ziel, IWorkerThread* thread);

  bool DoWork(IBeleg* beleg, const Y_VekaIpsExportSettings& settings);
  bool VisitAuftrag(Y_Auftrag* auftrag) override;
  bool VisitBetriebsAuftrag(Y_BetriebsAuftrag* auftrag) override;

 protected:
  bool KopfToExchangeItem(const IBeleg& beleg, const Y_LStringW& auftragsNummer, Item& item);
  static void AnschriftsDataToExchangeItem(const IBeleg& beleg, const Y_VkVorgang& vorgang, Item& item);
  static void LieferAnschriftsDataToExchangeItem(const IBeleg& beleg, Item& item);
  static void ArchitektenAnschriftsDataToExchangeItem(const Y_VkVorgang& vorgang, Item& item);
  void TermineToExchangeItem(const IBeleg& beleg, Item& item) const;
  bool PositionenToExchangeItem(const IBeleg& beleg, Item& item);

 private:
  bool Write(const IBeleg& beleg, const Y_LStringW& auftragsNummer);
  static void AddPartner(Item& item, const Y_LStringW& nummer, const Y_LStringW& nummerIntern,
                         const Y_Anschrift& anschrift);
};
