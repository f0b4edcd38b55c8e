#pragma once
#include "lumo/settlement/YPosTabEntryPreisManager.h"

// For the entries that the technical module builds of a list of materials. It fails on an entry of another class than
// its kind is for.
class Y_KonstruktivPreisManager : public Y_AuswertenderPreisManager {
 public:
  PreisBasis CreateVerkaufsMatEKPreisBasis(IAuswerteBasis*) override { return nullptr; }  // not reported
  bool UpdateAuswerteBasis(Y_ArtikelPreis& preis, Y_ExchangeItem* item) override;
  std::unique_ptr<IAuswerteBasis> CreateKalkAuswerteBasis() override;

 protected:
  using Y_AuswertenderPreisManager::Y_AuswertenderPreisManager;
  virtual const Y_MaterialListe& GetMaterialListe() const = 0;

 private:
  PreisBasis Calculate(const Kalkulation& kalkulation) override;
  PreisBasis CalculateTeil(const Kalkulation& kalkulation) override;
  bool NeueAuswertung(Y_ArtikelPreis& preis, Y_ExchangeItemClass& item, Daten daten) override;
  bool UpdateTabellenText(Y_ArtikelPreis& preis, Y_ExchangeItem& item);
};

class Y_KonstruktionsEntryPreisManager final : public Y_KonstruktivPreisManager {
  Y_CLASS(Y_KonstruktionsEntryPreisManager)
  explicit Y_KonstruktionsEntryPreisManager(IPosTabEntry* entry);
  Y_KonstruktionsEntry* GetKonstruktionsEntry() const;

 private:
  const Y_MaterialListe& GetMaterialListe() const override;
};
