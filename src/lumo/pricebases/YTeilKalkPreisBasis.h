#pragma once
#include "lumo/pricebases/YKalkulierendePreisBasis.h"

// The sales price is given, and the costs below it are calculated: what lies between them is profit.
class Y_TeilKalkPreisBasis : public Y_KalkulierendePreisBasis {
  Y_CLASSNAME(Y_TeilKalkPreisBasis)
  Y_IS_KIND(TeilKalkPreisBasis)
  bool DependsOnKalkSchema() const override { return true; }
  bool DependsOnMaterial() const override { return true; }
  bool DependsOnZeiten() const override { return true; }
  bool CanEditEkPreis() const override { return false; }

  Y_Currency GetGewinn() const { return GetSelbstKostenZuschlag(); }
  Y_Prozent GetGewinnSatz() const;           // of the cost price; -100: only the sales price is hidden
  void SetVkPreis(const Y_Currency& preis);  // these two change nothing while the sales price is hidden
  void SetGewinnSatz(const Y_Prozent& satz);
  bool UpdatePreisBasisDatenFromAuswertBasis(IPosTabEntry* entry, int update, IAuswerteBasis* auswertung) override;

 protected:
  Y_TeilKalkPreisBasis(Material material, const Y_Waehrung* waehrung)
      : Y_KalkulierendePreisBasis(Art::TeilKalkulation, material, waehrung) {}
  Y_Real_Array<> GetSaetze(Y_Kosten stufe) const override;
  void SetVkNachGewinn(double satz);
};

// Of an article, from its purchase price. The last argument: an amount is the sales price, a number the profit rate.
class Y_ArtikelTeilKalkPreisBasis final : public Y_TeilKalkPreisBasis {
  Y_PREISBASIS(ArtikelTeilKalkPreisBasis)
  Y_ArtikelTeilKalkPreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                              const Y_MaterialPreisArtikel& material, const Y_FremdSystemPreise& preise,
                              double verschnittSatz, const Y_Currency& vkPreis);
  Y_ArtikelTeilKalkPreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                              const Y_MaterialPreisArtikel& material, double verschnittSatz, const Y_ArtikelZeit& zeit,
                              const Y_KalkSchema& schema, const Y_Currency& vkPreis);
  Y_ArtikelTeilKalkPreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                              const Y_MaterialPreisArtikel& material, double verschnittSatz, const Y_ArtikelZeit& zeit,
                              const Y_KalkSchema& schema, double gewinnSatz);

 protected:
  void Fields(Y_PreisBasisFields& f) override;
};

// Of a construction, from the prices of its materials
class Y_KonstruktionsTeilKalkPreisBasis final : public Y_TeilKalkPreisBasis {
  Y_PREISBASIS(KonstruktionsTeilKalkPreisBasis)
  Y_KonstruktionsTeilKalkPreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                                    const Y_MaterialPreise& material, const Y_ArtikelZeit& zeit,
                                    const Y_KalkSchema& schema, const Y_Currency& vkPreis);
  Y_KonstruktionsTeilKalkPreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                                    const Y_MaterialPreise& material, const Y_ArtikelZeit& zeit,
                                    const Y_KalkSchema& schema, double gewinnSatz);

 protected:
  void Fields(Y_PreisBasisFields& f) override;
};
