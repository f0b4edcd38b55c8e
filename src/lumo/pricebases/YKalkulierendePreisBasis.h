#pragma once
#include "lumo/pricebases/YPreisBasis.h"
#include "platform/calc/YArtikelKalkulierer.h"
#include "platform/core/XDataType.h"
#include "platform/trade/YKalkMaterialGemeinKosten.h"

// Costs calculated up the chain, from material and working times to the cost price: what the calculation and the
// partial calculation share. An article is calculated from its purchase price with a rate of waste, a construction from
// a list of materials that know their waste.
class Y_KalkulierendePreisBasis : public Y_PreisBasis {
  Y_CLASSNAME(Y_KalkulierendePreisBasis)
  bool CanChangeVerschnittSatz() const override { return m_materialArt == Material::EinPreis && !m_fremdKalkSchema; }
  bool CanToggleMontagePart() const override { return m_materialArt == Material::EinPreis; }
  bool ContainsEkAnpassung(const IAuswerteBasis* auswertung) const override;

  double GetVerschnittSatz() const override { return m_verschnittSatz; }
  double GetVarKostenSatz() const override;  // these two in percent of the purchase price
  double GetFixKostenSatz() const override;
  double GetMaterialGMKSatz() const;
  double GetFertigungsGMKSatz() const;           // of the wages
  double GetHerstellKostenZuschlagSatz() const;  // the sum of the single rates
  const Y_Real_Array<>& GetHerstellZuschlagSaetze() const { return m_herstellSaetze; }
  double GetFixAnteilMGK() const { return m_fixAnteilMGK; }
  double GetFixAnteilLohn() const { return m_fixAnteilLohn; }
  double GetFixAnteilFGK() const { return m_fixAnteilFGK; }
  double GetFixAnteilHSK() const { return m_fixAnteilHSK; }
#define Y_KALKULIERT(Getter) \
  Y_Currency Getter() const { return IsEkUnterdrueckt() ? Y_Currency() : GetRechner().Getter(); }
  Y_KALKULIERT(GetFixKostenMGK)
  Y_KALKULIERT(GetFixKostenLohn)
  Y_KALKULIERT(GetFixKostenFGK)
  Y_KALKULIERT(GetFixKostenHSK)
  Y_KALKULIERT(GetFixKostenSBK)
  Y_KALKULIERT(GetVarKostenKalk)
#undef Y_KALKULIERT
  Y_Currency GetVarKosten() const override { return GetVarKostenKalk(); }
  Y_Currency GetFixKosten() const override { return GetFixKostenSBK(); }

  void SetToZeroValue() override;
  bool SetVerschnittSatz(double satz) override;  // always true; a construction has no such rate
  bool ToggleMontagePart() override;
  // False, with the old amounts and an error of the basis: no price comes of the scheme.
  bool ApplyKalkSchema(const Y_ArtikelZeit& zeit, const Y_KalkSchema& schema) override;
  bool SetPreisBasisDatenByImported(const Y_ExchangeItem* item, Y_Error& error) override;
  bool ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) const override;
  bool FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info = nullptr) override;

 protected:
  Y_KalkulierendePreisBasis(Art art, Material material, const Y_Waehrung* waehrung);
  // For new ones, after their purchase prices: by a scheme, or up to the sales price that another system gives
  void Init(const Y_AtZubehoerPreisDarst& darstellung, double verschnittSatz, const Y_ArtikelZeit& zeit,
            const Y_KalkSchema& schema);
  void InitFremd(const Y_AtZubehoerPreisDarst& darstellung, double verschnittSatz, const Y_FremdSystemPreise& preise,
                 Y_Currency vkPreis);
  bool KalkuliereArtikelPreis();  // from the stored inputs; false: see Y_ArtikelKalkulierer
  virtual void TakeZuschlaege(const Y_KalkSchema& schema);
  // Copied into the memory of the old ones: new memory for each article of a large document takes longer than its sums.
  static void Take(Y_Real_Array<>& saetze, const Y_Real_Array<>& neue) { saetze = neue; }

  // Special prices of the building project take the place of these. False: they are missing, which is an error of the
  // basis.
  bool DetermineSonderPreise(const IPosTabEntry& entry, Y_Currency& preis, Y_Currency& montage);
  bool SetEinkauf(Y_Currency preis, Y_Currency montage);  // with the rate of overheads as before, and calculates

  Y_Currency GetBerechnet(Y_Kosten kosten, Y_KostenAnteil anteil) const override;
  Y_Currency GetGruppenKosten(Y_Kosten kosten, Y_KostenAnteil anteil) const override;
  bool AddEinzelZuschlaege(Y_Kosten stufe, Y_KostenAnteil anteil, Betraege& betraege) const override;
  virtual Y_Real_Array<> GetSaetze(Y_Kosten stufe) const;  // the single surcharges of a stage, in percent
  const Y_ArtikelKalkulierer& GetRechner(Y_KostenAnteil anteil = Y_KostenAnteil::Artikel) const {
    return m_anteile[std::size_t(anteil)].rechner;
  }
  void Fields(Y_PreisBasisFields& f) override;  // the record that lies within that of each kind
  void KettenFelder(Y_PreisBasisFields& f, int version);

  bool m_fremdKalkSchema = false;  // costs and sales price come from another system
  double m_verschnittSatz = 0;     // rates and shares in percent
  Y_Real_Array<> m_herstellSaetze, m_selbstKostenSaetze, m_verkaufsSaetze;  // single surcharges in scheme order

 private:
  struct Anteil {
    explicit Anteil(const Y_Waehrung* waehrung) : rechner(waehrung) {}
    Y_Currency lohn, fertigungsGMK;
    X_Double fertigungsGMKSatz;  // that all working times have in common; null: they differ
    double minuten = 0;
    Y_KalkMaterialGemeinKostenListe gemeinKosten;  // one entry, or one for each material
    Y_ArtikelKalkulierer rechner;
  };
  void SetGemeinKosten(double satz);  // one entry from each purchase price
  void MirrorGemeinKosten();          // the installation gets the rates, without amounts

  std::array<Anteil, 2> m_anteile;  // by Y_KostenAnteil
  double m_fixAnteilMGK = 0, m_fixAnteilLohn = 0, m_fixAnteilFGK = 0, m_fixAnteilHSK = 0;
  bool m_kalkAufRohMaterial = false;
};
