#pragma once
#include "lumo/settlement/YKonstruktionsEntryPreisManager.h"

// For a variant, whose price is what its construction costs more than the one that it refers to.
class Y_KonstruktionsVarEntryPreisManager final : public Y_KonstruktivPreisManager {
  Y_CLASS(Y_KonstruktionsVarEntryPreisManager)
  explicit Y_KonstruktionsVarEntryPreisManager(IPosTabEntry* entry);
  Y_KonstruktionsVarEntry* GetKonstruktionsVarEntry() const;
  PreisBasis CreateVerkaufsMatEKPreisBasis(IAuswerteBasis* auswertung) override {  // reported, unlike for a window
    return Y_PosTabEntryPreisManager::CreateVerkaufsMatEKPreisBasis(auswertung);
  }

  // The evaluation of the variant less that of the reference; both must be priced alike.
  bool SetAufpreisAuswerteBasis(Y_ArtikelPreis& preis, const Y_KonstruktionsEntry* referenz,
                                const Y_KonstruktionsEntry* variante);
  // Beside a calculation the new price has yet to take in what surcharges and attachments cost more: by its sales price
  // formula. The internal discount in percent goes in as that of the reference, and comes out as that of all: what was
  // agreed for a part holds for that.
  bool AddTeilePreise(Y_ArtikelPreis& preis, const Y_KonstruktionsEntry& referenz, const Y_KonstruktionsEntry& variante,
                      double& rabatt) const;
  // By the sales price formula, which no discount replaces
  static bool AddToVkPreis(Y_ArtikelPreis& preis, Y_Currency betrag);
  // The discount of the source and its discounted surcharge factors, as one percentage
  double GetRabattProzent(const Y_KonstruktionsEntry& quelle) const;
  bool HasRabattVon(const Y_ArtikelPreis& preis, const Y_KonstruktionsEntry& quelle) const;  // else it was typed
  bool UebernehmeRabatt(Y_ArtikelPreis& preis, const Y_KonstruktionsEntry* referenz,
                        const Y_KonstruktionsEntry* quelle);
  // A price from a table or from the module becomes a unit price, with what the surcharges and attachments cost: who
  // chooses the variant gets these too. A calculation is copied.
  std::unique_ptr<IAuswerteBasis> CreateAufpreisAuswerteBasis(const Y_KonstruktionsEntry* konstruktion) const;
  // Nothing is dearer or cheaper than a price that could not be found, be it that of a surcharge.
  static bool AreVergleichbar(const Y_KonstruktionsEntry& a, const Y_KonstruktionsEntry& b);
  static bool HasPreis(const Y_KonstruktionsEntry& konstruktion);  // found, or typed where there was none
  static bool HasGleicheAuswerteBasis(const Y_KonstruktionsEntry* a, const Y_KonstruktionsEntry* b);
  static bool HasGleichePreisBasis(const Y_KonstruktionsEntry* a, const Y_KonstruktionsEntry* b);

 private:
  const Y_MaterialListe& GetMaterialListe() const override;
};
