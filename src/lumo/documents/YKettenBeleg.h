#pragma once
#include "lumo/documents/YBeleg.h"
#include "lumo/totals/YSumTabSummenErsteller.h"

// One of the documents that bill an order step by step: down payments, then partial invoices, then the final invoice.
// The order is its reference. Its predecessor is the step before it, or the order, and what that billed is deducted.
class Y_KettenBeleg : public Y_Beleg {
 public:
  bool HasVorgaengerAbschlagsZahlung() const;
  bool HasVorgaengerTeilRechnung() const;
  bool DeductsAbschlaege() const;  // the link behind them does, and a later one what that has left
  bool GetVorgaengerAbschlagsZahlungsIds(Y_Kid_Array& belege) const;  // both append, the nearest first
  bool GetVorgaengerTeilRechnungsIds(Y_Kid_Array& belege) const;
  // What the other invoices of the chain take off of down payments, also those behind this one
  std::vector<const Y_AbschlagZahlungsEntry*> GetAnderswoAbgezogeneAbschlaege() const;

  void SetReferenzBelegId(const X_Id& kid) override { m_referenzId = kid; }
  void SetVorgaengerBelegId(const X_Id& kid) override { m_vorgaengerId = kid; }

 protected:
  using Y_Beleg::Y_Beleg;
  void KettenFields(Y_Fields& f, bool alsKid);  // old records hold ids that cannot be null
  void WriteKette(Y_ExchangeItemClass& item) const;
  bool ReadKette(const Y_ExchangeItemClass& item);
  bool FolgeAuf(const IBeleg* vorgaenger);  // false: there is none

  // Deducts the predecessor, with those that it deducts itself: a line for each of its VAT keys, with the text that the
  // function gives it. For the own totals, or a copy of them that an editor holds.
  using Y_ZeilenText = std::function<bool(Y_AbschlagZahlungsEntry& zeile, const Y_ID& mwstKey,
                                          Y_MultiLanguageRTFText& text, Y_Error& error)>;
  bool CreateAbzuege(Y_SumTab& tabelle, const IBeleg& vorgaenger, const Y_ZeilenText& zeilenText,
                     const Y_Kid_Set& anderswoAbgezogene, Y_SumTabEntryListe& zeilen);
  bool AppendAbzuege(Y_SumTabEntryListe& zeilen);  // to the own totals
  static void SetAbzugsText(
      ISumTabEntry& zeile,
      const std::function<bool(Y_MultiLanguageRTFText& text, Y_Error& error)>& erstelle);  // a failure is a hint
  // What the predecessor billed, for the lines that deduct it
  struct Abzug {
    Y_NettoSummenListe Netto, Dienste;
  };
  static Y_JeAnsicht<Abzug> GetAbzug(const Y_SumTabSummenErsteller& summen);  // before VAT
  // An empty link shows what those before it have billed. It gets no line: what comes into it later is still to deduct.
  static bool IsOhneBetrag(const Y_JeAnsicht<Abzug>& abzug, const Y_JeAnsicht<Y_Currency>& brutto);
  template <class Zeile>
  static void FillAbzug(Zeile& zeile, const IBeleg& vorgaenger, const Y_JeAnsicht<Abzug>& abzug, const Y_ID& mwstKey) {
    zeile.SetBelegId(vorgaenger.GetKid());
    zeile.SetKurzBez(vorgaenger.GetBelegNummer());
    zeile.SetDoppelBerechnung(vorgaenger.GetMwstSettings().IsDoppelBerechnungAktiv());
    const auto jeKey = [&](Y_NettoSummenListe Abzug::* liste) {
      return YJeAnsicht([&](Y_LumoAnsicht ansicht) { return GetJeMwstKey(abzug[ansicht].*liste, mwstKey); });
    };
    const auto netto = jeKey(&Abzug::Netto), dienste = jeKey(&Abzug::Dienste);
    zeile.SetNettoSummen(netto.Gp, netto.Mandant);
    zeile.SetDienstleistungsNettoSummen(dienste.Gp, dienste.Mandant);
  }

 private:
  static Y_NettoSummenListe GetJeMwstKey(const Y_NettoSummenListe& summen, const Y_ID& mwstKey);
  static void AddNachMwst(const ISumTabEntry& zeile, Y_LumoAnsicht ansicht, Abzug& abzug);
  void AdjustBruttoSummen(Y_LumoAnsicht ansicht, const Y_SummenJeMwstListe& gefordert,
                          Y_SummenJeMwstListe& teile) const;
  bool CreateAbzugsZeilen(Y_SumTab& tabelle, const IBeleg& vorgaenger, const Y_ZeilenText& zeilenText,
                          Y_SumTabEntryListe& zeilen);
  bool GetVorgaengerIds(const Y_AtVKBelegArt& art, Y_Kid_Array& belege) const;
};
