#pragma once
#include "lumo/prices/YPreisAufbau.h"
#include "lumo/prices/YZubehoerPreisNames.h"

// The price of an accessory: its own article and the lines of its parts list that are settled into it.
class Y_ZubehoerPreis final : public Y_SubEntryPreis, public Y_ZubehoerPreisNames<Y_ZubehoerPreis> {
  Y_CLASS(Y_ZubehoerPreis)
  Y_ZubehoerPreis(IZubehoerEntry* entry, Y_ArtikelPreis& artikelPreis, Y_LumoAnsicht ansicht, int level);
  void GetReport(Y_Report& report) const override;

  // The share of the parts list, for one piece of the accessory and for all
  const Y_PreisAnteil& GetStkListAnteil() const { return GetAnteile().front(); }
  Y_Preis GetVerrechnetenStkListBetrag() const { return AlsPreis(GetStkListAnteil().GetBetrag()); }
  Y_Preis GetGpVerrechnetenStkListBetrag() const { return GetVerrechnetenStkListBetrag() * GetStueck(); }
  Y_Preis GetMontageVerrechnetenStkListBetrag() const { return GetEpAnteilStkListe(Y_PreisKomponente::Montage); }
  Y_Preis GetGpMontageVerrechnetenStkListBetrag() const { return GetGpAnteilStkListe(Y_PreisKomponente::Montage); }
  X_Double GetRabattProzentFolgeZubehoerAnteil() const { return GetStkListAnteil().GetRabattProzent(); }
  X_Double GetMietProzentFolgeZubehoerAnteil() const { return GetStkListAnteil().GetMietProzent(); }
  Y_Preis GetEpAnteilStkListe(Y_PreisKomponente k) const { return AlsPreis(GetStkListAnteil().Get(k)); }
  Y_Preis GetGpAnteilStkListe(Y_PreisKomponente k) const { return GetEpAnteilStkListe(k) * GetStueck(); }

 private:
  bool AddUpAnteile() override;
  bool SettleInAnteile(double faktor, Umfang umfang) override;
  Materialwerte BerechneMaterialwerte() const override;

  IZubehoerEntry* const m_zubehoer;
  Y_PreisAnteil m_stkListe;
};
