/*
 * Sends the typed visits of all entry kinds to the one VisitEntry and provides the walks that feed
 * it. A walk calls Visit on a position or child, which comes back here as the matching typed visit
 * and goes on to VisitEntry with the bit of its kind. VisitPositions and VisitChildren leave the
 * walking to Y_LumoVisitorHelper and collect an error; the VisitAll pair carries on after a
 * failure and merges the answers. GetChildren supplies the list for VisitAllChildren.
 */
#include "lumo/entries/YAnyEntryVisitor.h"

#include "lumo/entries/YArtikelEntry.h"
#include "lumo/entries/YFreeArtikelEntry.h"
#include "lumo/entries/YFreePositionEntry.h"
#include "lumo/entries/YKonstruktionsEntry.h"
#include "lumo/entries/YKonstruktionsVarEntry.h"
#include "lumo/entries/YSumPosTabEntry.h"
#include "lumo/entries/YSumZubehoerEntry.h"
#include "lumo/entries/YTechnikArtikelEntry.h"
#include "lumo/entries/YTextEntry.h"
#include "lumo/entries/YUmbruchEntry.h"
#include "lumo/entries/YZwSumEntry.h"
#include "lumo/import/YImportedFolgeZubehoerEntry.h"
#include "lumo/import/YImportedPosExtensionEntry.h"
#include "lumo/import/YImportedPositionEntry.h"
#include "lumo/import/YImportedSubPositionEntry.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/production/YTechnikStueckListEntry.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YFolgeZubehoerListe.h"
#include "lumo/subentries/YFreeZubehoerEntry.h"
#include "lumo/subentries/YPosExtensionListe.h"
#include "lumo/subentries/YStueckListEntry.h"
#include "lumo/subentries/YSumFolgeZubehoerEntry.h"
#include "lumo/subentries/YTechnikZubehoerEntry.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/subentries/YZubehoerListe.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"
#include "platform/core/YHostCall.h"

// The bare Kind in the call is the bit constant inherited from Y_EntryKinds, while Y_##Kind is the
// class. The null test must stay in front, since VisitEntry takes a reference.
#define Y_VISIT(Kind) \
  bool Y_AnyEntryVisitor::Visit##Kind(Y_##Kind* entry) { return entry && VisitEntry(*entry, Kind); }
Y_POSTABENTRY_KINDS(Y_VISIT)
#undef Y_VISIT

bool Y_AnyEntryVisitor::VisitPositions(const Y_PosTab* posTab, Y_Error& error, const IWorkerThread* thread) {
  return posTab && Y_LumoVisitorHelper::ForEachZeile(*posTab, [&](IPositionEntry& position) {
           // Tested before the visit, so an aborted walk names no position in error.
           if (YHasToAbort(thread)) return false;
           return YNamed(position.Visit(*this), error, &position);
         });
}

bool Y_AnyEntryVisitor::VisitChildren(IPosTabEntry& entry, Y_Error& error) {
  return Y_LumoVisitorHelper::VisitChildEntrys(&entry, *this, error);
}

bool Y_AnyEntryVisitor::VisitAllPositions(const Y_PosTab* posTab) {
  if (!posTab) return false;
  bool ok = true;
  Y_LumoVisitorHelper::ForEachZeile(*posTab, [&](IPositionEntry& position) {
    // &= evaluates the visit even when ok is already false, where ok && Visit() would skip it.
    // Answers of true, false, true give false with three positions visited.
    ok &= position.Visit(*this);
    return true;
  });
  return ok;
}

bool Y_AnyEntryVisitor::VisitAllChildren(IPosTabEntry& entry) {
  bool ok = true;
  // GetChildren returns a vector of its own, so a child that removes itself from the entry's list
  // does not disturb this loop.
  for (IPosTabEntry* child : GetChildren(entry)) ok &= child->Visit(*this);
  return ok;
}

std::vector<IPosTabEntry*> Y_AnyEntryVisitor::GetChildren(IPosTabEntry& entry) {
  std::vector<IPosTabEntry*> children;
  const auto add = [&](const auto* list) {
    for (IPosTabEntry* child : *list) children.push_back(child);
  };
  // The static casts rely on these two tests. Extensions come before accessories, and an entry
  // that is neither position nor accessory yields an empty vector.
  if (entry.IsPosition()) {
    add(static_cast<IPositionEntry&>(entry).GetPosExtensionListe());
    add(static_cast<IPositionEntry&>(entry).GetZubehoerListe());
  }
  if (entry.IsZubehoer()) add(static_cast<IZubehoerEntry&>(entry).GetFolgeZubehoerListe());
  return children;
}
