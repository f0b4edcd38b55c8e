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
#include "lumo/postab/YKlassenFabrik.h"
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
#define Y_IN_TABELLE(Kind) Y_CREATE(Kind, Y_PosTab)
#define Y_AN_POSITION(Kind) Y_CREATE(Kind, IPositionEntry)
#define Y_AN_ZUBEHOER(Kind) Y_CREATE(Kind, IZubehoerEntry)
Y_POSITION_KINDS(Y_IN_TABELLE)
Y_ZUBEHOER_KINDS(Y_AN_POSITION)
Y_POSEXTENSION_KINDS(Y_AN_POSITION)
Y_FOLGEZUBEHOER_KINDS(Y_AN_ZUBEHOER)
#undef Y_CREATE

std::unique_ptr<Y_ArtikelEntry> Y_PosTabEntryFactory::CreateArtikelEntry(Y_PosTab* owner, const Y_ID& kid) {
  return std::make_unique<Y_ArtikelEntry>(kid, owner);
}

std::unique_ptr<Y_TechnikArtikelEntry> Y_PosTabEntryFactory::CreateTechnikArtikelEntry(Y_PosTab* owner,
                                                                                       const Y_ID& kid) {
  return std::make_unique<Y_TechnikArtikelEntry>(kid, owner);
}

// CreatePositionByClassName and the other three of a level, from the table of its classes
#define Y_KLASSE(Kind) {L"Y_" #Kind, Fabrik::Create<Y_##Kind>},
#define Y_CREATE(Ebene, Entry, Owner, ...) \
  namespace { namespace Ebene##Klassen { \
    using Fabrik = Y_KlassenFabrik<Entry, Owner>; \
    constexpr Fabrik::Klasse klassen[] = {__VA_ARGS__}; \
    constexpr Fabrik fabrik(klassen, L"PosTabEntry"); \
  } } \
  std::unique_ptr<Entry> Y_PosTabEntryFactory::Create##Ebene##ByClassName(Owner* owner, const Y_LStringW& name) { \
    return Ebene##Klassen::fabrik.ByClassName(owner, name, true); \
  } \
  std::unique_ptr<Entry> Y_PosTabEntryFactory::Create##Ebene##ByClassNameIntern(Owner* owner, const Y_LStringW& name) { \
    return Ebene##Klassen::fabrik.ByClassName(owner, name, false); \
  } \
  std::unique_ptr<Entry> Y_PosTabEntryFactory::Create##Ebene##FromArchive(Owner* owner, Y_Archive& archive, \
                                                                          Y_ArchiveInfo*) { \
    return Ebene##Klassen::fabrik.FromArchive(owner, archive); \
  } \
  std::unique_ptr<Entry> Y_PosTabEntryFactory::Create##Ebene##FromExchangeContainer( \
      Owner* owner, const Y_ExchangeItem* item, Y_ExchangeContainerInfo*) { \
    return Ebene##Klassen::fabrik.FromItem(owner, item); \
  }
// Old documents know the free position as the line of a credit note.
Y_CREATE(Position, IPositionEntry, Y_PosTab,
         Y_POSITION_KINDS(Y_KLASSE){L"Y_GutschriftsEntry", Fabrik::Create<Y_FreePositionEntry>})
Y_CREATE(Zubehoer, IZubehoerEntry, IPositionEntry, Y_ZUBEHOER_KINDS(Y_KLASSE))
Y_CREATE(FolgeZubehoer, IFolgeZubehoerEntry, IZubehoerEntry, Y_FOLGEZUBEHOER_KINDS(Y_KLASSE))
Y_CREATE(PosErgaenzung, IPosExtensionEntry, IPositionEntry, Y_POSEXTENSION_KINDS(Y_KLASSE))
