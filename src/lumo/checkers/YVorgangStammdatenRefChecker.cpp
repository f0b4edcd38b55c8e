/*
 * Runs four checks on the data of a process and collects their messages in one log, which goes to
 * the list under the process number.
 */
#include "lumo/checkers/YVorgangStammdatenRefChecker.h"

#include "lumo/process/YVkVorgang.h"

bool Y_VorgangStammdatenRefChecker::VisitVkVorgang(Y_VkVorgang* vorgang) {
  if (!vorgang) return false;
  Y_ErrorLog log;
  log.AddHeading(vorgang->GetVorgangsNummer());
  // Opened before the checks, because WarnOfUnreadable is given it after them.
  const Y_AnswerScope answers;
  auto& daten = vorgang->m_daten;
  CheckErloesKonto(daten.erloesKonto, log);
  CheckFibuKostenStelle(daten.kostenStelle, log);
  CheckPosTextSchema(daten.posTextSchema, log);
  CheckBelegTextSchema(daten.belegTextSchema, log);
  WarnOfUnreadable(answers, log);
  m_logs.AddTailErrorLog(std::move(log), vorgang->GetVorgangsNummer());
  return true;
}
