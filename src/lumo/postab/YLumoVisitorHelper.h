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

  // The lines for who changes prices or keys: variants come last, since they follow their windows.
  static std::vector<IPositionEntry*> GetVariantenZuletzt(const Y_PosTab& posTab);

  // The lines, until the function answers false; it may add some or take some out.
  static bool ForEachZeile(const Y_PosTab& posTab, const std::function<bool(IPositionEntry&)>& besuch);
  // In the same order without a visitor: each entry and then all below it, until the function answers false.
  using Besuch = std::function<bool(IPosTabEntry&)>;
  static bool ForEachEntry(const Y_PosTab& posTab, const Besuch& besuch);
  static bool ForEachEntry(IPosTabEntry& entry, const Besuch& besuch);
  static bool ForEachZubehoer(IPosTabEntry& entry, const Besuch& besuch);  // of a position, or the parts of one
  // A hint for whoever gets lines: it names what nobody has matched, which counts in the total and has none.
  static Y_Error GetUnzugeordnete(const Y_PosTab& posTab, Y_LumoAnsicht ansicht);
};
