/*
 * Answers the main sums of a document, and on request its cost shares, through one getter each.
 * DoWork runs up to two builders over the document and keeps them; the getters go through Aus,
 * which asks the kept builder for the amount in the company's view. DoWork therefore has to come
 * first. As the two groups have separate builders, the cost shares can be there while the main
 * sums are not.
 */
#pragma once
#include <optional>

#include "lumo/totals/YPosTabSummenErsteller.h"
#include "lumo/totals/YSumTabSummenErsteller.h"

// The main sums of a document in the company's currency; zero before DoWork, and where it failed. What GetKdRab and
// GetSonstAbschlag take off is positive.
class Y_BelegSummenErsteller : public Y_Visitor {
  Y_CLASS(Y_BelegSummenErsteller)
  enum AtMode { NurSummen = 0, MitKostenAnteilen = 32 };
  // Without a mode the cost builder does not run, so the getters from GetKalkBasis on answer zero.
  explicit Y_BelegSummenErsteller(IBeleg* beleg) : Y_BelegSummenErsteller(NurSummen, beleg) {}
  // The mode goes to the base class, and DoWork tests it there as a bit.
  Y_BelegSummenErsteller(AtMode mode, IBeleg* beleg) : Y_Visitor(nullptr, mode), m_beleg(beleg) {}
  bool DoWork();

  Y_Currency GetEk() const { return Aus(m_summen, &Summen::GetSummeEk); }
  Y_Currency GetBasis() const { return Aus(m_summen, &Summen::GetSummeBasis); }
  Y_Currency GetPos() const { return Aus(m_summen, &Summen::GetSummePos); }
  Y_Currency GetKdRab() const { return Aus(m_summen, &Summen::GetSummeKundenRabatt); }
  Y_Currency GetSonstAbschlag() const { return Aus(m_summen, &Summen::GetSummeAbschlagSonstige); }
  Y_Currency GetSonstZuschlag() const { return Aus(m_summen, &Summen::GetSummeZuschlagSonstige); }
  Y_Currency GetNetto() const { return Aus(m_summen, &Summen::GetSummeNetto); }
  Y_Currency GetMwst() const { return Aus(m_summen, &Summen::GetSummeMwst); }
  Y_Currency GetBrutto() const { return Aus(m_summen, &Summen::GetSummeBrutto); }
  Y_Currency GetZuAbschlagNachMwst() const { return Aus(m_summen, &Summen::GetSummeZuAbschlagNachMwstBrutto); }
  Y_Currency GetZahlbetrag() const { return Aus(m_summen, &Summen::GetZuZahlenderBetragBrutto); }
  Y_Currency GetSkontoAnteil() const { return Aus(m_summen, &Summen::GetSkontofaehigerBetragBrutto); }
  Y_Currency GetDienstleistungsAnteil() const { return Aus(m_summen, &Summen::GetDienstleistungsBetragBrutto); }
  // Only MitKostenAnteilen
  Y_Currency GetKalkBasis() const { return Aus(m_kosten, &Kosten::GetSummeVerkaufsPreis); }
  Y_Currency GetMatArt() const { return Aus(m_kosten, &Kosten::GetSummeArtikelMaterialPreis); }
  Y_Currency GetMatHolz() const { return Aus(m_kosten, &Kosten::GetSummeHolzMaterialPreis); }
  Y_Currency GetMatProfile() const { return Aus(m_kosten, &Kosten::GetSummeProfilMaterialPreis); }
  Y_Currency GetMatAnstrich() const { return Aus(m_kosten, &Kosten::GetSummeAnstrichMaterialPreis); }
  Y_Currency GetMatGlas() const { return Aus(m_kosten, &Kosten::GetSummeGlasMaterialPreis); }
  Y_Currency GetMatFuellung() const { return Aus(m_kosten, &Kosten::GetSummeFuellungMaterialPreis); }
  Y_Currency GetMatBeschlag() const { return Aus(m_kosten, &Kosten::GetSummeBeschlagMaterialPreis); }
  Y_Currency GetMatBeschichtung() const { return Aus(m_kosten, &Kosten::GetSummeBeschichtungMaterialPreis); }
  Y_Currency GetMatZusteile() const { return Aus(m_kosten, &Kosten::GetSummeZusatzTeileMaterialPreis); }
  Y_Currency GetMat() const { return Aus(m_kosten, &Kosten::GetSummeMaterialPreis); }
  Y_Currency GetMatGmk() const { return Aus(m_kosten, &Kosten::GetSummeMaterialGMKosten); }
  Y_Currency GetFert() const { return Aus(m_kosten, &Kosten::GetSummeLohnKosten); }
  Y_Currency GetFertGmk() const { return Aus(m_kosten, &Kosten::GetSummeFertigungsGMKosten); }
  Y_Currency GetHerstellZusch() const { return Aus(m_kosten, &Kosten::GetSummeHerstellKostenZuschlag); }
  Y_Currency GetSelbstkostenZusch() const { return Aus(m_kosten, &Kosten::GetSummeSelbstKostenZuschlag); }
  Y_Currency GetVerkaufsZusch() const { return Aus(m_kosten, &Kosten::GetSummeVerkaufsZuschlag); }

 private:
  using Summen = Y_SumTabSummenErsteller;
  using Kosten = Y_PosTabSummenErsteller;
  template <class Ersteller>
  static Y_Currency Aus(const std::optional<Ersteller>& summen, Y_Currency (Ersteller::*getter)(Y_LumoAnsicht) const) {
    // The optional is tested here for all getters, so none of them may reach into a builder
    // directly: before DoWork and after a failure there is none.
    return summen ? ((*summen).*getter)(Y_LumoAnsicht::Mandant()) : Y_Currency();
  }
  // Defined in the .cpp, which is enough as long as only DoWork calls it.
  template <class Ersteller>
  bool Create(std::optional<Ersteller>& summen, int mode);

  // Not owned. It must still be there when DoWork runs.
  IBeleg* const m_beleg;
  // Holds the builder itself and not copied figures, since the getters ask it anew for each
  // amount.
  std::optional<Summen> m_summen;
  // Filled before m_summen; a failure here keeps DoWork from building the main sums.
  std::optional<Kosten> m_kosten;
};
