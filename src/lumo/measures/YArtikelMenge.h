#pragma once
#include "lumo/measures/YFormelText.h"
#include "lumo/measures/YMass.h"
#include "platform/calc/YAtMengenBasis.h"
#include "platform/calc/YAtVermassungsArt.h"
#include "platform/calc/YBerModus.h"

using Y_ValidatorListe = std::vector<std::unique_ptr<Y_Validator>>;  // one for each cell; null: any text will do

// The quantity of an entry: what is measured, and the total that follows from the measures, from a formula over other
// entries or from what the user typed. It is kept in the unit of the article and in the one that the grid shows.
class Y_ArtikelMenge : public IObject {
  Y_CLASS(Y_ArtikelMenge)
  enum At_Mengeneinheit { OriginalEinheit = 0, AnzeigeEinheit = 1 };

  Y_ArtikelMenge();  // 0 pieces, without measures
  Y_ArtikelMenge(const Y_LStringW& einheitKurzBez, const Y_LStringW& vermassungsArt, bool aufmassBilden);
  Y_ArtikelMenge& operator=(const Y_ArtikelMenge& other);              // the observer stays
  void SetObserver(IPosTabEntry* observer) { m_observer = observer; }  // the entry that owns it: is told of changes
  bool Visit(IMassVisitor& visitor);                                   // not the measures

  // Units. A new one relabels (5 m are 5 pieces then), one to be shown converts. changed: it is another one than
  // before.
  const IEinheit* GetEinheit(At_Mengeneinheit art) const { return GetGesamtMenge(art).GetEinheit(); }  // may be null
  Y_LStringW GetEinheitKurzBez(At_Mengeneinheit art) const;
  bool IsAnzeigeEinheitGleichOriginalEinheit() const;
  bool ChangeEinheitTo(const IEinheit* einheit, const Y_PosTabEntryListe* mengenServer, bool& changed);
  bool ChangeAnzeigeEinheitTo(const IEinheit* einheit, const Y_PosTabEntryListe* mengenServer, bool& changed);
  std::unique_ptr<Y_Validator> CreateGesamtMengenValidator(At_Mengeneinheit art) const;

  // Measures. The kind decides which there are; a new kind makes them anew.
  const Y_AtVermassungsArt& GetVermassungsArt() const { return m_vermassungsArt; }
  void SetVermassungsArt(const Y_LStringW& art);
  const Y_MassListe& GetEinzelMengen() const { return m_masse; }
  Y_MassListe& GetEinzelMengen() { return m_masse; }
  bool IsAufmassBildenActive() const { return m_aufmassBilden; }  // measured lists in place of single values
  int GetNbrOfDimensions() const { return m_masse.Anzahl(); }
  int GetNbrOfValuesPerDimensions() const;  // of the longest measured list
  bool IsMassOutOfRange() const;            // one of them
  bool GetDimensionTextList(Y_String_Array& texte) const;
  Y_LStringW GetVermassungsDescription() const;                  // "Breite/Höhe: 1200/1400"
  bool GetVermassungsDaten(Y_ViewContainerSequenz& rows) const;  // a row for each measure
  bool SetVermassungsDaten(Y_ViewContainerSequenz& rows, const Y_PosTabEntryListe* mengenServer);
  bool CompareVermassungsDaten(Y_ViewContainerSequenz& rows) const;  // true: they say the same
  // A validator for each measure, with formulas followed by an empty one. Asks the user when the separator is another.
  bool CreateDimensionValidatorList(Y_ValidatorListe& liste, wchar_t decSeparator);

  // Formulas, over the entries of a quantity server
  bool EnableFormelSupport();   // the measures start anew, as formulas
  bool DisableFormelSupport();  // they keep their values
  bool SetFormelSupport(bool on);
  wchar_t GetDecimalSeparator() const { return m_formel.GetDecimalSeparator(); }
  bool SetDecimalSeparator(wchar_t separator);  // the formulas follow
  const Y_LStringW& GetFormel() const { return m_formel.Get(); }
  const Y_LStringW& GetGesamtMengenFormel() const { return m_formel.Get(); }
  const Y_Menge& GetFormelMenge() const { return m_formelMenge; }
  void SetMengenFormel(const Y_LStringW& formel, const Y_PosTabEntryListe* mengenServer);
  std::unique_ptr<Y_Validator> CreateMengenFormelValidator(wchar_t decSeparator);  // asks as above

  // The total and what it follows from
  const Y_Menge& GetGesamtMenge(At_Mengeneinheit art) const {
    return art == OriginalEinheit ? m_gesamtMenge : m_anzeigeMenge;
  }
  const Y_AtMengenBasis& GetMengenBasis() const { return m_basis; }
  bool IsMengenHandeingabeActive() const { return m_basis.IsHandEingabe(); }
  bool IsMengenFormelBenutzenActive() const { return m_basis.IsMengenFormel(); }
  bool IsMengeBildenActive() const { return m_basis.IsTeilMengen(); }
  void SetMengenBasis(const Y_AtMengenBasis& basis) { SetMengenBasisIntern(basis, false); }
  const Y_Menge& GetHandeingabeMenge() const { return m_handeingabeMenge; }
  void SetHandeingabeMenge(double wert);                  // in the unit that is shown; the basis stays
  bool ResetMengenBezug();                                // what the total is now becomes the hand entry
  bool CanUpdateMenge();                                  // asks the user, unless it is a hand entry
  void SetDirty(const Y_PosTabEntryListe* mengenServer);  // computes all anew
  void SetDirty();                                        // only tells the observer
  bool ProcessMessage(Y_Message& message) const;          // by the observer; false: there is none
  void SetToZeroValue();                                  // kind, units and basis stay
  bool AddMenge(const Y_ArtikelMenge& other, int faktor, Y_Error& error);  // for entries that sum up others

