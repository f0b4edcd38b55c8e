#pragma once
#include <optional>

#include "lumo/postab/YPosTabEntryAccess.h"
#include "lumo/prices/YPosTabEntryPreisNames.h"
#include "platform/appfw/YAtMontageArt.h"
#include "platform/calc/YLvPreisFormel.h"

// The price of an entry in one view, for a short time: made by the entry, owned by the caller. It answers every amount
// for one piece (GetEp...) and for all (GetGp...), and changes the article price on his behalf. What a kind of entry
// computes is kept until the entry changes, and renewed at the next question.
//
// The amounts also have names, in a base of their own: GetEp or GetGp, the component (YKosten.h), and for a part of it
// Anteil and whose.
class Y_PosTabEntryPreis : public Y_PosTabEntryAccess, public Y_PosTabEntryPreisNames<Y_PosTabEntryPreis> {
  Y_CLASS(Y_PosTabEntryPreis)

  // Levels: which groups of components a kind adds up over the entries below its own
  static constexpr int Default() { return 0; }
  static constexpr int ExtLevel() { return 1; }             // discounts, margins, rent
  static constexpr int KalkLevel() { return 3; }            // and the cost chain
  static constexpr int MaterialLevel() { return 7; }        // and the material groups
  static constexpr int MontageAnteilLevel() { return 15; }  // and their installation shares
  static constexpr int OptionMatWerte() { return 256; }     // with any of them: what the material is worth

  Y_PosTabEntryPreis(IPosTabEntry* entry, Y_ArtikelPreis& artikelPreis, Y_LumoAnsicht ansicht, int level);
  int GetLevel() const { return m_level; }
  bool IsBerechenbar() const;  // false: an entry below has no price, which is reported, and the amounts are incomplete
  static bool WriteRowToReport(Y_Report& report, const Y_LStringW& label, const Y_LStringW& value);  // true

  // ---- What each kind of entry computes
  virtual Y_Preis GetEinzelPreis() const = 0;
  virtual Y_Preis GetGesamtPreis() const = 0;
  virtual Y_Preis GetArtikelStueckPreis() const = 0;  // of the article alone, for one piece of the entry
  virtual double GetRabattProzent() const = 0;
  virtual X_Double GetMietProzent() const = 0;                    // null: not for rent
  virtual Y_Preis GetEp(Y_PreisKomponente komponente) const = 0;  // over all that the entry covers
  virtual bool ChangeGesamtPreisTo(double preis, bool) = 0;
  virtual bool ChangeGesamtPreisByFaktor(double faktor, bool) = 0;
  virtual void GetReport(Y_Report& report) const = 0;

  // ---- Amounts for all pieces, and the share of the entry's own article
  Y_Preis GetGp(Y_PreisKomponente komponente) const { return GetEp(komponente) * GetStueck(); }
  Y_Preis GetEpAnteilArtikel(Y_PreisKomponente komponente) const;
  Y_Preis GetGpAnteilArtikel(Y_PreisKomponente k) const { return GetEpAnteilArtikel(k) * GetStueck(); }
  virtual Y_Currency GetEpEigenenEinkauf(Y_KostenAnteil anteil) const {  // of a construction with its surcharges
    return GetEpAnteilArtikel(GetEinkauf(anteil));
  }
  Y_Preis GetEpAnteilArtikel() const { return GetArtikelStueckPreis(); }
  Y_Preis GetGpAnteilArtikel() const { return GetArtikelStueckPreis() * GetStueck(); }

  // ---- The article price for one unit of quantity, always current
  Y_Preis GetKosten(Y_PreisKomponente k) const { return AlsPreis(m_artikelPreis.GetKosten(m_ansicht, k)); }
  bool ContainsEkAnpassung(const Y_Currency& schwelle) const { return m_artikelPreis.ContainsEkAnpassung(schwelle); }
  IPreisBasis* GetPreisBasis() const { return m_artikelPreis.GetPreisBasis(); }
  IAuswerteBasis* GetAuswerteBasis() const { return m_artikelPreis.GetAuswerteBasis(); }
  const Y_AtRabattBasis& GetRabattBasis() const { return m_artikelPreis.GetRabattBasis(); }
  const Y_ID& GetRabattGruppenId() const { return m_artikelPreis.GetRabattGruppenId(); }

