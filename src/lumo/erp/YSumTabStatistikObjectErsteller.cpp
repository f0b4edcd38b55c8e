/*
 * Makes records of the surcharges and discounts in a totals table. DoWork needs the table and its
 * VAT settings; VisitSumTab then passes the lines one by one to VisitLine, which skips what is not
 * a surcharge or discount before VAT and fills a record for what stays. The first line that fails
 * ends the walk.
 */
#include "lumo/erp/YSumTabStatistikObjectErsteller.h"

#include "lumo/postab/YLumoHelper.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YZuAbschlagVorMwstEntry.h"
#include "platform/core/YEntlasse.h"
#include "platform/trade/YAtZuAbschlagsArt.h"
#include "platform/trade/YWaehrung.h"

bool Y_SumTabStatistikObjectErsteller::DoWork(Y_SumTab* sumTab, const Y_String_Set& komponenten) {
  return sumTab && Init(sumTab->GetMwstSettings(), komponenten) && VisitSumTab(sumTab);
}

bool Y_SumTabStatistikObjectErsteller::VisitSumTab(Y_SumTab* sumTab) {
  return sumTab && std::ranges::all_of(YHoldZeilen(*sumTab), [&](ISumTabEntry* zeile) {
           return !HasToAbort() && (zeile->Visit(*this) || Fail(Y_LumoHelper::GetSumTabEntryIdentification(zeile)));
         });
}

// The apportioner has taken out what has no effect. Of the others, one may no longer find what it was taken off.
bool Y_SumTabStatistikObjectErsteller::VisitLine(ISumTabEntry& zeile) {
  const Y_ZuAbschlagVorMwstEntry* const zuAbschlag = AlsZuAbschlag(zeile, s_ansicht);
  // With apportioning, only a line that has the matching assignment is left as a line; otherwise
  // each one counts that has an effect. A skipped line returns true, as it is no error.
  const bool bleibt = zuAbschlag && (IsUmgelegt() ? DoesEntryMatchUmlageArt(zuAbschlag) : zuAbschlag->HasWirkung());
  return !bleibt || FillSumTabStatistik(*zuAbschlag, m_liste.emplace_back(Y_KidFactory::GetNewKid()));
}

bool Y_SumTabStatistikObjectErsteller::FillSumTabStatistik(const Y_ZuAbschlagVorMwstEntry& zeile,
                                                           Y_PositionsStatistik& satz) const {
  if (!zeile.GetSumTab() || !m_mwstSettings) return false;
  satz.SetPosTyp(Y_AtZuAbschlagsArt(zeile.ClassName()));
  // The amount is stored below as the price of one piece, so pieces times price gives the whole
  // line.
  satz.Stueck = 1;
  satz.KurzBez = zeile.GetKurzBez();
  satz.Abschlag = zeile.IsAbschlag();
  satz.SkontoFaehig = zeile.IsSkontoFaehig();
  satz.KundenRabattFaehig = false;
  satz.WarenGruppe = zeile.GetWarengruppeID();
  satz.Provision = zeile.GetProvisionsGruppeID();
  satz.Erloeskonto = zeile.GetErloesKontoID();
  satz.FibuKostenStelle = zeile.GetFibuKostenStelleID();
  const X_Id alle = Y_KidFactory::GetKidAlleEintraege();  // a reduction is spread over them
  satz.Mwst = zeile.IsAbschlag() ? alle : GetMwstKey(zeile.GetMwstId());
  satz.Mwst2 = zeile.IsAbschlag() ? alle : GetMwstKey(zeile.GetMwst2Id());
  satz.ArtikelStueckPreis = zeile.GetZuschlagBetrag(s_ansicht);
  if (const Y_Waehrung* const waehrung = zeile.GetSumTab()->GetMandantenWaehrung())
    satz.Waehrung = waehrung->GetIsoCode();
  return true;
}
