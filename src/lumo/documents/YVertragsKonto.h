#pragma once
#include "lumo/documents/YVertragsAbrechnung.h"
#include "lumo/documents/YVertragsLaufzeit.h"
#include "lumo/fwd.h"
#include "platform/appfw/YFieldContainer.h"
#include "platform/appfw/YQuendObjInfo.h"
#include "platform/core/YPtrArray.h"
#include "platform/store/IExportable.h"

// One invoice of a contract, with the period that it bills.
class Y_VertragsKontoBuchung : public Y_Record {
  Y_RECORD(Y_VertragsKontoBuchung)
  Y_VertragsKontoBuchung() = default;
  explicit Y_VertragsKontoBuchung(const Y_ID& kid);  // booked now

  const Y_ID& GetKid() const { return m_kid; }
  Y_Date GetBuchungsDatum() const { return m_zeitpunkt.GetDate(); }
  Y_Date GetFaelligkeitsDatum() const { return m_faelligkeit.GetDate(); }
  void SetFaelligkeit(const Y_Date& datum) { m_faelligkeit = Y_DateTime(datum); }
  const Y_Date& GetAbrechnungsStartDatum() const { return m_start; }
  const Y_Date& GetAbrechnungsEndDatum() const { return m_ende; }
  void SetAbrechnungsZeitraum(const Y_Date& start, const Y_Date& ende);
  void ExtendBis(int sollTag);  // one of the first version, to the day before the contract's next period
  Y_FIELD(Y_Currency, BuchungsWert)
  Y_FIELD(Y_VertragsAbrechnung, AbrechnungsArt)

  // The invoice
  void SetBuchungsRef(const Y_QuendObjInfo& beleg) { m_beleg = beleg; }
  const Y_ID& GetBelegId() const { return m_beleg.GetKid(); }
  const Y_LStringW& GetBuchungsNr() const { return m_beleg.GetNr(); }
  Y_AtVKBelegArt GetBuchungsArt() const;

 private:
  void CompleteZeitraum();

  Y_ID m_kid;
  Y_Date m_start, m_ende;
  Y_DateTime m_faelligkeit, m_zeitpunkt;
  Y_QuendObjInfo m_beleg;
};

class Y_VertragsKontoBuchungen : public Y_PtrArray<Y_VertragsKontoBuchung, Y_ListSingleTyp> {  // the oldest first
 public:
  Y_VertragsKontoBuchung* FindBuchung(const Y_ID& kid, Y_ListPos& pos) const;
  const Y_VertragsKontoBuchung* FindBuchung(const Y_ID& kid) const;
  Y_EXCHANGE_OPS
};

// Tells the account which invoice is being printed.
class Y_VertragsKontoFieldContainerInfo : public Y_FieldContainerInfo {
  Y_CLASS(Y_VertragsKontoFieldContainerInfo)
  using Y_FieldContainerInfo::Y_FieldContainerInfo;
  Y_FIELD(Y_ID, BelegId)
};

// What has been billed of a contract, and when the next invoice is due.
class Y_VertragsKonto : public IExportable {
  Y_CLASS(Y_VertragsKonto)
  explicit Y_VertragsKonto(IBeleg* owner) : m_owner(owner) {}
  void Init();   // from today for a year, monthly in arrears
  void Reset();  // the same without due dates; the bookings stay
  std::unique_ptr<Y_VertragsKonto> CreateCopy(IBeleg* owner) const;

  IBeleg* GetOwner() const { return m_owner; }
  void SetOwner(IBeleg* owner) { m_owner = owner; }
  Y_FIELD(Y_ID, Nummernkreis)  // of its invoices
  Y_FIELD(Y_VertragsLaufzeit, Laufzeit)
  Y_FIELD(Y_VertragsAbrechnung, Abrechnung)
  const Y_Date& GetDatumStart() const { return m_Laufzeit.GetStartDatum(); }
  bool HasAutoVerlaengerung() const { return m_Laufzeit.HasAutoVerlaengerung(); }
  bool HasMindestLaufzeit() const { return m_Laufzeit.HasMindestLaufzeit(); }
  Y_ZeitraumDef GetAbrechnungsIntervall() const;

