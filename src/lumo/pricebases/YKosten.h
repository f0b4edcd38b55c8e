#pragma once
#include <cstdint>

// The amounts that a price is built of, each with its installation share. One table makes them for the price bases,
// the article price and the price objects of the entries: a name stands here or it does not exist.

#define Y_MATERIALGRUPPEN(G) \
  G(Artikel) G(Holz) G(Profil) G(Anstrich) G(Glas) G(Fuellung) G(Beschlag) G(Beschichtung) G(ZusatzTeile)

// K(name of the amount, name of its installation share)
#define Y_KOSTENKETTE(K)                                        \
  K(EkPreis, EkPreisMontageAnteil)                              \
  K(VkPreis, VkPreisMontageAnteil)                              \
  K(LohnKosten, MontageLohnKosten)                              \
  K(VerschnittKosten, MontageVerschnittKosten)                  \
  K(MaterialGMKosten, MontageMaterialGMKosten)                  \
  K(MaterialKosten, MontageMaterialKosten)                      \
  K(FertigungsGMKosten, MontageFertigungsGMKosten)              \
  K(FertigungsKosten, MontageFertigungsKosten)                  \
  K(HerstellKosten, MontageHerstellKosten)                      \
  K(HerstellZuschlag, MontageHerstellZuschlag)                  \
  K(SelbstKosten, MontageSelbstKosten)                          \
  K(SelbstKostenZuschlag, MontageSelbstKostenZuschlag)          \
  K(VerkaufsKosten, MontageVerkaufsKosten)                      \
  K(VerkaufsZuschlag, MontageVerkaufsZuschlag)
