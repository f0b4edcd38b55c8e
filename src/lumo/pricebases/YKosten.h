#pragma once
#include <cstdint>

// The amounts that a price is built of, each with its installation share. One table makes them for the price bases,
// the article price and the price objects of the entries: a name stands here or it does not exist.

#define Y_MATERIALGRUPPEN(G) \
  G(Artikel) G(Holz) G(Profil) G(Anstrich) G(Glas) G(Fuellung) G(Beschlag) G(Beschichtung) G(ZusatzTeile)

// K(amount, its getter, that of its installation share); first the chain, then the groups of materials
#define Y_KOSTEN(K)                                                                                        \
  K(EkPreis, GetEkPreis, GetEkPreisMontageAnteil)                                                          \
  K(VkPreis, GetVkPreis, GetVkPreisMontageAnteil)                                                          \
  K(LohnKosten, GetLohnKosten, GetMontageLohnKosten)                                                       \
  K(VerschnittKosten, GetVerschnittKosten, GetMontageVerschnittKosten)                                     \
  K(MaterialGMKosten, GetMaterialGMKosten, GetMontageMaterialGMKosten)                                     \
  K(MaterialKosten, GetMaterialKosten, GetMontageMaterialKosten)                                           \
  K(FertigungsGMKosten, GetFertigungsGMKosten, GetMontageFertigungsGMKosten)                               \
  K(FertigungsKosten, GetFertigungsKosten, GetMontageFertigungsKosten)                                     \
  K(HerstellKosten, GetHerstellKosten, GetMontageHerstellKosten)                                           \
  K(HerstellZuschlag, GetHerstellZuschlag, GetMontageHerstellZuschlag)                                     \
  K(SelbstKosten, GetSelbstKosten, GetMontageSelbstKosten)                                                 \
  K(SelbstKostenZuschlag, GetSelbstKostenZuschlag, GetMontageSelbstKostenZuschlag)                         \
  K(VerkaufsKosten, GetVerkaufsKosten, GetMontageVerkaufsKosten)                                           \
  K(VerkaufsZuschlag, GetVerkaufsZuschlag, GetMontageVerkaufsZuschlag)                                     \
  K(ArtikelMaterialGMKosten, GetArtikelMaterialGMKosten, GetArtikelMontageMaterialGMKosten)                \
  K(ArtikelMaterialKosten, GetArtikelMaterialKosten, GetArtikelMontageMaterialKosten)                      \
  K(HolzMaterialGMKosten, GetHolzMaterialGMKosten, GetHolzMontageMaterialGMKosten)                         \
  K(HolzMaterialKosten, GetHolzMaterialKosten, GetHolzMontageMaterialKosten)                               \
  K(ProfilMaterialGMKosten, GetProfilMaterialGMKosten, GetProfilMontageMaterialGMKosten)                   \
  K(ProfilMaterialKosten, GetProfilMaterialKosten, GetProfilMontageMaterialKosten)                         \
  K(AnstrichMaterialGMKosten, GetAnstrichMaterialGMKosten, GetAnstrichMontageMaterialGMKosten)             \
  K(AnstrichMaterialKosten, GetAnstrichMaterialKosten, GetAnstrichMontageMaterialKosten)                   \
  K(GlasMaterialGMKosten, GetGlasMaterialGMKosten, GetGlasMontageMaterialGMKosten)                         \
  K(GlasMaterialKosten, GetGlasMaterialKosten, GetGlasMontageMaterialKosten)                               \
  K(FuellungMaterialGMKosten, GetFuellungMaterialGMKosten, GetFuellungMontageMaterialGMKosten)             \
  K(FuellungMaterialKosten, GetFuellungMaterialKosten, GetFuellungMontageMaterialKosten)                   \
  K(BeschlagMaterialGMKosten, GetBeschlagMaterialGMKosten, GetBeschlagMontageMaterialGMKosten)             \
  K(BeschlagMaterialKosten, GetBeschlagMaterialKosten, GetBeschlagMontageMaterialKosten)                   \
  K(BeschichtungMaterialGMKosten, GetBeschichtungMaterialGMKosten, GetBeschichtungMontageMaterialGMKosten) \
  K(BeschichtungMaterialKosten, GetBeschichtungMaterialKosten, GetBeschichtungMontageMaterialKosten)       \
  K(ZusatzTeileMaterialGMKosten, GetZusatzTeileMaterialGMKosten, GetZusatzTeileMontageMaterialGMKosten)    \
  K(ZusatzTeileMaterialKosten, GetZusatzTeileMaterialKosten, GetZusatzTeileMontageMaterialKosten)

