/*
 * Adds an entry's price up from its own article and the scopes below it, and carries a typed price
 * back down into them. AktualisierePreisDaten refills the scopes and then the article's amount;
 * the getters add the two. ModifyPreis is the way back: it scales the entries below, marks the
 * price dirty, reads what that reached and leaves the remainder to the article. SettleVkPreis
 * comes before the article is written, so that what was agreed rests on a discount.
 */
#include "lumo/prices/YPreisAufbau.h"

#include "lumo/postab/YStueckzahl.h"
#include "lumo/prices/YBetrag.h"
#include "lumo/settlement/YPositionsPreisVerrechner.h"
#include "platform/core/YDouble.h"
#include "platform/core/YErrorHandler.h"
#include "platform/core/YPercent.h"

namespace {
constexpr Y_LStringW s_nichtAenderbar = L"ERR_LUMO_GESAMTPREIS_AENDERN";

// A sales price by rates has followed a typed purchase price until prices are renewed: this is the basis after that.
// Null: it is as it will be, or no price is found.
std::unique_ptr<IPreisBasis> CreateErneuerteBasis(IPosTabEntry* entry, const Y_ArtikelPreis& preis) {
  const IPreisBasis& bisherige = *preis.GetPreisBasis();
  IAuswerteBasis* const auswertung = preis.GetAuswerteBasis();
  if (!bisherige.IsVerkaufsPreisBasis() || !auswertung || auswertung->IsMaterialUndZeitenAuswertung()) return nullptr;
  // That of an evaluation can be typed too, where it is a single one. No table is asked in vain.
  if (!auswertung->IsPreisAusEinzelPreisAuswertung() && !bisherige.ContainsEkAnpassung(auswertung)) return nullptr;
  // The update runs on a copy, so the entry keeps its basis if that fails or yields the same sales
  // price.
  std::unique_ptr<IPreisBasis> neue = bisherige.CreateCopy(nullptr);
  if (!neue->UpdatePreisBasisDatenFromAuswertBasis(entry, IPreisBasis::KeepVkPreis, auswertung) || neue->HasError() ||
      neue->GetVkPreisFormelErgebnis() == bisherige.GetVkPreisFormelErgebnis())
    return nullptr;
  return neue;
}
}  // namespace

Y_PreisAufbau::Y_PreisAufbau(IPosTabEntry* entry, Y_ArtikelPreis& artikelPreis, Y_LumoAnsicht ansicht, int level)
    : Y_PosTabEntryPreis(entry, artikelPreis, ansicht, level) {
  if (!GetWaehrung()) YReportError(L"ERR_WAEHRUNG_EINSTELLUNG");
}

// ---- Forward

bool Y_PreisAufbau::AktualisierePreisDaten() {
  if (!m_entry) return false;
  // Y_PreisAnteil::Add adds to what is there, so without this a second run would double the
  // scopes.
  std::ranges::fill(m_anteile, Y_PreisAnteil());
  m_artikelStueckPreis = {};
  return AddUpAnteile() && BerechneRestlicheRechenkettenPreise();
}
bool Y_PreisAufbau::BerechneRestlicheRechenkettenPreise() {
  // The unrounded unit price is multiplied and the product rounded once: 1000 pieces at 0.125 make
  // 125.00, not 130.00.
  m_artikelStueckPreis = AlsPreis(GetKorrArtikelPreis() * GetArtikelMenge().GetValue());
  return true;
}

