/*
 * Fills one exchange row for an entry with amounts for one piece of its position, then writes two
 * footer rows below the rows of that position. BaseDataToExchangeItem and
 * PositionDataToExchangeItem remember raw amounts in the rows, and the footers read them back
 * through Summen. The two sides meet only in their keys: a column key, the same key with
 * s_jeStueck behind it, or one of the internal keys. So the items must be filled before the page
 * is written, and a key changed on one side must be changed on the other.
 */
#include "lumo/reports/YPosTabPreisJePosStueckBezogenReporter.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/pricereports/YPreisLeiter.h"
#include "lumo/production/YPosTabEntryZeit.h"
#include "platform/appfw/YRequired.h"
#include "platform/screen/YResource.h"

namespace {
using Reporter = Y_PosTabPreisJePosStueckBezogenReporter;
using K = Y_PreisKomponente;
constexpr Y_LStringW s_footer = L"footer_bb";
constexpr Y_LStringW s_jeStueck = L"_stk";  // behind the key of a unit price: that amount for one piece of the position
// PositionDataToExchangeItem stores these three, and WriteGesamtPreisFooterToReport reads them
// back.
constexpr Y_LStringW s_anzahl = L"intern_anz", s_gesamt = L"intern_gp", s_gesamtMontage = L"intern_gp_mon";
}  // namespace

// A false from the missing price or times leaves a row that already holds identification, texts
// and quantity.
bool Reporter::BaseDataToExchangeItem(IPosTabEntry* entry, Y_ExchangeItem* item) {
  Item* row = YItemClass(item);
  if (!entry || !row) return false;
  const int stueck = YStueckJePosition(*entry);
  // Only a hidden entry that is not a position takes the short way out. A hidden position is
  // calculated like a visible one, with its row marked to be ignored.
  if (IsAusgeblendet(*entry)) {
    if (!entry->IsPosition()) return UnterdruecktesToExchangeItem(*entry, stueck, *row);
    SetIgnoreRow(row);  // a position's own amounts count in the sums below it
  }
  KennungToExchangeItem(*entry, *row);
  TexteToExchangeItem(*entry, *row);
  AngabeToExchangeItem(L"menge", entry->GetMenge() * stueck, *row);

  const auto preis = CreatePreis(*entry, Y_PosTabEntryPreis::MaterialLevel());
  // Times are created only when there is a price, so the one check of zeit below covers both.
  const auto zeit = preis ? CreateZeit(*entry) : nullptr;
  if (!zeit) return false;
  auto werte = Y_PreisZeilenWerte::DesArtikels(*preis, *zeit, stueck);
  werte.Einzeln = [&](Y_PreisStufe stufe) { return Y_PreisLeiter::GetJeEinheit(*preis, stufe); };
  if (entry->IsPosition()) werte.GesamtZeit = zeit->GetGesamtZeitAnteilArtikel();  // of all pieces
  else werte.EinzelnMitListenPreis = true;                                         // 0.00 where there is none
  ValuesToExchangeItem(werte, *row);
  // The column itself shows the price of one unit, which gives no useful sum over entries with
  // different quantities. So the total for one piece is remembered beside it, less the total of
  // the reference level if the column has one: 120 with a reference of 100 remembers 20, without a
  // reference 120.
  for (const Y_PreisSpalte& spalte : y_preisSpalten)
    if (spalte.Art == Y_PreisSpalte::Einzeln && IsUsed(spalte.Key))
      RememberWert(spalte.Key + s_jeStueck,
                   werte.Gesamt(spalte.Stufe) - (spalte.Bezug ? werte.Gesamt(spalte.Bezug) : Y_Currency()), *row);
  return true;
}

bool Reporter::PositionDataToExchangeItem(IPositionEntry* position, Y_ExchangeItem* item) {
  Item* row = YItemClass(item);
  const auto preis = position && row ? CreatePositionsPreis(*position, Y_PosTabEntryPreis::MaterialLevel()) : nullptr;
  if (!preis) return false;
  row->AddItem(s_anzahl, position->GetStueck());
  RememberWert(s_gesamt, preis->GetGesamtPreis(), *row);
  RememberWert(s_gesamtMontage, preis->GetGpMontage(), *row);
  return !m_settings.WithPosHeader() || PosHeaderToExchangeItem(position, preis.get(), row);
}

// ---- The page

bool Reporter::WritePositionenToReport(Y_Report& report, Item* root) {
  return WritePositionsTabellen(
      report, root, [&](Item& position) { return WritePositionToReport(report, position); }, nullptr);
}

// Both footers share one set of sums. Each of the three writes runs even if an earlier one failed,
// and one failure makes the result false.
bool Reporter::WritePositionToReport(Y_Report& report, Item& position) {
  const Summen summen(&position);
  bool ok = WritePositionRowsToReport(report, &position);
  ok &= WriteEinzelPreisFooterToReport(report, summen);
  return WriteGesamtPreisFooterToReport(report, position, summen) && ok;
}

bool Reporter::WriteEinzelPreisFooterToReport(Y_Report& report, const Summen& summen) const {
  // Nothing stands below the list price and the costs of all pieces.
  const auto betrag = [&](const Y_PreisSpalte& spalte) -> std::optional<Y_Currency> {
    const Y_PreisStufe stufe = spalte.Stufe;
    // This test comes first, so a unit price column of the level Montage gets its "_stk" sum here
    // and not the sum of its unit prices from the next line.
    if (spalte.Art == Y_PreisSpalte::Einzeln && stufe != K::ListenPreis) return summen[spalte.Key + s_jeStueck];
    if (!stufe || stufe == K::Montage || stufe == K::DeckungsBeitrag || stufe == K::Gewinn) return summen[spalte.Key];
    return {};
  };
  Item row(L"posfooter");
  SummenToExchangeItem(summen, L"LUMO_EINZELPREIS", s_footer, betrag, row);
  return WriteRowToReport(report, &row);
}

bool Reporter::WriteGesamtPreisFooterToReport(Y_Report& report, const Item& position, const Summen& summen) const {
  // The third price is derived: with 500 in total and 80 for Montage, the footer shows 500, 80 and
  // 420.
  const std::pair<Y_LStringW, Y_Currency> preise[] = {
      {L"lumo_gesamtpreis", summen[s_gesamt]},
      {L"lumo_gesamtpreis_montageanteil", summen[s_gesamtMontage]},
      {L"lumo_gesamtpreis_ohne_montageanteil", summen[s_gesamt] - summen[s_gesamtMontage]}};
  int stueck = 0;
  YReadValue(position, s_anzahl, stueck);
  Item row(L"posfooter");
  AngabeToExchangeItem(L"pos", YTextOf(L"LUMO_GESAMTPREIS"), row, s_footer);
  AngabeToExchangeItem(L"menge", stueck, row, s_footer);
  for (const auto& [key, preis] : preise) ReportValueToExchangeItem(key, s_footer, preis, false, &row, true);
  // Fills the used text marks that have no value yet with an empty text. It has to come last,
  // because it recognises the cells set above by their being in the row.
  for (const Y_PreisReportTextMarke* marke : m_settings.GetUsedTM())
    if (!row.GetItem(marke->GetKey())) AngabeToExchangeItem(marke->GetKey(), Y_LStringW(), row, s_footer);
  return WriteRowToReport(report, &row);
}
