#include "lumo/totals/YAbzTabMwstAktualisierer.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/deductions/YAftTeilSummenEntry.h"
#include "lumo/deductions/YNeueAbzTeilSummenEntry.h"
#include "lumo/documents/YAbschlagsZahlung.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/totals/YMwstBerechner.h"
#include "lumo/totalstable/YSumTab.h"

bool Y_AbzTabMwstAktualisierer::DoWork(Y_AbschlagsZahlung* beleg) {
  if (!beleg) return false;
  Y_AbzTab* abzTab = beleg->GetAbschlagsZahlungsDaten();
  Y_SumTab* sumTab = beleg->GetSummenDaten();
  Beginne(beleg->GetMwstSettings());
  if (!sumTab || !VisitAbzTab(abzTab) || !AktualisiereZeilen(*sumTab) ||
      !sumTab->UpdatePositionsSummen(abzTab, GetError()))
    return false;
  ZeigeErsetzungen();
  return true;
}

bool Y_AbzTabMwstAktualisierer::VisitAbzTab(Y_AbzTab* table) {
  if (!table) return false;
  for (IAbzTabEntry* zeile : *table) {
    if (HasToAbort()) return false;
    if (zeile->Visit(*this)) continue;
    GetError().AddTailDetailError(Y_LumoHelper::GetAbzTabEntryIdentification(zeile));
    return false;
  }
  return true;
}

bool Y_AbzTabMwstAktualisierer::VisitAftTeilSummenEntry(Y_AftTeilSummenEntry* zeile) {
  return zeile && zeile->GetAbzTab();
}

bool Y_AbzTabMwstAktualisierer::VisitNeueAbzTeilSummenEntry(Y_NeueAbzTeilSummenEntry* zeile) {
  if (!zeile || !zeile->GetAbzTab() || !m_mwstSettings) return false;
  const bool doppel = m_mwstSettings->IsDoppelBerechnungAktiv();
  Y_Prozent satz, zweiter;
  if (!Y_BelegManager::GetResultingMwstProzent(m_mwstSettings, zeile->GetMwstId(), satz)) return false;
  if (doppel && !Y_BelegManager::GetResultingMwstProzent(m_mwstSettings, zeile->GetMwst2Id(), zweiter)) return false;
  zeile->SetDoppel(doppel);
  zeile->SetMwstPrz(satz);
  zeile->SetMwst2Prz(zweiter);

  using Z = IAbzTabEntry;
  const Y_MwstBerechner gp(zeile->GetAbzTab()->GetGpWaehrung()), mandant(zeile->GetAbzTab()->GetMandantenWaehrung());
  const Y_Prozent beide = satz.GetValue() + zweiter.GetValue();
  for (const auto& [netto, setBrutto] :
       {std::pair(&Z::GetNettoBetrag, &Z::SetBruttoBetrag),
        std::pair(&Z::GetSkontofaehigenNettoBetrag, &Z::SetSkontofaehigenBruttoBetrag),
        std::pair(&Z::GetDienstleistungsAnteilNettoBetrag, &Z::SetDienstleistungsAnteilBruttoBetrag)})
    (zeile->*setBrutto)(gp.GetBruttoBetrag((zeile->*netto)(Y_LumoAnsicht::Gp()), beide),
                        mandant.GetBruttoBetrag((zeile->*netto)(Y_LumoAnsicht::Mandant()), beide));
  return true;
}
