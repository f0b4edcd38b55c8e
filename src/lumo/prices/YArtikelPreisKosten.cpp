/*
 * Answers what an article price consists of and what it earns, in the company's or the partner's
 * view. Chain prices come from the stored chain of the view, costs from the price basis or the
 * evaluation basis, whose amounts are converted by InAnsicht. The installation share is not
 * stored: MontageKette works it out anew from the part of the sales price that belongs to
 * installation. GetKosten is the way in for a component given by its number and reports a missing
 * basis instead of failing on it.
 */
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/prices/YArtikelPreis.h"
#include "platform/calc/YAtZubehoerPreisDarst.h"
#include "platform/calc/YDBPreisBerechner.h"
#include "platform/core/YErrorHandler.h"
#include "platform/trade/YProzent.h"

namespace {
using K = Y_PreisKomponente;
constexpr Y_LStringW s_keinePreisBasis = L"ERF_ERR_PREISBASIS_MISSING";

// Which cost, and of which share, a price basis is asked for to answer a component.
struct Quelle {
  Y_Kosten kosten;
  Y_KostenAnteil anteil;
};
// Keeps just the last two arguments of each list entry. GetKostenAus uses the component's number
// as the index, so the list and the enumeration have to keep the same order.
#define Y_QUELLE(Name, Getter, Kosten, Anteil) {Y_Kosten::Kosten, Y_KostenAnteil::Anteil},
constexpr Quelle s_quellen[] = {Y_KOMPONENTEN_DER_PREISBASIS(Y_QUELLE)};  // the components begin with these
#undef Y_QUELLE

// To these components GetKostenAus adds the VerschnittKosten of the same share.
constexpr bool IsMitVerschnitt(K komponente) {
  return komponente == K::MaterialPreis || komponente == K::MontageMaterialPreis ||
         komponente == K::ArtikelMaterialPreis || komponente == K::ArtikelMontageMaterialPreis;
}
}  // namespace

// Goes from the chain over sums and getters of the bases to the table of sources, which answers
// what the switch leaves over.
Y_Currency Y_ArtikelPreis::GetKosten(Y_LumoAnsicht ansicht, Y_PreisKomponente komponente) const {
  // Shared by both bases: calls the getter and converts its amount. A missing basis is reported
  // and counts as an empty amount.
  const auto frage = [&](const auto& basis, auto getter, const Y_LStringW& ohneBasis) {
    if (basis) return InAnsicht(ansicht, (basis.get()->*getter)());
    YReportError(ohneBasis);
    return Y_Currency();
  };
  const auto preisBasis = [&](auto getter) { return frage(m_preisBasis, getter, s_keinePreisBasis); };
  const auto auswertung = [&](auto getter) { return frage(m_auswerteBasis, getter, L"ERF_ERR_AUSWERTBASIS_MISSING"); };
  switch (komponente) {
    case K::BasisPreis: return GetVkBasisPreis(ansicht);
    // The internal discount with its sign turned, so that it can be added: a sales price of 100
    // and a discount of 5 give -5, and 100 + -5 is the base price of 95.
    case K::Korrektur: return -GetRabattBetragIntern(ansicht).GetValue();
    case K::GrundPreis: return GetGrundPreis(ansicht);
    case K::Rabatt: return GetRabattBetragExtern(ansicht);
    case K::MontageBasisPreis: return GetMontageVkBasisPreis(ansicht);
    case K::MontageKorrektur: return -GetMontageRabattBetragIntern(ansicht).GetValue();
    case K::MontageGrundPreis: return GetMontageGrundPreis(ansicht);
    case K::MontageRabatt: return GetMontageRabattBetragExtern(ansicht);

    case K::MaterialKosten: return GetEKMaterialPreis(ansicht) + GetMaterialGMKosten(ansicht);
    case K::MontageMaterialKosten: return GetMontageEKMaterialPreis(ansicht) + GetMontageMaterialGMKosten(ansicht);
    case K::FormelKorrektur: return preisBasis(&IPreisBasis::GetVkPreisFormelKorrektur);
    case K::MontageFormelKorrektur: return preisBasis(&IPreisBasis::GetVkPreisFormelKorrekturMontageAnteil);
    case K::ListenPreis: return preisBasis(&IPreisBasis::GetLPreis);
    case K::UrEinkaufsPreis: return auswertung(&IAuswerteBasis::GetUrEkPreis);
    case K::MontageUrEinkaufsPreis: return auswertung(&IAuswerteBasis::GetMontageUrEkPreis);
    case K::MietPreis: return ComputeMietPreis(ansicht);
    case K::DeckungsBeitrag: return ComputeErtrag(ansicht).DeckungsBeitrag;
    case K::Gewinn: return ComputeErtrag(ansicht).Gewinn;

    // Empty without a report, since Y_PosTabEntryPreis::GetEpAnteilArtikel asks here for every
    // component before it works these out itself.
    case K::Montage:
    case K::Materialwert:
    case K::MontageMaterialwert:
    case K::SkontoFaehig:
    case K::KundenRabattFaehig: return {};  // known to the entry alone
    default: break;
  }
  if (!m_preisBasis) return YReportError(s_keinePreisBasis), Y_Currency();
  return InAnsicht(ansicht, GetKostenAus(*m_preisBasis, komponente));
}

