/*
 * Maps fixed getter names to the sums that a reporter R holds, without storing anything itself.
 * Each getter picks a side, a share and a step and passes them to Get, GetGesamt or
 * GetHandKorrektur of R. The values are those of the last walk, so the getters make sense only
 * after the work is done.
 */
#pragma once
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/reports/YPreisSpalten.h"

// The long names under which hosts read the sums of a price comparison.
template <class R>
class Y_PreisVergleichSummenNames {
  using K = Y_PreisKomponente;
  // The cast is valid only if R derives from this template with itself as the argument. R must
  // also make the template a friend, because the getters use its private methods and protected
  // enumerators.
  const R& Self() const { return static_cast<const R&>(*this); }

 public:
  // Amounts of the reported side, and of the comparison side
  Y_Currency GetSummeArtikelPreis() const { return Self().GetGesamt(R::Eigene, y_derPreis); }
  // Material here includes its overhead, over all three shares: 100 of material and 10 of overhead
  // give 110. The getters for a single share keep the two apart.
  Y_Currency GetSummeMaterial() const {
    return Self().GetGesamt(R::Eigene, K::MaterialPreis) + Self().GetGesamt(R::Eigene, K::MaterialGMKosten);
  }
  // Adds the article, accessories and attachments, so it equals the sum of the three getters for
  // the single shares.
  Y_Currency GetSummeFertigungsKosten() const { return Self().GetGesamt(R::Eigene, K::FertigungsKosten); }
  Y_Currency GetSummeMatArtikelAnteil() const { return Self().Get(R::Eigene, R::Artikel, K::MaterialPreis); }
  Y_Currency GetSummeMatGMKArtikelAnteil() const { return Self().Get(R::Eigene, R::Artikel, K::MaterialGMKosten); }
  Y_Currency GetSummeFertigungsKostenArtikelAnteil() const {
    return Self().Get(R::Eigene, R::Artikel, K::FertigungsKosten);
  }
  // Manual corrections are read from the ladder by a method of their own, not as a step. No total
  // is offered, so a caller has to add the three shares.
  Y_Currency GetSummeHandKorrekturArtikelAnteil() const { return Self().GetHandKorrektur(R::Eigene, R::Artikel); }
  Y_Currency GetSummeMatZubehoerAnteil() const { return Self().Get(R::Eigene, R::Zubehoer, K::MaterialPreis); }
  Y_Currency GetSummeMatGMKZubehoerAnteil() const { return Self().Get(R::Eigene, R::Zubehoer, K::MaterialGMKosten); }
  Y_Currency GetSummeFertigungsKostenZubehoerAnteil() const {
    return Self().Get(R::Eigene, R::Zubehoer, K::FertigungsKosten);
  }
  Y_Currency GetSummeHandKorrekturZubehoerAnteil() const { return Self().GetHandKorrektur(R::Eigene, R::Zubehoer); }
  Y_Currency GetSummeMatAnbautenAnteil() const { return Self().Get(R::Eigene, R::Anbauten, K::MaterialPreis); }
  Y_Currency GetSummeMatGMKAnbautenAnteil() const { return Self().Get(R::Eigene, R::Anbauten, K::MaterialGMKosten); }
  Y_Currency GetSummeFertigungsKostenAnbautenAnteil() const {
    return Self().Get(R::Eigene, R::Anbauten, K::FertigungsKosten);
  }
  Y_Currency GetSummeHandKorrekturAnbautenAnteil() const { return Self().GetHandKorrektur(R::Eigene, R::Anbauten); }
  // From here on the names with Corr read the comparison side. This price is counted with the
  // pieces of the reported position, so it can be set against GetSummeArtikelPreis even if the
  // pieces differ.
  Y_Currency GetCorrSummeArtikelPreis() const { return Self().GetGesamt(R::Vgl, y_derPreis); }
  // Unlike the price above, this rests on the comparison side's own pieces in a whole document.
  // With other pieces there, the two amounts do not refer to the same quantity.
  Y_Currency GetCorrSummeMaterial() const {
    return Self().GetGesamt(R::Vgl, K::MaterialPreis) + Self().GetGesamt(R::Vgl, K::MaterialGMKosten);
  }
  Y_Currency GetCorrSummeFertigungsKosten() const { return Self().GetGesamt(R::Vgl, K::FertigungsKosten); }
  Y_Currency GetCorrSummeMatArtikelAnteil() const { return Self().Get(R::Vgl, R::Artikel, K::MaterialPreis); }
  Y_Currency GetCorrSummeMatGMKArtikelAnteil() const { return Self().Get(R::Vgl, R::Artikel, K::MaterialGMKosten); }
  Y_Currency GetCorrSummeFertigungsKostenArtikelAnteil() const {
    return Self().Get(R::Vgl, R::Artikel, K::FertigungsKosten);
  }
  Y_Currency GetCorrSummeHandKorrekturArtikelAnteil() const { return Self().GetHandKorrektur(R::Vgl, R::Artikel); }
  // Material without overhead, which the next getter gives; the two must be added to get the
  // accessories' part of GetCorrSummeMaterial.
  Y_Currency GetCorrSummeMatZubehoerAnteil() const { return Self().Get(R::Vgl, R::Zubehoer, K::MaterialPreis); }
  Y_Currency GetCorrSummeMatGMKZubehoerAnteil() const { return Self().Get(R::Vgl, R::Zubehoer, K::MaterialGMKosten); }
  Y_Currency GetCorrSummeFertigungsKostenZubehoerAnteil() const {
    return Self().Get(R::Vgl, R::Zubehoer, K::FertigungsKosten);
  }
  Y_Currency GetCorrSummeHandKorrekturZubehoerAnteil() const { return Self().GetHandKorrektur(R::Vgl, R::Zubehoer); }
  Y_Currency GetCorrSummeMatAnbautenAnteil() const { return Self().Get(R::Vgl, R::Anbauten, K::MaterialPreis); }
  Y_Currency GetCorrSummeMatGMKAnbautenAnteil() const { return Self().Get(R::Vgl, R::Anbauten, K::MaterialGMKosten); }
  Y_Currency GetCorrSummeFertigungsKostenAnbautenAnteil() const {
    return Self().Get(R::Vgl, R::Anbauten, K::FertigungsKosten);
  }
  // The correction of the attachments alone, from the comparison side's ladder and thus for that
  // side's own pieces.
  Y_Currency GetCorrSummeHandKorrekturAnbautenAnteil() const { return Self().GetHandKorrektur(R::Vgl, R::Anbauten); }
};
