#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "platform/core/YError.h"
#include "platform/core/YObjSet.h"

// Visits chosen positions of a table, or all while none is chosen.
class Y_PosTabFilterChecker : public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabFilterChecker)
  bool VisitPosTab(Y_PosTab* posTab) override;
  Y_Error& GetError() { return m_error; }

 protected:
  bool VisitEntry(IPosTabEntry&, Kinds) override { return true; }
  Y_Kid_Set m_positionen;
  Y_Error m_error;
};

// Finds the accessories and parts that come from one data supplier while their owner has none.
class Y_PosTabDatengeberFilterChecker : public Y_PosTabFilterChecker {
  Y_CLASS(Y_PosTabDatengeberFilterChecker)
  explicit Y_PosTabDatengeberFilterChecker(const Y_ID& datengeber) : m_datengeber(datengeber) {}
  bool DoWork(Y_PosTab* posTab, const Y_Kid_Set& positionen = {});  // true: there are none

  const Y_String_Set& GetAffectedAnbauten() const { return m_anbauten; }  // none: they are not examined
  const Y_String_Set& GetAffectedZubehoere() const { return m_zubehoere; }
  const Y_String_Set& GetAffectedFolgeZubehoere() const { return m_folgeZubehoere; }
  bool GetReport(Y_Report& report) const;

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  const Y_ID m_datengeber;
  Y_String_Set m_anbauten, m_zubehoere, m_folgeZubehoere;
};