// The number of the component is its place in the table. A negative number becomes a huge one in
// the cast and is caught by the same test. With VerschnittKosten, 80 of material and 4 of those
// give 84.
Y_Currency Y_ArtikelPreis::GetKostenAus(const IPreisBasis& basis, Y_PreisKomponente komponente) {
  if (std::size_t(komponente) >= std::size(s_quellen)) return {};  // a host may ask for any
  const auto [kosten, anteil] = s_quellen[std::size_t(komponente)];
  const Y_Currency betrag = basis.GetKosten(kosten, anteil);
  return IsMitVerschnitt(komponente) ? betrag + basis.GetKosten(Y_Kosten::VerschnittKosten, anteil) : betrag;
}

// Takes amounts in the company's currency, as the bases yield them. If the conversion fails, the
// result is an empty amount, so a caller cannot tell this from a cost of zero by the value alone.
Y_Currency Y_ArtikelPreis::InAnsicht(Y_LumoAnsicht ansicht, Y_Currency betrag) const {
  if (ansicht.IsMandantActive()) return betrag;
  return BerechneConvertiertenPreis(Y_LumoAnsicht::Mandant(), betrag).value_or(Y_Currency());
}

// The list is emptied before anything can fail, so no amounts of an earlier call remain in it. The
// amounts are converted in place, one by one.
bool Y_ArtikelPreis::GetEinzelZuschlaege(bool (IPreisBasis::*liste)(Betraege&) const, Betraege& betraege,
                                         Y_LumoAnsicht ansicht) const {
  betraege.clear();
  if (!m_preisBasis) return YReportError(s_keinePreisBasis);
  if (!(m_preisBasis.get()->*liste)(betraege)) return false;
  for (Y_Currency& betrag : betraege) betrag = InAnsicht(ansicht, betrag);
  return true;
}

// ---- What the article price earns

Y_ArtikelPreis::Ertrag Y_ArtikelPreis::ComputeErtrag(Y_LumoAnsicht ansicht) const {
  if (!m_preisBasis) return YReportError(s_keinePreisBasis), Ertrag();
  // The costs are converted before they meet the article price, which is already in the currency
  // of the view.
  const Y_Currency ek = InAnsicht(ansicht, m_preisBasis->GetEkPreis());
  const Y_Currency fix = InAnsicht(ansicht, m_preisBasis->GetFixKosten());
  const Y_Currency var = InAnsicht(ansicht, m_preisBasis->GetVarKosten());
  // The exact price, not the rounded one, so that the earnings match what was agreed.
  const double vk = GetKorrArtikelPreis(ansicht);
  const Y_DBPreisBerechner rechner(GetWaehrung(ansicht));
  return {rechner.GetDB(ek, var, vk), rechner.GetVKGewinn(ek, var, fix, vk), rechner.GetVKGewinnSatz(ek, var, fix, vk)};
}
double Y_ArtikelPreis::GetGewinnSatz(Y_LumoAnsicht ansicht) const { return ComputeErtrag(ansicht).GewinnSatz; }

bool Y_ArtikelPreis::HasMietPreis() const { return m_observer && m_observer->IsMietPreisFaehig(); }
// Empty rather than zero where the entry cannot be rented. The view does not matter to a
// percentage.
X_Double Y_ArtikelPreis::GetMietProzent(Y_LumoAnsicht) const {
  return HasMietPreis() ? X_Double(m_observer->GetMietSatzPrz().GetValue()) : X_Double();
}
// Rounded once, at the end: 3 percent of an exact 21.674 are 0.65022, which gives 0.65.
Y_Currency Y_ArtikelPreis::ComputeMietPreis(Y_LumoAnsicht ansicht) const {
  if (!HasMietPreis()) return {};
  return Kette(ansicht).AlsPreis(Y_Percent::CalcPercentage(m_observer->GetMietSatzPrz(), GetKorrArtikelPreis(ansicht)));
}

