#pragma once
#include "lumo/checkers/YMwstSettings.h"
#include "lumo/reports/YLumoReportVisitor.h"
#include "platform/appfw/YProzessInfo.h"

// The base of the reports on how far a document or a position has come: a state for each area of work that its kind of
// document has. A finder that fails leaves its area out and its reasons in the errors. One reporter makes one report.
class Y_StatusReporterBasis : public Y_LumoReportVisitor {
  Y_CLASSNAME(Y_StatusReporterBasis)
  explicit Y_StatusReporterBasis(IWorkerThread* thread = nullptr) : Y_LumoReportVisitor(thread) {
    m_embedPictures = true;
  }

 protected:
  using Sequence = Y_ExchangeItemSequence;
  enum AT_Bereich {
    Herkunft = 0x1,
    Uebergabe = 0x2,
    Lieferung = 0x4,
    Rechnung = 0x8,
    Produktion = 0x10,
    Bestellung = 0x20,
    Gutschrift = 0x100,
    Zahlung = 0x200
  };
  struct StatusSpalte {
    Spalte Kopf;
    Y_LStringW Name;  // of its state items
  };
  bool Init(IBeleg* beleg);
  bool DetermineAffectedBereiche(const IBeleg* beleg);
  std::vector<StatusSpalte> GetStatusSpalten();
  Sequence* GetBelegListe() { return m_root.GetItemSequence(L"belegliste"); }
  Sequence* GetPositionsListe() { return m_root.GetItemSequence(L"posliste"); }
  static Sequence* GetPositionsStatusListe(Y_ExchangeItem* item);
  void ReportPositionProgress(const Y_PosNummer& nummer, int anzahl, int index);  // silent without a worker thread

  // The states of all areas: as a new list in the item, or into the lists of the positions' items
  bool ReportStatusDatenToExchangeItem(IBeleg* beleg, Item* item);
  bool ReportStatusDatenToExchangeItem(IPositionEntry* position, Item* item);
  bool ReportStatusDatenToExchangeItem(ILvTabEntry* entry, Item* item);
  bool ReportStatusDatenToExchangeItem(const Y_PositionsListe& positionen, Sequence* items);
  bool ReportStatusDatenToExchangeItem(const Y_LvTabEntryListe& entries, Sequence* items);

  // One state. ownerLinks: its links lead to the documents of the objects that it refers to.
  bool HerkunftsStatusDatenToExchangeItem(const Y_PositionsHerkunftsStatusInfo& info, bool ownerLinks, Sequence* liste);
  bool UebergabeStatusDatenToExchangeItem(const Y_PositionsAuftragsUebergabeStatusInfo& info, bool ownerLinks,
                                          bool mitBild, Sequence* liste);
  bool BestellStatusDatenToExchangeItem(const Y_PositionsBestellStatusInfo& info, bool ownerLinks, Sequence* liste);
  bool ProduktionsStatusDatenToExchangeItem(const Y_PositionsProduktionsStatusInfo& info, bool ownerLinks,
                                            Sequence* liste);
  bool LieferStatusDatenToExchangeItem(const Y_PositionsLieferStatusInfo& info, bool ownerLinks, Sequence* liste);
  bool RechnungsUebergabeStatusDatenToExchangeItem(const Y_PositionsRechnungsUebergabeStatusInfo& info, bool ownerLinks,
                                                   Sequence* liste);
  bool GutschriftsUebergabeStatusDatenToExchangeItem(const Y_PositionsGutschriftsUebergabeStatusInfo& info,
                                                     bool ownerLinks, Sequence* liste);
  bool ZahlungsStatusDatenToExchangeItem(const Y_PositionsZahlungsStatusInfo& info, bool ownerLinks, Sequence* liste);
  bool LinkListDatenToExchangeItem(const Y_ProzessObjRefListe& refs, bool ownerLinks, Item* row) const;

  // What the reports of one position and of one item of a bill of quantities both show; the item is new in the list
  Item& AddPosItem(const IBeleg& beleg, const Y_PosNummer& nummer, const Y_PosNummer& lvNummer, const Y_ID& mwstKey);
  void AddText(Item& item, Text key, Text css, Text text) const {
    ReportValueToExchangeItem(key, css, text, false, &item);
  }
  static std::unique_ptr<Item> CreateLink(const Y_AtQuendIdentity& art, const Y_String_Array& ziel, Text name,
                                          const X_String& bild = {});

  // Writing
  bool WriteCSSToReport(Y_Report& report) const override;
  bool WriteZeile(Y_Report& report, const Item& item, const Y_String_Array& keys);  // an empty key: an empty cell
  enum AT_Fortschritt { Immer, OhneHerkunftUndUebergabe, NurProzent };              // which states show theirs
  bool WriteStatesToReport(Y_Report& report, const Sequence* states, AT_Fortschritt fortschritt);
  // Each position with these rows. The last has one cell, and beside that the states.
  bool WritePosToReport(Y_Report& report, Item& pos, const std::vector<Y_String_Array>& zeilen,
                        AT_Fortschritt fortschritt);
  bool WritePosTabToReport(Y_Report& report, const std::vector<Y_String_Array>& zeilen, AT_Fortschritt fortschritt);
  static bool IsStatus(const Item& state, AT_Bereich bereich);  // one of the first two
  static bool WriteEmptyValueToReport(Y_Report& report, const Item* cell);
  bool WriteLinkListValueToReport(Y_Report& report, const Item* cell);
  bool WriteLinkValueToReport(Y_Report& report, const Item* cell);

  Item m_root{L"statusdata"};

 private:
  struct Stand {
    Y_LStringW ProzessKey, Status, Bild, Fortschritt;
    std::optional<bool> MitFortschrittsBild = {};  // none: if the record is valid
  };
  // nurMitModul: purchase and production only where a module does them. A single position tells what its pieces know.
  template <class Fn>
  bool ForEachBereich(bool nurMitModul, Fn fn);
  bool PassOver(const Y_Visitor& ermittler);  // its state is missing in the report, and the errors say why
  bool AddStatus(const Y_ProzessInfo& info, const Stand& stand, bool ownerLinks, Sequence* liste) const;
  bool AddUebergabe(const Y_PositionsAuftragsUebergabeStatusInfo& info, bool ownerLinks, Sequence* liste);
  Y_LStringW GetBetragsText(const Y_BetragProgressInfo& fortschritt) const;
  Y_LStringW GetMwstText(const Y_ID& key) const;
  bool WriteLink(Y_Report& report, const Item* link);

  Y_MwstSettings m_mwstSettings;
  int m_bereiche = 0;
  bool m_mitUebergabeBild = false;
};