  // ---- Changes of the article price, in the view. False: refused; changed tells whether anything moved.
  bool ChangeArtikelPreisTo(const Y_Currency& preis, bool& changed);
  bool ChangeArtikelPreisByFaktor(double faktor, bool);
  bool ChangeGrundPreisByFaktor(double faktor, bool);
  bool ChangeVerkaufsPreisTo(const Y_Currency& preis, bool& changed);
  bool ChangeRabattBetragInternTo(const Y_Currency& betrag, bool& changed);
  bool ChangeRabattProzentInternTo(double prozent, bool& changed);
  virtual bool ChangeRabattBetragExternTo(const Y_Currency& betrag, bool& changed);
  virtual bool ChangeRabattProzentExternTo(double prozent, bool& changed);
  virtual bool ChangeRabattProzentExternTo(const Y_ID& rabattGruppe, bool& changed);  // by the document's scheme
  virtual bool ChangeRabattProzentExternTo(bool& changed);                            // no discount any more
  // Of the purchase side, which the bases keep in the company's currency
  bool ChangeEkPreisTo(const Y_Currency& preis, bool keepVkPreis, bool nurMontage, bool& changed, Y_Error& error);
  bool ChangeEkRabattBetragTo(const Y_Currency& betrag, bool keepVkPreis, bool nurMontage, Y_Error& error);
  bool ChangeEkRabattProzentTo(const Y_Prozent& prozent, bool keepVkPreis, bool nurMontage, Y_Error& error);
  bool ChangeAuswertBasisPreisTo(const Y_Currency& preis, bool listenPreis, bool nurMontage, bool& changed,
                                 Y_Error& error);
  bool ToggleMontagePart(Y_Error& error) { return NachAenderung(m_artikelPreis.ToggleMontagePart(error), true); }
  bool UpdatePreisBasis(std::unique_ptr<IPreisBasis> basis);  // by one of the same kind
  bool UpdateAuswerteBasis(std::unique_ptr<IAuswerteBasis> basis, bool keepVkPreis);

  bool FillPreisVariablen(Y_PreisVarList& variablen) const;  // adds what formulas of prices may name; true

 protected:
  struct Materialwerte {
    Y_Currency Gesamt, Montage;
  };

  // What each kind computes anew: all of it (false: not possible, asked again at the next question), or only what
  // follows from a changed article price. And what the material is worth that its article consists of.
  virtual bool AktualisierePreisDaten() = 0;
  virtual bool BerechneRestlicheRechenkettenPreise() = 0;
  virtual Materialwerte BerechneMaterialwerte() const = 0;

  // For the latter: all materials of a list by the settings of the document, or the first in the entry's own quantity
  Materialwerte BewerteMaterial(const Y_MaterialListe& liste) const;
  Materialwerte BewerteErstesMaterial(const Y_MaterialListe& liste, const Y_AtMontageArt& montageArt) const;

  static Y_PreisKomponente GetEinkauf(Y_KostenAnteil anteil) {
    return anteil == Y_KostenAnteil::Montage ? Y_PreisKomponente::MontageEinkaufsPreis
                                             : Y_PreisKomponente::EinkaufsPreis;
  }

  void CheckDirty() const;  // before anything computed is read
  bool IsDirty() const { return m_dirty; }
  bool CalcExt() const { return m_level & 1; }
  bool CalcKalk() const { return m_level & 2; }
  bool CalcMaterialien() const { return m_level & 4; }
  bool CalcMontageAnteile() const { return m_level & 8; }
  bool CalcMaterialwerte() const { return m_level & 256; }
  Y_Preis AlsPreis(auto betrag) const { return Y_Preis(betrag, m_artikelPreis.GetWaehrung(m_ansicht)); }
  bool ProcessMessage(Y_Message& message) const { return m_entry && m_entry->ProcessMessage(message); }

  Y_ArtikelPreis& m_artikelPreis;  // of the entry
  const Y_LumoAnsicht m_ansicht;

 private:
  friend class Y_PosTabEntryPreisNames<Y_PosTabEntryPreis>;
  bool NachAenderung(bool erfolg, const bool& changed);  // answers erfolg, whose step sets changed: by reference
  bool SetArtikelPreis(const Y_Currency& preis, bool& changed);
  std::optional<Y_Currency> AlsMandantenBetrag(const Y_Currency& betrag, const Y_Currency& bisher) const;
  const Materialwerte& GetMaterialwerte() const;

  const int m_level;
  mutable std::optional<Materialwerte> m_materialwerte;  // none: not asked for since the last change
};
