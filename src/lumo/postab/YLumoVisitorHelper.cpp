/*
 * Walks the entries of a position table, one list at a time or down the whole tree, and hands each
 * to a visitor or a function. The walks rest on Alle, which runs over a single list, while
 * AlleZubehoere and AlleKinder choose the lists that stand below an entry. An answer of false
 * travels back through these layers and ends the whole walk, not just the current branch. The two
 * remaining methods build on this order or on the table itself: one sorts variants behind the
 * other lines, one gathers names for a hint.
 */
#include "lumo/postab/YLumoVisitorHelper.h"

#include "lumo/postab/YPosTab.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "platform/core/YContains.h"
#include "platform/core/YError.h"
#include "platform/trade/YVisitor.h"

namespace {

// By index, since a visit may add entries to the list or take some out, its own and others before it.
template <class Liste, class Besuch>
bool Alle(const Liste& liste, Besuch besuch) {
  // These pointers are only compared, since a visited entry may no longer exist.
  std::vector<const IPosTabEntry*> besuchte;
  besuchte.reserve(std::size_t(liste.Anzahl()));
  for (int i = 0; IPosTabEntry* const entry = liste.pElement(i);) {
    const int anzahl = liste.Anzahl();
    besuchte.push_back(entry);
    if (!besuch(*entry)) return false;
    ++i;
    // Only a shrunken list needs a new place. With A, B, C, a visit to B that takes out A leaves
    // B, C and i at 2; C is not among the visited, B is, so i falls to 1 and C comes next instead
    // of being skipped.
    if (liste.Anzahl() >= anzahl) continue;
    // Go on behind the last visited one that is still there.
    for (i = std::min(i, liste.Anzahl()); i > 0 && !YContains(besuchte, liste.pElement(i - 1));) --i;
  }
  return true;
}

template <class Besuch>
bool AlleZubehoere(IPosTabEntry& entry, Besuch besuch) {
  // The kind decides the cast, so it has to be asked first; what is neither accessory nor position
  // has no list here and counts as success.
  if (entry.IsZubehoer()) return Alle(*static_cast<IZubehoerEntry&>(entry).GetFolgeZubehoerListe(), besuch);
  return !entry.IsPosition() || Alle(*static_cast<IPositionEntry&>(entry).GetZubehoerListe(), besuch);
}

template <class Besuch>
bool AlleKinder(IPosTabEntry& entry, Besuch besuch) {
  if (entry.IsPosition() && !Alle(*static_cast<IPositionEntry&>(entry).GetPosExtensionListe(), besuch)) return false;
  return AlleZubehoere(entry, besuch);
}

}  // namespace

bool Y_LumoVisitorHelper::VisitPosTabEntrys(Y_PosTab* posTab, IPosTabEntryVisitor& visitor, Y_Error& error,
                                            const Y_Visitor* worker) {
  // The worker is asked before each entry, so an abort leaves the rest unvisited.
  return posTab && Alle(*posTab, [&](IPosTabEntry& entry) {
           return !(worker && worker->HasToAbort()) && YNamed(entry.Visit(visitor), error, &entry);
         });
}

bool Y_LumoVisitorHelper::VisitChildEntrys(IPosTabEntry* entry, IPosTabEntryVisitor& visitor, Y_Error& error) {
  // Goes down one level only; deeper ones are up to the visitor.
  return entry && AlleKinder(*entry, [&](IPosTabEntry& child) { return YNamed(child.Visit(visitor), error, &child); });
}

bool Y_LumoVisitorHelper::VisitPosChildEntrys(IPositionEntry* position, IPosTabEntryVisitor& visitor, Y_Error& error) {
  return VisitChildEntrys(position, visitor, error);
}

bool Y_LumoVisitorHelper::VisitSubPosChildEntrys(IZubehoerEntry* zubehoer, IPosTabEntryVisitor& visitor,
                                                 Y_Error& error) {
  return VisitChildEntrys(zubehoer, visitor, error);
}

std::vector<IPositionEntry*> Y_LumoVisitorHelper::GetVariantenZuletzt(const Y_PosTab& posTab) {
  std::vector<IPositionEntry*> zeilen(posTab.begin(), posTab.end());
  // Stable, so both groups keep their table order; only this copy of the pointers is rearranged.
  std::ranges::stable_partition(zeilen, [](const IPositionEntry* zeile) { return !zeile->IsKonstruktionsVarEntry(); });
  return zeilen;
}

bool Y_LumoVisitorHelper::ForEachZeile(const Y_PosTab& posTab, const std::function<bool(IPositionEntry&)>& besuch) {
  return Alle(posTab, [&](IPosTabEntry& entry) { return besuch(static_cast<IPositionEntry&>(entry)); });
}

bool Y_LumoVisitorHelper::ForEachZubehoer(IPosTabEntry& entry, const Besuch& besuch) {
  return AlleZubehoere(entry, besuch);
}

bool Y_LumoVisitorHelper::ForEachEntry(const Y_PosTab& posTab, const Besuch& besuch) {
  return Alle(posTab, [&](IPosTabEntry& entry) { return ForEachEntry(entry, besuch); });
}

bool Y_LumoVisitorHelper::ForEachEntry(IPosTabEntry& entry, const Besuch& besuch) {
  // The lists are read after the call, so children that it adds are visited too, and an entry
  // answered with true must still exist.
  return besuch(entry) && AlleKinder(entry, [&](IPosTabEntry& child) { return ForEachEntry(child, besuch); });
}

Y_Error Y_LumoVisitorHelper::GetUnzugeordnete(const Y_PosTab& posTab, Y_LumoAnsicht ansicht) {
  Y_String_Array namen;
  ForEachEntry(posTab, [&](IPosTabEntry& entry) {
    if (entry.IsImported() && YZaehlt(entry) && !entry.GetAuszuweisendenGesamtPreis(ansicht).IsZero())
      namen.AddTail(GetPosTabEntryIdentification(&entry));
    return true;
  });
  Y_Error hinweis;
  if (!namen.IsEmpty()) hinweis.AddTailErrKey(L"ERF_HINT_DRUCK_OHNE_ENTRY", {TokenListToString(namen, L", ")});
  return hinweis;
}
