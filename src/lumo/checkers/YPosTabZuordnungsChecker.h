/*
 * Tests one kind of assignment across a table. The base class walks the positions with their
 * children and logs what lacks an assignment; the derived classes add no behaviour, only an error
 * key and a pointer to the getter to be asked. Both are fixed at construction, so each kind needs
 * an object, and a walk, of its own.
 */
#pragma once
#include "lumo/entries/YAnyEntryVisitor.h"
#include "lumo/postab/IPosTabEntry.h"
#include "platform/core/YErrorLog.h"

// Lists every entry that is not assigned to an account or a group of one kind. Its log only grows.
class Y_PosTabZuordnungsChecker : public Y_AnyEntryVisitor {
  Y_CLASS(Y_PosTabZuordnungsChecker)
  bool VisitPosTab(Y_PosTab* posTab) override { return VisitAllPositions(posTab); }  // true: there is none
  Y_ErrorLog& GetError() { return m_log; }

 protected:
  using Zuordnung = Y_ID (IPosTabEntry::*)() const;
  // The getter has to be a const member of IPosTabEntry that takes nothing and returns a Y_ID; a
  // further kind of assignment needs just that and a key.
  Y_PosTabZuordnungsChecker(const Y_LStringW& errKey, Zuordnung zuordnung) : m_errKey(errKey), m_zuordnung(zuordnung) {}

 private:
  bool VisitEntry(IPosTabEntry& entry, Kinds kind) override;
  const Y_LStringW m_errKey;
  const Zuordnung m_zuordnung;
  Y_ErrorLog m_log;
};

class Y_PosTabErloesKontoZuordnungsChecker : public Y_PosTabZuordnungsChecker {
 public:
  Y_PosTabErloesKontoZuordnungsChecker()
      : Y_PosTabZuordnungsChecker(L"ERR_ZUORDNUNG_MISSING_EK", &IPosTabEntry::GetErloeskonto) {}
};

class Y_PosTabFibuKostenstellenZuordnungsChecker : public Y_PosTabZuordnungsChecker {
 public:
  Y_PosTabFibuKostenstellenZuordnungsChecker()
      : Y_PosTabZuordnungsChecker(L"ERR_ZUORDNUNG_MISSING_FK", &IPosTabEntry::GetFibuKostenStelle) {}
};

class Y_PosTabProvisionsgruppenZuordnungsChecker : public Y_PosTabZuordnungsChecker {
 public:
  Y_PosTabProvisionsgruppenZuordnungsChecker()
      : Y_PosTabZuordnungsChecker(L"ERR_ZUORDNUNG_MISSING_PG", &IPosTabEntry::GetProvision) {}
};

class Y_PosTabWarengruppenZuordnungsChecker : public Y_PosTabZuordnungsChecker {
 public:
  Y_PosTabWarengruppenZuordnungsChecker()
      : Y_PosTabZuordnungsChecker(L"ERR_ZUORDNUNG_MISSING_WG", &IPosTabEntry::GetWarenGruppe) {}
};
