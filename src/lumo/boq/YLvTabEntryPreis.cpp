/*
 * Keeps the unit price, discount and total of an entry twice, in m_mandant and in m_gp for the
 * partner's currency. A change is written to the side asked for, converted for the other, and then
 * Berechne derives the rest: shares give the unit price, the quantity gives the basic price, the
 * discount gives the total. m_umrechnen tells whether the two currencies differ, m_rabattBasis
 * which discount figure is given and which follow from it. The quantity comes from the observing
 * entry and the rates from the currencies, so SetObserver and SetWaehrung belong before any
 * computing.
 */
#include "lumo/boq/YLvTabEntryPreis.h"

#include <numeric>

#include "lumo/boq/YCategoryEntry.h"
#include "lumo/boq/YLvPreisKalkSettings.h"
#include "lumo/boq/YLvSplit.h"
#include "lumo/prices/YBetrag.h"
#include "platform/core/YDouble.h"
#include "platform/core/YPercent.h"
#include "platform/trade/YMenge.h"
#include "platform/trade/YModification.h"
#include "platform/trade/YPreis.h"
#include "platform/trade/YWaehrung.h"

namespace {
constexpr Y_LStringW s_keineWaehrung = L"ERR_WAEHRUNG_FUER_PREISUMRECHNUNG";
constexpr Y_LumoAnsicht s_mandant = Y_LumoAnsicht::Mandant(), s_gp = Y_LumoAnsicht::Gp();
}  // namespace

// Takes over the amounts, but neither currencies nor observer. Different currencies are reported,
// yet the copy goes on. The partner's currency is compared only if the other price has amounts of
// its own in it.
Y_LvTabEntryPreis& Y_LvTabEntryPreis::operator=(const Y_LvTabEntryPreis& other) {
  if (!YIsSameMoney(m_mandant.Waehrung, other.m_mandant.Waehrung)) YReportError(L"ERR_LUMO_MANDANTENWAEHRUNGEN");
  if (other.m_umrechnen && !YIsSameMoney(m_gp.Waehrung, other.m_gp.Waehrung)) YReportError(L"ERR_LUMO_GPWAEHRUNGEN");
  m_umrechnen = other.m_umrechnen;
  m_rabattBasis = other.m_rabattBasis;
  m_anzSplit = other.m_anzSplit;
  static_cast<Werte&>(m_mandant) = other.m_mandant;
  static_cast<Werte&>(m_gp) = other.m_gp;
  // Must come last: it reads the copied m_umrechnen to learn whether the partner's amounts came
  // along.
  FolgeWaehrungen();
  return *this;
}

// A price from another bill: where that had one currency and this has two, the partner's amounts are missing.
void Y_LvTabEntryPreis::FolgeWaehrungen() {
  // Until both currencies are known nothing can be decided. SetWaehrung calls this again.
  if (!m_mandant.Waehrung || !m_gp.Waehrung) return;
  // The old flag tells whether m_gp was filled, the new one whether it has to be. Only the step
  // from one currency to two converts: at a rate of 0.9, a price of 100 gives the partner 90.
  const bool vollstaendig = std::exchange(m_umrechnen, !m_gp.Waehrung->IsEqualTo(*m_mandant.Waehrung));
  if (vollstaendig || !m_umrechnen) return;
  const auto rechneUm = [&](Y_Currency& betrag) {  // a new price is zero, and asks for no rate
    // Where the conversion fails, the amount becomes zero.
    if (!betrag.IsZero()) betrag = BerechneConvertiertenPreis(s_mandant, betrag).value_or(Y_Currency());
  };
  // The whole set is copied first, because the percentage holds in both currencies and is not
  // converted.
  static_cast<Werte&>(m_gp) = m_mandant;
  for (Y_Currency* const betrag : {&m_gp.ArtikelPreis, &m_gp.GrundPreis, &m_gp.RabattBetrag, &m_gp.GesamtPreis})
    rechneUm(*betrag);
  std::ranges::for_each(m_gp.PreisAnteile, rechneUm);
  // Amounts rounded one by one need not fit together, so the dependent ones are derived again.
  Berechne(m_gp);
}

