#pragma once
#include "lumo/totalstable/YAnySumTabEntryVisitor.h"
#include "platform/core/YErrorLog.h"

class Y_GebuchteZeile;

// Lists every surcharge and discount that is not assigned to an account or a group of one kind, but for those of goods
// groups: they are booked where their goods are. Its log only grows.
class Y_SumTabZuordnungsChecker : public Y_AnySumTabEntryVisitor {
  Y_CLASS(Y_SumTabZuordnungsChecker)
  bool VisitSumTab(Y_SumTab* sumTab) override;  // true: nothing to list
  Y_ErrorLog& GetError() { return m_log; }

 protected:
  using Zuordnung = Y_ID (*)(const Y_GebuchteZeile& line);
  Y_SumTabZuordnungsChecker(const Y_LStringW& errKey, Zuordnung zuordnung) : m_errKey(errKey), m_zuordnung(zuordnung) {}

 private:
  bool VisitLine(ISumTabEntry& line) override;
  const Y_LStringW m_errKey;
  const Zuordnung m_zuordnung;
  Y_ErrorLog m_log;
};

class Y_SumTabErloesKontoZuordnungsChecker : public Y_SumTabZuordnungsChecker {
 public:
  Y_SumTabErloesKontoZuordnungsChecker();
};

class Y_SumTabFibuKostenstellenZuordnungsChecker : public Y_SumTabZuordnungsChecker {
 public:
  Y_SumTabFibuKostenstellenZuordnungsChecker();
};

class Y_SumTabProvisionsgruppenZuordnungsChecker : public Y_SumTabZuordnungsChecker {  // lines after VAT have none
 public:
  Y_SumTabProvisionsgruppenZuordnungsChecker();
};

class Y_SumTabWarengruppenZuordnungsChecker : public Y_SumTabZuordnungsChecker {
 public:
  Y_SumTabWarengruppenZuordnungsChecker();
};