#define Y_KOSTEN_DER_GRUPPE(K, G) \
  K(G##MaterialGMKosten, G##MontageMaterialGMKosten) K(G##MaterialKosten, G##MontageMaterialKosten)
#define Y_KOSTEN(K)                      \
  Y_KOSTENKETTE(K)                       \
  Y_KOSTEN_DER_GRUPPE(K, Artikel)        \
  Y_KOSTEN_DER_GRUPPE(K, Holz)           \
  Y_KOSTEN_DER_GRUPPE(K, Profil)         \
  Y_KOSTEN_DER_GRUPPE(K, Anstrich)       \
  Y_KOSTEN_DER_GRUPPE(K, Glas)           \
  Y_KOSTEN_DER_GRUPPE(K, Fuellung)       \
  Y_KOSTEN_DER_GRUPPE(K, Beschlag)       \
  Y_KOSTEN_DER_GRUPPE(K, Beschichtung)   \
  Y_KOSTEN_DER_GRUPPE(K, ZusatzTeile)

#define Y_ENUMERATOR(Name, MontageName) Name,
enum class Y_Kosten : std::uint8_t { Y_KOSTEN(Y_ENUMERATOR) };
#undef Y_ENUMERATOR
enum class Y_KostenAnteil : std::uint8_t { Artikel, Montage };  // the whole amount, or the part of it for installation

// The single surcharges of a stage, as lists of amounts
#define Y_EINZELZUSCHLAEGE(Z)                                                              \
  Z(GetEinzelHerstellKostenZuschlaege) Z(GetMontageEinzelHerstellKostenZuschlaege)         \
  Z(GetEinzelSelbstKostenZuschlaege)   Z(GetMontageEinzelSelbstKostenZuschlaege)           \
  Z(GetEinzelVerkaufsZuschlaege)       Z(GetMontageEinzelVerkaufsZuschlaege)

// ---- The components of a price, as the price objects of the entries name them

// K(component, getter of the article price, where it comes from, whose share)
#define Y_MIT_MONTAGE(K, Name, Getter, Quelle) \
  K(Name, Getter, Quelle, Artikel) K(Montage##Name, Montage##Getter, Quelle, Montage)

// From an amount of the price basis; material prices of the article and of its group Artikel count the waste too.
#define Y_KOMPONENTEN_DER_GRUPPE(K, G)                                               \
  K(G##MaterialPreis,           G##MaterialKosten,          G##MaterialKosten,   Artikel) \
  K(G##MaterialGMKosten,        G##MaterialGMKosten,        G##MaterialGMKosten, Artikel) \
  K(G##MontageMaterialPreis,    G##MontageMaterialKosten,   G##MaterialKosten,   Montage) \
  K(G##MontageMaterialGMKosten, G##MontageMaterialGMKosten, G##MaterialGMKosten, Montage)
#define Y_KOMPONENTEN_DER_PREISBASIS(K)                                                   \
  Y_MIT_MONTAGE(K, EinkaufsPreis,          EKPreis,              EkPreis)              \
  Y_MIT_MONTAGE(K, MaterialPreis,          EKMaterialPreis,      EkPreis)              \
  Y_MIT_MONTAGE(K, MaterialGMKosten,       MaterialGMKosten,     MaterialGMKosten)     \
  Y_MIT_MONTAGE(K, LohnKosten,             LohnKosten,           LohnKosten)           \
  Y_MIT_MONTAGE(K, FertigungsGMKosten,     FertigungsGMKosten,   FertigungsGMKosten)   \
  Y_MIT_MONTAGE(K, FertigungsKosten,       FertigungsKosten,     FertigungsKosten)     \
  Y_MIT_MONTAGE(K, HerstellKosten,         HerstellKosten,       HerstellKosten)       \
  Y_MIT_MONTAGE(K, HerstellKostenZuschlag, HerstellZuschlag,     HerstellZuschlag)     \
  Y_MIT_MONTAGE(K, SelbstKosten,           SelbstKosten,         SelbstKosten)         \
  Y_MIT_MONTAGE(K, SelbstKostenZuschlag,   SelbstKostenZuschlag, SelbstKostenZuschlag) \
  Y_MIT_MONTAGE(K, VerkaufsKosten,         VerkaufsKosten,       VerkaufsKosten)       \
  Y_MIT_MONTAGE(K, VerkaufsZuschlag,       VerkaufsZuschlag,     VerkaufsZuschlag)     \
  Y_MIT_MONTAGE(K, VerkaufsPreis,          VkPreisBasis,         VkPreis)              \
  Y_KOMPONENTEN_DER_GRUPPE(K, Artikel)                                                 \
  Y_KOMPONENTEN_DER_GRUPPE(K, Holz)                                                    \
  Y_KOMPONENTEN_DER_GRUPPE(K, Profil)                                                  \
  Y_KOMPONENTEN_DER_GRUPPE(K, Anstrich)                                                \
  Y_KOMPONENTEN_DER_GRUPPE(K, Glas)                                                    \
  Y_KOMPONENTEN_DER_GRUPPE(K, Fuellung)                                                \
  Y_KOMPONENTEN_DER_GRUPPE(K, Beschlag)                                                \
  Y_KOMPONENTEN_DER_GRUPPE(K, Beschichtung)                                            \
  Y_KOMPONENTEN_DER_GRUPPE(K, ZusatzTeile)

// From the chain of the article price; the correction is the internal discount, negative.
#define Y_KOMPONENTEN_DER_PREISKETTE(K)                                                \
  Y_MIT_MONTAGE(K, BasisPreis,             VkBasisPreis,         VkBasisPreis)         \
  Y_MIT_MONTAGE(K, Korrektur,              RabattBetragIntern,   RabattBetragIntern)   \
  Y_MIT_MONTAGE(K, GrundPreis,             GrundPreis,           GrundPreis)           \
  Y_MIT_MONTAGE(K, Rabatt,                 RabattBetragExtern,   RabattBetragExtern)

// K(component, getter of the article price): computed, or from the evaluation
#define Y_KOMPONENTEN_EIGENER_QUELLE(K)                                                \
  K(MaterialKosten,  MaterialKosten)   K(MontageMaterialKosten,  MontageMaterialKosten)  \
  K(FormelKorrektur, FormelKorrektur)  K(MontageFormelKorrektur, MontageFormelKorrektur) \
  K(UrEinkaufsPreis, UrEKPreis)        K(MontageUrEinkaufsPreis, MontageUrEKPreis)       \
  K(ListenPreis,     LPreis)           K(MietPreis,              Mietpreis)              \
  K(DeckungsBeitrag, DeckungsBeitrag)  K(Gewinn,                 Gewinn)

// K(component, name of its shares): known to the price object of the entry alone
#define Y_KOMPONENTEN_DES_EINTRAGS(K)                                                  \
  K(Montage,      Montage)             K(Materialwert, Materialwert)                   \
  K(SkontoFaehig, SkontoFaehiger)      K(MontageMaterialwert, MontageMaterialwert)     \
  K(KundenRabattFaehig, KundenRabattFaehiger)

#define Y_ENUMERATOR(Name, ...) Name,
enum class Y_PreisKomponente : std::uint8_t {
  Y_KOMPONENTEN_DER_PREISBASIS(Y_ENUMERATOR) Y_KOMPONENTEN_DER_PREISKETTE(Y_ENUMERATOR)
      Y_KOMPONENTEN_EIGENER_QUELLE(Y_ENUMERATOR) Y_KOMPONENTEN_DES_EINTRAGS(Y_ENUMERATOR)
};
#undef Y_ENUMERATOR
