#pragma once
#include "lumo/totals/YBuchungsSummenErsteller.h"
#include "lumo/totals/YUmsatzSummenListe.h"
#include "platform/trade/YAtUmsatzAnalyseArt.h"

// The net turnover of an invoice or a credit note by the carriers that an analysis asks for. Lines after VAT and down
// payments are no turnover. It fails where the sums do not add up to those of the totals table.
class Y_UmsatzSummenErsteller : public Y_BuchungsSummenErsteller<Y_UmsatzSummenListe> {
  Y_CLASS(Y_UmsatzSummenErsteller)
  explicit Y_UmsatzSummenErsteller(const Y_AtUmsatzAnalyseArt& art) : m_art(art) {}
  bool DoWork(IBeleg* beleg);

  const Y_UmsatzSummenListe& GetUmsatzSummen() const { return m_summen; }  // by carrier and VAT keys
  Y_Currency GetBruttoSumme() const { return m_brutto; }

  bool VisitNettoSummenEntry(Y_NettoSummenEntry* zeile) override;

 private:
  bool ErmittleBelegSummen(const ISumTabEntry& brutto);  // all under the document's own carrier
  void AssignAccount(Entry& summe, const IPosTabEntry& entry) const override;
  void AssignAccount(Entry& summe, const Y_GebuchteZeile& zeile) const override {
    summe.IdUmsatzTraeger = GetTraeger(zeile);
  }
  bool IsKontiert(const Y_GebuchteZeile& zeile) const override;
  Y_ID GetTraeger(const Y_GebuchteZeile& zeile) const;
  std::unique_ptr<Y_BuchungsSummenErsteller> CreateFuerTeilRechnung() const override {
    return std::make_unique<Y_UmsatzSummenErsteller>(m_art);
  }
  void Deduct(const Entry& negativ) override { m_summen.AddCondensed(negativ); }
  void LogSummen(const Y_LStringW& titel) override { m_logger.LogUmsatzSummen(titel, m_art, m_summen); }

  const Y_AtUmsatzAnalyseArt m_art;
  Y_Currency m_brutto;
};
