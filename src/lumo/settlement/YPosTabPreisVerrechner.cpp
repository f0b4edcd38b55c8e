/*
 * Spreads an amount or a percentage over the prices of entries and accounts for the cents lost by
 * rounding. VerrechneBetrag sums up the entries, spreads the amount by size or evenly, then sums
 * up again and lets AdaptZielwert put the difference on a single entry. VerrechneAnteil only
 * scales and hands the difference back. Both work through Posten, which pairs an entry with its
 * price editor and the piece count above it, so that a change per piece can be worked out from a
 * change of the document's sum.
 */
#include "lumo/settlement/YPosTabPreisVerrechner.h"

#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YPosTabEntryBasis.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/prices/YPreisAufbau.h"
#include "lumo/subentries/YPosTabEntryListe.h"
#include "platform/trade/YProzent.h"

namespace {
// Of all pieces of an entry and of those below it, as far as they count
Y_Currency GetGezaehltenPreis(IPosTabEntry& entry, Y_LumoAnsicht ansicht) {
  Y_Currency preis = YZaehlt(entry) ? entry.GetEigenAnteilEinzelPreis(ansicht) : Y_Currency();
  for (IPosTabEntry* const kind : Y_AnyEntryVisitor::GetChildren(entry))
    if (!kind->IsSummiertesZubehoer()) preis += GetGezaehltenPreis(*kind, ansicht);
  // Pieces multiply on the way up: 2 pieces at 10 of their own, each with a child of 3 pieces at
  // 5, give (10 + 15) * 2 = 50.
  return preis * entry.GetStueck();
}

// What takes the cents that rounding leaves: of those with the fewest pieces, the last of the largest. A free window
// takes none, but its shutter does.
void SucheFuerRest(IPosTabEntry& entry, Y_LumoAnsicht ansicht, IPosTabEntry*& fuerRest) {
  // Pairs compare by their first part, so the negated piece count decides before the price: 1
  // piece at 20 ranks above 4 pieces at 100, as (-1, 20) is greater than (-4, 100). Few pieces
  // matter because a cent more per piece changes the sum by one cent for each of them.
  const auto platz = [&](IPosTabEntry& bezahlter) {
    const Y_Currency preis = GetGezaehltenPreis(bezahlter, ansicht) * YStueckImBeleg(bezahlter.GetOwner());
    return std::pair(-YStueckImBeleg(&bezahlter), preis.Abs());
  };
  if (GetGezaehltenPreis(entry, ansicht).IsZero()) return;
  if (YZaehlt(entry) && !entry.GetEigenAnteilEinzelPreis(ansicht).IsZero()) {
    if (!fuerRest || platz(entry) >= platz(*fuerRest)) fuerRest = &entry;
    return;
  }
  for (IPosTabEntry* const kind : Y_AnyEntryVisitor::GetChildren(entry))
    if (!kind->IsSummiertesZubehoer()) SucheFuerRest(*kind, ansicht, fuerRest);
}
}  // namespace

bool Y_PosTabPreisVerrechner::CanHavePreis(const IPosTabEntry* entry) {
  return entry && entry->GetStueck() != 0 && entry->GetMenge().GetValue() != 0 && !entry->IsVkUnterdrueckt();
}

struct Y_PosTabPreisVerrechner::Posten {
  IPosTabEntry& entry;
  const Y_LumoAnsicht ansicht;
  std::unique_ptr<Y_PreisAufbau> preis;
  // Leaves out the pieces of the entry itself, which GetGesamt has already multiplied in.
  int faktor = YStueckImBeleg(entry.GetOwner());  // the pieces of all entries above it

  Y_Currency GetGesamt() const { return GetGezaehltenPreis(entry, ansicht); }
  Y_Currency GetBeitrag() const { return GetGesamt() * faktor; }

  // By the price of its own article: with its total price the options below it would change too.
  bool ChangeBeitragBy(Y_Currency betrag) const {
    // Turns a change of the sum into one per piece: 12.00 for an entry of 2 pieces below 3 others
    // is 12.00 / 6 = 2.00. Widened before multiplying, so that the product does not overflow an
    // int. An entry without pieces gives 0, and the change is refused instead of dividing by it.
    const std::int64_t stueck =
        std::int64_t(entry.GetStueck()) * (faktor ? faktor : 1);  // an owner without pieces may get some
    bool changed = false;
    return stueck && preis->ChangeArtikelStueckPreisTo(preis->GetArtikelStueckPreis() + betrag / stueck, changed);
  }