// ---- The chain and its installation share

Y_Preis Y_ArtikelPreis::GetKettenPreis(Y_LumoAnsicht ansicht, Y_Currency Y_PreisWerte::* wert,
                                       Y_KostenAnteil anteil) const {
  // The member pointer picks the price to read. For any share but that of the article the
  // installation's chain is computed anew with each call.
  const Y_PreisKette& kette = Kette(ansicht);
  return kette.AlsPreis((anteil == Y_KostenAnteil::Artikel ? kette : MontageKette(ansicht)).*wert);
}

// Of what the formula makes of the installation's sales price (nothing of a hidden one), with the discounts of the
// article. Of a typed sales price it is the same part as of that which the basis yields.
Y_PreisKette Y_ArtikelPreis::MontageKette(Y_LumoAnsicht ansicht) const {
  // A copy, so that the discounts of the article are taken over while the stored chain stays as it
  // is.
  Y_PreisKette kette = Kette(ansicht);
  if (!m_preisBasis) YReportError(s_keinePreisBasis);
  const Y_Currency anteil = m_preisBasis ? m_preisBasis->GetVkPreisFormelErgebnisMontageAnteil() : Y_Currency();
  const Y_Currency ganzer = m_preisBasis ? m_preisBasis->GetVkPreisFormelErgebnis() : Y_Currency();
  // The formula's share can be used as it is if the formula yields the present sales price, or
  // nothing, which also avoids a division by zero. Otherwise it is scaled: if the formula yields
  // 200 with 50 for installation, and the sales price was typed as 240, the share is 240 * (50 /
  // 200) = 60. ComputeFrom then applies the discounts.
  if (ganzer.IsZero() || ganzer == m_mandant.VkBasisPreis) kette.ComputeFrom(InAnsicht(ansicht, anteil));
  else kette.ComputeFrom(kette.AlsPreis(kette.VkBasisPreis.ToDouble() * (anteil.ToDouble() / ganzer.ToDouble())));
  return kette;
}

// False: the price is for nothing but installation. True also without a basis, which MontageKette reports.
bool Y_ArtikelPreis::IsMontageAnteilig() const {
  if (!m_preisBasis) return true;
  const Y_Currency ganzer = m_preisBasis->GetVkPreisFormelErgebnis();
  // Where the formula yields nothing, the sales price stands for the whole. A whole of 50 with a
  // share of 50 gives false.
  return (ganzer.IsZero() ? m_mandant.VkBasisPreis : ganzer) != m_preisBasis->GetVkPreisFormelErgebnisMontageAnteil();
}

Y_Preis Y_ArtikelPreis::GetArtikelPreis(Y_LumoAnsicht ansicht) const {
  const Y_PreisKette& kette = Kette(ansicht);
  // The chain keeps its article price. A suppressed one is just shown as empty.
  return kette.AlsPreis(m_observer && m_observer->IsVkUnterdrueckt() ? Y_Currency() : kette.ArtikelPreis);
}
Y_Preis Y_ArtikelPreis::GetMontageArtikelPreis(Y_LumoAnsicht ansicht) const {
  // If all of it is installation, the article price itself is returned, with what was agreed on
  // it, and no chain computed anew from the percentages.
  return IsMontageAnteilig() ? Kette(ansicht).AlsPreis(MontageKette(ansicht).ArtikelPreis) : GetArtikelPreis(ansicht);
}
double Y_ArtikelPreis::GetMontageKorrArtikelPreis(Y_LumoAnsicht ansicht) const {
  return IsMontageAnteilig() ? MontageKette(ansicht).KorrArtikelPreis : GetKorrArtikelPreis(ansicht);
}
double Y_ArtikelPreis::GetMontageKorrGrundPreis(Y_LumoAnsicht ansicht) const {
  return IsMontageAnteilig() ? MontageKette(ansicht).GetKorrGrundPreis() : GetKorrGrundPreis(ansicht);
}

Y_AtZubehoerPreisDarst Y_ArtikelPreis::GetPreisDarst() const {
  if (m_preisBasis) return m_preisBasis->GetAtPreisDarst();
  YReportError(s_keinePreisBasis);
  // Stands in after the report, so that callers have a display to work with.
  return Y_AtZubehoerPreisDarst::EinzelPreis();
}
Y_LStringW Y_ArtikelPreis::GetAuswertBasisBez() const {
  return m_auswerteBasis ? m_auswerteBasis->GetBezeichnung() : Y_LStringW();
}
