/*
 * Reports one entry of a bill of quantities with its data and states. DoWork initialises with the
 * document of the entry and lets the entry call back, and the three kinds of item handled here end
 * in the same method, which fills one position item. GetReport then writes the head and a table
 * from that item, whose keys must match those in WriteLvTabToReport.
 */
#include "lumo/pricereports/YLvTabStatusReporter.h"

#include "lumo/boq/YItemEntry.h"
#include "lumo/boq/YMarkupItemEntry.h"
#include "lumo/boq/YSubItemEntry.h"
#include "platform/trade/YAtPosTyp.h"

bool Y_LvTabStatusReporter::DoWork(ILvTabEntry* entry, Y_Report& report) {
  if (!entry) return false;
  bool ok = Init(entry->GetBeleg());
  ok &= entry->Visit(*this);
  // The page is written first and ok is tested last, so a failed visit still gives a page but
  // returns false.
  return GetReport(report, entry) && ok;
}

bool Y_LvTabStatusReporter::VisitItemEntry(Y_ItemEntry* entry) { return VisitPositionEntry(entry); }
bool Y_LvTabStatusReporter::VisitSubItemEntry(Y_SubItemEntry* entry) { return VisitPositionEntry(entry); }
bool Y_LvTabStatusReporter::VisitMarkupItemEntry(Y_MarkupItemEntry* entry) { return VisitPositionEntry(entry); }

bool Y_LvTabStatusReporter::VisitPositionEntry(ILvTabEntry* entry) {
  if (!entry || !entry->GetBeleg()) return false;
  // The alternative is tested first: an entry that is both an alternative and on demand is shown
  // as an alternative.
  const Y_AtPosTyp typ = entry->IsAlternativ() ? Y_AtPosTyp::Alternativ()
                         : entry->IsBedarf()   ? Y_AtPosTyp::Bedarf()
                                               : Y_AtPosTyp::Standard();
  const Y_Menge menge = entry->GetMenge();
  const Y_PosNummer nummer = entry->GetLvNbr();  // its only one, where a position has two
  Item& pos = AddPosItem(*entry->GetBeleg(), nummer, nummer, entry->GetIdMwstKey());
  AddText(pos, L"kurzbez", L"col2", entry->GetKurzBez());
  AddText(pos, L"posart", L"col1", typ.GetT());
  AddText(pos, L"gpreis", L"col4", GetEvaluatedCurrencyString(L"LUMO_REPORT_GPREIS", entry->GetGesamtPreis(m_ansicht)));
  AddText(pos, L"dmenge", L"col2",
          GetEvaluatedEinheitenString(L"LUMO_REPORT_FMENGE", menge.GetValue(), menge.GetEinheit()));
  AddText(pos, L"depreis", L"col3",
          GetEvaluatedCurrencyString(L"LUMO_REPORT_FEPREIS", entry->GetEinzelPreis(m_ansicht)));
  return ReportStatusDatenToExchangeItem(entry, &pos);
}

bool Y_LvTabStatusReporter::GetReport(Y_Report& report, ILvTabEntry* entry) {
  const Y_LStringW titel = GetEvaluatedString(L"REPORT_POSITIONSSTATUS_UEBERSICHT", entry->GetLvNbr().ToString());
  // Both lambdas capture by reference, title included, so they may run only while this call lasts.
  return WritePage(
      report, [&] { return WriteKopfdatenToReport(entry, report, titel); }, [&] { return WriteLvTabToReport(report); });
}

bool Y_LvTabStatusReporter::WriteLvTabToReport(Y_Report& report) {
  // Each inner list is one line of the table, and an empty key leaves its column free. The keys
  // mwst and gstate are not set directly in VisitPositionEntry.
  return WritePosTabToReport(report,
                             {{L"posnr", L"kurzbez", {}, L"gstate"},
                              {L"lvnr", {}, L"mwst", {}},
                              {L"posart", L"dmenge", L"depreis", L"gpreis"},
                              {Y_LStringW()}},
                             Immer);
}
