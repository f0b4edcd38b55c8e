/*
 * Turns the rows of a deductions table into a list of print items. DoWork sets the view and the
 * text format, then VisitAbzTab fetches the VAT settings, the previous table and the target list,
 * and has the table call back a Visit method for each row. Those methods start from CreateItem,
 * add what their kind of row needs and append the item to the list. They rely on the members that
 * VisitAbzTab sets, so no row can be visited before it.
 */
#include "lumo/printdata/YAbzTabDruckDatenErsteller.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/deductions/YAbzPosEntry.h"
#include "lumo/deductions/YAbzTab.h"
#include "lumo/deductions/YAbzZuZahlendeSummeEntry.h"
#include "lumo/deductions/YAftOffeneSummeEntry.h"
#include "lumo/deductions/YAftRestSummeEntry.h"
#include "lumo/deductions/YAftSummeEntry.h"
#include "lumo/deductions/YAftTeilSummenEntry.h"
#include "lumo/deductions/YNeueAbzTeilSummenEntry.h"
#include "lumo/deductions/YVorgAbzTeilSummenEntry.h"
#include "lumo/printdata/YDruckDatenHelper.h"
#include "lumo/printdata/YDruckItem.h"
#include "platform/appfw/YPictureHolder.h"
#include "platform/screen/IRTFStream.h"

using namespace Y_DruckItem;

bool Y_AbzTabDruckDatenErsteller::DoWork(Y_AbzTab* table, const Y_LumoAnsicht& ansicht,
                                         const Y_AtLangtextExportFormat& textFormat) {
  m_ansicht = ansicht;
  m_textFormat = textFormat;
  return VisitAbzTab(table);
}

bool Y_AbzTabDruckDatenErsteller::VisitAbzTab(Y_AbzTab* table) {
  if (!table) return false;
  // Has to be set before the rows are visited, because CreateItem and the VAT block use the
  // settings without asking again.
  m_mwstSettings = table->GetMwstSettings();
  if (!m_mwstSettings) return YFail(GetError(), L"ERF_ERR_MWST_SYSTEM_MISSING");
  // Only positions are compared with it, and to ask for it may bring it up to date.
  m_vorige = table->pFind(&IAbzTabEntry::IsAbzPosEntry, true) ? table->GetVorige() : nullptr;
  // The list is created inside the target and m_liste only points to it. After a row has failed,
  // the rows before it are still in there.
  m_liste = &GetZiel()->AddNew<Y_ExchangeItemSequence>(L"abschlagspositionsliste");
  // The result is kept, not returned at once, so that untranslated texts are reported after a
  // failed row as well.
  const bool ok = table->VisitZeilen(*this, GetError(), GetWorkerThread());
  ReportUnuebersetztes();
  return ok;
}

// The three kinds of partial sum go through PrintTeilSumme and so carry a VAT block, which the
// plain sums below do not.
bool Y_AbzTabDruckDatenErsteller::VisitAftTeilSummenEntry(Y_AftTeilSummenEntry* zeile) { return PrintTeilSumme(zeile); }
bool Y_AbzTabDruckDatenErsteller::VisitVorgAbzTeilSummenEntry(Y_VorgAbzTeilSummenEntry* zeile) {
  return PrintTeilSumme(zeile);
}
bool Y_AbzTabDruckDatenErsteller::VisitNeueAbzTeilSummenEntry(Y_NeueAbzTeilSummenEntry* zeile) {
  return PrintTeilSumme(zeile);
}
bool Y_AbzTabDruckDatenErsteller::VisitAftSummeEntry(Y_AftSummeEntry* zeile) { return PrintSumme(zeile); }
bool Y_AbzTabDruckDatenErsteller::VisitAftOffeneSummeEntry(Y_AftOffeneSummeEntry* zeile) { return PrintSumme(zeile); }
bool Y_AbzTabDruckDatenErsteller::VisitAftRestSummeEntry(Y_AftRestSummeEntry* zeile) { return PrintSumme(zeile); }
bool Y_AbzTabDruckDatenErsteller::VisitAbzZuZahlendeSummeEntry(Y_AbzZuZahlendeSummeEntry* zeile) {
  return PrintSumme(zeile);
}

bool Y_AbzTabDruckDatenErsteller::VisitAbzPosEntry(Y_AbzPosEntry* zeile) {
  auto item = CreateItem(zeile);
  if (!item) return false;
  // Null means that there is no earlier position to compare with. Everything below has to cope
  // with that.
  const Y_AbzPosEntry* const vorige = zeile->GetVorgAbzPosition(m_vorige);
  PositionsWerteToExchangeItem(*zeile, vorige, *item);
  // Without an earlier position the quantity still gets the unit of the ordered one, so that
  // "menge_bis" and the difference below have a unit to print.
  const Y_Menge bis = vorige ? vorige->GetBvMenge() : Y_Menge(zeile->GetLvMenge().GetEinheit());
  // From here on failures are only collected in ok: one value that cannot be written does not keep
  // the others from being written.
  bool ok = YAddObject(*item, L"menge_bv", zeile->GetBvMenge());
  ok &= YAddObject(*item, L"menge_lv", zeile->GetLvMenge());
  ok &= YAddObject(*item, L"menge_bis", bis);
  // With 12 billed now and 5 before, this gives 7.
  ok &= YAddObject(*item, L"menge_add", zeile->GetBvMenge() - bis.GetValue());
  ok &= AbzTabEntryMWSTDataToExchangeItem(*zeile, *item);
  ok &= YAddObject(*item, L"picture", zeile->GetLvPicture());
  // AddItem stands before ok, so the row gets into the list even if one of its values failed,
  // while the caller still gets false.
  return m_liste->AddItem(std::move(item)) && ok;
}