bool Y_LvTabEntryPreis::SetObserver(ILvTabEntry* entry) {
  // As with the quantity, a null leaves the old observer.
  if (entry) m_entry = entry;
  return entry;
}

bool Y_LvTabEntryPreis::SetWaehrung(const Y_Waehrung* gp, const Y_Waehrung* mandant) {
  // If either is missing, both currencies stay as they were. Only the pointers are kept, so the
  // currencies must outlive the price.
  if (!gp || !mandant) return YReportError(s_keineWaehrung);
  m_gp.Waehrung = gp;
  m_mandant.Waehrung = mandant;
  FolgeWaehrungen();
  return true;
}

Y_Currency Y_LvTabEntryPreis::GetPreisAnteil(Y_LumoAnsicht ansicht, int index) const {
  return IsValidSplitIdx(index) ? GetPreisAnteile(ansicht)[std::size_t(index)] : Y_Currency();
}

bool Y_LvTabEntryPreis::CostsNothing() const {
  const Y_CategoryEntry* const category = m_entry ? m_entry->GetCategoryEntry() : nullptr;
  // It is the list that must be empty. A category whose sums come to 0.00 does not count as
  // costing nothing.
  return category && category->GetPositionsNettoSummen(s_mandant).IsEmpty();
}

// The unit price with the discount spread over the quantity, for when a percentage says nothing.
// With a basic price of 0, a total set to 50 and a quantity of 4 it is 12.50. There is none
// without a discount, with a usable percentage or for a quantity of zero, which also stands for a
// markup item.
std::optional<Y_Currency> Y_LvTabEntryPreis::GetUmgelegtenPreis(Y_LumoAnsicht ansicht) const {
  constexpr double most = 1000;  // percent: beyond it the basic price is next to nothing
  const double menge = m_entry && !m_entry->IsMarkupItemEntry() ? m_entry->GetMenge().GetValue() : 0;
  const bool hasPercentage = !GetGrundPreis(ansicht).IsZero() && std::abs(GetRabattProzent(ansicht)) < most;
  if (!HasGrundPreisAnpassung() || hasPercentage || menge == 0) return std::nullopt;
  return Y_Currency::FromDouble(GetGesamtPreis(ansicht).ToDouble() / menge);
}

// ---- Computing

std::optional<double> Y_LvTabEntryPreis::BerechneConvertiertenPreis(Y_LumoAnsicht von, double betrag) const {
  return YUmgerechnet(betrag, GetWaehrung(von), GetWaehrung(von.Andere()));
}
std::optional<Y_Currency> Y_LvTabEntryPreis::BerechneConvertiertenPreis(Y_LumoAnsicht von, Y_Currency betrag) const {
  return YUmgerechnet(betrag, GetWaehrung(von), GetWaehrung(von.Andere()));
}

// Computes one side from what is given. A unit price of 12.50 and a quantity of 4 make 50.00; ten
// percent are 5.00, and 45.00 remain. The steps build on each other and cannot be swapped.
void Y_LvTabEntryPreis::Berechne(Seite& s) const {
  if (IsSplit()) s.ArtikelPreis = std::accumulate(s.PreisAnteile.begin(), s.PreisAnteile.end(), Y_Currency());
  // Without an entry there is no quantity, and the old basic price stays.
  if (m_entry) s.GrundPreis = Y_Preis(s.ArtikelPreis.ToDouble() * m_entry->GetMenge().GetValue(), s.Waehrung);
  if (m_rabattBasis.IsOhneRabattierung()) {
    s.RabattBetrag = {};
  } else if (m_rabattBasis.IsArtikelRabatt()) {
    s.RabattBetrag = Y_Preis(Y_Percent::CalcPercentage(s.RabattProzent, s.GrundPreis), s.Waehrung);
  } else if (m_rabattBasis.IsHandEingabe() || m_rabattBasis.IsOhnePrzSatz()) {
    // With a fixed total the discount gives way, with a discount by hand the total does. Take a
    // basic price of 100 and a discount of 10: if the quantity doubles, the fixed total stays 90
    // and the discount becomes 110, while the discount by hand stays 10 and the total becomes 190.
    if (m_rabattBasis.IsOhnePrzSatz()) s.RabattBetrag = s.GrundPreis - s.GesamtPreis;
    s.RabattProzent = Y_Percent::CalcPercent(s.RabattBetrag, s.GrundPreis).GetValue();
  }
  s.GesamtPreis = s.GrundPreis - s.RabattBetrag;
}