#define Y_ENUMERATOR(Name, ...) Name,
enum class Y_Kosten : std::uint8_t { Y_KOSTEN(Y_ENUMERATOR) };
#undef Y_ENUMERATOR
enum class Y_KostenAnteil : std::uint8_t { Artikel, Montage };  // the whole amount, or the part of it for installation

// The single surcharges of a stage, as lists of amounts
#define Y_EINZELZUSCHLAEGE(Z)                                                              \
  Z(GetEinzelHerstellKostenZuschlaege) Z(GetMontageEinzelHerstellKostenZuschlaege)         \
  Z(GetEinzelSelbstKostenZuschlaege)   Z(GetMontageEinzelSelbstKostenZuschlaege)           \
  Z(GetEinzelVerkaufsZuschlaege)       Z(GetMontageEinzelVerkaufsZuschlaege)

// ---- The components of a price, as the price objects of the entries name them

// K(component, getter of the article price, where it comes from, whose share): from an amount of the price basis.
// Material prices of the article and of its group Artikel count the waste too.
#define Y_KOMPONENTEN_DER_PREISBASIS(K)                                                                                \
  K(EinkaufsPreis, GetEKPreis, EkPreis, Artikel)                                                                       \
  K(MontageEinkaufsPreis, GetMontageEKPreis, EkPreis, Montage)                                                         \
  K(MaterialPreis, GetEKMaterialPreis, EkPreis, Artikel)                                                               \
  K(MontageMaterialPreis, GetMontageEKMaterialPreis, EkPreis, Montage)                                                 \
  K(MaterialGMKosten, GetMaterialGMKosten, MaterialGMKosten, Artikel)                                                  \
  K(MontageMaterialGMKosten, GetMontageMaterialGMKosten, MaterialGMKosten, Montage)                                    \
  K(LohnKosten, GetLohnKosten, LohnKosten, Artikel)                                                                    \
  K(MontageLohnKosten, GetMontageLohnKosten, LohnKosten, Montage)                                                      \
  K(FertigungsGMKosten, GetFertigungsGMKosten, FertigungsGMKosten, Artikel)                                            \
  K(MontageFertigungsGMKosten, GetMontageFertigungsGMKosten, FertigungsGMKosten, Montage)                              \
  K(FertigungsKosten, GetFertigungsKosten, FertigungsKosten, Artikel)                                                  \
  K(MontageFertigungsKosten, GetMontageFertigungsKosten, FertigungsKosten, Montage)                                    \
  K(HerstellKosten, GetHerstellKosten, HerstellKosten, Artikel)                                                        \
  K(MontageHerstellKosten, GetMontageHerstellKosten, HerstellKosten, Montage)                                          \
  K(HerstellKostenZuschlag, GetHerstellZuschlag, HerstellZuschlag, Artikel)                                            \
  K(MontageHerstellKostenZuschlag, GetMontageHerstellZuschlag, HerstellZuschlag, Montage)                              \
  K(SelbstKosten, GetSelbstKosten, SelbstKosten, Artikel)                                                              \
  K(MontageSelbstKosten, GetMontageSelbstKosten, SelbstKosten, Montage)                                                \
  K(SelbstKostenZuschlag, GetSelbstKostenZuschlag, SelbstKostenZuschlag, Artikel)                                      \
  K(MontageSelbstKostenZuschlag, GetMontageSelbstKostenZuschlag, SelbstKostenZuschlag, Montage)                        \
  K(VerkaufsKosten, GetVerkaufsKosten, VerkaufsKosten, Artikel)                                                        \
  K(MontageVerkaufsKosten, GetMontageVerkaufsKosten, VerkaufsKosten, Montage)                                          \
  K(VerkaufsZuschlag, GetVerkaufsZuschlag, VerkaufsZuschlag, Artikel)                                                  \
  K(MontageVerkaufsZuschlag, GetMontageVerkaufsZuschlag, VerkaufsZuschlag, Montage)                                    \
  K(VerkaufsPreis, GetVkPreisBasis, VkPreis, Artikel)                                                                  \
  K(MontageVerkaufsPreis, GetMontageVkPreisBasis, VkPreis, Montage)                                                    \
  K(ArtikelMaterialPreis, GetArtikelMaterialKosten, ArtikelMaterialKosten, Artikel)                                    \
  K(ArtikelMaterialGMKosten, GetArtikelMaterialGMKosten, ArtikelMaterialGMKosten, Artikel)                             \
  K(ArtikelMontageMaterialPreis, GetArtikelMontageMaterialKosten, ArtikelMaterialKosten, Montage)                      \
  K(ArtikelMontageMaterialGMKosten, GetArtikelMontageMaterialGMKosten, ArtikelMaterialGMKosten, Montage)               \
  K(HolzMaterialPreis, GetHolzMaterialKosten, HolzMaterialKosten, Artikel)                                             \
  K(HolzMaterialGMKosten, GetHolzMaterialGMKosten, HolzMaterialGMKosten, Artikel)                                      \
  K(HolzMontageMaterialPreis, GetHolzMontageMaterialKosten, HolzMaterialKosten, Montage)                               \
  K(HolzMontageMaterialGMKosten, GetHolzMontageMaterialGMKosten, HolzMaterialGMKosten, Montage)                        \
  K(ProfilMaterialPreis, GetProfilMaterialKosten, ProfilMaterialKosten, Artikel)                                       \
  K(ProfilMaterialGMKosten, GetProfilMaterialGMKosten, ProfilMaterialGMKosten, Artikel)                                \
  K(ProfilMontageMaterialPreis, GetProfilMontageMaterialKosten, ProfilMaterialKosten, Montage)                         \
  K(ProfilMontageMaterialGMKosten, GetProfilMontageMaterialGMKosten, ProfilMaterialGMKosten, Montage)                  \
  K(AnstrichMaterialPreis, GetAnstrichMaterialKosten, AnstrichMaterialKosten, Artikel)                                 \
  K(AnstrichMaterialGMKosten, GetAnstrichMaterialGMKosten, AnstrichMaterialGMKosten, Artikel)                          \
  K(AnstrichMontageMaterialPreis, GetAnstrichMontageMaterialKosten, AnstrichMaterialKosten, Montage)                   \
  K(AnstrichMontageMaterialGMKosten, GetAnstrichMontageMaterialGMKosten, AnstrichMaterialGMKosten, Montage)            \
  K(GlasMaterialPreis, GetGlasMaterialKosten, GlasMaterialKosten, Artikel)                                             \
  K(GlasMaterialGMKosten, GetGlasMaterialGMKosten, GlasMaterialGMKosten, Artikel)                                      \
  K(GlasMontageMaterialPreis, GetGlasMontageMaterialKosten, GlasMaterialKosten, Montage)                               \
  K(GlasMontageMaterialGMKosten, GetGlasMontageMaterialGMKosten, GlasMaterialGMKosten, Montage)                        \
  K(FuellungMaterialPreis, GetFuellungMaterialKosten, FuellungMaterialKosten, Artikel)                                 \
  K(FuellungMaterialGMKosten, GetFuellungMaterialGMKosten, FuellungMaterialGMKosten, Artikel)                          \
  K(FuellungMontageMaterialPreis, GetFuellungMontageMaterialKosten, FuellungMaterialKosten, Montage)                   \
  K(FuellungMontageMaterialGMKosten, GetFuellungMontageMaterialGMKosten, FuellungMaterialGMKosten, Montage)            \
  K(BeschlagMaterialPreis, GetBeschlagMaterialKosten, BeschlagMaterialKosten, Artikel)                                 \
  K(BeschlagMaterialGMKosten, GetBeschlagMaterialGMKosten, BeschlagMaterialGMKosten, Artikel)                          \
  K(BeschlagMontageMaterialPreis, GetBeschlagMontageMaterialKosten, BeschlagMaterialKosten, Montage)                   \
  K(BeschlagMontageMaterialGMKosten, GetBeschlagMontageMaterialGMKosten, BeschlagMaterialGMKosten, Montage)            \
  K(BeschichtungMaterialPreis, GetBeschichtungMaterialKosten, BeschichtungMaterialKosten, Artikel)                     \
  K(BeschichtungMaterialGMKosten, GetBeschichtungMaterialGMKosten, BeschichtungMaterialGMKosten, Artikel)              \
  K(BeschichtungMontageMaterialPreis, GetBeschichtungMontageMaterialKosten, BeschichtungMaterialKosten, Montage)       \
  K(BeschichtungMontageMaterialGMKosten, GetBeschichtungMontageMaterialGMKosten, BeschichtungMaterialGMKosten, Montage)\
  K(ZusatzTeileMaterialPreis, GetZusatzTeileMaterialKosten, ZusatzTeileMaterialKosten, Artikel)                        \
  K(ZusatzTeileMaterialGMKosten, GetZusatzTeileMaterialGMKosten, ZusatzTeileMaterialGMKosten, Artikel)                 \
  K(ZusatzTeileMontageMaterialPreis, GetZusatzTeileMontageMaterialKosten, ZusatzTeileMaterialKosten, Montage)          \
  K(ZusatzTeileMontageMaterialGMKosten, GetZusatzTeileMontageMaterialGMKosten, ZusatzTeileMaterialGMKosten, Montage)

