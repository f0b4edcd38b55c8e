/*
 * Reports totals lines that lack an assignment, such as a revenue account or a goods group. The
 * walk and the choice of lines are shared; each derived checker supplies only an error key and a
 * function that reads its id from a line. The answer is true when no checked line lacks its id.
 */
#include "lumo/checkers/YSumTabZuordnungsChecker.h"

#include "lumo/postab/YLumoHelper.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagVorMwstEntry.h"
#include "platform/core/YStepLog.h"

bool Y_SumTabZuordnungsChecker::VisitSumTab(Y_SumTab* sumTab) {
  if (!sumTab) return false;
  bool assigned = true;
  // The &= still calls VisitLine after a failure, so the log names every line without an
  // assignment, not just the first.
  for (ISumTabEntry* line : *sumTab) assigned &= VisitLine(*line);
  return assigned;
}

bool Y_SumTabZuordnungsChecker::VisitLine(ISumTabEntry& line) {
  if (line.IsImportedZuAbschlagEntry()) return true;  // counts in no sum, though it answers for the kind it stands for
  const bool checked = line.IsKundenRabattEntry() || line.IsZuAbschlagEntry() || line.IsLieferartEntry() ||
                       line.IsZuAbschlagNachMwstEntry() || line.IsGewaehrleistungsEinbEntry();
  // The test of checked must come first, since the cast is valid only for those kinds. Only the id
  // for "no entry" counts as missing.
  if (!checked || m_zuordnung(static_cast<Y_GebuchteZeile&>(line)) != Y_KidFactory::GetKidKeinenEintrag()) return true;
  return YFail(m_log, m_errKey, {Y_LumoHelper::GetSumTabEntryIdentification(&line)});
}

Y_SumTabErloesKontoZuordnungsChecker::Y_SumTabErloesKontoZuordnungsChecker()
    : Y_SumTabZuordnungsChecker(L"ERR_ZUORDNUNG_MISSING_EK",
                                [](const Y_GebuchteZeile& line) { return line.GetErloesKontoID(); }) {}

Y_SumTabFibuKostenstellenZuordnungsChecker::Y_SumTabFibuKostenstellenZuordnungsChecker()
    : Y_SumTabZuordnungsChecker(L"ERR_ZUORDNUNG_MISSING_FK",
                                [](const Y_GebuchteZeile& line) { return line.GetFibuKostenStelleID(); }) {}

Y_SumTabProvisionsgruppenZuordnungsChecker::Y_SumTabProvisionsgruppenZuordnungsChecker()
    : Y_SumTabZuordnungsChecker(L"ERR_ZUORDNUNG_MISSING_PG", [](const Y_GebuchteZeile& line) {
        // Commission groups exist only on surcharges before VAT. Other checked lines, such as
        // those after VAT, yield a default id, which differs from "no entry" and so passes.
        const auto* const vorMwst = dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(&line);
        return vorMwst ? vorMwst->GetProvisionsGruppeID() : Y_ID();  // none to miss
      }) {}

Y_SumTabWarengruppenZuordnungsChecker::Y_SumTabWarengruppenZuordnungsChecker()
    : Y_SumTabZuordnungsChecker(L"ERR_ZUORDNUNG_MISSING_WG",
                                [](const Y_GebuchteZeile& line) { return line.GetWarengruppeID(); }) {}
