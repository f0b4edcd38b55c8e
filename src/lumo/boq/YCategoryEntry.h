#pragma once
#include "lumo/boq/YLvTabEntry.h"
#include "lumo/totals/YNettoSummenListe.h"

// A heading. It covers the entries up to the next one of its level or a higher one; its unit price is their sum, which
// the table hands in, and its discount is taken off that.
class Y_CategoryEntry final : public Y_LvTabEntry {
  Y_LVTABENTRY(CategoryEntry)
  bool SupportsTextUebernahme() const override { return true; }
  bool SupportsGruppierung() const override { return true; }
  int GetGliederungsLevel() const { return GetLvNbr().GetLevel(); }
  int GetUebernehmbareStueckZahl() const { return 0; }
  int GetInNachfolgerUebernommeneStkZahl() const { return 0; }

  // The entries that named it as theirs when they were imported
  bool AddRefToPosition(const Y_ID& kid);
  bool RemoveRefToPosition(const Y_ID& kid);
  int GetAnzPositionen() const { return m_positionen.Anzahl(); }
  bool GetPositionsListe(Y_Kid_Set& kids) const;
  bool GetPositionsListe(Y_LvTabEntryListe& entries) const { return CollectEntries(m_positionen, entries); }

  const Y_NettoSummenListe& GetPositionsNettoSummen(Y_LumoAnsicht ansicht) const {  // before its discount
    return ansicht.IsMandantActive() ? m_summen : m_gpSummen;
  }
  Y_NettoSummenListe& GetPositionsNettoSummen(Y_LumoAnsicht ansicht) {
    return ansicht.IsMandantActive() ? m_summen : m_gpSummen;
  }
  void SetPositionsNettoSummen(const Y_NettoSummenListe& gp, const Y_NettoSummenListe& mandant);

 private:
  void Fields(Y_Fields& f) override;
  void CopyEigeneDatenFrom(const ILvTabEntry& other) override;

  Y_Kid_Set m_positionen;
  Y_NettoSummenListe m_summen, m_gpSummen;
};
