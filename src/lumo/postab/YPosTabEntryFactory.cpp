/*
 * Makes the entries of all four levels of a position table. The lists of kinds are expanded twice:
 * into Create functions, which draw a new id, and into tables that join a class name to a function
 * that makes the class, for the operations by name. A kind added to its list gets both, but its
 * header must be included here. The caller owns what is made; the entry itself gets its owner as a
 * plain pointer.
 */
#include "lumo/postab/YPosTabEntryFactory.h"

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
#include "lumo/production/YTechnikStueckListEntry.h"
#include "lumo/subentries/YAnbauEntry.h"
#include "lumo/subentries/YFreeZubehoerEntry.h"
#include "lumo/subentries/YStueckListEntry.h"
#include "lumo/subentries/YSumFolgeZubehoerEntry.h"
#include "lumo/subentries/YTechnikZubehoerEntry.h"
#include "lumo/subentries/YZubehoerEntry.h"
#include "lumo/subentries/YZuschlagFaktorEntry.h"

// CreateTextEntry and the like
#define Y_CREATE(Kind, Owner) \
  std::unique_ptr<Y_##Kind> Y_PosTabEntryFactory::Create##Kind(Owner* owner) { \
    return std::make_unique<Y_##Kind>(Y_KidFactory::GetNewKid(), owner); \
  }
// The levels differ in their owner: the table for positions, a position for accessories and
// extensions, an accessory for what follows it. The types must match the declarations in the
// class.
#define Y_IN_TABELLE(Kind) Y_CREATE(Kind, Y_PosTab)
#define Y_AN_POSITION(Kind) Y_CREATE(Kind, IPositionEntry)
#define Y_AN_ZUBEHOER(Kind) Y_CREATE(Kind, IZubehoerEntry)
// These macros expand Y_CREATE only when a list is used, so it may be undefined only after the
// last list.
Y_POSITION_KINDS(Y_IN_TABELLE)
Y_ZUBEHOER_KINDS(Y_AN_POSITION)
Y_POSEXTENSION_KINDS(Y_AN_POSITION)
Y_FOLGEZUBEHOER_KINDS(Y_AN_ZUBEHOER)
#undef Y_CREATE

std::unique_ptr<Y_ArtikelEntry> Y_PosTabEntryFactory::CreateArtikelEntry(Y_PosTab* owner, const Y_ID& kid) {
  // Takes the id as given instead of drawing a new one; whether another entry has it is not
  // checked.
  return std::make_unique<Y_ArtikelEntry>(kid, owner);
}

std::unique_ptr<Y_TechnikArtikelEntry> Y_PosTabEntryFactory::CreateTechnikArtikelEntry(Y_PosTab* owner,
                                                                                       const Y_ID& kid) {
  return std::make_unique<Y_TechnikArtikelEntry>(kid, owner);
}

namespace {
constexpr Y_LStringW s_unbekannt = L"unbekannter PosTabEntry-Typ: ";
// Old documents know the free position as the line of a credit note.
constexpr Y_RowKind<IPositionEntry, Y_PosTab> s_positionen[] = {
    Y_POSITION_KINDS(Y_ROW_KIND){L"Y_GutschriftsEntry", YCreateRow<Y_FreePositionEntry>}};
// One table for each level, so the name of a class from another level counts as unknown here.
constexpr Y_RowKind<IZubehoerEntry, IPositionEntry> s_zubehoer[] = {Y_ZUBEHOER_KINDS(Y_ROW_KIND)};
constexpr Y_RowKind<IFolgeZubehoerEntry, IZubehoerEntry> s_folgeZubehoer[] = {Y_FOLGEZUBEHOER_KINDS(Y_ROW_KIND)};
constexpr Y_RowKind<IPosExtensionEntry, IPositionEntry> s_ergaenzungen[] = {Y_POSEXTENSION_KINDS(Y_ROW_KIND)};
}  // namespace
// The text before an unknown name is the same one that DescribeUnknown uses.
Y_ROW_OPERATIONS_BY(Y_PosTabEntryFactory, Position, s_positionen, s_unbekannt)
Y_ROW_OPERATIONS_BY(Y_PosTabEntryFactory, Zubehoer, s_zubehoer, s_unbekannt)
Y_ROW_OPERATIONS_BY(Y_PosTabEntryFactory, FolgeZubehoer, s_folgeZubehoer, s_unbekannt)
Y_ROW_OPERATIONS_BY(Y_PosTabEntryFactory, PosErgaenzung, s_ergaenzungen, s_unbekannt)

Y_LStringW Y_PosTabEntryFactory::DescribeUnknown(const Y_LStringW& className) {
  return s_unbekannt + YExcerpt(className);
}