std::unique_ptr<Y_PosTabEntryPreis> Y_PreisAufbau::CreatePreisVon(IPosTabEntry& entry, int level) const {
  auto preis = entry.CreatePreisBearbeiter(m_ansicht, level);
  if (!preis) YReportError(L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED", {entry.GetKurzBez()});
  return preis;
}
// Asks the entry below for this price's own level, so that the components of both match. An entry
// without a computable price gives false and adds nothing.
bool Y_PreisAufbau::AddUp(IPosTabEntry& entry, Y_PreisAnteil& anteil, int anzahl) const {
  const auto preis = CreatePreisVon(entry, GetLevel());
  if (!preis || !preis->IsBerechenbar()) return false;
  anteil.Add(*preis, anzahl);
  return true;
}

std::span<const Y_PreisAnteil> Y_PreisAufbau::GetAnteile() const {
  CheckDirty();
  return m_anteile;
}
Y_Preis Y_PreisAufbau::GetEinzelPreis() const { return AlsPreis(GetPreisMit(m_anteile.size())); }
// Takes the first scopes in the order of SetAnteile; 0 gives the article alone. CheckDirty has to
// come before m_artikelStueckPreis is read.
Y_Currency Y_PreisAufbau::GetPreisMit(std::size_t anteile) const {
  CheckDirty();
  Y_Currency preis = m_artikelStueckPreis;
  for (const Y_PreisAnteil& anteil : m_anteile.first(anteile)) preis += anteil.GetBetrag();
  return preis;
}
Y_Currency Y_PreisAufbau::GetPreisFuer(Umfang umfang) const {
  return GetPreisMit(umfang == Umfang::Artikel ? 0 : m_anteile.size());
}

Y_Preis Y_PreisAufbau::GetEp(Y_PreisKomponente komponente) const {
  Y_Preis summe = GetEpAnteilArtikel(komponente);
  for (const Y_PreisAnteil& anteil : GetAnteile()) summe += anteil.Get(komponente);
  return summe;
}

// A scope hands in one rate, its common one or that of its sums. If these and the article's rate
// differ, the summed discount is set against the summed basic price.
double Y_PreisAufbau::GetRabattProzent() const {
  Y_Percentage prozente;
  prozente.AddPrzToPercentage(GetRabattProzentArtikel());
  for (const Y_PreisAnteil& anteil : GetAnteile()) prozente.AddPrzToPercentage(anteil.GetRabattProzent());
  if (prozente.AllValuesAreEqual()) return prozente.GetValue().ToDouble();
  return Y_Percent::CalcPercent(GetEpRabatt(), GetEpGrundPreis()).GetValue();
}
X_Double Y_PreisAufbau::GetMietProzent() const {
  Y_Percentage prozente;
  prozente.AddPrzToPercentage(GetMietProzentArtikel());
  for (const Y_PreisAnteil& anteil : GetAnteile()) prozente.AddPrzToPercentage(anteil.GetMietProzent());
  if (prozente.AllValuesAreEqual()) return prozente.GetValue();
  return Y_Percent::CalcPercent(GetEpMietPreis(), GetEinzelPreis()).GetValue();
}

// ---- Backward

bool Y_PreisAufbau::ModifyPreis(Umfang umfang, Y_Currency betrag, bool& changed, bool meldeAblehnung) {
  changed = false;
  if (!IsBerechenbar()) return false;
  const Y_Currency bisher = GetPreisFuer(umfang), preis = AlsPreis(betrag);
  // An unchanged price still goes on when it is a share, because SettleVkPreis has to turn it into
  // a discount.
  if (preis == bisher && !m_anteilig) return true;

  changed = preis != bisher;
  if (umfang != Umfang::Artikel && m_entry->HasChildren()) {
    // From zero there is no ratio, so the entries are then visited with factor 1.
    const bool verrechnet = SettleInAnteile(bisher.IsZero() ? 1 : preis.ToDouble() / bisher.ToDouble(), umfang);
    // The scopes hold sums from before the scaling; without this the next read would return the
    // old price.
    SetDirty(true);
    if (!verrechnet || !IsBerechenbar()) return false;
  }
  if (!changed) return SettleVkPreis();

  // GetPreisFuer comes first, as its CheckDirty brings m_artikelStueckPreis up to date. The
  // bracket is what the entries below yield now.
  const Y_Currency erreicht = GetPreisFuer(umfang), rest = preis - (erreicht - m_artikelStueckPreis);
  // What is free itself takes no cents that its shutter leaves: another entry of the sum does.
  const bool verteilt = umfang != Umfang::Artikel && erreicht != bisher;
  if (m_anteilig && verteilt && m_artikelStueckPreis.IsZero()) return SettleVkPreis();
  const double menge = GetArtikelMenge().GetValue();
  const bool unerreichbar = !verteilt && AreDoublesEqual(menge, 0);  // then all stays as it was typed
  if (!unerreichbar && (m_anteilig || umfang != Umfang::Artikel) && !SettleVkPreis()) return false;
  // What remains after scaling is a share of the typed sum, so it is written in the same way as
  // one that was agreed for several entries.
  const auto schreibe =
      m_anteilig || verteilt ? &Y_ArtikelPreis::ChangeAnteilTo : &Y_ArtikelPreis::ChangeArtikelPreisTo;
  bool geschrieben = false;
  if (!AreDoublesEqual(menge, 0) && (m_artikelPreis.*schreibe)(m_ansicht, rest.ToDouble() / menge, geschrieben)) {
    // The unit price came from a division: 125.00 for 1000 pieces is 0.125 each, which later
    // discounts must not round to 0.13.
    if (geschrieben && !AreDoublesEqual(menge, 1)) m_artikelPreis.HoldArtikelPreis();
    SetDirty(true);
    return true;
  }
  changed = erreicht != bisher;  // then the price is what the scaled entries give
  if (!changed && meldeAblehnung) YReportError(s_nichtAenderbar);
  if (const Y_Currency offen = (preis - erreicht).Abs(); changed && !m_anteilig && !offen.IsZero())
    YGetActiveErrorHandler().HandleHint(L"ERF_ERR_DIFF_VERRECH_KEY", {offen.ToString(L'.')});
  return changed;
}

// True also means that there was nothing to settle, as for free entries, without a price basis or
// with a suppressed sales price.
bool Y_PreisAufbau::SettleVkPreis() {
  const IPositionEntry* const position = YPositionVon(*m_entry);
  const bool auchInVarianten = m_entry->IsPosition() || m_entry->IsPosExtension();  // its discounts hold there, too
  if (auchInVarianten && position && position->HasRefToKonstruktionsVarEntry()) return true;
  if (m_entry->IsFreeArtikelEntry() || m_entry->IsFreeZubehoerEntry()) return true;  // it has no other
  if (!GetPreisBasis() || m_artikelPreis.IsVkUnterdrueckt()) return true;
  const bool konstant = m_artikelPreis.IsPreisKonstanzEnabled();
  // With constancy on, a new sales price leaves the basic price alone and moves the internal
  // discount: 100 against a basic price of 90 gives 10 %. The setting found here is restored
  // below, also when a step in between returned false.
  m_artikelPreis.EnablePreisKonstanz();
  std::unique_ptr<IPreisBasis> erneuerte = CreateErneuerteBasis(m_entry, m_artikelPreis);
  bool ok = !erneuerte || m_artikelPreis.ChangePreisBasisTo(std::move(erneuerte)), changed = false;
  const Y_LumoAnsicht mandant = Y_LumoAnsicht::Mandant();
  const Y_Currency vkPreis = Y_Preis(m_artikelPreis.GetSichtbarenVkPreis(), m_artikelPreis.GetWaehrung(mandant));
  if (!vkPreis.IsZero()) ok &= m_artikelPreis.ChangeVerkaufsPreisTo(mandant, vkPreis, changed);
  if (!konstant) m_artikelPreis.DisablePreisKonstanz();
  return ok;
}

bool Y_PreisAufbau::Scale(IPosTabEntry& entry, double faktor, bool ohneAusgewiesene) const {
  Y_PositionsPreisVerrechner verrechner(m_ansicht, faktor, ohneAusgewiesene);
  return entry.Visit(verrechner) || YReportError(verrechner.GetError());
}

bool Y_PreisAufbau::ChangeGesamtPreisTo(double preis, bool) {
  if (!YIsBetrag(preis)) return false;
  if (GetStueck() == 0) return YReportError(s_nichtAenderbar);
  bool changed = false;
  // Rounded twice, as total and as unit price: 100.00 for 3 pieces becomes 33.33 each, and the
  // total is then 99.99.
  return ModifyPreis(Umfang::Alle, AlsPreis(AlsPreis(preis).ToDouble() / GetStueck()), changed);
}
bool Y_PreisAufbau::ChangeGesamtPreisByFaktor(double faktor, bool) {
  bool changed = false;
  // The factor acts on the unit price, so no division by the number of pieces is needed and zero
  // pieces are no obstacle here.
  const double preis = GetEinzelPreis().ToDouble() * faktor;
  return YIsBetrag(preis) && ModifyPreis(Umfang::Alle, AlsPreis(preis), changed);
}
