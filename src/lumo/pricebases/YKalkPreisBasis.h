#pragma once
#include "lumo/pricebases/YKalkulierendePreisBasis.h"

// The sales price is calculated, by surcharges on the cost price and on the sales costs.
class Y_KalkPreisBasis : public Y_KalkulierendePreisBasis {
  Y_CLASSNAME(Y_KalkPreisBasis)
  Y_IS_KIND(KalkPreisBasis)
  bool DependsOnKalkSchema() const override { return !m_fremdKalkSchema; }

  Y_Currency GetGewinn() const;  // these three: while the price is hidden, as if given away
  Y_Currency GetKalkDB() const;
  Y_Currency GetKalkDBjeStunde() const;
  double GetSelbstKostenZuschlagSatz() const;         // -100: only the sales price is hidden
  double GetEVPZuschlagsSatz() const;                 // sales surcharges, in percent of what they are put on
  Y_Real_Array<> GetSelbstKstZuschlagSaetze() const;  // while the sales price is hidden, they add up to -100
  Y_Real_Array<> GetVerkaufsZuschlagSaetze() const { return m_verkaufsSaetze; }
  bool UpdatePreisBasisDatenFromAuswertBasis(IPosTabEntry* entry, int update, IAuswerteBasis* auswertung) override;

 protected:
  Y_KalkPreisBasis(Material material, const Y_Waehrung* waehrung)
      : Y_KalkulierendePreisBasis(Art::Kalkulation, material, waehrung) {}
  Y_Currency GetVk(Y_KostenAnteil anteil) const override { return GetRechner(anteil).GetKalkVerkaufsPreis(); }
  Y_Real_Array<> GetSaetze(Y_Kosten stufe) const override;
  void TakeZuschlaege(const Y_KalkSchema& schema) override;

 private:
  using Ertrag = Y_Currency (Y_ArtikelKalkulierer::*)() const;
  Y_Currency GetErtrag(Ertrag ertrag, Ertrag ohneVk) const;
};

// Of an article, from its purchase price
class Y_ArtikelKalkPreisBasis final : public Y_KalkPreisBasis {
  Y_PREISBASIS(ArtikelKalkPreisBasis)
  Y_ArtikelKalkPreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                          const Y_MaterialPreisArtikel& material, const Y_FremdSystemPreise& preise,
                          double verschnittSatz);
  Y_ArtikelKalkPreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                          const Y_MaterialPreisArtikel& material, double verschnittSatz, const Y_ArtikelZeit& zeit,
                          const Y_KalkSchema& schema);

 protected:
  void Fields(Y_PreisBasisFields& f) override;
};

// Of a construction, from the prices of its materials
class Y_KonstruktionsKalkPreisBasis final : public Y_KalkPreisBasis {
  Y_PREISBASIS(KonstruktionsKalkPreisBasis)
  Y_KonstruktionsKalkPreisBasis(const Y_Waehrung* waehrung, const Y_AtZubehoerPreisDarst& darstellung,
                                const Y_MaterialPreise& material, const Y_ArtikelZeit& zeit,
                                const Y_KalkSchema& schema);

 protected:
  void Fields(Y_PreisBasisFields& f) override;
};
