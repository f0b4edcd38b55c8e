/*
 * Adds a single field, the number, to the common table entry and carries it through storing,
 * copying and reading of exchange records.
 */
#pragma once
#include "lumo/boq/YLvTabEntry.h"

// A description of work that items refer to by its number.
class Y_PerfDescEntry final : public Y_LvTabEntry {
  Y_LVTABENTRY(PerfDescEntry)
  Y_FIELD(Y_LStringW, PerfNo)
  bool SupportsPositionsBezug() const { return false; }
  int GetUebernehmbareStueckZahl() const { return 0; }
  int GetInNachfolgerUebernommeneStkZahl() const { return 0; }

 private:
  void Fields(Y_Fields& f) override { f(L"perfno", m_PerfNo); }
  // Needs an entry of the same kind, whose number it reads directly.
  void CopyEigeneDatenFrom(const ILvTabEntry& other) override { m_PerfNo = other.GetPerfDescEntry()->m_PerfNo; }
  bool SetEigeneDaten(const Y_ExchangeItemClass& record, Y_Error& error) override;
};
