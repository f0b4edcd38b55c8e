#include "lumo/checkers/YBelegStammdatenRefChecker.h"

#include "lumo/checkers/YPosTabStammdatenRefChecker.h"
#include "lumo/checkers/YSumTabStammdatenRefChecker.h"
#include "lumo/documents/YBeleg.h"
#include "lumo/postab/IPosTabEntry.h"
#include "lumo/postab/YLumoVisitorHelper.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YWarenGruppenRabattEntry.h"

namespace {
struct WarenGruppen {
  explicit WarenGruppen(const IBeleg& beleg) { AddAus(beleg); }
  void AddAus(const IBeleg& beleg) {
    for (const ISumTabEntry* const zeile : *beleg.GetSummenDaten())
      if (const auto* const rabatt = dynamic_cast<const Y_WarenGruppenRabattEntry*>(zeile);
          rabatt && !rabatt->IsInAktiv())
        for (const Y_ID& gruppe : rabatt->GetBezWarenGruppen()) Rabattierte.Add(gruppe);
    Y_LumoVisitorHelper::ForEachEntry(*beleg.GetPositionsDaten(), [&](const IPosTabEntry& entry) {
      Verkaufte.Add(entry.GetWarenGruppe());
      return true;
    });
  }
  Y_Kid_Set Rabattierte, Verkaufte;
};
}  // namespace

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

// A discount on a deleted goods group still finds its goods by the id, as long as both keep it. They may meet only
// later: the first of some partial invoices can have the discount, and the next one the goods.
void Y_BelegStammdatenRefChecker::FindRabattierteGruppen(Y_Beleg& beleg, Y_ErrorLog& log) {
  m_rabattierteGruppen = {};
  WarenGruppen gruppen(beleg);
  Y_Kid_Set geloeschte;
  for (const Y_Kid_Set* const eigene : {&gruppen.Rabattierte, &gruppen.Verkaufte})
    for (const Y_ID& gruppe : *eigene)
      if (IsWarenGruppeDeleted(gruppe)) geloeschte.Add(gruppe);
  if (geloeschte.IsEmpty()) return;
  bool alleGelesen = true;  // else the other half may be in one that is locked just now
  if (beleg.GetVorgang())
    for (const IBeleg* const andere : beleg.GetVorgang()->GetBelegIterator()) {
      if (andere && andere != &beleg) gruppen.AddAus(*andere);
      alleGelesen &= andere != nullptr;
    }
  for (const Y_ID& gruppe : geloeschte) {
    if (alleGelesen && !(gruppen.Rabattierte.Contains(gruppe) && gruppen.Verkaufte.Contains(gruppe))) continue;
    m_rabattierteGruppen.Add(gruppe);
    Y_Error warnung;
    warnung.AddTailErrKey(L"LUMO_WARN_WARENGRUPPE_RABATTIERT");
    log.AddWarning(warnung);
  }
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
