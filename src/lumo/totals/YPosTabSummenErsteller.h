#pragma once
#include "lumo/totals/YPosTabSummenErstellerBasis.h"
#include "lumo/totals/YRabattSummenListe.h"

// The components of the entries' own articles that are added up on demand.
#define Y_KOSTENSUMMEN(K) \
  K(ArtikelMaterialPreis) K(HolzMaterialPreis) K(ProfilMaterialPreis) K(AnstrichMaterialPreis) K(GlasMaterialPreis) \
  K(FuellungMaterialPreis) K(BeschlagMaterialPreis) K(BeschichtungMaterialPreis) K(ZusatzTeileMaterialPreis) \
  K(MaterialPreis) K(MaterialGMKosten) K(LohnKosten) K(FertigungsGMKosten) K(HerstellKostenZuschlag) \
  K(SelbstKostenZuschlag) K(VerkaufsZuschlag) K(VerkaufsPreis)

// What the totals need of the positions, in one walk over them. Alternatives and positions on demand do not count.
class Y_PosTabSummenErsteller : public Y_PosTabSummenErstellerBasis {
  Y_CLASS(Y_PosTabSummenErsteller)
  enum AtMode {
    EinStueck = 1,              // of each position
    MitSummiertemZubehoer = 2,  // else the position that sums it carries its amount
    MitUebernehmbaren = 16,     // also the net sums of the pieces that are not yet taken over
    MitKostenAnteilen = 32      // but for surcharge factors
  };
  using Y_PosTabSummenErstellerBasis::Y_PosTabSummenErstellerBasis;
  bool DoWork(IBeleg* beleg);  // each run begins afresh
  bool DoWork(Y_PosTab* posTab);
  // Its customer discounts are of the kind that the other document has, if one is given.
  bool DoWork(IPositionEntry* position, const IBeleg* rabatte = nullptr);

  const Y_NettoSummenListe& GetPositionsNettoSummen(Y_LumoAnsicht ansicht) const { return Von(ansicht).Netto; }
  const Y_NettoSummenListe& GetDienstleistungsNettoSummen(Y_LumoAnsicht ansicht) const { return Von(ansicht).Dienst; }
  const Y_NettoSummenListe& GetUebernehmbareNettoSummen(Y_LumoAnsicht ansicht) const { return Von(ansicht).Offen; }
  const Y_RabattSummenListe& GetRabattSummen(Y_LumoAnsicht ansicht) const { return Von(ansicht).Rabatt; }
  Y_Currency GetPositionsNettoSumme(Y_LumoAnsicht ansicht) const { return Von(ansicht).Netto.GetNettoSumme(); }
  Y_Currency GetRabattFaehigePositionsNettoSumme(Y_LumoAnsicht ansicht) const {
    return Von(ansicht).Netto.GetRabattFaehigeNettoSumme();
  }
  Y_Currency GetSkontoFaehigePositionsNettoSumme(Y_LumoAnsicht ansicht) const {
    return Von(ansicht).Netto.GetSkontoFaehigeNettoSumme();
  }
  Y_Currency GetSummeEk(Y_LumoAnsicht ansicht) const { return Von(ansicht).Ek; }
  Y_Currency GetSummeBasis(Y_LumoAnsicht ansicht) const { return Von(ansicht).Basis; }
  Y_Currency GetSummeArtikelMaterialPreis(Y_LumoAnsicht ansicht) const { return Von(ansicht).ArtikelMaterialPreis; }
  Y_Currency GetSummeHolzMaterialPreis(Y_LumoAnsicht ansicht) const { return Von(ansicht).HolzMaterialPreis; }
  Y_Currency GetSummeProfilMaterialPreis(Y_LumoAnsicht ansicht) const { return Von(ansicht).ProfilMaterialPreis; }
  Y_Currency GetSummeAnstrichMaterialPreis(Y_LumoAnsicht ansicht) const { return Von(ansicht).AnstrichMaterialPreis; }
  Y_Currency GetSummeGlasMaterialPreis(Y_LumoAnsicht ansicht) const { return Von(ansicht).GlasMaterialPreis; }
  Y_Currency GetSummeFuellungMaterialPreis(Y_LumoAnsicht ansicht) const { return Von(ansicht).FuellungMaterialPreis; }
  Y_Currency GetSummeBeschlagMaterialPreis(Y_LumoAnsicht ansicht) const { return Von(ansicht).BeschlagMaterialPreis; }
  Y_Currency GetSummeBeschichtungMaterialPreis(Y_LumoAnsicht ansicht) const {
    return Von(ansicht).BeschichtungMaterialPreis;
  }
  Y_Currency GetSummeZusatzTeileMaterialPreis(Y_LumoAnsicht ansicht) const {
    return Von(ansicht).ZusatzTeileMaterialPreis;
  }
  Y_Currency GetSummeMaterialPreis(Y_LumoAnsicht ansicht) const { return Von(ansicht).MaterialPreis; }
  Y_Currency GetSummeMaterialGMKosten(Y_LumoAnsicht ansicht) const { return Von(ansicht).MaterialGMKosten; }
  Y_Currency GetSummeLohnKosten(Y_LumoAnsicht ansicht) const { return Von(ansicht).LohnKosten; }
  Y_Currency GetSummeFertigungsGMKosten(Y_LumoAnsicht ansicht) const { return Von(ansicht).FertigungsGMKosten; }
  Y_Currency GetSummeHerstellKostenZuschlag(Y_LumoAnsicht ansicht) const { return Von(ansicht).HerstellKostenZuschlag; }
  Y_Currency GetSummeSelbstKostenZuschlag(Y_LumoAnsicht ansicht) const { return Von(ansicht).SelbstKostenZuschlag; }
  Y_Currency GetSummeVerkaufsZuschlag(Y_LumoAnsicht ansicht) const { return Von(ansicht).VerkaufsZuschlag; }
  Y_Currency GetSummeVerkaufsPreis(Y_LumoAnsicht ansicht) const { return Von(ansicht).VerkaufsPreis; }

 private:
  struct Summen {
    Y_NettoSummenListe Netto, Dienst, Offen;
    Y_RabattSummenListe Rabatt;
    std::multimap<std::pair<Y_ID, double>, std::size_t> RabattPlaetze;  // every position may have its own discount
    Y_Currency Ek, Basis;
#define Y_BETRAG(Name) Y_Currency Name;
    Y_KOSTENSUMMEN(Y_BETRAG)
#undef Y_BETRAG
    void AddRabatt(const Y_RabattSummenListEntry& entry);
  };
  const Summen& Von(Y_LumoAnsicht ansicht) const { return m_summen[Berechnete(ansicht)]; }

  bool Init(IBeleg* beleg);
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  bool Zaehle(IPosTabEntry& entry, Kinds kind);
  Y_NettoSummenListEntry GetKeys(const IPosTabEntry& entry) const;  // under which its amounts are added up
  void AddPositionsSummen(const IPosTabEntry& entry, int stueck);
  void AddUebernehmbareSummen(const IPosTabEntry& entry, int stueck, double anteil = 1);
  static double GetOffenenAnteil(const IPositionEntry& summe);  // of a sum of accessories: 0 to 1
  bool AddKostenAnteile(IPosTabEntry& entry, int stueck);

  bool m_vergleichsKalkulation = true;  // the costs are those of the comparison calculation
  Y_JeAnsicht<Summen> m_summen;
};