bool Y_LvTabEntryPreis::AktualisierePreisDaten() {
  Berechne(m_mandant);
  // With one currency the partner's side is left alone.
  if (m_umrechnen) Berechne(m_gp);
  // False means that no entry is there to give the quantity.
  return m_entry;
}

// ---- Changes

template <class Setze>
bool Y_LvTabEntryPreis::Modify(Y_LumoAnsicht ansicht, Y_Currency betrag, bool& changed, Setze setze) {
  changed = false;
  // Converted before anything is written, so a missing rate leaves price and discount basis
  // untouched.
  const std::optional<Y_Currency> anderer = m_umrechnen ? BerechneConvertiertenPreis(ansicht, betrag) : betrag;
  if (!anderer) return false;
  setze(GetSeite(ansicht), betrag);
  // The setter runs a second time for the other side. What it changes besides the side must bear
  // being set twice, as the discount basis does.
  if (m_umrechnen) setze(GetSeite(ansicht.Andere()), *anderer);
  AktualisierePreisDaten();
  return changed = true;
}

// A bid names three places of a unit price. With more it would not come to its total.
constexpr int s_preisStellen = 3;

bool Y_LvTabEntryPreis::ChangeArtikelPreisTo(Y_LumoAnsicht ansicht, const Y_Currency& genau, bool& changed) {
  // Rounded before the comparison: 1.23456 becomes 1.235, and entering it again is no change.
  const Y_Currency preis = genau.Round(s_preisStellen);
  changed = false;
  // The unit price of a split one is the sum of its shares and would be overwritten by the next
  // computing.
  if (IsSplit()) return false;
  return preis == GetArtikelPreis(ansicht) ||
         Modify(ansicht, preis, changed, [](Seite& seite, Y_Currency wert) { seite.ArtikelPreis = wert; });
}

bool Y_LvTabEntryPreis::ChangePreisAnteilTo(Y_LumoAnsicht ansicht, const Y_Currency& genau, int index, bool& changed) {
  const Y_Currency anteil = genau.Round(s_preisStellen);
  changed = false;
  if (!IsValidSplitIdx(index)) return false;
  const auto setze = [&](Seite& seite, Y_Currency wert) { seite.PreisAnteile[std::size_t(index)] = wert; };
  // Only the share is set here. The unit price follows in Berechne: shares of 1.50 and 2.25 make
  // 3.75.
  return anteil == GetPreisAnteil(ansicht, index) || Modify(ansicht, anteil, changed, setze);
}

bool Y_LvTabEntryPreis::ChangeRabattBetragTo(Y_LumoAnsicht ansicht, const Y_Currency& betrag, bool& changed) {
  // A zero means no discount at all, not one of 0.00 entered by hand.
  if (betrag.IsZero()) return ChangeRabattProzentTo(ansicht, changed);
  changed = false;
  // The same amount is still a change if it came from a percentage until now, because from here on
  // it is fixed.
  if (m_rabattBasis.IsHandEingabe() && betrag == GetRabattBetrag(ansicht)) return true;
  return Modify(ansicht, betrag, changed, [&](Seite& seite, Y_Currency wert) {
    // Set within the setter, so it is in force when the amounts are computed and stays as it was
    // if the conversion fails.
    m_rabattBasis = Y_AtRabattBasis::Handeingabe();
    seite.RabattBetrag = wert;
  });
}

