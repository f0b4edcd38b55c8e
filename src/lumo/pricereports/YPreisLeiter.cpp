/*
 * Reads the steps of a price and adds them up by component, so that one ladder can stand for many
 * prices. The reading functions differ in their source but share Lies, which works out surcharges,
 * corrections and discounts as differences. AddAlle reads the installation counterpart where asked
 * but stores it under the plain component, so both kinds of ladder are read with the same keys.
 */
#include "lumo/pricereports/YPreisLeiter.h"

#include "lumo/positionprice/YPositionsPreis.h"

namespace {
using K = Y_PreisKomponente;

constexpr K MontageVon(K komponente) {  // YKosten.h names it next, for a group of material behind its overheads
  const bool gruppe = komponente >= K::ArtikelMaterialPreis && komponente <= K::ZusatzTeileMaterialGMKosten;
  return K(int(komponente) + (gruppe ? 2 : 1));
}
// Tests both offsets on samples, so that a reordered enum stops the build here instead of mixing
// up amounts.
static_assert(MontageVon(K::GlasMaterialPreis) == K::GlasMontageMaterialPreis &&
              MontageVon(K::ZusatzTeileMaterialGMKosten) == K::ZusatzTeileMontageMaterialGMKosten &&
              MontageVon(K::VerkaufsPreis) == K::MontageVerkaufsPreis && MontageVon(K::Rabatt) == K::MontageRabatt &&
              MontageVon(K::FormelKorrektur) == K::MontageFormelKorrektur);

// What a line adds is the step between the prices around it, also when one of these was typed over, rounded or hidden.
template <class Quelle>
Y_Currency Lies(Quelle quelle, Y_PreisStufe stufe) {
  // The empty stage is the final price and has to be handled before *stufe is read.
  if (!stufe) return quelle(stufe);
  switch (*stufe) {
    case K::HerstellKostenZuschlag: return quelle(K::SelbstKosten) - quelle(K::HerstellKosten);
    case K::SelbstKostenZuschlag: return quelle(K::VerkaufsKosten) - quelle(K::SelbstKosten);
    case K::VerkaufsZuschlag: return quelle(K::VerkaufsPreis) - quelle(K::VerkaufsKosten);
    case K::FormelKorrektur: return quelle(K::BasisPreis) - quelle(K::VerkaufsPreis);
    case K::Korrektur: return quelle(K::GrundPreis) - quelle(K::BasisPreis);
    // Subtracts the other way round: from 100.00 down to 95.00 a discount is 5.00, whereas a
    // correction would be -5.00.
    case K::Rabatt: return quelle(K::GrundPreis) - quelle(y_derPreis);
    case K::MontageHerstellKostenZuschlag: return quelle(K::MontageSelbstKosten) - quelle(K::MontageHerstellKosten);
    case K::MontageSelbstKostenZuschlag: return quelle(K::MontageVerkaufsKosten) - quelle(K::MontageSelbstKosten);
    case K::MontageVerkaufsZuschlag: return quelle(K::MontageVerkaufsPreis) - quelle(K::MontageVerkaufsKosten);
    case K::MontageFormelKorrektur: return quelle(K::MontageBasisPreis) - quelle(K::MontageVerkaufsPreis);
    case K::MontageKorrektur: return quelle(K::MontageGrundPreis) - quelle(K::MontageBasisPreis);
    case K::MontageRabatt: return quelle(K::MontageGrundPreis) - quelle(K::Montage);
    default: return quelle(stufe);
  }
}
}  // namespace

Y_Currency Y_PreisLeiter::GetAnteil(const Y_PosTabEntryPreis& preis, Y_PreisStufe stufe) {
  return Lies([&](Y_PreisStufe s) { return Y_Currency(s ? preis.GetEpAnteilArtikel(*s) : preis.GetEpAnteilArtikel()); },
              stufe);
}

Y_Currency Y_PreisLeiter::GetAnteil(const Y_PositionsPreis& preis, Y_PreisBereich bereich, Y_PreisStufe stufe) {
  return Lies(
      [&](Y_PreisStufe s) { return Y_Currency(s ? preis.GetEpAnteil(*s, bereich) : preis.GetEpAnteil(bereich)); },
      stufe);
}

Y_Currency Y_PreisLeiter::GetEp(const Y_PosTabEntryPreis& preis, Y_PreisStufe stufe) {
  return Lies([&](Y_PreisStufe s) { return Y_Currency(s ? preis.GetEp(*s) : preis.GetEinzelPreis()); }, stufe);
}

Y_Currency Y_PreisLeiter::GetJeEinheit(const Y_PosTabEntryPreis& preis, Y_PreisStufe stufe) {
  const auto betrag = [&](Y_PreisStufe s) -> Y_Currency {
    if (!s) return preis.GetArtikelPreis();
    return s == K::Montage ? preis.GetMontageArtikelPreis() : preis.GetKosten(*s);
  };
  return Lies(betrag, stufe);
}

Y_PreisStufe Y_PreisLeiter::GetStufe(Y_PreisStufe stufe, Y_KostenAnteil anteil) {
  return anteil == Y_KostenAnteil::Artikel ? stufe : stufe ? MontageVon(*stufe) : K::Montage;
}

template <class Quelle>
void Y_PreisLeiter::AddAlle(Quelle quelle, int stueck, Y_KostenAnteil anteil) {
  // The step is taken per piece and then multiplied: from 10.00 to 12.50 with stueck 4 adds 10.00
  // to the surcharge.
  const auto add = [&](Y_PreisStufe stufe) { m_betraege[IndexOf(stufe)] += quelle(GetStufe(stufe, anteil)) * stueck; };
  for (const Y_KalkStufe& stufe : Y_KalkStufe::GetAlle()) add(stufe.Komponente);
  // Added by itself, so it must not be in GetAlle too, or it would count twice. The last surcharge
  // stage starts from it.
  add(K::VerkaufsKosten);
}

void Y_PreisLeiter::AddArtikel(const Y_PosTabEntryPreis& preis, int stueck, Y_KostenAnteil anteil) {
  AddAlle([&](Y_PreisStufe stufe) { return GetAnteil(preis, stufe); }, stueck, anteil);
}

void Y_PreisLeiter::Add(const Y_PositionsPreis& preis, Y_PreisBereich bereich, int stueck, Y_KostenAnteil anteil) {
  AddAlle([&](Y_PreisStufe stufe) { return GetAnteil(preis, bereich, stufe); }, stueck, anteil);
}

Y_Currency Y_PreisLeiter::GetSumme(std::span<const Y_KalkStufe> stufen) const {
  Y_Currency summe;
  for (const Y_KalkStufe& stufe : stufen) summe += (*this)[stufe.Komponente];
  return summe;
}

// What the sum holds beyond its parts: 120 - 60 - 6 - 44 = 10. It turns negative when
// HerstellKosten lies below them.
Y_Currency Y_PreisLeiter::GetHandKorrektur() const {
  return (*this)[K::HerstellKosten] - GetMaterial() - GetMaterialGMKosten() - GetFertigungsKosten();
}
