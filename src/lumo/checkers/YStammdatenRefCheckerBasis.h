#pragma once
#include "platform/core/YAnswerScope.h"
#include "platform/core/YErrorLog.h"
#include "platform/core/YObjSet.h"
#include "platform/core/YObject.h"

// The repair of references to master data that were deleted. Each check replaces an id that names no record by a
// neutral one, says so in a warning, and answers true.
class Y_StammdatenRefCheckerBasis {
  Y_CLASSNAME(Y_StammdatenRefCheckerBasis)
  static bool CheckErloesKonto(Y_ID& kid, Y_ErrorLog& log);
  static bool CheckFibuKostenStelle(Y_ID& kid, Y_ErrorLog& log);
  static bool CheckProvisionsGruppe(Y_ID& kid, bool abschlag, Y_ErrorLog& log);  // a deduction lowers all groups
  static bool CheckWarenGruppe(Y_ID& kid, Y_ErrorLog& log);
  static bool CheckWarenGruppe(Y_Kid_Set& kids, Y_ErrorLog& log);
  static bool CheckPosTextSchema(Y_ID& kid, Y_ErrorLog& log);
  static bool CheckBelegTextSchema(Y_ID& kid, Y_ErrorLog& log);
  static bool IsWarenGruppeDeleted(const Y_ID& kid);  // one that cannot be read for the moment is not
  Y_Error& GetError() { return m_error; }             // why a walk did not get to its end

 protected:
  static void WarnOfUnreadable(const Y_AnswerScope& answers, Y_ErrorLog& log);  // whose references stay unchecked
  static bool AktualisiereStdData();                                            // reads the accounts and groups anew
  Y_Error m_error;
};