  // A total below the minimum is raised to it, but never a hand entry.
  const Y_Menge& GetMindestMenge() const { return m_mindestMenge; }
  bool SetMindestMengenSupport(bool on);
  bool HasMindestMengenKorrektur() const { return m_mindestMengenKorrektur; }

  // For formulas and price tables
  const Y_TechnikBerModiList& GetTechnikBerModi() const { return m_technikBerModi; }
  bool FillBerModus(Y_BerModus& modus, bool exakt) const;  // one that it does not know is marked so
  bool GetPreisTabellenZugriffsMasse(Y_Menge& breite, Y_Menge& hoehe) const;
  bool GetPreisTabellenZugriffsMasse(Y_ObjArray<Y_Menge>& breiten, Y_ObjArray<Y_Menge>& hoehen, int& anzahl) const;

  // Storage, exchange and print
  Y_ARCHIVE_OPS
  void LoadFromZubehoerMengenArchive(Y_Archive& archive, Y_ArchiveInfo* info = nullptr);  // as accessories had it once
  Y_EXCHANGE_OPS
  bool GetReport(Y_Report& report) const;
  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const;

  // A new quantity from master data, by the kind of entry. False: see the error; what was read until then stays.
  bool InitByArtikelData(Y_ExchangeItem* item, Y_Error& error);
  bool InitByTechnikData(Y_ExchangeItem* item, Y_Error& error);
  bool InitByAnbauData(Y_ExchangeItem* item, Y_Error& error);
  bool InitByZubehoerData(Y_ExchangeItem* item, const Y_PosTabEntryListe* mengenServer, Y_Error& error);
  bool InitByZuschlagData(Y_ExchangeItem* item, Y_Error& error);
  bool InitBySumPosData(Y_ExchangeItem* item, const Y_PosTabEntryListe* mengenServer, Y_Error& error);
  bool InitByImportedData(Y_ExchangeItem* item, Y_Error& error);
  bool InitBySumZubehoerMenge(const Y_ArtikelMenge& source);
  bool InitByLvTabEntryMenge(const Y_Menge& menge, bool checkUnit, Y_Error& error);
  bool UpdateVermassungsDaten(Y_ExchangeItem* item, Y_Error& error);  // from technical data
  bool UpdateZuordnungsDaten(Y_ExchangeItem* item, const Y_MultiState& states, Y_Error& error);

 private:
  struct Felder;      // the fields by their keys
  struct Stammdaten;  // what they are read from

  Y_ArtikelMenge(const Y_ArtikelMenge&) = default;
  Y_ArtikelMenge& operator=(Y_ArtikelMenge&&) = default;

  void Fields(Y_Fields& f);  // of the archive, without the measures
  bool ChangeVermassungsArtTo(const Y_AtVermassungsArt& art, bool formelSupport);
  bool InitByTechnik(Y_ExchangeItem* item, bool aufmass, std::initializer_list<Y_LStringW> einheitKeys, Y_Error& error);
  void ResetMassZugriffe();                                    // of all measures
  bool AskUser(const Y_LStringW& textKey) const;               // true: the user agrees
  void FolgeDezimalTrenner(wchar_t separator);                 // asks first
  void SetEinheiten(const IEinheit* einheit, bool umrechnen);  // of all five quantities

  Y_Menge BerechneGesamtMenge();
  bool AddMengeGleicherArt(const Y_ArtikelMenge& other, int faktor, Y_Error& error);
  // forced: also where it is the same as before, for the observer or for a changed unit
  void SetGesamtMengeIntern(const Y_Menge& menge, bool forced);
  void SetMengenBasisIntern(const Y_AtMengenBasis& basis, bool forced);
  bool AktualisiereFormelErgebnisse(const Y_PosTabEntryListe* mengenServer, bool& changed);
  bool AktualisiereMengenFormelErgebnis(const Y_PosTabEntryListe* mengenServer, bool& changed);
  bool AktualisiereTeilMengenFormelErgebnisse(const Y_PosTabEntryListe* mengenServer, bool& changed);

  Y_AtMengenBasis m_basis = Y_AtMengenBasis::Handeingabe();
  Y_AtVermassungsArt m_vermassungsArt = Y_AtVermassungsArt::Anzahl();
  Y_FormelText m_formel;
  Y_Menge m_anzeigeMenge, m_handeingabeMenge;            // in the unit that is shown
  Y_Menge m_gesamtMenge, m_mindestMenge, m_formelMenge;  // in the unit of the article
  Y_MassListe m_masse;
  Y_TechnikBerModiList m_technikBerModi;  // values of the technique module
  IPosTabEntry* m_observer = nullptr;     // not owned
  bool m_mindestMengenKorrektur = false;  // the last total was raised to the minimum
  bool m_aufmassBilden = false;
  bool m_formelSupport = false;             // the measures are formulas
  bool m_stkZahlBeruecksichtigung = false;  // formula results count for each piece of their entry
  bool m_mindestMengeEnabled = false;
};
