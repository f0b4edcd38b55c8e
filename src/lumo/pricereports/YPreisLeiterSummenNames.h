/*
 * Offers the sums of a price report under flat names, without storing anything. The report class
 * passes itself as R and derives from this template; a getter picks a column by one of R's
 * constants and asks the Leiter in that column for its sum. As nothing is cached, a result is only
 * as complete as the column at the time of the call, so the columns must be filled first.
 */
#pragma once
#include "platform/core/YCurrency.h"

// The long names under which hosts read the sums of a price report, by the column that they stand in.
template <class R>
class Y_PreisLeiterSummenNames {
  // The downcast holds only if R derives from Y_PreisLeiterSummenNames<R>, with itself as the
  // argument. R must have an m_spalten that this template may access, so a private one needs a
  // friend declaration. Bodies of a template are compiled only when they are used: a column
  // constant that R lacks shows up at the first call of its getter, not before.
  const auto& In(auto spalte) const { return static_cast<const R&>(*this).m_spalten[spalte].Leiter; }

 public:
  Y_Currency GetSummeMatArtikelAnteil() const { return In(R::Artikel).GetMaterial(); }
  Y_Currency GetSummeMatGMKArtikelAnteil() const { return In(R::Artikel).GetMaterialGMKosten(); }
  Y_Currency GetSummeFertigungsKostenArtikelAnteil() const { return In(R::Artikel).GetFertigungsKosten(); }
  Y_Currency GetSummeHandKorrekturArtikelAnteil() const { return In(R::Artikel).GetHandKorrektur(); }
  Y_Currency GetSummeMatZuschlagAnteil() const { return In(R::Zuschlag).GetMaterial(); }
  Y_Currency GetSummeMatGMKZuschlagAnteil() const { return In(R::Zuschlag).GetMaterialGMKosten(); }
  Y_Currency GetSummeFertigungsKostenZuschlagAnteil() const { return In(R::Zuschlag).GetFertigungsKosten(); }
  Y_Currency GetSummeHandKorrekturZuschlagAnteil() const { return In(R::Zuschlag).GetHandKorrektur(); }
  Y_Currency GetSummeMatZubehoerAnteil() const { return In(R::Zubehoer).GetMaterial(); }
  Y_Currency GetSummeMatGMKZubehoerAnteil() const { return In(R::Zubehoer).GetMaterialGMKosten(); }
  Y_Currency GetSummeFertigungsKostenZubehoerAnteil() const { return In(R::Zubehoer).GetFertigungsKosten(); }
  Y_Currency GetSummeHandKorrekturZubehoerAnteil() const { return In(R::Zubehoer).GetHandKorrektur(); }
  Y_Currency GetSummeMatEinzelZuschlagAnteil() const { return In(R::EinzelZuschlag).GetMaterial(); }
  Y_Currency GetSummeMatGMKEinzelZuschlagAnteil() const { return In(R::EinzelZuschlag).GetMaterialGMKosten(); }
  Y_Currency GetSummeFertigungsKostenEinzelZuschlagAnteil() const {
    return In(R::EinzelZuschlag).GetFertigungsKosten();
  }
  Y_Currency GetSummeHandKorrekturEinzelZuschlagAnteil() const { return In(R::EinzelZuschlag).GetHandKorrektur(); }
  Y_Currency GetSummeMatEinzelZubehoerAnteil() const { return In(R::EinzelZubehoer).GetMaterial(); }
  Y_Currency GetSummeMatGMKEinzelZubehoerAnteil() const { return In(R::EinzelZubehoer).GetMaterialGMKosten(); }
  Y_Currency GetSummeFertigungsKostenEinzelZubehoerAnteil() const {
    return In(R::EinzelZubehoer).GetFertigungsKosten();
  }
  Y_Currency GetSummeHandKorrekturEinzelZubehoerAnteil() const { return In(R::EinzelZubehoer).GetHandKorrektur(); }
};
