#pragma once
#include "lumo/documents/YKettenBeleg.h"

struct Y_PosHerkunft;

// The down payment: an invoice for a part of an order's value. In place of positions it has a table of deductions.
class Y_AbschlagsZahlung final : public Y_KettenBeleg {
  Y_BELEG(AbschlagsZahlung)
  explicit Y_AbschlagsZahlung(const Y_ID& kid);
  explicit Y_AbschlagsZahlung(Y_VkVorgang* vorgang);
  ~Y_AbschlagsZahlung() override;

  static constexpr Y_ID KontoFuerAnzahlungen{1710}, KostenStelleFuerAnzahlungen{1720};  // fixed records

  // Null: it has none. The sums of its order are brought up to date. When that has got or lost a VAT key, they are new
  // lines: hold none of them across a change of the order.
  Y_AbzTab* GetAbschlagsZahlungsDaten() const;
  bool SetAbschlagsZahlungsDaten(std::unique_ptr<Y_AbzTab> abzTab);
  // Its row that a later link of the chain shows again; null: none. The sums of the order are left as they are: who
  // asks for each of thousands of positions need not have them made anew each time.
  const IAbzTabEntry* FindZeile(const Y_PosHerkunft& herkunft) const;
  bool AddDefaultAbzTabEntrys();
  bool IsPosModeSet() const { return m_posMode; }  // it bills position by position, not by the order's sums
  void SetPosMode(bool posMode) { m_posMode = posMode; }
  bool ShowsPositionen() const;  // also those that an earlier one has billed

  // What it tells; the order answers for technique and suppliers
  using Y_Beleg::Supports;
  bool Supports(Y_BelegFeature feature) const override;
  bool ContainsPositionen() const override;
  bool ContainsUebernommenePositionen() const override;
  int GetPosStkZahl() const override;
  int GetVerworfenePosStkZahl() const override { return 0; }
  using Y_Beleg::GetAusVorgaengerUebernommenePosStkZahl;
  int GetAusVorgaengerUebernommenePosStkZahl(const Y_ID& vorgaenger) const override;
  bool GetTechnikPosInfos(Y_String_Set& module) const override;
  bool GetContainedDatengeber(Y_Kid_Set& datengeber) const override;
  bool GetContainedTechnikFormKeys(Y_TechnikFormKeyList& keys) const override;
  bool GetUebNachfolgerBelegeIds(Y_Kid_Set& belege) const override;

  // Changes
  bool DoAfterInsert() override;
  bool SetStateAfterReset() override;
  bool SetStateAfterUebernahme();      // its new sums have gone into a partial or final invoice
  bool SetStateAfterRueckuebergabe();  // and come back
  bool AktualisiereSummenDaten() override;
  bool AktualisiereStatusDaten() override;
  bool ImportierePositionenAusXML(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) override;

  // From and to other documents
  bool UebernehmeAbschlagsZahlungsSummenAusVorgBeleg(const Y_AbschlagsZahlung* vorgaenger);
  bool UebernehmeAllePositionenAusVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert,
                                            const Y_MultiState& auswahl) override;
  bool ReUebernehmePositionenAusBeleg(IBeleg* quelle, Y_BelegListe& geaendert,
                                      const Y_PosUebDatenListe& auftraege) override;
  bool TrennePositionenVomNachfolger(IBeleg* nachfolger, Y_BelegListe& geaendert,
                                     const Y_PosUebDatenListe& auftraege) override;
  bool ReUebergebeAllePositionenAnVorgBeleg(IBeleg* vorgaenger, Y_BelegListe& geaendert) override;
  bool ReUebergebeEinzelPositionAnVorgBeleg(IBeleg* vorgaenger, const Y_ID& zeile, Y_BelegListe& geaendert) override;
  bool KopiereAllePositionenAusVorgBeleg(IBeleg*, const Y_MultiState&) override { return Verboten(); }
  bool KopierePositionen(const Y_PositionsListe&, const Y_LumoCopySettings&) override { return Verboten(); }
  bool UpdatePositionen(const Y_PositionsListe&) override { return Verboten(); }

 private:
  void Fields(Y_Fields& f) override;
  bool BaseDataToExchangeItem(Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) const override;
  bool BaseDataFromExchangeItem(const Y_ExchangeItemClass& item, Y_ExchangeContainerInfo* info) override;
  void CopyBaseDataFrom(const Y_Beleg& other) override;
  bool AktualisiereMwst(const Y_ID& keinZweiter) override;
  int GetStkZahl(int zaehler) const override;
  bool SearchPositionen(int zaehler, Y_PositionsTest test, Y_PositionsListe& positionen) const override;

  void AktualisiereVorgaengerBelegSummen() const;
  void AktualisiereAuftragsSummen(const IBeleg& auftrag) const;
  void UpdateAuftragEntrys(const IBeleg& auftrag) const;
  void DeleteAuftragEntrys() const;
  void InsertAuftragEntrys(std::ptrdiff_t anzahl) const;
  const IBeleg* GetAuftragOrReport() const;
  void FixUpBelegLoadedFromArchiveVersionLessThenFive();
  std::vector<IAbzTabEntry*> GetZeilenMitStuecken() const;
  using Y_ZeilenTest = bool (IAbzTabEntry::*)() const;  // null: all that have a status
  using Y_ZeilenWechsel = std::unique_ptr<Y_PositionsStatus> (*)(const IAbzTabEntry& zeile);
  bool SwitchZeilenStatus(Y_ZeilenTest betrifft, Y_ZeilenWechsel wechsel);
  bool AddRueckgabe(const IAbzTabEntry& zeile, const IBeleg& vorgaenger, Y_PosUebDatenListe& auftraege) const;

  bool m_posMode = false;
  Y_Kid_Array m_kids;  // only kept
  std::unique_ptr<Y_AbzTab> m_abzTab;
};
