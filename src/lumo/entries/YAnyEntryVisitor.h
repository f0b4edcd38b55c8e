#pragma once
#include "lumo/postab/IPosTabEntryVisitor.h"

// The kinds of entries as bits, so that a rule can name a set of them.
struct Y_EntryKinds {
  using Kinds = std::uint32_t;
#define Y_INDEX(Kind) Kind##Index,
  enum Index { Y_POSTABENTRY_KINDS(Y_INDEX) };
#undef Y_INDEX
#define Y_BIT(Kind) static constexpr Kinds Kind = 1u << Kind##Index;  // TextEntry, ZwSumEntry and so on
  Y_POSTABENTRY_KINDS(Y_BIT)
#undef Y_BIT
  static constexpr Kinds AnyArtikel = ArtikelEntry | TechnikArtikelEntry | FreeArtikelEntry;
  static constexpr Kinds AnyZubehoer = ZubehoerEntry | TechnikZubehoerEntry | FreeZubehoerEntry;
  static constexpr Kinds AnyStueckListe = StueckListEntry | TechnikStueckListEntry;
  static constexpr Kinds AnyImported =
      ImportedPositionEntry | ImportedPosExtensionEntry | ImportedSubPositionEntry | ImportedFolgeZubehoerEntry;
  // Lines that nothing is sold with
  static constexpr Kinds WithoutGoods = TextEntry | ZwSumEntry | UmbruchEntry;
  // What is made or bought, where it stands: not the sums of accessories, nor a variant, which has the goods of its
  // base
  static constexpr Kinds AnyGoods =
      AnyArtikel | KonstruktionsEntry | SumPosTabEntry | AnyZubehoer | AnyStueckListe | AnbauEntry;
  // Below which others stand that count for themselves
  static constexpr Kinds Parents = AnyArtikel | KonstruktionsEntry | SumPosTabEntry | SumZubehoerEntry | AnyZubehoer;
};

// A visitor that treats whole sets of kinds alike: all its visits arrive at VisitEntry. A null entry answers false.
class Y_AnyEntryVisitor : public IPosTabEntryVisitor, public Y_EntryKinds {
 public:
#define Y_VISIT(Kind) bool Visit##Kind(Y_##Kind* entry) override;
  Y_POSTABENTRY_KINDS(Y_VISIT)
#undef Y_VISIT

  // All directly below an entry: its extensions and accessories, or the parts of an accessory
  static std::vector<IPosTabEntry*> GetChildren(IPosTabEntry& entry);

 protected:
  virtual bool VisitEntry(IPosTabEntry& entry, Kinds kind) = 0;

  // The positions of a table, and the children of an entry: extensions, accessories, parts. A walk stops at the first
  // entry that fails and names it in the collector, or when the worker aborts.
  bool VisitPositions(const Y_PosTab* posTab, Y_Error& error, const IWorkerThread* thread = nullptr);
  bool VisitChildren(IPosTabEntry& entry, Y_Error& error);
  // These go on after a failure. The children are those that the entry had at the beginning; each may remove itself.
  bool VisitAllPositions(const Y_PosTab* posTab);
  bool VisitAllChildren(IPosTabEntry& entry);
};
