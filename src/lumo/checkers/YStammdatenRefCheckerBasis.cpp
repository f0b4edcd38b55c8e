/*
 * Replaces ids of deleted master data by neutral ones and logs a warning for each replacement.
 * Most checks only choose a server, a message and a neutral id and leave the work to the template
 * Check. Commission groups of deductions and sets of goods groups follow rules of their own. The
 * ids are changed in place, so callers have to write them back where they came from.
 */
#include "lumo/checkers/YStammdatenRefCheckerBasis.h"

#include "lumo/postab/YAtStammdatenRefCheckMsg.h"
#include "lumo/postab/YLumoHelper.h"
#include "platform/core/YKidFactory.h"
#include "platform/trade/YSatzWeg.h"
#include "platform/trade/YStammdaten.h"

namespace {
using Msg = Y_AtStammdatenRefCheckMsg;

// Two forms of "nothing": an invalid id, and the valid id that stands for no entry. Neither can be
// a broken reference.
bool NamesNothing(const Y_ID& kid) { return !kid.IsValid() || kid == Y_KidFactory::GetKidKeinenEintrag(); }

void Warn(const Msg& message, Y_ErrorLog& log) {
  Y_Error warning;
  warning.AddTailError(message.GetT());
  log.AddWarning(warning);
}

template <class Server>
bool Check(const Server& server, Y_ID& kid, const Msg& message, Y_ErrorLog& log,
           const Y_ID& neutral = Y_KidFactory::GetKidKeinenEintrag()) {
  // The neutral id is left alone before any lookup, so a second run neither changes it nor warns
  // again. An id is replaced only when YIsSatzWeg says its record is gone.
  if (NamesNothing(kid) || kid == neutral || !YIsSatzWeg(server, kid)) return true;
  kid = neutral;
  Warn(message, log);
  return true;
}
}  // namespace

bool Y_StammdatenRefCheckerBasis::CheckErloesKonto(Y_ID& kid, Y_ErrorLog& log) {
  return Check(YGetErloesKontenServer(), kid, Msg::ResetErloesKonto(), log);
}

bool Y_StammdatenRefCheckerBasis::CheckFibuKostenStelle(Y_ID& kid, Y_ErrorLog& log) {
  return Check(YGetFIBUKostenStelleServer(), kid, Msg::ResetFibuKostenStelle(), log);
}

bool Y_StammdatenRefCheckerBasis::CheckProvisionsGruppe(Y_ID& kid, bool abschlag, Y_ErrorLog& log) {
  if (NamesNothing(kid) || kid == Y_KidFactory::GetKidIgnoreEintrag()) return true;
  if (!abschlag) return Check(YGetProvisionsGruppenServer(), kid, Msg::ResetProvisionsGruppe(), log);
  const Y_ID alle = Y_KidFactory::GetKidAlleEintraege();
  // For a deduction, any group named here becomes the id for all groups, whether or not its record
  // exists. The exchange yields the old id, so the warning comes only if something changed: a
  // single group warns, "all" does not.
  if (std::exchange(kid, alle) != alle) Warn(Msg::ResetProvisionsGruppe(), log);
  return true;
}

bool Y_StammdatenRefCheckerBasis::CheckWarenGruppe(Y_ID& kid, Y_ErrorLog& log) {
  return Check(YGetWarenGruppenServer(), kid, Msg::ResetWarenGruppe(), log);
}

bool Y_StammdatenRefCheckerBasis::CheckWarenGruppe(Y_Kid_Set& kids, Y_ErrorLog& log) {
  // The set is emptied first and refilled with the groups that still exist, so it is not changed
  // while being walked. A deleted group is dropped, not replaced: of A and B with B deleted, A
  // stays and one warning is logged.
  for (const Y_ID kid : std::exchange(kids, {})) {
    if (!YIsSatzWeg(YGetWarenGruppenServer(), kid)) kids.Add(kid);
    else Warn(Msg::ResetWarenGruppe(), log);
  }
  return true;
}

bool Y_StammdatenRefCheckerBasis::IsWarenGruppeDeleted(const Y_ID& kid) {
  // An id that names nothing is not a deleted group, so it answers false.
  return !NamesNothing(kid) && YIsSatzWeg(YGetWarenGruppenServer(), kid);
}

bool Y_StammdatenRefCheckerBasis::CheckPosTextSchema(Y_ID& kid, Y_ErrorLog& log) {
  // The neutral value here is the system's text scheme instead of "no entry", so a repaired
  // reference still names a scheme.
  return Check(YGetStdPosTextSchemaServer(), kid, Msg::ResetPosTextSchema(), log,
               Y_UC_PosTextSchema::GetSystemPosTextSchemaID());
}

bool Y_StammdatenRefCheckerBasis::CheckBelegTextSchema(Y_ID& kid, Y_ErrorLog& log) {
  return Check(YGetStdBelegTextSchemaServer(), kid, Msg::ResetBelegTextSchema(), log,
               Y_UC_BelegTextSchema::GetSystemBelegTextSchemaID());
}

void Y_StammdatenRefCheckerBasis::WarnOfUnreadable(const Y_AnswerScope& answers, Y_ErrorLog& log) {
  Y_Error unlesbar;
  if (!answers.AreComplete(unlesbar)) log.AddWarning(unlesbar);
}

bool Y_StammdatenRefCheckerBasis::AktualisiereStdData() {
  Y_LumoHelper::ReloadWarengruppen();
  Y_LumoHelper::ReloadErloesKonten();
  Y_LumoHelper::ReloadProvisionsgruppen();
  Y_LumoHelper::ReloadFibuKostenstellen();
  return true;
}
