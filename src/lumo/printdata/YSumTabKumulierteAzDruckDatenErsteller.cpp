/*
 * Adds up the down payments of a totals table into one item for each VAT key, as deductions.
 * DoWork stores the view and starts VisitSumTab, which fetches the VAT settings and lets the table
 * send its lines to VisitAbschlagZahlungsEntry. That method finds or makes the group of the line
 * and deducts the amounts from it. BetraegeToExchangeItem uses the same table of amounts for a
 * single down payment.
 */
#include "lumo/printdata/YSumTabKumulierteAzDruckDatenErsteller.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/printdata/YDruckDatenHelper.h"
#include "lumo/totalstable/YAbschlagZahlungsEntry.h"
#include "lumo/totalstable/YSumTab.h"

namespace {
using Abschlag = Y_AbschlagZahlungsEntry;
struct Betrag {
  Y_LStringW Key;
  Y_Currency (Abschlag::*Getter)(Y_LumoAnsicht) const;

  // An amount not yet in the item counts as zero, so repeated calls add up: down payments of 100
  // and 50 give -100, then -150.
  void Deduct(const Abschlag& zeile, Y_LumoAnsicht ansicht, Y_ExchangeItemClass& item) const {
    const Y_ExchangeValue* const bisher = item.GetItemValue(Key);
    item.SetItem(Key, (bisher ? bisher->GetCurrencyValue() : Y_Currency()) - (zeile.*Getter)(ansicht));
  }
};
constexpr Betrag s_betraege[] = {
    {L"rechnungsbetragnetto", &Abschlag::GetRechnungsBetragNetto},
    {L"rechnungsbetragbrutto", &Abschlag::GetRechnungsBetragBrutto},
    {L"mwstbetrag", &Abschlag::GetRechnungsBetragMwst},
    {L"rechnungsabzugsbetragnetto", &Abschlag::GetRechnungsAbzugsBetragNetto},
    {L"rechnungsabzugsbetragbrutto", &Abschlag::GetRechnungsAbzugsBetragBrutto},
    {L"rechnungsbetragoriginalnetto", &Abschlag::GetOriginalRechnungsBetragNetto},
    {L"rechnungsbetragoriginalbrutto", &Abschlag::GetOriginalRechnungsBetragBrutto},
};
// An amount added to s_betraege reaches the groups once its index stands here too.
constexpr int s_kumulierteFolge[] = {0, 1, 3, 4, 5, 6, 2};  // as hosts know them: here the VAT is last
}  // namespace

void Y_SumTabKumulierteAzDruckDatenErsteller::BetraegeToExchangeItem(const Abschlag& zeile, Y_LumoAnsicht ansicht,
                                                                     Y_ExchangeItemClass& item) {
  for (const Betrag& betrag : s_betraege) betrag.Deduct(zeile, ansicht, item);
}

bool Y_SumTabKumulierteAzDruckDatenErsteller::DoWork(Y_SumTab* table, const Y_LumoAnsicht& ansicht) {
  m_ansicht = ansicht;
  return VisitSumTab(table);
}

bool Y_SumTabKumulierteAzDruckDatenErsteller::VisitSumTab(Y_SumTab* table) {
  if (!table || !m_liste) return false;
  m_mwstSettings = table->GetMwstSettings();
  if (!m_mwstSettings) return YFail(m_error, L"ERF_ERR_MWST_SYSTEM_MISSING");
  // A second run starts new groups instead of adding to the sums of the first.
  m_gruppen.clear();
  return table->VisitZeilen(*this, m_error);
}

bool Y_SumTabKumulierteAzDruckDatenErsteller::VisitAbschlagZahlungsEntry(Abschlag* zeile) {
  if (!zeile || !m_mwstSettings) return false;
  // Without VAT calculation all lines share the empty id and so one group.
  Y_ExchangeItemClass*& gruppe = m_gruppen[m_mwstSettings->IsOhneMwstBerechnung() ? Y_ID() : zeile->GetIdMwstKey()];
  if (!gruppe) gruppe = &m_liste->AddNew<Y_ExchangeItemClass>(L"y_abschlagzahlungsentry_kumuliert");
  // At the rate of the last one: after a new rate it has also corrected the VAT of those before it.
  auto mwst = std::make_unique<Y_ExchangeItemClass>(L"mwst");
  const bool ok = Y_DruckDatenHelper(m_ansicht).MWSTDataToExchangeItem(zeile, m_mwstSettings, mwst.get(), m_error);
  gruppe->SetItem(std::move(mwst));
  for (const int index : s_kumulierteFolge) s_betraege[index].Deduct(*zeile, m_ansicht, *gruppe);
  return ok;
}