// From the chain of the article price; the correction is the internal discount, negative.
#define Y_KOMPONENTEN_DER_PREISKETTE(K)                                          \
  K(BasisPreis, GetVkBasisPreis, VkBasisPreis, Artikel)                          \
  K(MontageBasisPreis, GetMontageVkBasisPreis, VkBasisPreis, Montage)            \
  K(Korrektur, GetRabattBetragIntern, RabattBetragIntern, Artikel)               \
  K(MontageKorrektur, GetMontageRabattBetragIntern, RabattBetragIntern, Montage) \
  K(GrundPreis, GetGrundPreis, GrundPreis, Artikel)                              \
  K(MontageGrundPreis, GetMontageGrundPreis, GrundPreis, Montage)                \
  K(Rabatt, GetRabattBetragExtern, RabattBetragExtern, Artikel)                  \
  K(MontageRabatt, GetMontageRabattBetragExtern, RabattBetragExtern, Montage)

// K(component, getter of the article price): computed, or from the evaluation
#define Y_KOMPONENTEN_EIGENER_QUELLE(K)                \
  K(MaterialKosten, GetMaterialKosten)                 \
  K(MontageMaterialKosten, GetMontageMaterialKosten)   \
  K(FormelKorrektur, GetFormelKorrektur)               \
  K(MontageFormelKorrektur, GetMontageFormelKorrektur) \
  K(UrEinkaufsPreis, GetUrEKPreis)                     \
  K(MontageUrEinkaufsPreis, GetMontageUrEKPreis)       \
  K(ListenPreis, GetLPreis)                            \
  K(MietPreis, GetMietpreis)                           \
  K(DeckungsBeitrag, GetDeckungsBeitrag)               \
  K(Gewinn, GetGewinn)

#define Y_ENUMERATOR(Name, ...) Name,
enum class Y_PreisKomponente : std::uint8_t {
  Y_KOMPONENTEN_DER_PREISBASIS(Y_ENUMERATOR) Y_KOMPONENTEN_DER_PREISKETTE(Y_ENUMERATOR)
      Y_KOMPONENTEN_EIGENER_QUELLE(Y_ENUMERATOR)
  // Known to the price object of the entry alone
  Montage,
  Materialwert,
  SkontoFaehig,
  MontageMaterialwert,
  KundenRabattFaehig
};
#undef Y_ENUMERATOR
