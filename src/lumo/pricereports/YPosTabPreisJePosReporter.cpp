/*
 * Turns each position into a single row of per-piece and total values, with no rows for what hangs
 * below it. The base walks the entries and calls VisitEntry, which lets only kinds with MitPreis
 * through to VisitPositionEntry. That calls back here twice for each position, first for numbers,
 * texts and quantity, then for amounts and times. WritePositionenToReport runs after the walk and
 * depends on the rows collected by then.
 */
#include "lumo/pricereports/YPosTabPreisJePosReporter.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/pricereports/YPreisLeiter.h"
#include "lumo/production/YPosTabEntryZeit.h"

bool Y_PosTabPreisJePosReporter::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  // Other kinds count as success without a row. A failed cast arrives as null, and
  // VisitPositionEntry reports that as a failure.
  return !(kind & MitPreis) || VisitPositionEntry(dynamic_cast<IPositionEntry*>(&entry));
}

bool Y_PosTabPreisJePosReporter::BaseDataToExchangeItem(IPosTabEntry* entry, Y_ExchangeItem* item) {
  Item* const row = YItemClass(item);
  if (!entry || !row) return false;
  KennungToExchangeItem(*entry, *row, m_settings.WithPosHeader() ? Y_LStringW(L"value_bb") : L"value_bt");
  TexteToExchangeItem(*entry, *row);
  AngabeToExchangeItem(L"menge", entry->GetStueck(), *row);
  return true;
}

bool Y_PosTabPreisJePosReporter::PositionDataToExchangeItem(IPositionEntry* position, Y_ExchangeItem* item) {
  Item* row = YItemClass(item);
  const auto preis =
      position && row ? CreatePositionsPreis(*position, Y_PosTabEntryPreis::MontageAnteilLevel()) : nullptr;
  // The time is only created when there is a price, so the one test of zeit also covers a null
  // position, row or price.
  const auto zeit = preis ? CreateZeit(*position) : nullptr;
  if (!zeit) return false;
  // The function refers to preis, so werte must be used up before preis goes out of scope.
  Y_PreisZeilenWerte werte =
      Y_PreisZeilenWerte::JeStueck([&](Y_PreisStufe stufe) { return Y_PreisLeiter::GetEp(*preis, stufe); },
                                   zeit->GetEinzelZeit(), position->GetStueck());
  werte.EinzelnMitListenPreis = werte.GesamtMitListenPreis =  // or what is below it has one
      preis->HasListenPreis() || !preis->GetEp(Y_PreisKomponente::ListenPreis).GetValue().IsZero();
  ValuesToExchangeItem(werte, *row);
  return !m_settings.WithPosHeader() || PosHeaderToExchangeItem(position, preis.get(), row);
}

bool Y_PosTabPreisJePosReporter::WritePositionenToReport(Y_Report& report, Item* root) {
  const bool mitKopf = m_settings.WithPosHeader();
  const Y_LStringW attribute = mitKopf ? Y_LStringW() : L"style=\"white-space: nowrap\"";
  int index = 0;
  return WritePositionsTabellen(
      report, root,
      [&](Item& row) {
        // The counter outlives the single calls: row 0 stays plain, row 1 is coloured, row 2 is
        // plain again.
        return WriteRowToReport(report, &row, index++ % 2 ? Y_LStringW(L"coloured") : Y_LStringW(), attribute);
      },
      mitKopf ? Schritt()
              : [&] { return WriteEmptyRowToReport(report, true) && WritePosSummenRowToReport(report, root); });
}