  // By the price of all that it consists of. A surcharge on demand keeps its price, and the entry would take its share;
  // one that is free takes none.
  bool ScaleBeitragTo(Y_Currency ziel) const {
    // Compared before scaling, which changes both sides. The contribution must not be zero, as the
    // next line divides by it; SpreadNachGroesse sees to that.
    const bool mitOptionen = preis->GetGesamtPreis() != GetGesamt();
    if (!preis->ChangeGesamtPreisByFaktor(ziel.ToDouble() / GetBeitrag().ToDouble(), false)) return false;
    if (mitOptionen && !preis->GetArtikelStueckPreis().GetValue().IsZero()) ChangeBeitragBy(ziel - GetBeitrag());
    return true;
  }
};

struct Y_PosTabPreisVerrechner::Summen {
  Y_Currency summe, absolut;
};

Y_PosTabPreisVerrechner::Y_PosTabPreisVerrechner(Y_LumoAnsicht ansicht, const Y_PosTab* posTab)
    : m_ansicht(ansicht), m_waehrung(posTab ? posTab->GetWaehrung(ansicht) : nullptr) {}

Y_Currency Y_PosTabPreisVerrechner::Runde(double betrag) const { return Y_Preis(betrag, m_waehrung); }

auto Y_PosTabPreisVerrechner::Open(IPosTabEntry& entry) -> std::optional<Posten> {
  auto preis = YAlsBearbeiter<Y_PreisAufbau>(entry.CreatePreisBearbeiter(m_ansicht, Y_PosTabEntryPreis::Default()));
  if (!preis) return Refuse(entry), std::nullopt;
  preis->SetAnteilig();
  return Posten{entry, m_ansicht, std::move(preis)};
}

bool Y_PosTabPreisVerrechner::Refuse(const IPosTabEntry& entry) {
  return YFail(m_error, L"ERF_ERR_PREISBEARBEITER_CREATION_FAILED", {entry.GetKurzBez()});
}

// Adds up the same contributions as SumUp, but opens no price editors and so cannot fail.
Y_Currency Y_PosTabPreisVerrechner::BerechneGesamtSumme(const Y_PosTabEntryListe& entries) const {
  Y_Currency summe;
  for (IPosTabEntry* const entry : entries)
    summe += GetGezaehltenPreis(*entry, m_ansicht) * YStueckImBeleg(entry->GetOwner());
  return summe;
}

// Opens each entry once before prices are changed, so an entry without a price editor is noticed
// while all is still as it was. The second sum ignores signs: 100 and -100 cancel out to 0 in the
// first, but still give 200 to spread by.
auto Y_PosTabPreisVerrechner::SumUp(const Y_PosTabEntryListe& entries) -> std::optional<Summen> {
  Summen summen;
  for (IPosTabEntry* const entry : entries) {
    const auto posten = Open(*entry);
    if (!posten) return {};
    const Y_Currency beitrag = posten->GetBeitrag();
    summen.summe += beitrag;
    summen.absolut += beitrag.Abs();
  }
  return summen;
}

bool Y_PosTabPreisVerrechner::VerrechneBetrag(const Y_PosTabEntryListe& entries, const Y_Currency& betrag,
                                              Y_Currency& rest) {
  // Returns without touching rest, as AdaptZielwert does when the sum is met exactly; a caller
  // that reads it must set it to zero first.
  if (betrag.IsZero() || entries.IsEmpty()) return true;
  const auto vorher = SumUp(entries);
  if (!vorher) return false;
  const bool verteilt =
      vorher->absolut.IsZero() ? SpreadGleich(entries, betrag) : SpreadNachGroesse(entries, betrag, vorher->absolut);
  return verteilt && AdaptZielwert(entries, vorher->summe + betrag, rest);
}

