#pragma once
#include "lumo/settlement/YKonstruktionsEntryPreisManager.h"

// For a variant, whose price is what its construction costs more than the one that it refers to.
class Y_KonstruktionsVarEntryPreisManager final : public Y_KonstruktivPreisManager {
  Y_CLASS(Y_KonstruktionsVarEntryPreisManager)
  explicit Y_KonstruktionsVarEntryPreisManager(IPosTabEntry* entry);
  Y_KonstruktionsVarEntry* GetKonstruktionsVarEntry() const;
  PreisBasis CreateVerkaufsMatEKPreisBasis(IAuswerteBasis* auswertung) override {
    return Y_PosTabEntryPreisManager::CreateVerkaufsMatEKPreisBasis(auswertung);
  }

  // The evaluation of the variant less that of the reference; both must be priced alike.
  bool SetAufpreisAuswerteBasis(Y_ArtikelPreis& preis, const Y_KonstruktionsEntry* referenz,
                                const Y_KonstruktionsEntry* variante);
  // The discount of the source and its discounted surcharge factors, as one percentage
  bool UebernehmeRabatt(Y_ArtikelPreis& preis, const Y_KonstruktionsEntry* referenz,
                        const Y_KonstruktionsEntry* quelle);
  // What is calculated is copied. A price from a table or from the module becomes a unit price, with what its
  // surcharges and attachments cost: who chooses the variant gets these too.
  std::unique_ptr<IAuswerteBasis> CreateAufpreisAuswerteBasis(const Y_KonstruktionsEntry* konstruktion) const;
  static bool HasGleicheAuswerteBasis(const Y_KonstruktionsEntry* a, const Y_KonstruktionsEntry* b);
  static bool HasGleichePreisBasis(const Y_KonstruktionsEntry* a, const Y_KonstruktionsEntry* b);

 private:
  const Y_MaterialListe& GetMaterialListe() const override;
};
