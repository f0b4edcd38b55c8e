#pragma once
#include "lumo/totals/YNettoSummenListe.h"
#include "lumo/totals/YSummenJeMwstListe.h"
#include "lumo/totalstable/YBelegAbzugZeile.h"

// Deducts a down payment, gross. It holds what was billed and what was received; the mode of received payments
// ("ZE", Zahlungseingang) says which of the two counts, and which the setters and getters mean. Those named Original
// always mean what was billed.
class Y_AbschlagZahlungsEntry : public Y_BelegAbzugZeile {
  Y_SUMTAB_ZEILE(AbschlagZahlungsEntry)
  using Y_BelegAbzugZeile::Y_BelegAbzugZeile;

  const Y_ID& GetIdMwstKey() const override { return m_mwstKey; }
  void SetMwst(const Y_ID& key) { m_mwstKey = key; }
  bool IsZEMode() const { return m_zeMode; }
  void SetZEMode(bool zeMode);
  Y_FIELD(X_Date, ZEDatum)
  Y_FIELD(X_Date, WSTDatum)  // value date
  bool HasZEDatum() const { return !m_ZEDatum.IsNull(); }
  bool HasWSTDatum() const { return !m_WSTDatum.IsNull(); }

  // Amounts, positive
  const Y_NettoSummenListe& GetNettoSummen(Y_LumoAnsicht ansicht) const { return Gueltig(ansicht).Netto; }
  const Y_NettoSummenListe& GetDienstleistungsNettoSummen(Y_LumoAnsicht ansicht) const {
    return Gueltig(ansicht).DienstNetto;
  }
  const Y_NettoSummenListe& GetOriginalNettoSummen(Y_LumoAnsicht ansicht) const { return m_berechnet[ansicht].Netto; }
  const Y_NettoSummenListe& GetOriginalDienstleistungsNettoSummen(Y_LumoAnsicht ansicht) const {
    return m_berechnet[ansicht].DienstNetto;
  }
#define Y_BETRAG(GetBrutto, GetNetto, GetMwst, brutto, netto) \
  Y_Currency GetBrutto(Y_LumoAnsicht ansicht) const { return brutto; } \
  Y_Currency GetNetto(Y_LumoAnsicht ansicht) const { return netto; } \
  Y_Currency GetMwst(Y_LumoAnsicht ansicht) const { return GetBrutto(ansicht) - GetNetto(ansicht); }
  Y_BETRAG(GetRechnungsBetragBrutto, GetRechnungsBetragNetto, GetRechnungsBetragMwst, Gueltig(ansicht).Brutto,
           Gueltig(ansicht).Netto.GetNettoSumme())
  Y_BETRAG(GetSkontofaehigenRechnungsBetragBrutto, GetSkontofaehigenRechnungsBetragNetto,
           GetSkontofaehigenRechnungsBetragMwst, Gueltig(ansicht).SkontoBrutto,
           Gueltig(ansicht).Netto.GetSkontoFaehigeNettoSumme())
  Y_BETRAG(GetDienstleistungsAnteilRechnungsBetragBrutto, GetDienstleistungsAnteilRechnungsBetragNetto,
           GetDienstleistungsAnteilRechnungsBetragMwst, Gueltig(ansicht).DienstBrutto,
           Gueltig(ansicht).DienstNetto.GetNettoSumme())
  Y_BETRAG(GetOriginalRechnungsBetragBrutto, GetOriginalRechnungsBetragNetto, GetOriginalRechnungsBetragMwst,
           m_berechnet[ansicht].Brutto, m_berechnet[ansicht].Netto.GetNettoSumme())
  Y_BETRAG(GetRechnungsAbzugsBetragBrutto, GetRechnungsAbzugsBetragNetto, GetRechnungsAbzugsBetragMwst,
           m_zeMode ? m_abzug[ansicht] : Y_Currency(), GetNettoAnteil(GetRechnungsAbzugsBetragBrutto(ansicht), ansicht))
#undef Y_BETRAG
  // Which name its VAT key and rate: those of the down payment, for the rate may have changed. Not if VAT has ended.
  const Y_MwstSettings& GetBerechneteMwst(const Y_MwstSettings& jetzige) const;
  Y_SummeJeMwstEntry GetSumme(Y_LumoAnsicht ansicht, bool wieBerechnet) const;  // under a key of this document
  // What the down payment asked for under each VAT key. One of its lines has that for all of them; old ones do not.
  Y_SummenJeMwstListe GetGefordert(Y_LumoAnsicht ansicht) const;
  void SetGefordert(const Y_JeAnsicht<Y_SummenJeMwstListe>& summen) { m_gefordert = summen; }
  // Nor can such a line find it out: the user has been told that its document is damaged, and is not told again.
  bool HasVerlorenenBeleg() const { return m_belegVerloren; }
  void SetVerlorenenBeleg() { m_belegVerloren = true; }
  // A copy that counts what the down payment has billed on its own, whatever was received. It also asks again for what
  // was not paid of those before it.
  Y_AbschlagZahlungsEntry GetEigeneForderung() const;
  Y_Prozent GetDienstleistungsAnteil(Y_LumoAnsicht ansicht) const;   // of the net amount
  Y_Prozent GetNettoAbrechnungsAnteil(Y_LumoAnsicht ansicht) const;  // of what was billed