  // Due dates and amounts
  const X_Date& GetDatumErsteFaelligkeit() const { return m_ersteFaelligkeit; }
  const X_Date& GetDatumNaechsteFaelligkeit() const { return m_naechsteFaelligkeit; }  // null: all is billed
  X_Date GetDatumLetzteFaelligkeit() const;
  bool IsAbrechnungBegonnen() const { return !m_buchungen.IsEmpty(); }
  bool IsAbrechnungBeendet() const { return IsAbrechnungBegonnen() && m_naechsteFaelligkeit.IsNull(); }
  bool IsLaufzeitExceedet() const;
  bool ExceedsLaufzeit(const Y_Date& faelligkeit) const;
  Y_Currency GetAbrechnungsBetrag() const;
  int GetAnzGeplanteAusfuehrungen() const;
  Y_Currency GetGesamtAbrechnungsBetrag() const { return GetAbrechnungsBetrag() * GetAnzGeplanteAusfuehrungen(); }

  // Bookings
  Y_VertragsKontoBuchungen& GetBuchungsIterator() { return m_buchungen; }
  const Y_VertragsKontoBuchungen& GetConstBuchungsIterator() const { return m_buchungen; }
  const Y_VertragsKontoBuchung* FindBelegBuchung(const Y_ID& beleg) const;
  bool AddBuchung(const Y_QuendObjInfo& beleg, const Y_Currency& wert);  // false: nothing is due any more
  // Of an edited copy, which may be older than an invoice, or have one that was withdrawn since: its period would be
  // billed again, or never.
  void KeepBuchungenOf(const Y_VertragsKonto& original);
  bool CanDelBuchung(const Y_ID& buchung, Y_Error& error) const;
  bool DelBuchung(const Y_ID& buchung);

  // The schedule. A change does not ask whether it may be made: its caller does.
  bool CanChangeStartDatum(const Y_Date& start, Y_Error& error) const;
  bool CanChangeLaufzeit(const Y_ZeitraumDef& laufzeit, Y_Error& error) const;
  bool CanChangeMindestLaufzeit(const Y_ZeitraumDef&, Y_Error& error) const { return IsUnberuehrt(error); }
  bool CanToggleHasMindesLaufzeit(bool, Y_Error& error) const { return IsUnberuehrt(error); }
  bool CanChangeVerlaengerungsZeit(const Y_ZeitraumDef&, Y_Error&) const { return true; }
  bool CanChangeAusfuehrungsArt(const Y_AtWiederholungsZeitraum&, Y_Error&) const { return true; }
  bool CanToggleHasVerlaengerungsZeit(bool, Y_Error&) const { return true; }
  bool CanToggleIsVorSchuessig(bool, Y_Error&) const { return true; }
  bool ChangeStartDatum(const Y_Date& start) { return m_Laufzeit.ChangeStart(start) && ComputeFaelligkeiten(); }
  bool ChangeLaufzeit(const Y_ZeitraumDef& laufzeit);
  bool ChangeMindestLaufzeit(const Y_ZeitraumDef& laufzeit);
  bool ChangeVerlaengerungsZeit(const Y_ZeitraumDef& verlaengerung);
  bool ChangeAusfuehrungsArt(const Y_AtWiederholungsZeitraum& intervall);
  bool ToggleIsVorSchuessig(bool vorschuessig);
  bool ToggleHasVerlaengerungsZeit(bool has);
  bool ToggleHasMindesLaufzeit(bool has) { return m_Laufzeit.ToggleHasMindesLaufzeit(has) && ComputeFaelligkeiten(); }

  // Storage, exchange and print
  Y_ARCHIVE_OPS
  Y_EXCHANGE_OPS
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const override;
  bool CreateFieldContainerDef(Y_FieldContainerDef* def) const { return def; }  // defines no marks

 private:
  void RecordFields(Y_Fields& f);           // of the archive
  void Exchange(Y_Fields& f);               // of the exchange item
  bool IsUnberuehrt(Y_Error& error) const;  // nothing is billed yet
  bool ComputeFaelligkeiten();
  void CompleteFaelligkeiten();    // of an old record
  Y_Date GetOffenerStart() const;  // of the first period that is not billed
  Y_Date GetPeriodenEnde(const Y_Date& start) const;
  Y_Date GetFaelligkeit(const Y_Date& periodenStart) const;
  X_Date ErmittleDatumErsteFaelligkeit() const;
  X_Date ErmittleDatumNaechsteFaelligkeit() const;

  IBeleg* m_owner;
  X_Date m_ersteFaelligkeit, m_naechsteFaelligkeit;
  Y_VertragsKontoBuchungen m_buchungen;
  Y_Kid_Array m_geloeschte;  // while it is in memory: copies may have them still
};
