#pragma once
#include "lumo/fwd.h"
#include "platform/core/YRowFactory.h"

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

  // By the name of a class of that level
  Y_ROW_OPERATIONS(Position, IPositionEntry, Y_PosTab)
  Y_ROW_OPERATIONS(Zubehoer, IZubehoerEntry, IPositionEntry)
  Y_ROW_OPERATIONS(FolgeZubehoer, IFolgeZubehoerEntry, IZubehoerEntry)
  Y_ROW_OPERATIONS(PosErgaenzung, IPosExtensionEntry, IPositionEntry)
  static Y_LStringW DescribeUnknown(const Y_LStringW& className);  // for the user, when no kind has that name
};
