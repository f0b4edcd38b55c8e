#pragma once
#include "lumo/fwd.h"
#include "platform/fwd.h"

// The kinds of each level.
#define Y_POSITION_KINDS(K) \
  K(TextEntry) K(ZwSumEntry) K(UmbruchEntry) K(KonstruktionsEntry) K(KonstruktionsVarEntry) K(FreePositionEntry) \
  K(ArtikelEntry) K(FreeArtikelEntry) K(TechnikArtikelEntry) K(SumZubehoerEntry) K(SumPosTabEntry) \
  K(ImportedPositionEntry)
#define Y_ZUBEHOER_KINDS(K) \
  K(ZubehoerEntry) K(TechnikZubehoerEntry) K(FreeZubehoerEntry) K(SumFolgeZubehoerEntry) K(ImportedSubPositionEntry)
#define Y_FOLGEZUBEHOER_KINDS(K) K(StueckListEntry) K(TechnikStueckListEntry) K(ImportedFolgeZubehoerEntry)
#define Y_POSEXTENSION_KINDS(K) K(AnbauEntry) K(ZuschlagFaktorEntry) K(ImportedPosExtensionEntry)

// Makes entries for an owner, to which the caller then hands them.
class Y_PosTabEntryFactory {
 public:
  // A new entry of a kind, with a new id: CreateTextEntry(posTab), CreateZubehoerEntry(position) ...
#define Y_CREATE(Kind) static std::unique_ptr<Y_##Kind> Create##Kind(Y_PosTab* owner);
  Y_POSITION_KINDS(Y_CREATE)
#undef Y_CREATE
#define Y_CREATE(Kind) static std::unique_ptr<Y_##Kind> Create##Kind(IPositionEntry* owner);
  Y_ZUBEHOER_KINDS(Y_CREATE)
  Y_POSEXTENSION_KINDS(Y_CREATE)
#undef Y_CREATE
#define Y_CREATE(Kind) static std::unique_ptr<Y_##Kind> Create##Kind(IZubehoerEntry* owner);
  Y_FOLGEZUBEHOER_KINDS(Y_CREATE)
#undef Y_CREATE
  static std::unique_ptr<Y_ArtikelEntry> CreateArtikelEntry(Y_PosTab* owner, const Y_ID& kid);
  static std::unique_ptr<Y_TechnikArtikelEntry> CreateTechnikArtikelEntry(Y_PosTab* owner, const Y_ID& kid);

  // For each level, by a class name whose case does not count; null: not of that level, which is reported.
  //   CreatePositionByClassName            a new one, with a new id
  //   CreatePositionByClassNameIntern      one to be loaded
  //   CreatePositionFromArchive            the same by the name that comes next; an unknown one stops the archive
  //   CreatePositionFromExchangeContainer  the same by the name of the item
#define Y_CREATE(Ebene, Entry, Owner) \
  static std::unique_ptr<Entry> Create##Ebene##ByClassName(Owner* owner, const Y_LStringW& name); \
  static std::unique_ptr<Entry> Create##Ebene##ByClassNameIntern(Owner* owner, const Y_LStringW& name); \
  static std::unique_ptr<Entry> Create##Ebene##FromArchive(Owner* owner, Y_Archive& archive, \
                                                           Y_ArchiveInfo* info = nullptr); \
  static std::unique_ptr<Entry> Create##Ebene##FromExchangeContainer(Owner* owner, const Y_ExchangeItem* item, \
                                                                     Y_ExchangeContainerInfo* info = nullptr);
  Y_CREATE(Position, IPositionEntry, Y_PosTab)
  Y_CREATE(Zubehoer, IZubehoerEntry, IPositionEntry)
  Y_CREATE(FolgeZubehoer, IFolgeZubehoerEntry, IZubehoerEntry)
  Y_CREATE(PosErgaenzung, IPosExtensionEntry, IPositionEntry)
#undef Y_CREATE
};
