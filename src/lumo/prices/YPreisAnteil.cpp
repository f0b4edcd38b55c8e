/*
 * Sums up the prices of the entries in one scope and returns that sum by component. Add takes in
 * one entry after the other and stores the amounts that cannot be formed from others; Get forms
 * the rest when asked. Two tables steer this: s_summen names the two parts of a derived component,
 * s_addiertMit the level at which a component is stored.
 */
#include "lumo/prices/YPreisAnteil.h"

#include "lumo/prices/YPosTabEntryPreis.h"
#include "platform/core/YPercent.h"

namespace {
using K = Y_PreisKomponente;
// Sizes the table of bits and m_komponenten, both indexed by component, so no component may stand
// after KundenRabattFaehig in the enumeration.
constexpr std::size_t s_anzahl = std::size_t(K::KundenRabattFaehig) + 1;

// The components that a scope does not add up, but forms from two others
struct Ableitung {
  K komponente, erste, zweite;
};
// Get resolves these recursively: SelbstKosten leads to HerstellKosten, then to FertigungsKosten
// and MaterialKosten, down to stored parts. A row must not lead back to its own component.
constexpr Ableitung s_summen[] = {
    {K::MaterialKosten, K::MaterialGMKosten, K::MaterialPreis},
    {K::MontageMaterialKosten, K::MontageMaterialGMKosten, K::MontageMaterialPreis},
    {K::FertigungsKosten, K::LohnKosten, K::FertigungsGMKosten},
    {K::MontageFertigungsKosten, K::MontageLohnKosten, K::MontageFertigungsGMKosten},
    {K::HerstellKosten, K::FertigungsKosten, K::MaterialKosten},
    {K::MontageHerstellKosten, K::MontageFertigungsKosten, K::MontageMaterialKosten},
    {K::SelbstKosten, K::HerstellKosten, K::HerstellKostenZuschlag},
    {K::MontageSelbstKosten, K::MontageHerstellKosten, K::MontageHerstellKostenZuschlag},
    {K::VerkaufsPreis, K::VerkaufsKosten, K::VerkaufsZuschlag},
    {K::MontageVerkaufsPreis, K::MontageVerkaufsKosten, K::MontageVerkaufsZuschlag},
};

constexpr const Ableitung* FindSumme(K komponente) {
  for (const Ableitung& summe : s_summen)
    if (summe.komponente == komponente) return &summe;
  return nullptr;
}
constexpr bool IsAbgeleitet(K k) {
  return FindSumme(k) || k == K::GrundPreis || k == K::BasisPreis || k == K::MontageGrundPreis ||
         k == K::MontageBasisPreis;
}

// What each level adds is a bit: 1, 2, 4 and 8 in their order. 0: known without any.
constexpr int GetLevelBit(K komponente) {
  switch (komponente) {
    case K::Montage: return 0;
#define Y_CASE(Name, ...) case K::Name:
      Y_KOMPONENTEN_DER_PREISKETTE(Y_CASE)
#undef Y_CASE
    case K::MietPreis:
    case K::Gewinn:
    case K::DeckungsBeitrag:
    case K::SkontoFaehig:
    case K::KundenRabattFaehig: return 1;
#define Y_GRUPPE(G) \
    case K::G##MaterialPreis: case K::G##MaterialGMKosten: return 4; \
    case K::G##MontageMaterialPreis: case K::G##MontageMaterialGMKosten: return 8;
      Y_MATERIALGRUPPEN(Y_GRUPPE)
#undef Y_GRUPPE
    case K::Materialwert:
    case K::MontageMaterialwert: return Y_PosTabEntryPreis::OptionMatWerte();
    default: return 2;
  }
}

constexpr auto s_addiertMit = [] {  // the bit with which a component is added up; 0: it is not
  std::array<int, s_anzahl> bits{};
  // A derived component gets 0 although GetLevelBit has a bit for it: the report asks for that
  // bit, while Add must not store what Get forms.
  for (std::size_t i = 0; i < s_anzahl; ++i) bits[i] = IsAbgeleitet(K(i)) ? 0 : GetLevelBit(K(i));
  return bits;
}();

// With 10 % on 100 and 20 % on 300 the rates differ, so the result is 70 of 400, which is 17.5 %.
X_Double GetProzent(const Y_Percentage& gesammelt, Y_Currency teil, Y_Currency basis) {
  return gesammelt.AllValuesAreEqual() ? gesammelt.GetValue() : Y_Percent::CalcPercent(teil, basis).GetValue();
}
}  // namespace

int YGetLevelBit(Y_PreisKomponente komponente) { return GetLevelBit(komponente); }

void Y_PreisAnteil::Add(const Y_PosTabEntryPreis& preis, int anzahl) {
  m_betrag += preis.GetGesamtPreis() * anzahl;
  m_montage += preis.GetGpMontage() * anzahl;
  const int level = preis.GetLevel();
  // m_komponenten then stays empty, which Get takes as zero for stored components.
  if (level == Y_PosTabEntryPreis::Default()) return;
  if (level & Y_PosTabEntryPreis::ExtLevel()) {
    m_rabatt.AddPrzToPercentage(preis.GetRabattProzent());
    m_miete.AddPrzToPercentage(preis.GetMietProzent());
  }
  // Grows the vector at the first call; later calls find this size and keep their sums.
  m_komponenten.resize(s_anzahl);
  for (std::size_t i = 0; i < s_anzahl; ++i)
    if (level & s_addiertMit[i]) m_komponenten[i] += preis.GetGp(K(i)) * anzahl;
}

Y_Currency Y_PreisAnteil::Get(Y_PreisKomponente komponente) const {
  switch (komponente) {
    case K::Montage: return m_montage;
    // With 90 added up, a Rabatt of 10 and a Korrektur of -5, GrundPreis is 100 and BasisPreis
    // 105. These cases stand before the check for an empty vector, so they also work from the
    // amounts alone.
    case K::GrundPreis: return m_betrag + Get(K::Rabatt);
    case K::MontageGrundPreis: return m_montage + Get(K::MontageRabatt);
    case K::BasisPreis: return Get(K::GrundPreis) - Get(K::Korrektur);  // a correction downwards is negative
    case K::MontageBasisPreis: return Get(K::MontageGrundPreis) - Get(K::MontageKorrektur);
    default: break;
  }
  if (m_komponenten.empty()) return {};
  const Ableitung* const summe = FindSumme(komponente);
  return summe ? Get(summe->erste) + Get(summe->zweite) : m_komponenten[std::size_t(komponente)];
}

X_Double Y_PreisAnteil::GetRabattProzent() const { return GetProzent(m_rabatt, Get(K::Rabatt), Get(K::GrundPreis)); }
X_Double Y_PreisAnteil::GetMietProzent() const { return GetProzent(m_miete, Get(K::MietPreis), m_betrag); }
