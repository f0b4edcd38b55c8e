#pragma once
#include "lumo/boq/YLvTabEntry.h"

// A surcharge on the sum of other entries. That sum, which the table hands in, is the unit price of its price object,
// and the surcharge its discount with the opposite sign. Only the surcharge is its total.
class Y_MarkupItemEntry final : public Y_LvTabEntry {
  Y_LVTABENTRY(MarkupItemEntry)
  bool SupportsPreise() const override { return true; }
  bool SupportsMengen() const override { return true; }
  bool SupportsPosUebernahme() const override { return true; }
  bool SupportsLvPreisRechner() const override { return true; }
  bool SupportsPositionsBezug() const { return true; }

  Y_Currency GetRefPosSumme(Y_LumoAnsicht ansicht) const { return m_preis.GetGrundPreis(ansicht); }
  Y_Currency GetZuschlagsBetrag(Y_LumoAnsicht ansicht) const { return -m_preis.GetRabattBetrag(ansicht); }
  double GetZuschlagsProzent(Y_LumoAnsicht ansicht) const { return 0.0 - m_preis.GetRabattProzent(ansicht); }  // no -0
  // Others get the amount of the surcharge here, too; GetRabattProzent stays the rate of the discount.
  Y_Currency GetRabattBetrag(Y_LumoAnsicht ansicht) const override { return GetZuschlagsBetrag(ansicht); }
  Y_Currency GetGesamtPreis(Y_LumoAnsicht ansicht) const override { return GetZuschlagsBetrag(ansicht); }
  // Beware, they speak of the discount: IsAbschlag is true where the entry raises the price.
  bool IsAbschlag() const { return GetZuschlagsBetrag(Y_LumoAnsicht::Mandant()) > Y_Currency(); }
  bool IsZuschlag() const { return !IsAbschlag(); }

  bool AddRefToPosition(const Y_ID& kid);
  bool RemoveRefToPosition(const Y_ID& kid);
  bool AddRefsByEntryData(const Y_ExchangeItemClass& record);  // those of its "posliste" that the table has by now
  int GetAnzRefPos() const { return m_positionen.Anzahl(); }
  bool GetRefPosListe(Y_Kid_Set& kids) const;
  bool GetRefPosListe(Y_LvTabEntryListe& entries) const { return CollectEntries(m_positionen, entries); }
  void SetRefPosNettoSummen(const Y_Currency& gp, const Y_Currency& mandant) { m_preis.SetArtikelPreis(gp, mandant); }

 private:
  void Fields(Y_Fields& f) override { f(L"refposidliste", m_positionen, f.Required | f.InClass); }
  void CopyEigeneDatenFrom(const ILvTabEntry& other) override;
  bool SetEigeneDaten(const Y_ExchangeItemClass& record, Y_Error& error) override;

  Y_Kid_Set m_positionen;
};
