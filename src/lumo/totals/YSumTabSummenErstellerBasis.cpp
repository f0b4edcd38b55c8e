#include "lumo/totals/YSumTabSummenErstellerBasis.h"

#include "lumo/postab/YLumoHelper.h"
#include "lumo/totalstable/YSumTab.h"
#include "lumo/totalstable/YWarenGruppenRabattEntry.h"

bool Y_SumTabSummenErstellerBasis::VisitSumTab(Y_SumTab* table) {
  if (!table) return false;
  for (ISumTabEntry* zeile : *table) {
    if (NeedsToStop(zeile)) break;
    if (!VisitZeile(*zeile, *this)) return false;
    if (m_logger) LogZeile(*zeile);
  }
  return true;
}

bool Y_SumTabSummenErstellerBasis::NeedsToStop(const ISumTabEntry* zeile) const {
  return zeile && m_stopZeile == X_Id(zeile->GetKid());
}

bool Y_SumTabSummenErstellerBasis::VisitZeile(ISumTabEntry& zeile, ISumTabEntryVisitor& visitor) {
  if (zeile.Visit(visitor)) return true;
  GetError().AddTailDetailError(Y_LumoHelper::GetSumTabEntryIdentification(&zeile));
  return false;
}

bool Y_SumTabSummenErstellerBasis::IsAufgliederung(const ISumTabEntry& zeile) {
  return zeile.IsPositionsSummenUnrabattiertEntry() || zeile.IsRabattSummenEntry() ||
         zeile.IsZahlBarTeilSummenJeMwstEntry();
}

bool Y_SumTabSummenErstellerBasis::IstWirksam(const Y_WarenGruppenRabattEntry& zeile) {
  return zeile.HasBezSumme() &&
         std::ranges::any_of(y_beideAnsichten, [&](Y_LumoAnsicht a) { return !zeile.GetZuschlagBetrag(a).IsZero(); });
}

// An amount for which there are no sums to spread it over stays out of them; the table's check marks its line.

void Y_SumTabSummenErstellerBasis::BucheKundenRabatt(Y_LumoAnsicht ansicht, Y_NettoSummenListe& summen,
                                                     Y_Currency betrag, const Y_KundenRabattEntry& zeile) const {
  if (zeile.GiltFuerAlleMwstKeys()) VerrechneTeilSumme(ansicht, summen, betrag, true);
  else AddTeilSumme(summen, betrag, zeile.GetMwstId(), zeile.GetMwst2Id(), true, zeile.IsSkontoFaehig());
}

void Y_SumTabSummenErstellerBasis::BucheWarenGruppenRabatt(Y_LumoAnsicht ansicht, Y_NettoSummenListe& summen,
                                                           Y_Currency betrag,
                                                           const Y_WarenGruppenRabattEntry& zeile) const {
  VerrechneTeilSumme(ansicht, summen, betrag, zeile.GetBezWarenGruppen());
  if (m_letzterWgRabatt == X_Id(zeile.GetKid())) summen.ResetRabattTraegerId();
}

void Y_SumTabSummenErstellerBasis::BucheZuAbschlag(Y_LumoAnsicht ansicht, Y_NettoSummenListe& summen, Y_Currency betrag,
                                                   const Y_ZuAbschlagVorMwstEntry& zeile,
                                                   const Y_NettoSummenListe& positionen) const {
  if (!zeile.GiltFuerAlleMwstKeys())
    AddTeilSumme(summen, betrag, zeile.GetMwstId(), zeile.GetMwst2Id(), false, zeile.IsSkontoFaehig());
  else if (zeile.HasPosSummenBezug()) VerrechneTeilSumme(ansicht, positionen, summen, betrag, false);
  else VerrechneTeilSumme(ansicht, summen, betrag, false);
}
