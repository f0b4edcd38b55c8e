/*
 * Walks the rows of a table down to their children and hands the entries that count to Zaehle,
 * each with its number of pieces. The mode decides first whether an entry is met at all, then the
 * filter decides whether it is counted. A failed count ends the walk and its false travels up to
 * the caller, whereas a skipped entry reports true.
 */
#include "lumo/production/YPosTabZaehlVisitor.h"

#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/status/YPosTabEntryArt.h"
#include "lumo/subentries/YPosTabEntryListe.h"

void Y_PosTabZaehlVisitor::SetFilter(const Y_PosTabEntryListe* filter) {
  m_filter.reset();
  // Null leaves the filter unset and all entries count; an empty list sets an empty filter, and
  // none does.
  if (!filter) return;
  Y_Kid_Array kids;
  for (const IPosTabEntry* entry : *filter) kids.AddTail(entry->GetKid());
  m_filter.emplace(kids);
}

bool Y_PosTabZaehlVisitor::IsAusgelassen(const IPosTabEntry& entry) const {
  return YIsUnerwuenscht(entry, IsModeSet(MitAlternativen), IsModeSet(MitBedarf));
}

bool Y_PosTabZaehlVisitor::IsAusgelassen(const IPosTabEntry& entry, Kinds kind) const {
  // With Summiert the sum counts and the accessories in it are skipped further down, without it
  // the reverse, so that they do not count twice.
  if (kind == SumZubehoerEntry) return !IsModeSet(Summiert);
  if (kind == SumFolgeZubehoerEntry) return IsAusgelassen(entry) || !IsModeSet(Summiert);
  if (kind & (AnyZubehoer | AnyStueckListe))
    return IsAusgelassen(entry) || (entry.IsSummiertesZubehoer() && IsModeSet(Summiert));
  // An optional window counts when it is visited by itself, and its add-ons with it.
  if (kind == AnbauEntry) return IsAusgelassen(entry) && entry.GetOwner() && !IsAusgelassen(*entry.GetOwner());
  return !(kind & (AnyArtikel | SumPosTabEntry | KonstruktionsEntry | KonstruktionsVarEntry));
}

bool Y_PosTabZaehlVisitor::VisitMitIdentifikation(IPosTabEntry& entry) {
  return YNamed(IsAusgelassen(entry) || entry.Visit(*this), GetError(), &entry);
}

bool Y_PosTabZaehlVisitor::VisitPosTab(Y_PosTab* posTab) {
  return posTab && Y_LumoVisitorHelper::ForEachZeile(*posTab, [&](IPositionEntry& position) {
           if (HasToAbort()) return false;
           return YIsUnerwuenscht(YGetGezeigteArt(position), IsModeSet(MitAlternativen), IsModeSet(MitBedarf)) ||
                  VisitMitIdentifikation(position);
         });
}

// The pieces of an entry are for each piece of its owner. False also for one that hangs under no position.
bool Y_PosTabZaehlVisitor::CountWithOwners(IPosTabEntry& entry) {
  if (!YPositionVon(entry)) return false;
  const int stueck = IsModeSet(MitStueckzahl) ? YStueckImBeleg(&entry) : YStueckJePosition(entry);
  // An entry outside the filter is no failure, and the walk still goes on to its children, which
  // may be in the filter.
  return !NeedsToProcessEntry(entry.GetKid()) || Zaehle(entry, stueck);
}

bool Y_PosTabZaehlVisitor::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  // Leaving an entry out leaves out what hangs below it as well, without an error.
  if (IsAusgelassen(entry, kind)) return true;
  if (!CountWithOwners(entry)) return false;
  return !(kind & Parents) || !VisitsKinder() || VisitChildren(entry, GetError());
}
