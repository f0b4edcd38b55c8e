/*
 * Brings the VAT of a down payment in line with the document's settings. DoWork hands these
 * settings to Begin, visits the lines of the deduction table, updates the totals lines and last
 * renews the position sums from the same deduction table. Key replacements are noted during the
 * visits and shown only after all steps have succeeded.
 */
#include "lumo/totals/YAbzTabMwstAktualisierer.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/deductions/YAbzPosEntry.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/deductions/YAftTeilSummenEntry.h"
#include "lumo/deductions/YNeueAbzTeilSummenEntry.h"
#include "lumo/deductions/YVorgAbzTeilSummenEntry.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/totalstable/YSumTab.h"

bool Y_AbzTabMwstAktualisierer::DoWork(Y_AbschlagsZahlung* beleg) {
  if (!beleg) return false;
  Y_AbzTab* abzTab = beleg->GetAbschlagsZahlungsDaten();
  Y_SumTab* sumTab = beleg->GetSummenDaten();
  Begin(beleg->GetMwstSettings());
  // The chain stops at the first failure. The position sums come last because they read the
  // deduction table, whose lines and sums VisitAbzTab has to renew first.
  if (!sumTab || !VisitAbzTab(abzTab) || !UpdateZeilen(*sumTab) || !sumTab->UpdatePositionsSummen(abzTab, GetError()))
    return false;
  ShowErsetzungen();
  return true;
}

bool Y_AbzTabMwstAktualisierer::VisitAbzTab(Y_AbzTab* table) {
  return table && table->VisitZeilen(*this, GetError(), GetWorkerThread()) && table->AktualisiereSummen();
}

// It shows the order, with the VAT of that.
bool Y_AbzTabMwstAktualisierer::VisitAftTeilSummenEntry(Y_AftTeilSummenEntry* zeile) {
  return zeile && zeile->GetAbzTab();
}

bool Y_AbzTabMwstAktualisierer::VisitVorgAbzTeilSummenEntry(Y_VorgAbzTeilSummenEntry* zeile) {
  if (zeile) zeile->ReplaceMwstKeys();
  return zeile;
}

bool Y_AbzTabMwstAktualisierer::VisitNeueAbzTeilSummenEntry(Y_NeueAbzTeilSummenEntry* zeile) {
  if (!zeile || !m_mwstSettings) return false;
  Y_ID key = zeile->GetMwstId(), key2 = zeile->GetMwst2Id();
  Y_Error hinweise;
  // The keys are determined in local variables, so a failure here leaves the line with those it
  // had.
  if (!DetermineKeys(key, key2, hinweise)) return false;
  NoteErsetzungen(hinweise, [&] { return Y_LumoHelper::GetAbzTabEntryIdentification(zeile); });
  zeile->SetMwst2Id(key2);
  return zeile->Besteuere(key, m_mwstSettings->IsDoppelBerechnungAktiv());
}

bool Y_AbzTabMwstAktualisierer::VisitAbzPosEntry(Y_AbzPosEntry* zeile) {
  if (!zeile) return false;
  Y_Error hinweise;
  zeile->AktualisiereMwst(GetKeinZweiter(), hinweise);
  NoteErsetzungen(hinweise, [&] { return Y_LumoHelper::GetAbzTabEntryIdentification(zeile); });
  return true;
}
