/*
 * Keeps the figures of one partial invoice next to the line that deducts it. The VAT key is held
 * as a whole table entry, so id, names, rate and print text are all answered from that one member.
 * Amounts exist once per view, gp and mandant, and their setters take both together. The net total
 * has no field in this class: it is the inherited line amount with its sign turned.
 */
#pragma once
#include "lumo/totals/YNettoSummenListe.h"
#include "lumo/totalstable/YBelegAbzugZeile.h"
#include "platform/trade/YMWSTSystem.h"

// Deducts a partial invoice, net.
class Y_TeilRechnungsEntry : public Y_BelegAbzugZeile {
  Y_SUMTAB_ZEILE(TeilRechnungsEntry)
  using Y_BelegAbzugZeile::Y_BelegAbzugZeile;

  // The VAT key as that invoice had it
  void SetMwst(const Y_MWSTTabellenEntry& mwst) { m_mwst = mwst; }
  void SetMwst2(const Y_MWSTTabelle& mwst2) { m_mwst2 = mwst2; }
  const Y_MWSTTabelle& GetMwst2() const { return m_mwst2; }
  const Y_ID& GetIdMwstKey() const override { return m_mwst.GetMWSTKeyID(); }
  Y_LStringW GetMwstKurzBez() const { return m_mwst.GetKurzBez(); }
  Y_LStringW GetMwstLangBez() const { return m_mwst.GetLangBez(); }
  Y_Prozent GetMwstPrz() const { return m_mwst.GetProzent(); }
  bool HasMwstDruckText(const Y_LStringW& isoSprache) const {
    return m_mwst.GetDruckText().IsLanguageAvailable(isoSprache);
  }
  bool GetMwstDruckText(const Y_LStringW& isoSprache, Y_ArchiveRef& text, Y_Error& error) const {
    return m_mwst.GetDruckText().GetText(isoSprache, text, error);
  }

  // Amounts, positive
  const Y_NettoSummenListe& GetNettoSummen(Y_LumoAnsicht ansicht) const { return m_rechnung[ansicht].Netto; }
  const Y_NettoSummenListe& GetDienstleistungsNettoSummen(Y_LumoAnsicht ansicht) const {
    return m_rechnung[ansicht].DienstNetto;
  }
  // The line's own amount is the deduction and therefore negative: an amount of -500.00 is
  // answered as 500.00. VAT and gross below are stored as positive figures and need no such turn.
  Y_Currency GetRechnungsBetragNetto(Y_LumoAnsicht ansicht) const { return -GetZuschlagBetrag(ansicht); }
  Y_Currency GetRechnungsBetragMwst(Y_LumoAnsicht ansicht) const { return m_rechnung[ansicht].Mwst; }
  Y_Currency GetRechnungsBetragBrutto(Y_LumoAnsicht ansicht) const { return m_rechnung[ansicht].Brutto; }
  Y_Currency GetSkontofaehigenRechnungsBetragNetto(Y_LumoAnsicht ansicht) const {
    return GetNettoSummen(ansicht).GetSkontoFaehigeNettoSumme();
  }
  Y_Currency GetDienstleistungsRechnungsBetragNetto(Y_LumoAnsicht ansicht) const {
    return GetDienstleistungsNettoSummen(ansicht).GetNettoSumme();
  }
  // In this setter and the three after it the gp value comes first and the mandant value second.
  // Both have the same type, so the compiler accepts them swapped.
  void SetNettoSummen(const Y_NettoSummenListe& gp, const Y_NettoSummenListe& mandant);  // the deduction follows
  void SetDienstleistungsNettoSummen(const Y_NettoSummenListe& gp, const Y_NettoSummenListe& mandant);
  void SetRechnungsBetragMwst(const Y_Currency& gp, const Y_Currency& mandant);
  void SetRechnungsBetragBrutto(const Y_Currency& gp, const Y_Currency& mandant);

 protected:
  Y_Prozent GetBerechnetenSatz() const override { return GetMwstPrz(); }
  void Fields(Y_Fields& f) override;
  void Exchange(Y_Fields& f) override;
  bool ContainsCriticalTMLangText() const override;
  bool GetStdDruckText(Y_MultiLanguageRTFText& text) const override;

 private:
  friend class Y_Verweise;  // changes the ids of records
  // One view's figures. A single net total is missing on purpose of the layout: it lives in the
  // line amount, so Netto has to be changed through SetNettoSummen to keep the two in step.
  struct Rechnung {
    Y_Currency Mwst, Brutto;
    Y_NettoSummenListe Netto, DienstNetto;
  };
  struct AlteForm;  // single amounts in place of the lists, and the VAT key field by field
  void LoadAlteForm(Y_Fields& f);
  void ReadAlteForm(Y_Fields& f);
  void Transfer(const AlteForm& alt);

  Y_MWSTTabellenEntry m_mwst;
  Y_MWSTTabelle m_mwst2;  // empty without double taxation
  Y_JeAnsicht<Rechnung> m_rechnung;
};
