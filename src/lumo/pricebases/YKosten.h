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