// It is the discount that is converted, not the total.
bool Y_LvTabEntryPreis::ChangePauschalPreisTo(Y_LumoAnsicht ansicht, const Y_Currency& gesamtPreis, bool& changed) {
  changed = false;
  if (m_rabattBasis.IsOhnePrzSatz() && gesamtPreis == GetGesamtPreis(ansicht)) return true;
  // For a basic price of 100 and a total of 90 the discount is 10. At a rate of 0.9 it is 9 for
  // the partner, whose total is then 90 less 9, so 81. Berechne takes the discount back from these
  // totals.
  return Modify(ansicht, GetGrundPreis(ansicht) - gesamtPreis, changed, [&](Seite& seite, Y_Currency rabatt) {
    m_rabattBasis = Y_AtRabattBasis::OhnePrzSatz();
    seite.GesamtPreis = seite.GrundPreis - rabatt;
  });
}

bool Y_LvTabEntryPreis::SetRabattProzent(const Y_AtRabattBasis& basis, double prozent) {
  // Basis and percentage must both be in place before the computing, which turns them into the
  // amounts. The percentage is the same for both sides.
  m_rabattBasis = basis;
  m_mandant.RabattProzent = prozent;
  if (m_umrechnen) m_gp.RabattProzent = prozent;
  AktualisierePreisDaten();
  return true;
}
bool Y_LvTabEntryPreis::ChangeRabattProzentTo(Y_LumoAnsicht ansicht, double prozent, bool& changed) {
  changed = false;
  if (!YIsBetrag(prozent)) return false;
  // What is as good as zero removes the discount, so no basis with an empty percentage remains.
  if (AreDoublesEqual(0, prozent)) return ChangeRabattProzentTo(ansicht, changed);
  // An equal percentage that was only derived from an amount is a change too: from now on it is
  // the given figure.
  changed = !m_rabattBasis.IsArtikelRabatt() || !AreDoublesEqual(GetRabattProzent(ansicht), prozent);
  return !changed || SetRabattProzent(Y_AtRabattBasis::ArtikelRabatt(), prozent);
}
bool Y_LvTabEntryPreis::ChangeRabattProzentTo(Y_LumoAnsicht, bool& changed) {
  // The view does not matter, as the discount goes from both sides. Without one there is nothing
  // to do, which is a success.
  changed = HasGrundPreisAnpassung();
  return !changed || SetRabattProzent(Y_AtRabattBasis::KeineRabattierung(), 0);
}

bool Y_LvTabEntryPreis::ChangeRabattierungTo(Y_LumoAnsicht ansicht, const Y_Modification& aenderung, bool& changed) {
  // Computed only where the value is an amount; a percentage must not be rounded to the currency.
  const auto betrag = [&] { return Y_Preis(aenderung.wert, GetWaehrung(ansicht)).GetValue(); };
  switch (aenderung.art) {
    case Y_Modification::Betrag: return ChangeRabattBetragTo(ansicht, betrag(), changed);
    case Y_Modification::Prozent: return ChangeRabattProzentTo(ansicht, aenderung.wert, changed);
    case Y_Modification::Pauschal: return ChangePauschalPreisTo(ansicht, betrag(), changed);
    default: return changed = false;
  }
}

// Both amounts are given, so no rate is needed, and they are not rounded to the places of a unit
// price. A category gets its sums this way.
bool Y_LvTabEntryPreis::SetArtikelPreis(const Y_Currency& gp, const Y_Currency& mandant) {
  if (IsSplit()) return false;
  m_mandant.ArtikelPreis = mandant;
  if (m_umrechnen) m_gp.ArtikelPreis = gp;
  return AktualisierePreisDaten();
}

