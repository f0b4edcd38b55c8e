#pragma once
#include "lumo/documents/YAnyBelegVisitor.h"
#include "lumo/provisioning/YBereitstellungsDatenErstellerBasis.h"

// The provisioning data of a quote, an order, a main order, a production order, a delivery note or an outgoing purchase
// order. The other kinds have none, and that is no failure.
class Y_BelegBereitstellungsDatenErsteller : public Y_AnyBelegVisitor, public Y_BereitstellungsDatenErstellerBasis {
  Y_CLASS(Y_BelegBereitstellungsDatenErsteller)
  // Into "service_data"
  Y_BelegBereitstellungsDatenErsteller(IWorkSpace* workSpace, AtMode mode, IWorkerThread* thread);
  Y_BelegBereitstellungsDatenErsteller(IWorkSpace* workSpace, AtMode mode, Y_ExchangeItemClass& ziel,
                                       IWorkerThread* thread);

  // With these positions, or with all or none. A purchase order has all of them if any.
  bool DoWork(IBeleg* beleg, Y_LumoAnsicht ansicht, const Y_ID& position);
  bool DoWork(IBeleg* beleg, Y_LumoAnsicht ansicht, const Y_Kid_Array& positionen);
  bool DoWork(IBeleg* beleg, Y_LumoAnsicht ansicht, bool mitPositionen);

 protected:
  // The head
  bool BaseBelegDataToExchangeItem(const IBeleg& beleg, Item& item);
  static void VorgangDataToExchangeItem(const Y_VkVorgang& vorgang, Item& item);
  bool BelegEinstellungenToExchangeItem(const IBeleg& beleg, Item& item);
  static bool ObjKalkSettingsToExchangeItem(const IBeleg& beleg, Item& item);
  static bool BelegPlanungsDatenToExchangeItem(const Y_BelegPlanung& planung, Item& item);
  bool BelegSummenToExchangeItem(Y_SumTab* sumTab, Item& item);
  static void KalkSchemaToExchangeItem(const Y_KalkSchema& schema, Item& item);
  static bool PosOrderingToExchangeItem(const Y_PosTab* posTab, Item& item);

  // Addresses and partners
  static void AnschriftToExchangeItem(const IBeleg& beleg, Item& item);
  static void LieferAnschriftToExchangeItem(const IBeleg& beleg, Item& item);
  static void ArchitektenAnschriftToExchangeItem(const Y_VkVorgang& vorgang, Item& item);
  static void ArchitektenListeToExchangeItem(const Y_VkVorgang& vorgang, Item& item);
  static void MitarbeiterListeToExchangeItem(const Y_VkVorgang& vorgang, Item& item);
  static void VertreterListeToExchangeItem(const Y_VkVorgang& vorgang, Item& item);
  static void ItKontaktToExchangeItem(const Y_ItKontakt& kontakt, Item& item);

 private:
  struct Art;  // what a kind of document gets
  static const Art* FindArt(const IBeleg& beleg);

  bool Write(IBeleg* beleg, Y_LumoAnsicht ansicht);
  bool VisitBeleg(IBeleg& beleg) override;
  bool KopfToExchangeItem(const IBeleg& beleg, Item& item);
  bool BestellKopfToExchangeItem(const Y_OutTransferBeleg& bestellung, Item& item);
  bool PositionenToExchangeItem(Y_PosTab& posTab, AtMode art, Item& item);
  static bool TermineToExchangeItem(const IBeleg& beleg, const Art& art, Item& item);
  bool ReferenzenToExchangeItem(const IBeleg& beleg, Item& item);
  static void AddAnschriftMitKontakten(Item& item, const Y_Anschrift& anschrift, const Y_ItKontaktListe& kontakte,
                                       bool (Y_ItKontakt::*gehoertDazu)() const = nullptr);

  bool m_allePositionen = false;
  Y_Kid_Array m_positionen;  // else these
};
