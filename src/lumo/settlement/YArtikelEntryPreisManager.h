#pragma once
#include "lumo/settlement/YPosTabEntryPreisManager.h"

// For every entry that carries an article, on any level, be it free, summed or technical.
class Y_ArtikelEntryPreisManager final : public Y_AuswertenderPreisManager {
  Y_CLASS(Y_ArtikelEntryPreisManager)
  explicit Y_ArtikelEntryPreisManager(IPosTabEntry* entry) : Y_AuswertenderPreisManager(entry) {}
  bool UpdateAuswerteBasis(Y_ArtikelPreis& preis, Y_ExchangeItem* item) override;
  std::unique_ptr<IAuswerteBasis> CreateKalkAuswerteBasis() override;  // only of technical ones

 private:
  bool NeueAuswertung(Y_ArtikelPreis& preis, Y_ExchangeItemClass& item, Daten daten) override;
  bool NeueTechnikAuswertung(Y_ArtikelPreis& preis, const Y_ExchangeItemClass& item, Daten daten);
  bool SetEinzelPreisAuswertung(Y_ArtikelPreis& preis, const Y_ExchangeItemClass& item, Daten daten);
};
