/*
 * Computes a percentage held back from the gross sum and splits it over the net sums of the
 * document's VAT keys. EvaluateToBrutto totals the table as far as the gross line, and the net
 * methods take their share from those totals. Nothing is kept between calls, so each one that
 * needs totals evaluates the table again and sees its present state. The constructor sets the line
 * up as a percentage deduction from the gross sum, and the overridden setters refuse what would
 * contradict that.
 */
#include "lumo/totalstable/YGewaehrleistungsEinbEntry.h"

#include "lumo/settlement/YBruttoZielwertController.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "lumo/totalstable/YBruttoSummenEntry.h"
#include "lumo/totalstable/YSumTab.h"
#include "platform/trade/YPreis.h"
#include "platform/trade/YZuAbschlag.h"

namespace {
// The totals in summen are meant to be read only after true. Without a table or a gross line
// DoWork is not called, and the callers return an empty result.
bool EvaluateToBrutto(Y_SumTab* table, Y_SumTabSummenErsteller& summen) {
  const Y_BruttoSummenEntry* brutto = table ? table->FindBruttoSummenEntry() : nullptr;
  return (brutto && summen.DoWork(table, brutto->GetKid())) || YReportError(summen.GetError());
}
}  // namespace

Y_GewaehrleistungsEinbEntry::Y_GewaehrleistungsEinbEntry(const Y_ID& kid, Y_SumTab* table)
    : Y_ZuAbschlagNachMwstEntry(kid, table) {
  // Written straight to the member, because SetSummenBezug refuses every reference here, even this
  // one.
  m_bezug = Y_AtZuAbschlagsSummenBezug::BruttoSummenBezug();
  m_absolut = false;
  m_abschlag = true;
}

bool Y_GewaehrleistungsEinbEntry::CopyFrom(const Y_Einbehalt* vorlage) {
  if (!CopyBaseDataFrom(vorlage)) return false;
  m_Faelligkeit = vorlage->GetFaelligkeit();
  return true;
}

bool Y_GewaehrleistungsEinbEntry::DoAfterInsert() {
  if (!m_abschlag) return Y_ZuAbschlagNachMwstEntry::DoAfterInsert();  // only one from outside says so
  // The line belongs to no single VAT key: its net sums are spread over those of the document.
  // That leaves only the accounts to complete.
  m_mwst = Y_KidFactory::GetKidAlleEintraege();
  return GetSumTab() && CompleteKonten();
}

Y_Currency Y_GewaehrleistungsEinbEntry::GetZuschlagBetragNetto(Y_LumoAnsicht ansicht) const {
  Y_SumTabSummenErsteller summen;
  // The zero check comes first and spares the evaluation of the whole table.
  if (GetZuschlagBetrag(ansicht).IsZero() || !EvaluateToBrutto(GetSumTab(), summen)) return {};
  const Y_Currency brutto = summen.GetSummeBrutto(ansicht),
                   netto = summen.GetNettoBetraegeJeMwst(ansicht).GetNettoSumme();
  if (brutto.IsZero()) return {};
  // Scales the amount by the ratio of net to gross. With 1190.00 gross and 1000.00 net, a
  // retention of -59.50 gives -59.50 * 1000 / 1190 = -50.00. The check above keeps a zero gross
  // sum out of the division.
  return Y_Preis(GetZuschlagBetrag(ansicht).ToDouble() * (netto.ToDouble() / brutto.ToDouble()),
                 GetWaehrungIntern(ansicht));
}

Y_NettoSummenListe Y_GewaehrleistungsEinbEntry::GetNettoSummen(Y_LumoAnsicht ansicht) const {
  Y_SumTabSummenErsteller summen;
  if (!EvaluateToBrutto(GetSumTab(), summen)) return {};
  return GetNettoAnteil(GetZuschlagBetrag(ansicht), summen.GetSummeBrutto(ansicht),
                        summen.GetNettoBetraegeJeMwst(ansicht), ansicht);
}