// Computes the unit price, or each share, by its own formula. Three shares need three formulas,
// and with too few nothing is changed. Only the side asked for is computed, without converting to
// the other one.
bool Y_LvTabEntryPreis::AdaptArtikelPreis(Y_LumoAnsicht ansicht, const Y_LvPreisKalkSettings& formeln,
                                          const Y_PreisVarList& variablen, Y_Error& error) {
  Seite& seite = GetSeite(ansicht);
  const std::span<Y_Currency> ziele = IsSplit() ? std::span(seite.PreisAnteile) : std::span(&seite.ArtikelPreis, 1);
  const int noetig = std::max(int(ziele.size()), 1);  // no shares ask for one too
  if (formeln.Anzahl() < noetig)
    return YFail(error, L"ERF_ERR_LV_FORMELN_FEHLEN", {MakeString(noetig), MakeString(formeln.Anzahl())});
  bool erfolg = true;
  for (int i = 0; Y_Currency & ziel : ziele) {
    Y_LStringW formel;
    formeln.GetAt(i++, formel);
    Y_Preis ergebnis(0.0, seite.Waehrung);
    // A formula that fails leaves its target at the old price, and the others are still computed.
    // So a false can come with some prices already new.
    if (Y_FormelBerechner::GetFormelErgebnis(Y_LvPreisFormel(formel), variablen, ergebnis, error)) ziel = ergebnis;
    else erfolg = false;
  }
  Berechne(seite);
  return erfolg;
}

// ---- Sums and zeros

bool Y_LvTabEntryPreis::AddArtikelPreis(const Y_LvTabEntryPreis& other) {
  m_mandant.ArtikelPreis += other.GetArtikelPreis(s_mandant);
  if (m_umrechnen) m_gp.ArtikelPreis += other.GetArtikelPreis(s_gp);
  return true;
}
bool Y_LvTabEntryPreis::AddPreisAnteile(const Y_LvTabEntryPreis& other) {
  // Shares are added place by place, so both prices must be split alike. Otherwise nothing is
  // added.
  if (m_anzSplit != other.m_anzSplit) return false;
  for (std::size_t i = 0; i < m_mandant.PreisAnteile.size(); ++i) {
    m_mandant.PreisAnteile[i] += other.GetPreisAnteile(s_mandant)[i];
    if (m_umrechnen) m_gp.PreisAnteile[i] += other.GetPreisAnteile(s_gp)[i];
  }
  return true;
}

bool Y_LvTabEntryPreis::SetArtikelPreisToZeroValue() {
  // Basic price, discount and total keep their old values until the next computing.
  m_mandant.ArtikelPreis = m_gp.ArtikelPreis = {};
  return true;
}
bool Y_LvTabEntryPreis::SetPreisAnteileToZeroValue() {
  // This also brings the lists to the length that m_anzSplit asks for, so it has to follow a
  // change of the number: 3 gives three zeros on both sides, a negative number none.
  m_mandant.PreisAnteile = m_gp.PreisAnteile = Anteile(std::size_t(std::max(m_anzSplit.GetValue(), 0)));
  return true;
}
void Y_LvTabEntryPreis::SetAnzEpSplit(const X_Int32& anzahl) {
  // The same number keeps the shares with their amounts.
  if (std::exchange(m_anzSplit, anzahl) != anzahl) SetPreisAnteileToZeroValue();
}
bool Y_LvTabEntryPreis::SetToZeroValue() {
  // Currencies, m_umrechnen and the observer are not among these values and stay.
  static_cast<Werte&>(m_mandant) = static_cast<Werte&>(m_gp) = {};
  m_rabattBasis = Y_AtRabattBasis::KeineRabattierung();
  m_anzSplit = {};
  return true;
}

bool Y_LvTabEntryPreis::SetEntryData(const Y_ExchangeItemClass& daten, const Y_MultiState&, Y_Error& error) {
  const bool gelesen = YReadSplit(daten, L"preis", m_anzSplit, error);
  // The shares are set even if the reading failed, so their number fits m_anzSplit in any case.
  // The order of the two operands sees to that.
  return SetPreisAnteileToZeroValue() && gelesen;
}

