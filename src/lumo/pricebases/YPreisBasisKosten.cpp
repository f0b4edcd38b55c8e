#include "lumo/pricebases/YMaterialGruppen.h"
#include "lumo/pricebases/YPreisBasis.h"
#include "platform/core/YPercent.h"

using K = Y_Kosten;

namespace {
enum Seite : std::uint8_t { EkSeite, VkSeite };  // of the price that hides an amount
enum Herkunft : std::uint8_t {
  Nie,      // the kind has no such amount
  Ek,       // the purchase price
  Vk,       // the sales price
  VkRest,   // what the sales price has above the cost price
  EkOffen,  // the costs before it, which are the purchase price: a hidden sales price does not hide them
  Rechner   // the amount of that name of the kind's calculator
};
struct Kettenglied {
  Y_Kosten kosten;
  Seite seite;
  Herkunft herkunft[5];  // in the order of Y_PreisBasis::Art
};

// Where each kind of price basis takes the links of its cost chain from.
constexpr Kettenglied s_kette[] = {
    //                                  Einkauf  Handeingabe  Verkauf  Kalkulation  TeilKalkulation
    {K::EkPreis, EkSeite, {Ek, Ek, Ek, Ek, Ek}},
    {K::VkPreis, VkSeite, {Ek, Vk, Vk, Vk, Vk}},
    {K::LohnKosten, EkSeite, {Nie, Nie, Nie, Rechner, Rechner}},
    {K::VerschnittKosten, EkSeite, {Nie, Nie, Nie, Rechner, Rechner}},
    {K::MaterialGMKosten, EkSeite, {Nie, Nie, Nie, Rechner, Rechner}},
    {K::MaterialKosten, EkSeite, {Ek, Ek, Ek, Rechner, Rechner}},
    {K::FertigungsGMKosten, EkSeite, {Nie, Nie, Nie, Rechner, Rechner}},
    {K::FertigungsKosten, EkSeite, {Nie, Nie, Nie, Rechner, Rechner}},
    {K::HerstellKosten, EkSeite, {Ek, Ek, Ek, Rechner, Rechner}},
    {K::HerstellZuschlag, EkSeite, {Nie, Nie, Rechner, Rechner, Rechner}},
    {K::SelbstKosten, EkSeite, {Ek, Ek, Rechner, Rechner, Rechner}},
    {K::SelbstKostenZuschlag, EkSeite, {Nie, Nie, VkRest, Rechner, VkRest}},
    {K::VerkaufsKosten, VkSeite, {EkOffen, Ek, Vk, Rechner, Vk}},
    {K::VerkaufsZuschlag, VkSeite, {Nie, VkRest, Nie, Rechner, Nie}}};

constexpr bool IsInOrder() {
  for (int i = 0; i < int(std::size(s_kette)); ++i)
    if (int(s_kette[i].kosten) != i) return false;
  return std::size(s_kette) == std::size_t(Y_GruppenKosten::s_erste);
}
static_assert(IsInOrder(), "the chain has a row for each amount before those of the material groups");
}  // namespace

Y_Currency Y_PreisBasis::GetKosten(Y_Kosten kosten, Y_KostenAnteil anteil) const {
  if (Y_GruppenKosten::Holds(kosten)) return IsEkUnterdrueckt() ? Y_Currency() : GetGruppenKosten(kosten, anteil);
  const Kettenglied& glied = s_kette[int(kosten)];
  const Herkunft herkunft = glied.herkunft[int(m_art)];
  const bool mitVkVerborgen = glied.seite == VkSeite && herkunft != EkOffen;
  if (mitVkVerborgen ? IsVkUnterdrueckt() : IsEkUnterdrueckt()) return {};
  switch (herkunft) {
    case Nie: break;
    case Ek:
    case EkOffen: return GetEk(anteil);
    case Vk: return GetVk(anteil);
    case VkRest: return GetKosten(K::VkPreis, anteil) - GetKosten(K::SelbstKosten, anteil);
    case Rechner: return GetBerechnet(kosten, anteil);
  }
  return {};
}

Y_Currency Y_PreisBasis::GetVk(Y_KostenAnteil anteil) const {
  if (anteil == Y_KostenAnteil::Artikel) return m_vk;
  const Y_Percent montage = Y_Percent::CalcPercent(GetKosten(K::SelbstKosten, Y_KostenAnteil::Montage),
                                                   GetKosten(K::SelbstKosten, Y_KostenAnteil::Artikel));
  return montage.IsNormal() ? Runde(Y_Percent::CalcPercentage(montage, m_vk.GetValue())) : Y_Currency();
}

Y_Currency Y_PreisBasis::GetGruppenKosten(Y_Kosten kosten, Y_KostenAnteil anteil) const {
  return kosten == K::ArtikelMaterialKosten ? GetEk(anteil) : Y_Currency();
}

// ---- Single surcharges

bool Y_PreisBasis::GetEinzelHerstellKostenZuschlaege(Betraege& betraege) const {
  return AddEinzelZuschlaege(K::HerstellZuschlag, Y_KostenAnteil::Artikel, betraege);
}
bool Y_PreisBasis::GetMontageEinzelHerstellKostenZuschlaege(Betraege& betraege) const {
  return AddEinzelZuschlaege(K::HerstellZuschlag, Y_KostenAnteil::Montage, betraege);
}
bool Y_PreisBasis::GetEinzelSelbstKostenZuschlaege(Betraege& betraege) const {
  return AddEinzelZuschlaege(K::SelbstKostenZuschlag, Y_KostenAnteil::Artikel, betraege);
}
bool Y_PreisBasis::GetMontageEinzelSelbstKostenZuschlaege(Betraege& betraege) const {
  return AddEinzelZuschlaege(K::SelbstKostenZuschlag, Y_KostenAnteil::Montage, betraege);
}
bool Y_PreisBasis::GetEinzelVerkaufsZuschlaege(Betraege& betraege) const {
  return AddEinzelZuschlaege(K::VerkaufsZuschlag, Y_KostenAnteil::Artikel, betraege);
}
bool Y_PreisBasis::GetMontageEinzelVerkaufsZuschlaege(Betraege& betraege) const {
  return AddEinzelZuschlaege(K::VerkaufsZuschlag, Y_KostenAnteil::Montage, betraege);
}

// ---- Formula

Y_Currency Y_PreisBasis::GetFormelErgebnis(Y_KostenAnteil anteil) const {
  const Y_Currency vkPreis = GetKosten(K::VkPreis, anteil);
  if (IsVkUnterdrueckt() || (anteil == Y_KostenAnteil::Montage && vkPreis.IsZero())) return {};
  m_formel.SetVkPreis(vkPreis);
  Y_Error error;
  const double ergebnis = m_formel.Evaluate(&error);
  return Runde(error.IsEmpty() ? ergebnis : vkPreis.ToDouble());
}