Y_NettoSummenListe Y_GewaehrleistungsEinbEntry::GetDienstleistungsNettoSummen(Y_LumoAnsicht ansicht) const {
  Y_SumTabSummenErsteller summen(Y_SumTabSummenErsteller::MitDienstleistung);
  if (!EvaluateToBrutto(GetSumTab(), summen)) return {};
  const Y_Currency brutto = summen.GetDienstleistungsBetragBrutto(ansicht);
  // The percentage is applied to the gross amount of the services, not to the whole sum, so
  // GetZuschlagBetrag() cannot be used. At -5 percent and 238.00 of services this is -11.90.
  const Y_Preis betrag(Y_Percent::CalcPercentage(GetZuschlagPrz(), brutto), GetWaehrungIntern(ansicht));
  return GetNettoAnteil(betrag, brutto, summen.GetDienstleistungsNettoBetraegeJeMwst(ansicht), ansicht);
}

Y_NettoSummenListe Y_GewaehrleistungsEinbEntry::GetNettoAnteil(Y_Currency betrag, Y_Currency brutto,
                                                               Y_NettoSummenListe netto, Y_LumoAnsicht ansicht) const {
  Y_BruttoZielwertController controller(GetMwstSettings(), GetWaehrungIntern(ansicht));
  // The sign is turned twice: a betrag of -59.50 goes in as 59.50, and the net sums are negated
  // afterwards so that they reduce the document again. The list came in by value, so the caller's
  // totals are unaffected.
  if (!controller.TakeAnteil(-betrag, brutto, netto)) YReportError(controller.GetError());
  for (Y_NettoSummenListEntry& summe : netto) summe.Negate();  // rounded as in the amount payable
  return netto;
}

// ---- What it cannot be. A user can type a percentage of the wrong sign: that is no fault to report.

bool Y_GewaehrleistungsEinbEntry::SetZuschlagBetragTo(Y_LumoAnsicht, const Y_Currency&) { return Verboten(); }
bool Y_GewaehrleistungsEinbEntry::SetZuschlagProzentTo(const Y_Prozent& prozent) {
  // A percentage of -5 or 0 goes on to the base, while 5 gets a plain false without Verboten().
  // The call names Y_SumTabEntry, so an override in a class between would be skipped.
  return prozent.GetValue() <= 0 && Y_SumTabEntry::SetZuschlagProzentTo(prozent);
}
bool Y_GewaehrleistungsEinbEntry::SetZuAbschlagsBetragNetto(Y_LumoAnsicht, const Y_Currency&) { return Verboten(); }
bool Y_GewaehrleistungsEinbEntry::ResetZuAbschlagsBetragNetto(Y_LumoAnsicht, bool) { return Verboten(); }
bool Y_GewaehrleistungsEinbEntry::SetSummenBezug(const Y_AtZuAbschlagsSummenBezug&) { return Verboten(); }
void Y_GewaehrleistungsEinbEntry::SetSkontoFaehig(bool faehig) {
  // The flag can be set here but not taken back. As the method returns nothing, a refusal shows
  // only through Verboten().
  if (faehig) m_skontoFaehig = true;
  else Verboten();
}
void Y_GewaehrleistungsEinbEntry::SetDienstleistung(bool dienstleistung) {
  if (dienstleistung) m_dienstleistung = true;
  else Verboten();
}
void Y_GewaehrleistungsEinbEntry::SetIsAbschlagIntern(bool abschlag) {
  if (abschlag) m_abschlag = true;
  else Verboten();
}

// ---- Stored forms

void Y_GewaehrleistungsEinbEntry::Fields(Y_Fields& f) {
  Y_ZuAbschlagNachMwstEntry::Fields(f);
  f.Version(StaticClassName(), 1);
  f({}, m_Faelligkeit);
}

void Y_GewaehrleistungsEinbEntry::Exchange(Y_Fields& f) {
  Y_ZuAbschlagNachMwstEntry::Exchange(f);
  f.Version(StaticLowerClassName(), 1, f.Required);
  f(L"faelligkeit", m_Faelligkeit);
}
