/*
 * Fills the rows of the detailed price report. The visit drops certain surcharges and leaves the
 * rest to the base class, while the other two methods supply the data of an entry and the header
 * of a position.
 */
#include "lumo/pricereports/YPosTabPreisJePosDetailliertReporter.h"

#include "lumo/entries/IPositionEntry.h"
#include "lumo/positionprice/YPositionsPreis.h"
#include "lumo/postab/YStueckzahl.h"
#include "lumo/production/YPosTabEntryZeit.h"
#include "platform/trade/YMenge.h"

// A surcharge that is an alternative or on demand is shown only below a position that is so too.
bool Y_PosTabPreisJePosDetailliertReporter::VisitEntry(IPosTabEntry& entry, Kinds kind) {
  // Returning true skips the surcharge without ending the visit. The test for on demand applies
  // only in the mode that includes such entries.
  if (const IPosTabEntry* position = entry.GetOwner(); position && kind == ZuschlagFaktorEntry) {
    if (entry.IsAlternativ() && !position->IsAlternativ()) return true;
    if (IsModeSet(MitBedarf) && entry.IsBedarf() && !position->IsBedarf()) return true;
  }
  return Y_PosTabPreisJePosReporterBasis::VisitEntry(entry, kind);
}

bool Y_PosTabPreisJePosDetailliertReporter::BaseDataToExchangeItem(IPosTabEntry* entry, Y_ExchangeItem* item) {
  Item* const row = YItemClass(item);
  if (!entry || !row) return false;
  const int stueck = YStueckImBeleg(entry);
  if (entry->IsUnterdrueckt()) return UnterdruecktesToExchangeItem(*entry, stueck, *row);
  // A hidden entry is still filled in and just has its row marked. A position is not marked here.
  if (!entry->IsPosition() && IsAusgeblendet(*entry)) SetIgnoreRow(row);
  KennungToExchangeItem(*entry, *row);
  TexteToExchangeItem(*entry, *row);
  // A quantity of 2 with 5 pieces in the document is shown as 10.
  AngabeToExchangeItem(L"menge", entry->GetMenge() * stueck, *row);
  const auto preis = CreatePreis(*entry, Y_PosTabEntryPreis::MaterialLevel());
  const auto zeit = preis ? CreateZeit(*entry) : nullptr;
  if (zeit) ValuesToExchangeItem(Y_PreisZeilenWerte::DesArtikels(*preis, *zeit, stueck), *row);
  return zeit != nullptr;
}

bool Y_PosTabPreisJePosDetailliertReporter::PositionDataToExchangeItem(IPositionEntry* position, Y_ExchangeItem* item) {
  Item* row = YItemClass(item);
  if (!position || !row) return false;
  // Without a header there is nothing to do, which is success. The temporary price lives until the
  // call returns.
  return !m_settings.WithPosHeader() ||
         PosHeaderToExchangeItem(position, CreatePositionsPreis(*position, Y_PosTabEntryPreis::Default()).get(), row);
}
