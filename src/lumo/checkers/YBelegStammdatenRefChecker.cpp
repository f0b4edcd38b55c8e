#include "lumo/checkers/YBelegStammdatenRefChecker.h"

#include "lumo/checkers/YPosTabStammdatenRefChecker.h"
#include "lumo/checkers/YSumTabStammdatenRefChecker.h"
#include "lumo/documents/YBeleg.h"
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YWarenGruppenRabattEntry.h"

bool Y_BelegStammdatenRefChecker::VisitBeleg(IBeleg& beleg) {
  if (beleg.IsLvAbrechnung()) return true;  // without amounts, it books on no account
  const Y_LStringW heading = beleg.GetBelegArt().GetT() + L" : " + beleg.GetBelegNummer();
  Y_ErrorLog log;
  log.AddHeading(heading);
  const Y_AnswerScope answers;
  const bool ok = VisitBelegBasis(static_cast<Y_Beleg&>(beleg), log);
  WarnOfUnreadable(answers, log);
  m_logs.AddTailErrorLog(std::move(log), heading);
  return ok;
}

// A discount on a deleted goods group still finds its goods by the id, as long as both keep it.
void Y_BelegStammdatenRefChecker::FindRabattierteGruppen(Y_Beleg& beleg, Y_ErrorLog& log) {
  m_rabattierteGruppen = {};
  Y_Kid_Set genannte;
  for (const ISumTabEntry* zeile : *beleg.GetSummenDaten())
    if (const auto* const rabatt = dynamic_cast<const Y_WarenGruppenRabattEntry*>(zeile); rabatt && rabatt->IsWirksam())
      for (const Y_ID& gruppe : rabatt->GetBezWarenGruppen()) genannte.Add(gruppe);
  if (genannte.IsEmpty()) return;
  Y_LumoVisitorHelper::ForEachEntry(*beleg.GetPositionsDaten(), [&](IPosTabEntry& entry) {
    const Y_ID gruppe = entry.GetWarenGruppe();
    if (!genannte.Contains(gruppe) || !IsWarenGruppeDeleted(gruppe) || !m_rabattierteGruppen.Add(gruppe)) return true;
    Y_Error warnung;
    warnung.AddTailErrKey(L"LUMO_WARN_WARENGRUPPE_RABATTIERT");
    log.AddWarning(warnung);
    return true;
  });
}

bool Y_BelegStammdatenRefChecker::VisitBelegBasis(Y_Beleg& beleg, Y_ErrorLog& log) {
  FindRabattierteGruppen(beleg, log);
  if (beleg.IsAbschlagsZahlung()) return CheckSummen(beleg, log);  // its accounts are fixed
  CheckErloesKonto(beleg.m_erloesKontoId, log);
  CheckFibuKostenStelle(beleg.m_kostenStelleId, log);
  if (beleg.IsLeistungsVerzeichnis()) return CheckSummen(beleg, log);  // it has no text schemes and no positions
  CheckPosTextSchema(beleg.m_posTextSchemaId, log);
  CheckBelegTextSchema(beleg.m_belegTextSchemaId, log);
  return CheckPositionen(beleg, log) && CheckSummen(beleg, log);
}

bool Y_BelegStammdatenRefChecker::CheckPositionen(Y_Beleg& beleg, Y_ErrorLog& log) {
  Y_PosTabStammdatenRefChecker checker(log, m_rabattierteGruppen);
  return checker.VisitPosTab(beleg.GetPositionsDaten()) || YFail(m_error, checker.GetError());
}

bool Y_BelegStammdatenRefChecker::CheckSummen(Y_Beleg& beleg, Y_ErrorLog& log) {
  Y_SumTabStammdatenRefChecker checker(log, m_rabattierteGruppen);
  if (!checker.VisitSumTab(beleg.GetSummenDaten())) return YFail(m_error, checker.GetError());
  return !checker.HasRemovedRabattSummen() || beleg.AktualisiereSummenUndZahlung();
}