// Fails on a row without a table, and as long as VisitAbzTab has not created the list. Callers
// must check for null before they add to the item.
std::unique_ptr<Y_ExchangeItemClass> Y_AbzTabDruckDatenErsteller::CreateItem(const IAbzTabEntry* zeile) {
  if (!zeile || !zeile->GetAbzTab() || !m_liste) return nullptr;
  const Y_Currency netto = zeile->GetNettoBetrag(m_ansicht), brutto = zeile->GetBruttoBetrag(m_ansicht);
  auto item = std::make_unique<Y_ExchangeItemClass>(zeile->LowerClassName());
  item->AddItem(L"posbezogen", zeile->GetAbzTab()->IsPosModeSet());
  item->AddItem(L"kurzbezeichnung", zeile->GetKurzBez());
  item->AddItem(L"nettopreis", netto);
  item->AddItem(L"bruttopreis", brutto);
  // A gross amount of 119 and a net amount of 100 give 19. With the VAT calculation switched off
  // the difference is not used, and a default X_Currency takes its place.
  item->AddItem(L"mwstbetrag", m_mwstSettings->IsMwstBerechnungAktiv() ? brutto - netto : X_Currency());
  IRTFStream text, anderer;
  if (!zeile->GetLangText(text, m_ansicht) || !AddLangText(*item, text)) return nullptr;
  // An empty text is no failure. The other view is read only to note that a text exists there, and
  // if that reading fails the row is printed all the same.
  if (text.IsEmpty() && zeile->GetLangText(anderer, m_ansicht.Andere())) NoteUnuebersetztes(anderer);
  return item;
}

bool Y_AbzTabDruckDatenErsteller::PrintSumme(const IAbzTabEntry* zeile) {
  auto item = CreateItem(zeile);
  return item && m_liste->AddItem(std::move(item));
}

bool Y_AbzTabDruckDatenErsteller::PrintTeilSumme(const IAbzTabEntry* zeile) {
  auto item = CreateItem(zeile);
  // The order matters: the VAT block must be in the item before std::move gives it away to the
  // list.
  return item && AbzTabEntryMWSTDataToExchangeItem(*zeile, *item) && m_liste->AddItem(std::move(item));
}

bool Y_AbzTabDruckDatenErsteller::AbzTabEntryMWSTDataToExchangeItem(const IAbzTabEntry& zeile,
                                                                    Y_ExchangeItemClass& item) {
  // The "mwst" item is created before the helper fills it, so it exists even if the helper fails.
  return Y_DruckDatenHelper(m_ansicht).MWSTDataToExchangeItem(&zeile, m_mwstSettings,
                                                              &item.AddNew<Y_ExchangeItemClass>(L"mwst"), GetError());
}

void Y_AbzTabDruckDatenErsteller::PositionsWerteToExchangeItem(const Y_AbzPosEntry& zeile, const Y_AbzPosEntry* vorige,
                                                               Y_ExchangeItemClass& item) const {
  // With no earlier position the count and the total price start from nothing, so the increase is
  // the whole of what is billed now: 10 pieces against 4 give 6, against none 10.
  const int stueckBis = vorige ? vorige->GetBvStueck() : 0;
  const Y_Currency preis = zeile.GetAntPosGesamtPreis(m_ansicht);
  const Y_Currency preisBis = vorige ? vorige->GetAntPosGesamtPreis(m_ansicht) : Y_Currency();
  item.AddItem(L"positionsnummer", zeile.GetPosNbr());
  item.AddItem(L"posnummerarchitekt", zeile.GetPosNbrArchitekt());
  item.AddItem(L"postypartikel", zeile.IsArtikelEntry());
  item.AddItem(L"postypkonstruktion", zeile.IsKonstruktionsEntry());
  item.AddItem(L"posanzahl_bv", zeile.GetBvStueck());
  item.AddItem(L"posanzahl_lv", zeile.GetLvStueck());
  item.AddItem(L"posanzahl_bis", stueckBis);
  item.AddItem(L"posanzahl_add", zeile.GetBvStueck() - stueckBis);
  item.AddItem(L"gesamtpreis_bv", preis);
  // The order's total is worked out from the unit price and the ordered pieces, 25.00 times 4
  // giving 100.00, whereas the billed totals are asked of the rows themselves.
  item.AddItem(L"gesamtpreis_lv", zeile.GetPosEinzelPreis(m_ansicht) * zeile.GetLvStueck());
  item.AddItem(L"gesamtpreis_bis", preisBis);
  item.AddItem(L"gesamtpreis_add", preis - preisBis);
  item.AddItem(L"einzelpreis_lv", zeile.GetPosEinzelPreis(m_ansicht));
  item.AddItem(L"einzelpreis_ant_bv", zeile.GetAntPosEinzelPreis(m_ansicht));
  // Where nothing was billed before, the price and the share "until now" are no zeros: the present price, and 100 %.
  item.AddItem(L"einzelpreis_ant_bis", (vorige ? *vorige : zeile).GetAntPosEinzelPreis(m_ansicht));
  item.AddItem(L"posabrechnungsprz_bv", zeile.GetAbrechnungsAnteil().GetValue());
  item.AddItem(L"posabrechnungsprz_bis", vorige ? vorige->GetAbrechnungsAnteil().GetValue() : 100.0);
  item.AddItem(L"posabrechnungsgrad", zeile.GetAbrechnungsGrad().GetValue());
}
