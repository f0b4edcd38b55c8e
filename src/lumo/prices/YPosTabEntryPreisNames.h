/*
 * Turns the few generic queries of a price into a large set of individually named, parameterless
 * getters, through a base class that takes its own derived class as template parameter. A named
 * getter casts itself to the derived price, calls the generic method with a fixed component, or
 * asks the article price or the entry directly, and hands back the result. Nothing is stored or
 * computed here, so freshness and currency are settled by what is called. The macro Y_NAMED is
 * defined anew for each group with another parameter list and undefined after it, so a line only
 * works inside its own group. The derived class must declare this base a friend, because protected
 * and private members are reached through it.
 */
#pragma once
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/prices/YArtikelPreis.h"

// The long names under which hosts read the price of an entry, each written out. The amounts come from GetEp, GetGp,
// GetEpAnteilArtikel, GetGpAnteilArtikel and GetKosten of the price, the rest from its article price and its entry.
template <class Preis>
class Y_PosTabEntryPreisNames {
  // The cast is resolved at compile time and checks nothing at run time: it holds only if the
  // object really is a Preis, so a class must pass itself as the parameter, as Y_PosTabEntryPreis
  // does. Preis is still incomplete while this base is being instantiated. That works because
  // member function bodies are instantiated only when used, by which time Preis is complete; a
  // signature or a field here that needed a member of Preis would not compile. For the same reason
  // a wrong member name behind Self() may show up only once some code calls that getter. The
  // result is const, so only const methods of the price can be called on it.
  const Preis& Self() const { return static_cast<const Preis&>(*this); }