  void SetNettoSummen(const Y_NettoSummenListe& gp, const Y_NettoSummenListe& mandant);  // the gross amounts follow
  void SetDienstleistungsNettoSummen(const Y_NettoSummenListe& gp, const Y_NettoSummenListe& mandant);
  void SetRechnungsBetragBrutto(const Y_Currency& gp, const Y_Currency& mandant);  // the net sums stay
  void SetGeforderteSumme(const Y_JeAnsicht<Y_SummeJeMwstEntry>& summe);           // the gross amounts that were billed
  void SetRechnungsAbzugsBetragBrutto(const Y_Currency& gp, const Y_Currency& mandant);  // only of a received payment
  // What was billed, negative as the grid shows it; all else follows. False: nothing changed.
  bool ChangeRechnungsBetragTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag);
  // All that was billed, from the link that has it: in old records later ones know only what was left for them.
  void CompleteBerechnetes(const std::vector<const Y_AbschlagZahlungsEntry*>& abgezogene);
  // Takes out what other links of the chain deduct of the same down payment. False: reported.
  bool LeaveRest(const std::vector<const Y_AbschlagZahlungsEntry*>& abgezogene);

  bool FillFieldContainer(const Y_LStringW& key, Y_FieldContainerItem& item, Y_FieldContainerInfo* info) const override;

 protected:
  Y_Prozent GetBerechnetenSatz() const override;
  void Fields(Y_Fields& f) override;
  void Exchange(Y_Fields& f) override;
  bool ContainsCriticalTMLangText() const override;
  bool GetStdDruckText(Y_MultiLanguageRTFText& text) const override;
  void SetIsAbschlagIntern(bool) override {}  // it stays a deduction
  Y_NettoSummenListe CreateFromBruttoSummen(const Y_ID& key, Y_Currency brutto, Y_Currency skontoBrutto,
                                            Y_LumoAnsicht ansicht) const;

 private:
  friend class Y_Verweise;  // changes the ids of records
  struct Zahlung {
    Y_Currency Brutto, SkontoBrutto, DienstBrutto;
    Y_NettoSummenListe Netto, DienstNetto;
    Zahlung& operator-=(const Zahlung& other);
    Zahlung operator-() const { return Zahlung() -= *this; }
  };
  const Zahlung& Gueltig(Y_LumoAnsicht ansicht) const { return (m_zeMode ? m_erhalten : m_berechnet)[ansicht]; }
  Zahlung& Gueltig(Y_LumoAnsicht ansicht) { return (m_zeMode ? m_erhalten : m_berechnet)[ansicht]; }
  const Y_MwstSettings* GetBerechneteMwst() const;
  Y_Currency OhneMwst(const Y_MwstSettings* mwst, const Y_ID& key, Y_Currency brutto,  // zero for a key without rate
                      Y_LumoAnsicht ansicht) const;
  Y_Currency GetNettoAnteil(Y_Currency brutto, Y_LumoAnsicht ansicht) const;  // without its VAT, or without both
  Y_ID GetZweitenMwstKey() const;                                   // that of the largest amount that it billed
  std::vector<const Y_AbschlagZahlungsEntry*> GetFruehere() const;  // that its down payment deducts under its VAT key
  Zahlung GetAllesBis(Y_LumoAnsicht ansicht) const;                 // what they have billed together with it
  Zahlung UnterEigenenKeys(Zahlung zahlung) const;
  Zahlung GetGanze(Y_LumoAnsicht ansicht) const { return m_zeMode ? m_berechnet[ansicht] : Zahlung(); }
  void Besteuere(Zahlung& zahlung, const Zahlung& ganze, Y_LumoAnsicht ansicht) const;
  bool Adjust(Zahlung& zahlung, Y_Currency brutto, Y_LumoAnsicht ansicht) const;
  // A line without a net amount only corrects the VAT of earlier ones: its shares follow its gross amount.
  void DivideKorrektur(Zahlung& zahlung, const Zahlung& ganze, Y_LumoAnsicht ansicht) const;
  void DeriveNettoSummen(Y_LumoAnsicht ansicht);  // that old records do not have

  Y_ID m_mwstKey;
  bool m_zeMode = false, m_belegVerloren = false;
  Y_JeAnsicht<Zahlung> m_berechnet, m_erhalten;
  Y_JeAnsicht<Y_Currency> m_abzug;  // what the customer took off, gross
  Y_JeAnsicht<Y_SummenJeMwstListe> m_gefordert;
};
