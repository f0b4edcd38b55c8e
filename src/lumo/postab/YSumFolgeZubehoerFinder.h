#pragma once
#include "lumo/postab/IPosTabEntryVisitor.h"
#include "platform/core/YError.h"
#include "platform/core/YObjArray.h"

// Finds the summed lines of parts lists that a summed follow-up accessory covers, under the accessories that its
// position sums, and marks them as summed into it. Where a parts list names an article several times, the nth summed
// follow-up accessory of that article takes the nth line of each accessory.
class Y_SumFolgeZubehoerFinder : public IPosTabEntryVisitor {
  Y_CLASS(Y_SumFolgeZubehoerFinder)
  explicit Y_SumFolgeZubehoerFinder(Y_PosTab* posTab) : m_posTab(posTab) {}
  bool DoWork(const Y_ID& summe);
  bool GetFolgeZubehoerIds(Y_Kid_Array& ids) const;
  bool DoesFolgeZubehoerMatch(const Y_StueckListEntry* line) const;
  Y_Error& GetError() { return m_error; }

  bool VisitSumFolgeZubehoerEntry(Y_SumFolgeZubehoerEntry* entry) override;
  bool VisitSumZubehoerEntry(Y_SumZubehoerEntry* entry) override;
  bool VisitZubehoerEntry(Y_ZubehoerEntry* entry) override;
  bool VisitTechnikZubehoerEntry(Y_TechnikZubehoerEntry* entry) override;

 private:
  Y_Error m_error;
  Y_PosTab* const m_posTab;  // not owned
  const Y_SumFolgeZubehoerEntry* m_summe = nullptr;
  int m_earlier = 0;  // sums of the same article before it
  Y_Kid_Array m_ids;
};
