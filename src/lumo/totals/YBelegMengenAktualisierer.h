#pragma once
#include "lumo/postab/IPosTabEntryVisitor.h"
#include "platform/core/YError.h"

// Lets the quantities of summed positions and accessories follow those that they sum, and variants their windows.
class Y_BelegMengenAktualisierer : public IPosTabEntryVisitor {
  Y_CLASS(Y_BelegMengenAktualisierer)
  explicit Y_BelegMengenAktualisierer(Y_PosTab* posTab) : m_posTab(posTab) {}
  bool DoWork();
  Y_Error& GetError() { return m_error; }

  bool VisitKonstruktionsVarEntry(Y_KonstruktionsVarEntry* entry) override;
  bool VisitSumPosTabEntry(Y_SumPosTabEntry* entry) override;
  bool VisitSumZubehoerEntry(Y_SumZubehoerEntry* entry) override;
  bool VisitSumFolgeZubehoerEntry(Y_SumFolgeZubehoerEntry* entry) override;

 private:
  Y_PosTab* const m_posTab;
  Y_Error m_error;
};