bool Y_PosTabPreisVerrechner::SpreadGleich(const Y_PosTabEntryListe& entries, Y_Currency betrag) {
  const auto offene = std::ranges::count_if(entries, CanHavePreis);
  if (!offene) return YFail(m_error, L"ERR_LUMO_GESAMTPREIS_AENDERN");
  for (IPosTabEntry* const entry : entries) {
    const auto posten = Open(*entry);
    if (!posten) return false;
    // Entries that can have no price are neither counted nor changed. Each share is rounded alike:
    // 10.00 over 3 entries is 3.33 each, and the missing 0.01 is left to AdaptZielwert.
    if (CanHavePreis(entry) && !posten->ChangeBeitragBy(Runde(betrag.ToDouble() / double(offene))))
      return YFail(m_error, L"ERR_LUMO_GESAMTPREIS_AENDERN");
  }
  return true;
}

bool Y_PosTabPreisVerrechner::SpreadNachGroesse(const Y_PosTabEntryListe& entries, Y_Currency betrag,
                                                Y_Currency summe) {
  for (IPosTabEntry* const entry : entries) {
    const auto posten = Open(*entry);
    if (!posten) return false;
    const Y_Currency beitrag = posten->GetBeitrag();
    if (!beitrag.IsZero()) {
      // Sizes without sign make the shares add up even with negative prices: 30 over 100 and -50
      // is shared as 20 and 10, giving 120 and -40, whose sum has risen from 50 to 80.
      const Y_Currency anteil = Runde(betrag.ToDouble() * (beitrag.Abs().ToDouble() / summe.ToDouble()));
      if (!posten->ScaleBeitragTo(beitrag + anteil)) return Refuse(*entry);
    } else {  // an option stays as dear as the others, and takes nothing of the amount; what is free stays so
      // With 30 spread over sizes of 150, an option is scaled by 1.2.
      const double faktor = YOptionVon(*entry) ? 1 + betrag.ToDouble() / summe.ToDouble() : 1;
      if (!posten->preis->ChangeGesamtPreisByFaktor(faktor, false)) return Refuse(*entry);
    }
  }
  return true;
}

bool Y_PosTabPreisVerrechner::AdaptZielwert(const Y_PosTabEntryListe& entries, Y_Currency ziel, Y_Currency& rest) {
  const auto summen = SumUp(entries);
  if (!summen) return false;
  const Y_Currency zuViel = summen->summe - ziel;
  if (zuViel.IsZero()) return true;
  IPosTabEntry* fuerRest = nullptr;
  for (IPosTabEntry* const entry : entries) SucheFuerRest(*entry, m_ansicht, fuerRest);
  const auto posten = fuerRest ? Open(*fuerRest) : std::nullopt;
  rest = zuViel.Abs();
  // The entry must be worth more than the whole difference, in either direction; otherwise it is
  // left alone and the full difference is returned as rest.
  if (!posten || posten->GetBeitrag().Abs() <= rest) return true;  // it would end at nothing, or beyond
  const Y_Currency soll = posten->GetBeitrag() - zuViel;
  // Read back after the change, because the price per piece is rounded again and may miss the
  // target; if the change is refused, rest keeps the full difference.
  if (posten->ChangeBeitragBy(-zuViel)) rest = (soll - posten->GetBeitrag()).Abs();
  return true;
}

bool Y_PosTabPreisVerrechner::VerrechneAnteil(const Y_PosTabEntryListe& entries, const Y_Prozent& prozent,
                                              Y_Currency& rest) {
  if (prozent.GetValue() == 0 || entries.IsEmpty()) return true;
  // Exactly -100 is allowed and gives a factor of 0.
  if (prozent.GetValue() < -100) return YFail(m_error, L"ERF_ERR_PREIS_RAB_GROESSER_100");
  const auto vorher = SumUp(entries);
  if (!vorher) return false;
  const double faktor = 1 + prozent.GetValue() / 100;
  // Starts at the rounded target and loses each new contribution, so what remains has a sign:
  // three entries of 0.33 raised by 10 percent should give 1.09, and if each ends at 0.36, 0.01 is
  // lacking. A negative value means that the sum came out too high.
  Y_Currency fehlt = Runde(vorher->summe.ToDouble() * faktor);
  for (IPosTabEntry* const entry : entries) {
    const auto posten = Open(*entry);
    if (!posten) return false;
    if (!posten->preis->ChangeGrundPreisByFaktor(faktor, false)) return Refuse(*entry);
    fehlt -= posten->GetBeitrag();
  }
  rest = fehlt;
  return true;
}
