#pragma once
#include <optional>

#include "lumo/fwd.h"
#include "lumo/postab/YAtRabattBasis.h"
#include "lumo/postab/YLumoAnsicht.h"
#include "platform/calc/YLvPreisFormel.h"
#include "platform/core/YRecord.h"

struct Y_Modification;

// The price of an entry of a bill of quantities, in the company's currency and the business partner's:
//   ArtikelPreis (the sum of its shares, where it is split) * quantity = GrundPreis;  less RabattBetrag = GesamtPreis
// The discount basis says which stays when the basic price changes: the percentage, the amount, or the total.
//
// A change is made in one view, and the other follows by conversion; when that fails, nothing is changed. While both
// currencies are the same, the company's amounts serve both views.
class Y_LvTabEntryPreis : public Y_Record {
  Y_RECORD(Y_LvTabEntryPreis)
  using Anteile = std::vector<Y_Currency>;
  Y_LvTabEntryPreis() = default;
  Y_LvTabEntryPreis(const Y_LvTabEntryPreis&) = delete;
  Y_LvTabEntryPreis& operator=(const Y_LvTabEntryPreis& other);       // entry and currencies stay; others are reported
  bool SetObserver(ILvTabEntry* entry);                               // gives the quantity; false: null
  bool SetWaehrung(const Y_Waehrung* gp, const Y_Waehrung* mandant);  // not owned

  const Y_Waehrung* GetWaehrung(Y_LumoAnsicht ansicht) const { return GetSeite(ansicht).Waehrung; }
  Y_Currency GetArtikelPreis(Y_LumoAnsicht ansicht) const { return GetSeite(ansicht).ArtikelPreis; }
  Y_Currency GetGrundPreis(Y_LumoAnsicht ansicht) const { return GetSeite(ansicht).GrundPreis; }
  Y_Currency GetRabattBetrag(Y_LumoAnsicht ansicht) const {
    return CostsNothing() ? Y_Currency() : GetSeite(ansicht).RabattBetrag;
  }
  double GetRabattProzent(Y_LumoAnsicht ansicht) const { return GetSeite(ansicht).RabattProzent; }
  Y_Currency GetGesamtPreis(Y_LumoAnsicht ansicht) const {
    return CostsNothing() ? GetGrundPreis(ansicht) : GetSeite(ansicht).GesamtPreis;
  }
  const Y_AtRabattBasis& GetRabattBasis() const { return m_rabattBasis; }
  bool HasGrundPreisAnpassung() const { return !m_rabattBasis.IsOhneRabattierung(); }
  const X_Int32& GetAnzEpSplit() const { return m_anzSplit; }  // null: not split
  bool IsSplit() const { return !m_anzSplit.IsNull(); }
  const Anteile& GetPreisAnteile(Y_LumoAnsicht ansicht) const { return GetSeite(ansicht).PreisAnteile; }
  Y_Currency GetPreisAnteil(Y_LumoAnsicht ansicht, int index) const;  // zero where there is none

  // A lump sum for an item that has no unit price, or a tiny one: the total on its units. The format of bids has no
  // percentage that would lead there. Null: it has.
  std::optional<Y_Currency> GetUmgelegtenPreis(Y_LumoAnsicht ansicht) const;

  // Into the currency of the other view, rounded there (a double is not). Nothing: reported, why.
  std::optional<Y_Currency> BerechneConvertiertenPreis(Y_LumoAnsicht von, Y_Currency betrag) const;
  std::optional<double> BerechneConvertiertenPreis(Y_LumoAnsicht von, double betrag) const;

  // Changes. A split price changes only by its shares.
  bool ChangeArtikelPreisTo(Y_LumoAnsicht ansicht, const Y_Currency& preis, bool& changed);
  bool ChangePreisAnteilTo(Y_LumoAnsicht ansicht, const Y_Currency& anteil, int index, bool& changed);
  bool ChangeRabattBetragTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag, bool& changed);  // zero: none any more
  bool ChangeRabattProzentTo(Y_LumoAnsicht ansicht, double prozent, bool& changed);           // the same
  bool ChangeRabattProzentTo(Y_LumoAnsicht ansicht, bool& changed);                           // none any more
  bool ChangePauschalPreisTo(Y_LumoAnsicht ansicht, const Y_Currency& gesamtPreis, bool& changed);
  bool ChangeRabattierungTo(Y_LumoAnsicht ansicht, const Y_Modification& aenderung, bool& changed);
  bool SetArtikelPreis(const Y_Currency& gp, const Y_Currency& mandant);  // both known: nothing is converted
  // By one formula, or one for each share, in this view alone. A formula that fails leaves what it was for.
  bool AdaptArtikelPreis(Y_LumoAnsicht ansicht, const Y_LvPreisKalkSettings& formeln, const Y_PreisVarList& variablen,
                         Y_Error& error);

  // After these, AktualisierePreisDaten computes the rest.
  bool AddArtikelPreis(const Y_LvTabEntryPreis& other);
  bool AddPreisAnteile(const Y_LvTabEntryPreis& other);  // false: it has another number of them
  bool SetArtikelPreisToZeroValue();
  bool SetPreisAnteileToZeroValue();
  void SetAnzEpSplit(const X_Int32& anzahl);  // another number of shares begins at zero
  bool AktualisierePreisDaten();              // false: no entry
  bool SetToZeroValue();                      // also without discount and split
  bool SetEntryData(const Y_ExchangeItemClass& daten, const Y_MultiState& optionen, Y_Error& error);  // only the split

  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;

 private:
  struct Werte {
    Y_Currency ArtikelPreis, GrundPreis, RabattBetrag, GesamtPreis;
    double RabattProzent = 0;
    Anteile PreisAnteile;
  };
  struct Seite : Werte {
    const Y_Waehrung* Waehrung = nullptr;
  };
  const Seite& GetSeite(Y_LumoAnsicht ansicht) const {
    return m_umrechnen && !ansicht.IsMandantActive() ? m_gp : m_mandant;
  }
  Seite& GetSeite(Y_LumoAnsicht ansicht) { return m_umrechnen && !ansicht.IsMandantActive() ? m_gp : m_mandant; }
  bool CostsNothing() const;  // in its category: until something does, a discount on it is nothing
  bool IsValidSplitIdx(int index) const { return index >= 0 && index < int(m_mandant.PreisAnteile.size()); }
  void FolgeWaehrungen();
  void Berechne(Seite& seite) const;
  template <class Setze>
  bool Modify(Y_LumoAnsicht ansicht, Y_Currency betrag, bool& changed, Setze setze);
  bool SetRabattProzent(const Y_AtRabattBasis& basis, double prozent);
  void KopfFields(Y_Fields& f);

  ILvTabEntry* m_entry = nullptr;
  bool m_umrechnen = false;  // the two currencies differ
  Seite m_mandant, m_gp;
  Y_AtRabattBasis m_rabattBasis = Y_AtRabattBasis::KeineRabattierung();
  X_Int32 m_anzSplit;
};
