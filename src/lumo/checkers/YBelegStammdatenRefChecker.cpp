#include "lumo/checkers/YBelegStammdatenRefChecker.h"

#include "lumo/checkers/YPosTabStammdatenRefChecker.h"
#include "lumo/checkers/YSumTabStammdatenRefChecker.h"
#include "lumo/documents/YBeleg.h"

bool Y_BelegStammdatenRefChecker::VisitBeleg(IBeleg& beleg) {
  if (beleg.IsLvAbrechnung()) return true;
  const Y_LStringW heading = beleg.GetBelegArt().GetT() + L" : " + beleg.GetBelegNummer();
  Y_ErrorLog log;
  log.AddHeading(heading);
  const Y_AnswerScope answers;
  const bool ok = VisitBelegBasis(static_cast<Y_Beleg&>(beleg), log);
  WarnOfUnreadable(answers, log);
  m_logs.AddTailErrorLog(std::move(log), heading);
  return ok;
}

bool Y_BelegStammdatenRefChecker::VisitBelegBasis(Y_Beleg& beleg, Y_ErrorLog& log) {
  if (beleg.IsAbschlagsZahlung()) return CheckSummen(beleg, log);  // its accounts are fixed
  CheckErloesKonto(beleg.m_erloesKontoId, log);
  CheckFibuKostenStelle(beleg.m_kostenStelleId, log);
  if (beleg.IsLeistungsVerzeichnis()) return CheckSummen(beleg, log);
  CheckPosTextSchema(beleg.m_posTextSchemaId, log);
  CheckBelegTextSchema(beleg.m_belegTextSchemaId, log);
  return CheckPositionen(beleg, log) && CheckSummen(beleg, log);
}

bool Y_BelegStammdatenRefChecker::CheckPositionen(Y_Beleg& beleg, Y_ErrorLog& log) {
  Y_PosTabStammdatenRefChecker checker(log);
  return checker.VisitPosTab(beleg.GetPositionsDaten()) || YFail(m_error, checker.GetError());
}

bool Y_BelegStammdatenRefChecker::CheckSummen(Y_Beleg& beleg, Y_ErrorLog& log) {
  Y_SumTabStammdatenRefChecker checker(log);
  if (!checker.VisitSumTab(beleg.GetSummenDaten())) return YFail(m_error, checker.GetError());
  return !checker.HasRemovedRabattSummen() || beleg.AktualisiereSummenUndZahlung();
}
