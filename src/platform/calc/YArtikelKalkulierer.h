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
  Y_Currency GetVerschnittKosten() const { return m_betraege.VerschnittKosten; }
  Y_Currency GetMaterialGMKosten() const { return m_betraege.MaterialGMKosten; }
  Y_Currency GetMaterialKosten() const { return m_betraege.MaterialKosten; }
  Y_Currency GetFertigungsGMKosten() const { return m_betraege.FertigungsGMKosten; }
  Y_Currency GetFertigungsKosten() const { return m_betraege.FertigungsKosten; }
  Y_Currency GetHerstellKosten() const { return m_betraege.HerstellKosten; }
  Y_Currency GetHerstellZuschlag() const { return m_betraege.HerstellZuschlag; }
  Y_Currency GetSelbstKosten() const { return m_betraege.SelbstKosten; }
  Y_Currency GetSelbstKostenZuschlag() const { return m_betraege.SelbstKostenZuschlag; }
  Y_Currency GetVerkaufsKosten() const { return m_betraege.VerkaufsKosten; }
  Y_Currency GetVerkaufsZuschlag() const { return m_betraege.VerkaufsZuschlag; }
  Y_Currency GetKalkVerkaufsPreis() const { return m_betraege.KalkVerkaufsPreis; }
  Y_Currency GetFixKostenMGK() const { return m_betraege.FixKostenMGK; }
  Y_Currency GetFixKostenLohn() const { return m_betraege.FixKostenLohn; }
  Y_Currency GetFixKostenFGK() const { return m_betraege.FixKostenFGK; }
  Y_Currency GetFixKostenHSK() const { return m_betraege.FixKostenHSK; }
  Y_Currency GetFixKostenSBK() const { return m_betraege.FixKostenSBK; }
  Y_Currency GetVarKostenKalk() const { return m_betraege.VarKostenKalk; }
  Y_Currency GetGewinnKalk() const { return m_betraege.GewinnKalk; }
  Y_Currency GetKalkDB() const { return m_betraege.KalkDB; }
  Y_Currency GetKalkDBjeStunde() const { return m_betraege.KalkDBjeStunde; }
  Y_Currency GetGewinnKalkZeroVK() const { return m_betraege.GewinnKalkZeroVK; }
  Y_Currency GetKalkDBZeroVK() const { return m_betraege.KalkDBZeroVK; }
  Y_Currency GetKalkDBjeStundeZeroVK() const { return m_betraege.KalkDBjeStundeZeroVK; }
  Y_ARCHIVE_OPS

 private:
  struct Betraege {
    Y_KALK_BETRAEGE(Y_KALK_MEMBER)
  };
  struct Rechnung;
  bool TakeOver(const Rechnung& rechnung);

  Y_BetragsRunder m_runder;
  Betraege m_betraege;
};
