/*
 * Adds up working minutes in three lists: by workplace, by cost centre and by both together. The
 * public calls store the calculation schema before the walk starts, because its factors go into
 * each raw time. For a counted entry, AddZeiten turns the single times into minutes and adds them
 * to the matching lines, which are created on first use. The wage variant changes only whether
 * times from the technique module reach the workplace list.
 */
#include "lumo/production/YPosTabZeitenErmittler.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/entries/IPositionEntry.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/production/YPosTabEntryZeit.h"
#include "platform/trade/YMenge.h"

bool Y_PosTabZeitenErmittler::DoWork(IBeleg* beleg) {
  if (!beleg) return false;
  m_kalkSchema = beleg->GetKalkulationsSchema();
  return VisitPosTab(beleg->GetPositionsDaten());
}

bool Y_PosTabZeitenErmittler::DoWork(IPositionEntry* position, const Y_KalkSchema& schema) {
  if (!position) return false;
  m_kalkSchema = schema;
  return VisitMitIdentifikation(*position);
}

double Y_PosTabZeitenErmittler::GetRohzeit(const Y_EinzelZeit* zeit) const {
  if (!zeit) return 0;
  // Stays 1 unless the schema supplies a factor. With 10 minutes, 2 workers and a factor of 1.5
  // the result is 30.
  double faktor = 1;
  m_kalkSchema.GetFertFaktorByKid(zeit->GetKostenStelleId(), faktor);
  return zeit->GetRuestZeitAbhVorgabeZeit().GetArbeitsMinuten() * zeit->GetArbeiterAnzahl() * faktor;
}

bool Y_PosTabZeitenErmittler::AddZeiten(IPosTabEntry* entry, int pieces, bool mitTechnikZeiten) {
  if (!entry) return false;
  const auto zeiten = entry->CreateZeitenBearbeiter();
  if (!zeiten) return YFail(GetError(), L"ERF_ERR_ZEITENBEARBEITER_CREATION_FAILED", *entry);
  const double menge = entry->GetMenge().GetValue();
  for (const Y_EinzelZeit& zeit : zeiten->GetEinzelZeiten()) {
    // A raw time of 30 minutes, a quantity of 2 and 3 pieces give 180 minutes.
    const double minuten = GetRohzeit(&zeit) * menge * pieces;
    KostenstelleVon(zeit).minuten += minuten;
    KstJeAplVon(zeit).minuten += minuten;
    // Has to come after the two cost centre sums, which take these times in either case.
    if (zeit.IsAusTechnik() && !mitTechnikZeiten) continue;
    Y_EinzelZeit& platz = ArbeitsPlatzVon(zeit);
    platz.SetVorgabeZeit(platz.GetVorgabeZeit() + Y_ArbeitsZeit(minuten));
  }
  return true;
}

Y_EinzelZeit& Y_PosTabZeitenErmittler::ArbeitsPlatzVon(const Y_EinzelZeit& zeit) {
  if (Y_EinzelZeit* platz = m_jeArbeitsPlatz.pFind(&Y_EinzelZeit::ElementNumber, zeit.ElementNumber())) return *platz;
  auto platz = std::make_unique<Y_EinzelZeit>(zeit);
  // The copy brings along the time of its source, which the caller is about to add in weighted
  // form; without the reset it would count twice.
  platz->SetVorgabeZeit(Y_ArbeitsZeit());
  platz->SetRuestZeitFaktor({});  // the sum holds the times for setting up
  return *m_jeArbeitsPlatz.AddSorted(std::move(platz), &Y_EinzelZeit::ElementNumber);
}

Y_KstZeitenEntry& Y_PosTabZeitenErmittler::KostenstelleVon(const Y_EinzelZeit& zeit) {
  const Y_LStringW nummer = zeit.GetKostenStelleNr();
  if (auto* zeile = m_jeKostenstelle.pFindNCString(&Y_KstZeitenEntry::kostenstelleNr, nummer)) return *zeile;
  const Y_AtMontageArt art = zeit.GetMontageArt();  // that of the first time names the line
  auto zeile = std::make_unique<Y_KstZeitenEntry>(Y_KstZeitenEntry{
      zeit.GetKostenStelleId(), nummer, zeit.GetKostenStelleBez(), art.IsInFertigung() ? Y_LStringW() : art.GetT()});
  return *m_jeKostenstelle.AddSorted(std::move(zeile), &Y_KstZeitenEntry::kostenstelleNr, Y_LessNoCase());
}

Y_KstJeAplZeitenEntry& Y_PosTabZeitenErmittler::KstJeAplVon(const Y_EinzelZeit& zeit) {
  const Y_LStringW kostenstelle = zeit.GetKostenStelleNr();
  const Y_LStringW platz = PadWithZeros(MakeString(zeit.GetArbeitsPlatzNr()), 3);
  // Compares the two numbers separately, since the joined sort text can coincide: "1" with "1000"
  // and "11" with "000" both give "11000".
  for (Y_KstJeAplZeitenEntry* zeile : m_jeKstJeApl)
    if (zeile->arbeitsPlatzNr == platz && zeile->kostenstelleNr.CompareNoCase(kostenstelle) == 0) return *zeile;
  auto zeile =
      std::make_unique<Y_KstJeAplZeitenEntry>(Y_KstJeAplZeitenEntry{zeit.GetKostenStelleId(), kostenstelle, platz});
  const auto sortierText = [](const Y_KstJeAplZeitenEntry& z) { return z.kostenstelleNr + z.arbeitsPlatzNr; };
  return *m_jeKstJeApl.AddSorted(std::move(zeile), sortierText, Y_LessNoCase());
}

bool Y_PosTabLohnKostenErmittler::Zaehle(IPosTabEntry& entry, int stueck) {
  // Entries of other kinds pass their technique times on to the workplaces, however their purchase
  // price is made.
  const bool konstruiert = entry.IsKonstruktionsEntry() || entry.IsKonstruktionsVarEntry() || entry.IsAnbauEntry();
  return AddZeiten(&entry, stueck, !konstruiert || entry.DependsEkOnZeiten());
}
