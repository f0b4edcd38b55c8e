#pragma once
#include "platform/core/YObjArray.h"
#include "platform/fwd.h"

#define Y_KALK_BETRAEGE(K) \
  K(VerschnittKosten) K(MaterialGMKosten) K(MaterialKosten) K(FertigungsGMKosten) K(FertigungsKosten) \
  K(HerstellKosten) K(HerstellZuschlag) K(SelbstKosten) K(SelbstKostenZuschlag) K(VerkaufsKosten) \
  K(VerkaufsZuschlag) K(KalkVerkaufsPreis) K(FixKostenMGK) K(FixKostenLohn) K(FixKostenFGK) K(FixKostenHSK) \
  K(FixKostenSBK) K(VarKostenKalk) K(GewinnKalk) K(KalkDB) K(KalkDBjeStunde) K(GewinnKalkZeroVK) K(KalkDBZeroVK) \
  K(KalkDBjeStundeZeroVK)
#define Y_KALK_GETTER(Betrag) Y_Currency Get##Betrag() const;

class Y_ArtikelKalkulierer {
 public:
  explicit Y_ArtikelKalkulierer(const Y_Waehrung* waehrung = nullptr);
  bool KalkuliereArtikelPreis(const Y_KalkMaterialGemeinKostenListe& material, bool rohMenge, double verschnittSatz,
                              Y_Currency lohn, Y_Currency fgk, double summeHK, double summeSK, Y_Currency vkPreis,
                              double fixMGK, double fixLohn, double fixFGK, double fixHSK, const Y_ArbeitsZeit& zeit);
  bool KalkuliereArtikelPreis(const Y_KalkMaterialGemeinKostenListe& material, bool rohMenge, double verschnittSatz,
                              Y_Currency lohn, Y_Currency fgk, double summeHK, double summeSK,
                              const Y_Real_Array<>& vkZuschlagSaetze,
                              double fixMGK, double fixLohn, double fixFGK, double fixHSK, const Y_ArbeitsZeit& zeit);
  void ResetArtikelKalkulierer();                      // all amounts zero
  Y_KALK_BETRAEGE(Y_KALK_GETTER)
  Y_ARCHIVE_OPS
};