 public:
  // For one piece and for all; then the share of the own article
#define Y_NAMED(Komponente, Ep, Gp, EpArtikel, GpArtikel)                                         \
  Y_Preis Ep() const { return Self().GetEp(Y_PreisKomponente::Komponente); }                      \
  Y_Preis Gp() const { return Self().GetGp(Y_PreisKomponente::Komponente); }                      \
  Y_Preis EpArtikel() const { return Self().GetEpAnteilArtikel(Y_PreisKomponente::Komponente); }  \
  Y_Preis GpArtikel() const { return Self().GetGpAnteilArtikel(Y_PreisKomponente::Komponente); }
  // Traced for this line: GetGpEinkaufsPreis() calls GetGp(EinkaufsPreis), which takes the virtual
  // GetEp(EinkaufsPreis) times GetStueck(), so 12.50 for one piece and 4 pieces give 50.00. The
  // two article names go the same way through GetEpAnteilArtikel and GetGpAnteilArtikel. The order
  // of the arguments carries the meaning: component, one piece, all pieces, article share for one,
  // article share for all. All four getters return Y_Preis, so two swapped names would still
  // compile and answer with the wrong amount. The names are given in full and not pasted together
  // from the component, which allows irregular ones such as GetEpSkontoFaehigerAnteilArtikel
  // beside the component SkontoFaehig.
  Y_NAMED(EinkaufsPreis, GetEpEinkaufsPreis, GetGpEinkaufsPreis, GetEpEinkaufsPreisAnteilArtikel,
          GetGpEinkaufsPreisAnteilArtikel)
  Y_NAMED(MontageEinkaufsPreis, GetEpMontageEinkaufsPreis, GetGpMontageEinkaufsPreis,
          GetEpMontageEinkaufsPreisAnteilArtikel, GetGpMontageEinkaufsPreisAnteilArtikel)
  Y_NAMED(MaterialPreis, GetEpMaterialPreis, GetGpMaterialPreis, GetEpMaterialPreisAnteilArtikel,
          GetGpMaterialPreisAnteilArtikel)
  Y_NAMED(MontageMaterialPreis, GetEpMontageMaterialPreis, GetGpMontageMaterialPreis,
          GetEpMontageMaterialPreisAnteilArtikel, GetGpMontageMaterialPreisAnteilArtikel)
  Y_NAMED(MaterialGMKosten, GetEpMaterialGMKosten, GetGpMaterialGMKosten, GetEpMaterialGMKostenAnteilArtikel,
          GetGpMaterialGMKostenAnteilArtikel)
  Y_NAMED(MontageMaterialGMKosten, GetEpMontageMaterialGMKosten, GetGpMontageMaterialGMKosten,
          GetEpMontageMaterialGMKostenAnteilArtikel, GetGpMontageMaterialGMKostenAnteilArtikel)
  Y_NAMED(LohnKosten, GetEpLohnKosten, GetGpLohnKosten, GetEpLohnKostenAnteilArtikel, GetGpLohnKostenAnteilArtikel)
  Y_NAMED(MontageLohnKosten, GetEpMontageLohnKosten, GetGpMontageLohnKosten, GetEpMontageLohnKostenAnteilArtikel,
          GetGpMontageLohnKostenAnteilArtikel)
  Y_NAMED(FertigungsGMKosten, GetEpFertigungsGMKosten, GetGpFertigungsGMKosten, GetEpFertigungsGMKostenAnteilArtikel,
          GetGpFertigungsGMKostenAnteilArtikel)
  Y_NAMED(MontageFertigungsGMKosten, GetEpMontageFertigungsGMKosten, GetGpMontageFertigungsGMKosten,
          GetEpMontageFertigungsGMKostenAnteilArtikel, GetGpMontageFertigungsGMKostenAnteilArtikel)
  Y_NAMED(FertigungsKosten, GetEpFertigungsKosten, GetGpFertigungsKosten, GetEpFertigungsKostenAnteilArtikel,
          GetGpFertigungsKostenAnteilArtikel)
  Y_NAMED(MontageFertigungsKosten, GetEpMontageFertigungsKosten, GetGpMontageFertigungsKosten,
          GetEpMontageFertigungsKostenAnteilArtikel, GetGpMontageFertigungsKostenAnteilArtikel)
  Y_NAMED(HerstellKosten, GetEpHerstellKosten, GetGpHerstellKosten, GetEpHerstellKostenAnteilArtikel,
          GetGpHerstellKostenAnteilArtikel)
  Y_NAMED(MontageHerstellKosten, GetEpMontageHerstellKosten, GetGpMontageHerstellKosten,
          GetEpMontageHerstellKostenAnteilArtikel, GetGpMontageHerstellKostenAnteilArtikel)
  Y_NAMED(HerstellKostenZuschlag, GetEpHerstellKostenZuschlag, GetGpHerstellKostenZuschlag,
          GetEpHerstellKostenZuschlagAnteilArtikel, GetGpHerstellKostenZuschlagAnteilArtikel)
  Y_NAMED(MontageHerstellKostenZuschlag, GetEpMontageHerstellKostenZuschlag, GetGpMontageHerstellKostenZuschlag,
          GetEpMontageHerstellKostenZuschlagAnteilArtikel, GetGpMontageHerstellKostenZuschlagAnteilArtikel)
  Y_NAMED(SelbstKosten, GetEpSelbstKosten, GetGpSelbstKosten, GetEpSelbstKostenAnteilArtikel,
          GetGpSelbstKostenAnteilArtikel)
  Y_NAMED(MontageSelbstKosten, GetEpMontageSelbstKosten, GetGpMontageSelbstKosten,
          GetEpMontageSelbstKostenAnteilArtikel, GetGpMontageSelbstKostenAnteilArtikel)
  Y_NAMED(SelbstKostenZuschlag, GetEpSelbstKostenZuschlag, GetGpSelbstKostenZuschlag,
          GetEpSelbstKostenZuschlagAnteilArtikel, GetGpSelbstKostenZuschlagAnteilArtikel)
  Y_NAMED(MontageSelbstKostenZuschlag, GetEpMontageSelbstKostenZuschlag, GetGpMontageSelbstKostenZuschlag,
          GetEpMontageSelbstKostenZuschlagAnteilArtikel, GetGpMontageSelbstKostenZuschlagAnteilArtikel)
  Y_NAMED(VerkaufsKosten, GetEpVerkaufsKosten, GetGpVerkaufsKosten, GetEpVerkaufsKostenAnteilArtikel,
          GetGpVerkaufsKostenAnteilArtikel)
  Y_NAMED(MontageVerkaufsKosten, GetEpMontageVerkaufsKosten, GetGpMontageVerkaufsKosten,
          GetEpMontageVerkaufsKostenAnteilArtikel, GetGpMontageVerkaufsKostenAnteilArtikel)
  Y_NAMED(VerkaufsZuschlag, GetEpVerkaufsZuschlag, GetGpVerkaufsZuschlag, GetEpVerkaufsZuschlagAnteilArtikel,
          GetGpVerkaufsZuschlagAnteilArtikel)
  Y_NAMED(MontageVerkaufsZuschlag, GetEpMontageVerkaufsZuschlag, GetGpMontageVerkaufsZuschlag,
          GetEpMontageVerkaufsZuschlagAnteilArtikel, GetGpMontageVerkaufsZuschlagAnteilArtikel)
  Y_NAMED(VerkaufsPreis, GetEpVerkaufsPreis, GetGpVerkaufsPreis, GetEpVerkaufsPreisAnteilArtikel,
          GetGpVerkaufsPreisAnteilArtikel)
  Y_NAMED(MontageVerkaufsPreis, GetEpMontageVerkaufsPreis, GetGpMontageVerkaufsPreis,
          GetEpMontageVerkaufsPreisAnteilArtikel, GetGpMontageVerkaufsPreisAnteilArtikel)
  Y_NAMED(ArtikelMaterialPreis, GetEpArtikelMaterialPreis, GetGpArtikelMaterialPreis,
          GetEpArtikelMaterialPreisAnteilArtikel, GetGpArtikelMaterialPreisAnteilArtikel)
  Y_NAMED(ArtikelMaterialGMKosten, GetEpArtikelMaterialGMKosten, GetGpArtikelMaterialGMKosten,
          GetEpArtikelMaterialGMKostenAnteilArtikel, GetGpArtikelMaterialGMKostenAnteilArtikel)
  Y_NAMED(ArtikelMontageMaterialPreis, GetEpArtikelMontageMaterialPreis, GetGpArtikelMontageMaterialPreis,
          GetEpArtikelMontageMaterialPreisAnteilArtikel, GetGpArtikelMontageMaterialPreisAnteilArtikel)
  Y_NAMED(ArtikelMontageMaterialGMKosten, GetEpArtikelMontageMaterialGMKosten, GetGpArtikelMontageMaterialGMKosten,
          GetEpArtikelMontageMaterialGMKostenAnteilArtikel, GetGpArtikelMontageMaterialGMKostenAnteilArtikel)
  Y_NAMED(HolzMaterialPreis, GetEpHolzMaterialPreis, GetGpHolzMaterialPreis, GetEpHolzMaterialPreisAnteilArtikel,
          GetGpHolzMaterialPreisAnteilArtikel)
  Y_NAMED(HolzMaterialGMKosten, GetEpHolzMaterialGMKosten, GetGpHolzMaterialGMKosten,
          GetEpHolzMaterialGMKostenAnteilArtikel, GetGpHolzMaterialGMKostenAnteilArtikel)
  Y_NAMED(HolzMontageMaterialPreis, GetEpHolzMontageMaterialPreis, GetGpHolzMontageMaterialPreis,
          GetEpHolzMontageMaterialPreisAnteilArtikel, GetGpHolzMontageMaterialPreisAnteilArtikel)
  Y_NAMED(HolzMontageMaterialGMKosten, GetEpHolzMontageMaterialGMKosten, GetGpHolzMontageMaterialGMKosten,
          GetEpHolzMontageMaterialGMKostenAnteilArtikel, GetGpHolzMontageMaterialGMKostenAnteilArtikel)
  Y_NAMED(ProfilMaterialPreis, GetEpProfilMaterialPreis, GetGpProfilMaterialPreis,
          GetEpProfilMaterialPreisAnteilArtikel, GetGpProfilMaterialPreisAnteilArtikel)
  Y_NAMED(ProfilMaterialGMKosten, GetEpProfilMaterialGMKosten, GetGpProfilMaterialGMKosten,
          GetEpProfilMaterialGMKostenAnteilArtikel, GetGpProfilMaterialGMKostenAnteilArtikel)
  Y_NAMED(ProfilMontageMaterialPreis, GetEpProfilMontageMaterialPreis, GetGpProfilMontageMaterialPreis,
          GetEpProfilMontageMaterialPreisAnteilArtikel, GetGpProfilMontageMaterialPreisAnteilArtikel)
  Y_NAMED(ProfilMontageMaterialGMKosten, GetEpProfilMontageMaterialGMKosten, GetGpProfilMontageMaterialGMKosten,
          GetEpProfilMontageMaterialGMKostenAnteilArtikel, GetGpProfilMontageMaterialGMKostenAnteilArtikel)
  Y_NAMED(AnstrichMaterialPreis, GetEpAnstrichMaterialPreis, GetGpAnstrichMaterialPreis,
          GetEpAnstrichMaterialPreisAnteilArtikel, GetGpAnstrichMaterialPreisAnteilArtikel)
  Y_NAMED(AnstrichMaterialGMKosten, GetEpAnstrichMaterialGMKosten, GetGpAnstrichMaterialGMKosten,
          GetEpAnstrichMaterialGMKostenAnteilArtikel, GetGpAnstrichMaterialGMKostenAnteilArtikel)
  Y_NAMED(AnstrichMontageMaterialPreis, GetEpAnstrichMontageMaterialPreis, GetGpAnstrichMontageMaterialPreis,
          GetEpAnstrichMontageMaterialPreisAnteilArtikel, GetGpAnstrichMontageMaterialPreisAnteilArtikel)
  Y_NAMED(AnstrichMontageMaterialGMKosten, GetEpAnstrichMontageMaterialGMKosten, GetGpAnstrichMontageMaterialGMKosten,
          GetEpAnstrichMontageMaterialGMKostenAnteilArtikel, GetGpAnstrichMontageMaterialGMKostenAnteilArtikel)
  Y_NAMED(GlasMaterialPreis, GetEpGlasMaterialPreis, GetGpGlasMaterialPreis, GetEpGlasMaterialPreisAnteilArtikel,
          GetGpGlasMaterialPreisAnteilArtikel)
  Y_NAMED(GlasMaterialGMKosten, GetEpGlasMaterialGMKosten, GetGpGlasMaterialGMKosten,
          GetEpGlasMaterialGMKostenAnteilArtikel, GetGpGlasMaterialGMKostenAnteilArtikel)
  Y_NAMED(GlasMontageMaterialPreis, GetEpGlasMontageMaterialPreis, GetGpGlasMontageMaterialPreis,
          GetEpGlasMontageMaterialPreisAnteilArtikel, GetGpGlasMontageMaterialPreisAnteilArtikel)
  Y_NAMED(GlasMontageMaterialGMKosten, GetEpGlasMontageMaterialGMKosten, GetGpGlasMontageMaterialGMKosten,
          GetEpGlasMontageMaterialGMKostenAnteilArtikel, GetGpGlasMontageMaterialGMKostenAnteilArtikel)
  Y_NAMED(FuellungMaterialPreis, GetEpFuellungMaterialPreis, GetGpFuellungMaterialPreis,
          GetEpFuellungMaterialPreisAnteilArtikel, GetGpFuellungMaterialPreisAnteilArtikel)
  Y_NAMED(FuellungMaterialGMKosten, GetEpFuellungMaterialGMKosten, GetGpFuellungMaterialGMKosten,
          GetEpFuellungMaterialGMKostenAnteilArtikel, GetGpFuellungMaterialGMKostenAnteilArtikel)
  Y_NAMED(FuellungMontageMaterialPreis, GetEpFuellungMontageMaterialPreis, GetGpFuellungMontageMaterialPreis,
          GetEpFuellungMontageMaterialPreisAnteilArtikel, GetGpFuellungMontageMaterialPreisAnteilArtikel)
  Y_NAMED(FuellungMontageMaterialGMKosten, GetEpFuellungMontageMaterialGMKosten, GetGpFuellungMontageMaterialGMKosten,
          GetEpFuellungMontageMaterialGMKostenAnteilArtikel, GetGpFuellungMontageMaterialGMKostenAnteilArtikel)
  Y_NAMED(BeschlagMaterialPreis, GetEpBeschlagMaterialPreis, GetGpBeschlagMaterialPreis,
          GetEpBeschlagMaterialPreisAnteilArtikel, GetGpBeschlagMaterialPreisAnteilArtikel)
  Y_NAMED(BeschlagMaterialGMKosten, GetEpBeschlagMaterialGMKosten, GetGpBeschlagMaterialGMKosten,
          GetEpBeschlagMaterialGMKostenAnteilArtikel, GetGpBeschlagMaterialGMKostenAnteilArtikel)
  Y_NAMED(BeschlagMontageMaterialPreis, GetEpBeschlagMontageMaterialPreis, GetGpBeschlagMontageMaterialPreis,
          GetEpBeschlagMontageMaterialPreisAnteilArtikel, GetGpBeschlagMontageMaterialPreisAnteilArtikel)
  Y_NAMED(BeschlagMontageMaterialGMKosten, GetEpBeschlagMontageMaterialGMKosten, GetGpBeschlagMontageMaterialGMKosten,
          GetEpBeschlagMontageMaterialGMKostenAnteilArtikel, GetGpBeschlagMontageMaterialGMKostenAnteilArtikel)
  Y_NAMED(BeschichtungMaterialPreis, GetEpBeschichtungMaterialPreis, GetGpBeschichtungMaterialPreis,
          GetEpBeschichtungMaterialPreisAnteilArtikel, GetGpBeschichtungMaterialPreisAnteilArtikel)
  Y_NAMED(BeschichtungMaterialGMKosten, GetEpBeschichtungMaterialGMKosten, GetGpBeschichtungMaterialGMKosten,
          GetEpBeschichtungMaterialGMKostenAnteilArtikel, GetGpBeschichtungMaterialGMKostenAnteilArtikel)
  Y_NAMED(BeschichtungMontageMaterialPreis, GetEpBeschichtungMontageMaterialPreis,
          GetGpBeschichtungMontageMaterialPreis, GetEpBeschichtungMontageMaterialPreisAnteilArtikel,
          GetGpBeschichtungMontageMaterialPreisAnteilArtikel)
  Y_NAMED(BeschichtungMontageMaterialGMKosten, GetEpBeschichtungMontageMaterialGMKosten,
          GetGpBeschichtungMontageMaterialGMKosten, GetEpBeschichtungMontageMaterialGMKostenAnteilArtikel,
          GetGpBeschichtungMontageMaterialGMKostenAnteilArtikel)
  Y_NAMED(ZusatzTeileMaterialPreis, GetEpZusatzTeileMaterialPreis, GetGpZusatzTeileMaterialPreis,
          GetEpZusatzTeileMaterialPreisAnteilArtikel, GetGpZusatzTeileMaterialPreisAnteilArtikel)
  Y_NAMED(ZusatzTeileMaterialGMKosten, GetEpZusatzTeileMaterialGMKosten, GetGpZusatzTeileMaterialGMKosten,
          GetEpZusatzTeileMaterialGMKostenAnteilArtikel, GetGpZusatzTeileMaterialGMKostenAnteilArtikel)
  Y_NAMED(ZusatzTeileMontageMaterialPreis, GetEpZusatzTeileMontageMaterialPreis, GetGpZusatzTeileMontageMaterialPreis,
          GetEpZusatzTeileMontageMaterialPreisAnteilArtikel, GetGpZusatzTeileMontageMaterialPreisAnteilArtikel)
  Y_NAMED(ZusatzTeileMontageMaterialGMKosten, GetEpZusatzTeileMontageMaterialGMKosten,
          GetGpZusatzTeileMontageMaterialGMKosten, GetEpZusatzTeileMontageMaterialGMKostenAnteilArtikel,
          GetGpZusatzTeileMontageMaterialGMKostenAnteilArtikel)
  Y_NAMED(BasisPreis, GetEpBasisPreis, GetGpBasisPreis, GetEpBasisPreisAnteilArtikel, GetGpBasisPreisAnteilArtikel)
  Y_NAMED(MontageBasisPreis, GetEpMontageBasisPreis, GetGpMontageBasisPreis, GetEpMontageBasisPreisAnteilArtikel,
          GetGpMontageBasisPreisAnteilArtikel)
  Y_NAMED(Korrektur, GetEpKorrektur, GetGpKorrektur, GetEpKorrekturAnteilArtikel, GetGpKorrekturAnteilArtikel)
  Y_NAMED(MontageKorrektur, GetEpMontageKorrektur, GetGpMontageKorrektur, GetEpMontageKorrekturAnteilArtikel,
          GetGpMontageKorrekturAnteilArtikel)
  Y_NAMED(GrundPreis, GetEpGrundPreis, GetGpGrundPreis, GetEpGrundPreisAnteilArtikel, GetGpGrundPreisAnteilArtikel)
  Y_NAMED(MontageGrundPreis, GetEpMontageGrundPreis, GetGpMontageGrundPreis, GetEpMontageGrundPreisAnteilArtikel,
          GetGpMontageGrundPreisAnteilArtikel)
  Y_NAMED(Rabatt, GetEpRabatt, GetGpRabatt, GetEpRabattAnteilArtikel, GetGpRabattAnteilArtikel)
  Y_NAMED(MontageRabatt, GetEpMontageRabatt, GetGpMontageRabatt, GetEpMontageRabattAnteilArtikel,
          GetGpMontageRabattAnteilArtikel)
  Y_NAMED(MaterialKosten, GetEpMaterialKosten, GetGpMaterialKosten, GetEpMaterialKostenAnteilArtikel,
          GetGpMaterialKostenAnteilArtikel)
  Y_NAMED(MontageMaterialKosten, GetEpMontageMaterialKosten, GetGpMontageMaterialKosten,
          GetEpMontageMaterialKostenAnteilArtikel, GetGpMontageMaterialKostenAnteilArtikel)
  Y_NAMED(FormelKorrektur, GetEpFormelKorrektur, GetGpFormelKorrektur, GetEpFormelKorrekturAnteilArtikel,
          GetGpFormelKorrekturAnteilArtikel)
  Y_NAMED(MontageFormelKorrektur, GetEpMontageFormelKorrektur, GetGpMontageFormelKorrektur,
          GetEpMontageFormelKorrekturAnteilArtikel, GetGpMontageFormelKorrekturAnteilArtikel)
  Y_NAMED(UrEinkaufsPreis, GetEpUrEinkaufsPreis, GetGpUrEinkaufsPreis, GetEpUrEinkaufsPreisAnteilArtikel,
          GetGpUrEinkaufsPreisAnteilArtikel)
  Y_NAMED(MontageUrEinkaufsPreis, GetEpMontageUrEinkaufsPreis, GetGpMontageUrEinkaufsPreis,
          GetEpMontageUrEinkaufsPreisAnteilArtikel, GetGpMontageUrEinkaufsPreisAnteilArtikel)
  Y_NAMED(ListenPreis, GetEpListenPreis, GetGpListenPreis, GetEpListenPreisAnteilArtikel, GetGpListenPreisAnteilArtikel)
  Y_NAMED(MietPreis, GetEpMietPreis, GetGpMietPreis, GetEpMietPreisAnteilArtikel, GetGpMietPreisAnteilArtikel)
  Y_NAMED(DeckungsBeitrag, GetEpDeckungsBeitrag, GetGpDeckungsBeitrag, GetEpDeckungsBeitragAnteilArtikel,
          GetGpDeckungsBeitragAnteilArtikel)
  Y_NAMED(Gewinn, GetEpGewinn, GetGpGewinn, GetEpGewinnAnteilArtikel, GetGpGewinnAnteilArtikel)
  Y_NAMED(Montage, GetEpMontage, GetGpMontage, GetEpMontageAnteilArtikel, GetGpMontageAnteilArtikel)
  Y_NAMED(Materialwert, GetEpMaterialwert, GetGpMaterialwert, GetEpMaterialwertAnteilArtikel,
          GetGpMaterialwertAnteilArtikel)
  Y_NAMED(SkontoFaehig, GetEpSkontoFaehig, GetGpSkontoFaehig, GetEpSkontoFaehigerAnteilArtikel,
          GetGpSkontoFaehigerAnteilArtikel)
  Y_NAMED(MontageMaterialwert, GetEpMontageMaterialwert, GetGpMontageMaterialwert,
          GetEpMontageMaterialwertAnteilArtikel, GetGpMontageMaterialwertAnteilArtikel)
  Y_NAMED(KundenRabattFaehig, GetEpKundenRabattFaehig, GetGpKundenRabattFaehig, GetEpKundenRabattFaehigerAnteilArtikel,
          GetGpKundenRabattFaehigerAnteilArtikel)
#undef Y_NAMED

