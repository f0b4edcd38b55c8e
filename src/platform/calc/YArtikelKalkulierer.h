#pragma once
#include "platform/calc/YBetragsRunder.h"
#include "platform/core/YObjArray.h"
#include "platform/fwd.h"

// In the order of the calculation. FixKosten: the fixed parts of overheads, wages and surcharges. ZeroVK: as if the
// article were given away.
#define Y_KALK_BETRAEGE(K) \
  K(VerschnittKosten) K(MaterialGMKosten) K(MaterialKosten) K(FertigungsGMKosten) K(FertigungsKosten) \
  K(HerstellKosten) K(HerstellZuschlag) K(SelbstKosten) K(SelbstKostenZuschlag) K(VerkaufsKosten) \
  K(VerkaufsZuschlag) K(KalkVerkaufsPreis) K(FixKostenMGK) K(FixKostenLohn) K(FixKostenFGK) K(FixKostenHSK) \
  K(FixKostenSBK) K(VarKostenKalk) K(GewinnKalk) K(KalkDB) K(KalkDBjeStunde) K(GewinnKalkZeroVK) K(KalkDBZeroVK) \
  K(KalkDBjeStundeZeroVK)
#define Y_KALK_MEMBER(Betrag) Y_Currency Betrag;
#define Y_KALK_GETTER(Betrag) Y_Currency Get##Betrag() const { return m_betraege.Betrag; }

// From the costs of material and work to the sales price and what is earned with it. Every product is rounded, sums are
// exact: all amounts lie on the currency's grid. Rates are percentages.
class Y_ArtikelKalkulierer {
 public:
  explicit Y_ArtikelKalkulierer(const Y_Waehrung* waehrung = nullptr) : m_runder(waehrung) {}
  Y_ArtikelKalkulierer(const Y_ArtikelKalkulierer&) = default;
  Y_ArtikelKalkulierer& operator=(const Y_ArtikelKalkulierer& other);  // the amounts; the own currency stays

  // False, with the old amounts unchanged: a sales surcharge of 100 % or more, or a number that is none.
  bool KalkuliereArtikelPreis(const Y_KalkMaterialGemeinKostenListe& material, bool rohMenge, double verschnittSatz,
                              Y_Currency lohn, Y_Currency fgk, double summeHK, double summeSK, Y_Currency vkPreis,
                              double fixMGK, double fixLohn, double fixFGK, double fixHSK, const Y_ArbeitsZeit& zeit);
  bool KalkuliereArtikelPreis(const Y_KalkMaterialGemeinKostenListe& material, bool rohMenge, double verschnittSatz,
                              Y_Currency lohn, Y_Currency fgk, double summeHK, double summeSK,
                              const Y_Real_Array<>& vkZuschlagSaetze, double fixMGK, double fixLohn, double fixFGK,
                              double fixHSK, const Y_ArbeitsZeit& zeit);
  void ResetArtikelKalkulierer() { m_betraege = {}; }  // all amounts zero
  Y_KALK_BETRAEGE(Y_KALK_GETTER)
  Y_ARCHIVE_OPS

 private:
  struct Betraege {
    Y_KALK_BETRAEGE(Y_KALK_MEMBER)
  };
  struct Rechnung;
  bool Uebernimm(const Rechnung& rechnung);

  Y_BetragsRunder m_runder;
  Betraege m_betraege;
};
