#pragma once
#include "lumo/postab/IPosTabEntryVisitor.h"
#include "lumo/postab/YLumoHelper.h"

// The walks of all entry visitors: extensions before accessories. Each stops at the first entry whose visit answers
// false, and names that entry in a detail line of the error.
class Y_LumoVisitorHelper : public Y_LumoHelper {
 public:
  // The lines of the table; false without a detail when there is none, or the worker has to abort.
  static bool VisitPosTabEntrys(Y_PosTab* posTab, IPosTabEntryVisitor& visitor, Y_Error& error,
                                const Y_Visitor* worker = nullptr);
  static bool VisitPosChildEntrys(IPositionEntry* position, IPosTabEntryVisitor& visitor, Y_Error& error);
  static bool VisitSubPosChildEntrys(IZubehoerEntry* zubehoer, IPosTabEntryVisitor& visitor, Y_Error& error);
  static bool VisitChildEntrys(IPosTabEntry* entry, IPosTabEntryVisitor& visitor, Y_Error& error);  // of any level

  // In the same order without a visitor: each entry and then all below it, until the function answers false.
  using Besuch = std::function<bool(IPosTabEntry&)>;
  static bool ForEachEntry(const Y_PosTab& posTab, const Besuch& besuch);
  static bool ForEachEntry(IPosTabEntry& entry, const Besuch& besuch);
};

// A visitor that treats the kinds of a level alike, or all of them: each kind goes to the operation of its level, each
// level to VisitEntry. It walks nowhere by itself, and answers false for null.
class Y_PosTabEbenenVisitor : public IPosTabEntryVisitor {
 public:
#define Y_VISIT(Kind) bool Visit##Kind(Y_##Kind* entry) override;
  Y_POSTABENTRY_KINDS(Y_VISIT)
#undef Y_VISIT

 protected:
  virtual bool VisitPosition(IPositionEntry& position);
  virtual bool VisitZubehoer(IZubehoerEntry& zubehoer);
  virtual bool VisitFolgeZubehoer(IFolgeZubehoerEntry& folgeZubehoer);
  virtual bool VisitPosExtension(IPosExtensionEntry& extension);
  virtual bool VisitEntry(IPosTabEntry&) { return true; }
};