  // The article price for one unit of quantity
#define Y_NAMED(Komponente, Getter, ...) \
  Y_Preis Getter() const { return Self().GetKosten(Y_PreisKomponente::Komponente); }
  Y_KOMPONENTEN_DER_PREISBASIS(Y_NAMED)
  Y_KOMPONENTEN_EIGENER_QUELLE(Y_NAMED)
  Y_NAMED(EinkaufsPreis, GetEkPreis)
  Y_NAMED(MontageEinkaufsPreis, GetMontageEkPreis)
  Y_NAMED(UrEinkaufsPreis, GetUrEkPreis)
  Y_NAMED(MaterialPreis, GetMaterialPreis)
  Y_NAMED(MietPreis, GetMietPreis)
#undef Y_NAMED
#define Y_NAMED(Typ, Getter) \
  Typ Getter() const { return Self().m_artikelPreis.Getter(Self().m_ansicht); }
  Y_NAMED(Y_Preis, GetVkBasisPreis)
  Y_NAMED(Y_Preis, GetGrundPreis)
  Y_NAMED(Y_Preis, GetArtikelPreis)
  Y_NAMED(Y_Preis, GetMontageArtikelPreis)
  Y_NAMED(Y_Preis, GetRabattBetragIntern)
  Y_NAMED(Y_Preis, GetRabattBetragExtern)
  Y_NAMED(double, GetRabattProzentIntern)
  Y_NAMED(double, GetRabattProzentExtern)
  Y_NAMED(double, GetKorrArtikelPreis)
  Y_NAMED(bool, HasArtikelPreisAbweichung)
  Y_NAMED(const Y_Waehrung*, GetWaehrung)
#undef Y_NAMED
  double GetRabattProzentArtikel() const { return GetRabattProzentExtern(); }
  // A second name for the internal discount percentage, as the line above is for the external one;
  // the value passes through unchanged, sign included, so 5.0 there is 5.0 here. Both call getters
  // generated just above in this same class, which is why they need no Self(). They speak of the
  // article price in the current view, whereas GetRabattProzent() of the price is computed by each
  // kind of entry and can differ from them. Code that changes these two values goes through
  // ChangeRabattProzentInternTo and ChangeRabattProzentExternTo.
  double GetKorrekturProzentArtikel() const { return GetRabattProzentIntern(); }
  // Written out by hand because the macro above uses one name for both sides, while here the
  // getter and the method it calls on the article price are named differently. The suffix keeps it
  // apart from the virtual GetMietProzent() of the price, which answers for the entry: a getter of
  // that name in this base would be hidden by the one in the derived class. The result is an
  // X_Double, which can be null, unlike the plain double of the discount percentages, so a caller
  // has to test it before calculating with it.
  X_Double GetMietProzentArtikel() const { return Self().m_artikelPreis.GetMietProzent(Self().m_ansicht); }
// This form serves getters that deliver through a parameter: the caller owns the Betraege object
// and passes it by reference, and the bool of the article price comes back unchanged. The
// arguments are the amounts first and then the view, which the caller does not supply, since it is
// fixed for the lifetime of the price. The amounts are not multiplied by GetStueck() on the way,
// unlike those of the GetGp names, so they stay as the article price states them. The getter is
// const, yet m_artikelPreis is a reference member, so the compiler would not stop a call here that
// changes the article price.
#define Y_NAMED(Getter)                                                 \
  bool Getter(Y_ArtikelPreis::Betraege& betraege) const {               \
    return Self().m_artikelPreis.Getter(betraege, Self().m_ansicht);    \
  }
  // The list macro receives the name Y_NAMED and applies it to its own entries, so the getters
  // made here follow that list: a name added to it appears in this class without an edit, and
  // Y_ArtikelPreis then needs a method of the same name taking the amounts and the view. Y_NAMED
  // is passed without parentheses and therefore expanded only inside the list, with the definition
  // in force at this point. The line must stay between the #define above and the #undef below;
  // moved into the next group, it would produce getters without the amounts parameter.
  Y_EINZELZUSCHLAEGE(Y_NAMED)
#undef Y_NAMED
#define Y_NAMED(Frage) \
  bool Frage() const { return Self().m_artikelPreis.Frage(); }
  Y_NAMED(HasListenPreis)
  Y_NAMED(HasMietPreis)
  Y_NAMED(CanChangeEkPreis)
  Y_NAMED(CanChangeEkRabatt)
  Y_NAMED(CanToggleMontagePart)
  Y_NAMED(IsAuswerteBasisAnzeigbar)
  Y_NAMED(IsAuswerteBasisBearbeitbar)
  Y_NAMED(IsAuswerteBasisNeuAuswertbar)
#undef Y_NAMED

  // What the entry says; without one zero and no
#define Y_NAMED(Getter, Frage) \
  Y_Currency Getter() const { return Self().m_entry ? Self().m_entry->Frage(Self().m_ansicht) : Y_Currency(); }
  Y_NAMED(GetAuszuweisendenEinzelPreis, GetAuszuweisendenEinzelPreis)
  Y_NAMED(GetAuszuweisendenGesamtPreis, GetAuszuweisendenGesamtPreis)
  Y_NAMED(GetAuszuweisendenStueckPreis, GetEigenAnteilEinzelPreis)
#undef Y_NAMED
#define Y_NAMED(Frage) \
  bool Frage() const { return Self().m_entry && Self().m_entry->Frage(); }
  Y_NAMED(IsAusgewiesen)
  Y_NAMED(IsVerrechnet)
  Y_NAMED(IsVerborgen)
  Y_NAMED(IsUnterdrueckt)
  Y_NAMED(IsSkontoFaehig)
  Y_NAMED(IsKundenRabattFaehig)
#undef Y_NAMED
};
