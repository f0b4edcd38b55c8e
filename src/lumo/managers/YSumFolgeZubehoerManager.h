#pragma once
#include "lumo/fwd.h"
#include "platform/core/YError.h"
#include "platform/core/YID.h"
#include "platform/core/YObject.h"

// Keeps a summed follow-up accessory and the lines of parts lists that it sums in step: one level below
// Y_SumZubehoerManager.
class Y_SumFolgeZubehoerManager : public IObject {
  Y_CLASS(Y_SumFolgeZubehoerManager)
  explicit Y_SumFolgeZubehoerManager(Y_PosTab* posTab) : m_posTab(posTab) {}
  Y_Error& GetError() { return m_error; }

  // A new line takes article, text and quantity too; one that was there keeps its own.
  bool InitNewRefToSumFolgeZubehoer(Y_StueckListEntry* line, Y_SumFolgeZubehoerEntry* summe);
  bool InitRefToSumFolgeZubehoer(Y_StueckListEntry* line, Y_SumFolgeZubehoerEntry* summe);
  bool UpdateRefToSumFolgeZubehoer(Y_StueckListEntry* line, Y_SumFolgeZubehoerEntry* summe);
  bool DeleteRefToSumFolgeZubehoer(Y_StueckListEntry* line, Y_SumFolgeZubehoerEntry* summe);
  bool RestoreRefToSumFolgeZubehoer(Y_StueckListEntry* line, Y_SumFolgeZubehoerEntry* summe);  // only lists it

  bool ChangeIdInSumFolgeZubehoer(Y_StueckListEntry* line, const Y_ID& oldId);
  bool ChangeIdInStueckListEntries(Y_SumFolgeZubehoerEntry* summe);  // an id that names no line is reported and dropped

 private:
  bool Attach(Y_StueckListEntry& line, Y_SumFolgeZubehoerEntry& summe);

  Y_Error m_error;
  Y_PosTab* const m_posTab;  // not owned, may be null
};
