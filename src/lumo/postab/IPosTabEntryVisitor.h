#pragma once
#include "lumo/fwd.h"
#include "platform/core/YObject.h"

// The concrete kinds of entries, in the order of the visitor's operations.
#define Y_POSTABENTRY_KINDS(K)                                                                       \
  K(TextEntry) K(ZwSumEntry) K(UmbruchEntry) K(SumPosTabEntry) K(FreePositionEntry) K(ArtikelEntry)   \
  K(TechnikArtikelEntry) K(FreeArtikelEntry) K(ZubehoerEntry) K(TechnikZubehoerEntry)                 \
  K(FreeZubehoerEntry) K(SumZubehoerEntry) K(SumFolgeZubehoerEntry) K(KonstruktionsEntry)             \
  K(KonstruktionsVarEntry) K(StueckListEntry) K(TechnikStueckListEntry) K(ZuschlagFaktorEntry)        \
  K(AnbauEntry) K(ImportedPositionEntry) K(ImportedPosExtensionEntry) K(ImportedSubPositionEntry)     \
  K(ImportedFolgeZubehoerEntry)

// Walks the entries of a position table. Each operation answers true, so that a visitor shows only what it cares
// about; false reports a failed visit, at which every walk stops.
class IPosTabEntryVisitor : public IObject {
 public:
  virtual bool VisitPosTab(Y_PosTab*) { return true; }  // the visitor walks the table itself
#define Y_VISIT(Kind) virtual bool Visit##Kind(Y_##Kind*) { return true; }
  Y_POSTABENTRY_KINDS(Y_VISIT)
#undef Y_VISIT
};
