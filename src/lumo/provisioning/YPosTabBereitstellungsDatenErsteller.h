#pragma once
#include "lumo/evaluation/YPosTabBaumErsteller.h"
#include "lumo/provisioning/YBereitstellungsDatenErstellerBasis.h"
#include "platform/calc/YArtikelBAnweisung.h"
#include "platform/core/YObjSet.h"

class Y_KonstruktivTeil;

// The "positionsliste" of the provisioning data: all that has to be made or bought, each entry with its own material,
// times and measures. What is only on demand is left out; a summed accessory stands under its own position.
class Y_PosTabBereitstellungsDatenErsteller : public Y_BereitstellungsDatenErstellerBasis,
                                              public Y_PosTabBaumErsteller {
  Y_CLASS(Y_PosTabBereitstellungsDatenErsteller)
  // Into "service_data"
  Y_PosTabBereitstellungsDatenErsteller(IWorkSpace* workSpace, AtMode mode, IWorkerThread* thread);
  Y_PosTabBereitstellungsDatenErsteller(IWorkSpace* workSpace, AtMode mode, Y_ExchangeItemClass& ziel,
                                        IWorkerThread* thread);

  void SetAnsicht(Y_LumoAnsicht ansicht) { m_ansicht = ansicht; }  // at first the company's
  bool DoWork(Y_PosTab* posTab);
  bool DoWork(Y_PosTab* posTab, const Y_Kid_Array& positionen);  // unknown ones are passed over
  // Texts and picture, straight into the tree
  bool DoSpecialWork_GetKapaPosData(Y_PosTab* posTab, const Y_ID& position);

 protected:
  // What the entries of a level have in common
  bool BaseDataToExchangeItem(const IPosTabEntry& entry, Item& item);
  bool JobsvcLangTextToExchangeItem(const IPosTabEntry& entry, const X_Id& textSchema, Item& item);
  bool PositionDataToExchangeItem(IPositionEntry& position, Item& item);
  bool UnterEntryDataToExchangeItem(IPosTabEntry& entry, Item& item);

  // Lists. Their amounts are the company's, and are written in the view.
  static void BearbeitungsAnweisungenToExchangeItem(const Y_ArtikelBAnweisungListe& anweisungen, Item& item);
  bool ZeitenlisteToExchangeItem(const IPosTabEntry& entry, Item& item);
  bool MateriallisteToExchangeItem(Y_MaterialListe material, Item& item);

 private:
  Y_PosTabBereitstellungsDatenErsteller(IWorkSpace* workSpace, AtMode mode, Item* ziel, IWorkerThread* thread);
  bool Write(Y_PosTab* posTab, std::optional<Y_Kid_Set> auswahl);
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool IsAusgelassen(const IPosTabEntry& entry, Kinds kind) const override;
  Y_LStringW GetItemName(const IPosTabEntry& entry, Kinds kind) const override;
  bool EntryToExchangeItem(IPosTabEntry& entry, Kinds kind, Item& item) override;

  void CheckVerworfene(const IPositionEntry& position);
  void AddStueck(const Y_PositionsStatus& status, Item& item) const;
  void AddReferenzen(const IPositionEntry& position, Item& item) const;
  bool NotizenToExchangeItem(const IPositionEntry& position, Item& item);
  static void AddRabattGruppe(const IPosTabEntry& entry, Item& item);
  bool MasseToExchangeItem(IPosTabEntry& entry, Item& item);

  // Prices
  void AddArtikelPreise(const IPosTabEntry& entry, const Y_PositionsPreis* mitZuschlaegen, Item& item) const;
  static void AddVerschnittSatz(const IPosTabEntry& entry, Item& item);
  bool DruckPreiseToExchangeItem(IPosTabEntry& entry, Item& item);
  bool PositionsPreiseToExchangeItem(IPositionEntry& position, Item& item);
  bool StatistikToExchangeItem(IPositionEntry& position, Item& item);
  bool InAnsicht(Y_Currency& betrag);  // from the company's currency
  bool InAnsicht(Y_MaterialListe& material);

  // What only a kind has
  bool KonstruktionToExchangeItem(Y_KonstruktionsEntry& konstruktion, Item& item);
  bool AnbauToExchangeItem(Y_AnbauEntry& anbau, Item& item);
  bool ArtikelToExchangeItem(const IPosTabEntry& entry, Kinds kind, Item& item);
  bool TechnikArtikelToExchangeItem(const IPosTabEntry& entry, Item& item);
  bool ArtikelMaterialToExchangeItem(const IPosTabEntry& entry, Item& item);
  bool KonstruktionsMaterialToExchangeItem(Y_KonstruktionsEntry& konstruktion, Item& item);
  bool TypUndKeyToExchangeItem(const Y_KonstruktivTeil& teil, Item& item);
  void AddTechnikArchive(const Y_KonstruktivTeil& teil, Item& item) const;

  const IBeleg* m_beleg = nullptr;     // both while a table is walked
  std::optional<Y_Kid_Set> m_auswahl;  // none: all positions
  Y_String_Array m_ausgelassene;       // positions of which some pieces are discarded, and others still to be made
};