// ---- Storage and exchange

void Y_LvTabEntryPreis::KopfFields(Y_Fields& f) {
  // Archive and exchange share these fields, so a change of name or order here touches both stored
  // forms.
  f(L"needconversion", m_umrechnen);
  f(L"rabattbasis", m_rabattBasis, f.Required);
  for (Seite* const seite : {&m_gp, &m_mandant}) {
    // The partner's names differ by this prefix, as in gpartikelpreis and artikelpreis.
    const Y_LStringW wessen = seite == &m_gp ? Y_LStringW(L"gp") : Y_LStringW();
    f(wessen + L"artikelpreis", seite->ArtikelPreis, f.Required);
    f(wessen + L"grundpreis", seite->GrundPreis);
    f(wessen + L"rabattbetrag", seite->RabattBetrag);
    f(wessen + L"rabattprozent", seite->RabattProzent, f.Required);
    f(wessen + L"gesamtpreis", seite->GesamtPreis, f.Required);
  }
}

void Y_LvTabEntryPreis::Fields(Y_Fields& f) {
  f.Version(StaticClassName(), 2);
  KopfFields(f);
  // The number stands before the shares, because both lists are read with it.
  f({}, m_anzSplit);
  YAnteilFields(f, m_anzSplit, m_gp.PreisAnteile, Y_Currency());
  YAnteilFields(f, m_anzSplit, m_mandant.PreisAnteile, Y_Currency());
  if (!f.IsLoading() || !f.HasFailed()) return;
  SetToZeroValue();
  f.Fail();  // the whole record, also for a discount basis that is unknown: nobody may bid 0.00 for that
}

bool Y_LvTabEntryPreis::ToExchangeItem(Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) const {
  Y_ExchangeItemClass* const ziel = YItemClass(item);
  if (!ziel) return false;
  auto f = Y_Fields::ToItem(ziel, info);
  // The same method reads and writes, hence not const. Here it only writes the fields out.
  const_cast<Y_LvTabEntryPreis*>(this)->KopfFields(f);
  ziel->AddItem(L"usesplit", m_anzSplit);
  const auto schreibe = [&](const Y_LStringW& key, const Seite& seite) {
    auto& liste = ziel->AddNew<Y_ExchangeItemSequence>(key);
    for (const Y_Currency anteil : seite.PreisAnteile) liste.AddItem(L"anteil", anteil);
  };
  schreibe(L"gpeppreisanteile", m_gp);
  schreibe(L"eppreisanteile", m_mandant);
  return true;
}

bool Y_LvTabEntryPreis::FromExchangeItem(const Y_ExchangeItem* item, Y_ExchangeContainerInfo* info) {
  return YReadItem(item, [&] {
    auto f = Y_Fields::FromItem(item, info);
    if (!f.HasFailed()) KopfFields(f);
    if (f.HasFailed()) return false;
    // Old shares go first, so an item without a split leaves none behind.
    SetAnzEpSplit({});
    int anzahl = 0;
    Anteile gp, mandant;
    const Y_ExchangeItemClass& quelle = *YItemClass(item);
    if (YReadValue(quelle, L"usesplit", anzahl)) {
      // Both lists are read aside and taken over together. If one is bad, the price does not end
      // up with shares on one side only.
      if (!YReadAnteile(quelle, L"gpeppreisanteile", anzahl, gp) ||
          !YReadAnteile(quelle, L"eppreisanteile", anzahl, mandant))
        return false;
      m_anzSplit = anzahl;
      m_gp.PreisAnteile = std::move(gp);
      m_mandant.PreisAnteile = std::move(mandant);
    }
    // The item may come from a bill with other currencies. The shares must be in by now, since
    // they are converted too.
    FolgeWaehrungen();
    return true;
  });
}
