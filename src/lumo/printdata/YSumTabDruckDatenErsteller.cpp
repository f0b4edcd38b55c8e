/*
 * Turns the lines of a totals table into one flat list of exchange items. VisitSumTab checks the
 * VAT settings, opens the list and lets the table call VisitLine; IsPrinted decides there which
 * lines appear. A line gets its general data first, then what its type adds, and finally amounts
 * and VAT where it has them. The payable sum is special in that the accumulated instalments are
 * written into the same list just ahead of it.
 */
#include "lumo/printdata/YSumTabDruckDatenErsteller.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/printdata/YDruckDatenHelper.h"
#include "lumo/printdata/YDruckItem.h"
#include "lumo/printdata/YSumTabKumulierteAzDruckDatenErsteller.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/YGeldServer.h"
#include "platform/trade/YStammdaten.h"

using namespace Y_DruckItem;

bool Y_SumTabDruckDatenErsteller::DoWork(Y_SumTab* table, const Y_LumoAnsicht& ansicht,
                                         const Y_AtLangtextExportFormat& textFormat) {
  m_ansicht = ansicht;
  m_textFormat = textFormat;
  return VisitSumTab(table);
}

bool Y_SumTabDruckDatenErsteller::VisitSumTab(Y_SumTab* table) {
  if (!table) return false;
  m_mwstSettings = table->GetMwstSettings();
  // Checked before the list is opened, because the steps for the lines use the settings without a
  // further check.
  if (!m_mwstSettings) return YFail(GetError(), L"ERF_ERR_MWST_SYSTEM_MISSING");
  m_liste = &GetZiel()->AddNew<Y_ExchangeItemSequence>(L"summenliste");
  // The result waits until the untranslated texts are reported, so they are reported after a
  // failure too.
  const bool ok = table->VisitZeilen(*this, GetError(), GetWorkerThread());
  ReportUnuebersetztes();
  return ok;
}

bool Y_SumTabDruckDatenErsteller::IsSicherheitsEinbehaltNichtDruckbar(const Y_SumTab* table) {
  // A missing table or a table without this entry answers false; true needs an entry that exists
  // and is not printable.
  const Y_SicherheitsEinbEntry* const einbehalt = table ? table->FindSicherheitsEinbEntry() : nullptr;
  return einbehalt && !einbehalt->IsDruckbar();
}

// Tells whether the line is the very one that the gross sum refers to, by comparing addresses.
static bool IsEigeneRundung(const ISumTabEntry& zeile) {
  const Y_BruttoSummenEntry* const brutto = zeile.GetSumTab()->FindBruttoSummenEntry();
  return brutto && brutto->GetRefZuAbschlagEntry() == &zeile;
}

bool Y_SumTabDruckDatenErsteller::IsPrinted(const ISumTabEntry& zeile) const {
  // With this flag the choice depends on the delivery type alone, and none of the rules below is
  // asked.
  if (m_flags & NurLieferarten) return zeile.GetLieferartEntry();
  // The discount for goods groups must be tested before the general case of lines ahead of VAT,
  // which it can also belong to and which has a different rule. It needs to be active, to have a
  // sum it refers to and to come to more or less than zero.
  if (const auto* const rabatt = zeile.GetWarenGruppenRabattEntry())
    return !zeile.IsInAktiv() && rabatt->HasBezSumme() && !zeile.GetZuschlagBetrag(m_ansicht).IsZero();
  if (zeile.GetKundenRabattEntry()) return !zeile.IsInAktiv() && !zeile.IsVerrechnet();
  if (zeile.GetZuschlagBetrag(m_ansicht).IsZero() && IsEigeneRundung(zeile)) return false;  // the sum is round without
  if (const auto* const vorMwst = dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(&zeile)) return vorMwst->HasWirkung();
  // What remains is printed, except a VAT line that is inactive.
  return !zeile.GetMwstSummenEntry() || !zeile.IsInAktiv();
}

bool Y_SumTabDruckDatenErsteller::VisitLine(ISumTabEntry& zeile) {
  if (!m_liste) return false;
  // A line that is not printed is no failure, so the walk goes on.
  if (!IsPrinted(zeile)) return true;
  // The line's own item is added at the end of this method, so the instalments come to stand above
  // the payable sum. Their creator has an error object of its own, which is passed on here.
  if (zeile.GetZahlBarSummenEntry()) {
    Y_SumTabKumulierteAzDruckDatenErsteller abschlaege(m_liste);
    if (!abschlaege.DoWork(zeile.GetSumTab(), m_ansicht)) return YFail(GetError(), abschlaege.GetError());
  }
  const auto* const importiert = zeile.GetImportedZuAbschlagEntry();
  auto item = std::make_unique<Item>(importiert ? importiert->GetObjectName() : zeile.LowerClassName());
  // The item is not in the list yet, so a line whose text fails is dropped entirely.
  if (!EntryDataToExchangeItem(zeile, *item)) return false;

  if (const auto* const vorMwst = dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(&zeile))
    ZuAbschlagVorMwstDataToExchangeItem(*vorMwst, *item);
  if (const auto* const rabatte = zeile.GetRabattSummenEntry())
    AddStammsatz(*item, WarenGruppe, YGetWarenGruppenServer().GetEntry(rabatte->GetIdWarenGruppe()));
  // Only a VAT line depends on its block: one after VAT may be spread over all keys, and then has none to name.
  const bool mwstGelungen =
      !BetraegeToExchangeItem(zeile, *item) || Y_DruckDatenHelper(m_ansicht).MWSTDataToExchangeItem(
                                                   &zeile, m_mwstSettings, &item->AddNew<Item>(L"mwst"), GetError());
  // Added whatever the VAT block gave: a VAT line that failed is in the list although false is
  // answered, and for other lines the failure is not passed on.
  m_liste->AddItem(std::move(item));
  return mwstGelungen || !zeile.GetMwstSummenEntry();
}

bool Y_SumTabDruckDatenErsteller::EntryDataToExchangeItem(const ISumTabEntry& zeile, Item& item) {
  // The last two have a rate also when their amounts were adjusted or added up.
  const bool mitProzent = !zeile.IsAbsolut() || zeile.GetMwstSummenEntry() || zeile.GetRabattSummenEntry();
  item.AddItem(L"kurzbezeichnung", zeile.GetKurzBez());
  // An absolute amount has no percentage to show and gets a null value, unless it is one of the
  // two kinds named above.
  item.AddItem(L"zuschlagprozent", mitProzent ? zeile.GetZuschlagPrz().GetValue() : X_Double());
  item.AddItem(L"ausgangsbetrag", zeile.GetAusgangsBetrag(m_ansicht));
  item.AddItem(L"endbetrag", zeile.GetEndBetrag(m_ansicht));
  item.AddItem(L"zuschlagsbetrag", zeile.GetZuschlagBetrag(m_ansicht));
  IRTFStream text, anderer;
  if (!zeile.GetLangText(text, m_ansicht)) return false;
  // Missing translations are noted just when all lines are printed; a restricted print does not
  // look for them.
  if (text.IsEmpty() && m_flags == AlleZeilen && zeile.GetLangText(anderer, m_ansicht.Andere()))
    NoteUnuebersetztes(anderer);
  return AddLangText(item, text);
}

void Y_SumTabDruckDatenErsteller::ZuAbschlagVorMwstDataToExchangeItem(const Y_ZuAbschlagVorMwstEntry& zeile,
                                                                      Item& item) const {
  AddZuordnungen(item, {zeile.GetWarengruppeID(), zeile.GetProvisionsGruppeID(), zeile.GetErloesKontoID(),
                        zeile.GetFibuKostenStelleID()});
  // An imported line counts in no sum, and is taxed in none.
  const bool mitMwst = m_mwstSettings->IsMwstBerechnungAktiv() && !zeile.GetImportedZuAbschlagEntry();
  // Without VAT no key is looked up, and both pairs of names below are filled from null.
  const auto key = [&](const Y_ID& kid) { return mitMwst ? YGetMWSTKeySystemServer().GetEntry(kid) : nullptr; };
  AddStammsatz(item, {L"mwstschluessel", L"mwstbezeichnung"}, key(zeile.GetMwstId()));
  AddStammsatz(item, {L"mwstschluessel2", L"mwstbezeichnung2"}, key(zeile.GetMwst2Id()));

  const auto* const rabatt = zeile.GetWarenGruppenRabattEntry();
  if (!rabatt) return;
  // The list is there for a discount on goods groups even if it refers to no group.
  auto& gruppen = item.AddNew<Y_ExchangeItemSequence>(L"bezwarengruppenliste");
  for (const Y_ID& kid : rabatt->GetBezWarenGruppen())
    AddStammsatz(gruppen.AddNew<Item>(L"bezwarengruppenbezeichnung"),
                 {L"bezwarengruppenschluessel", L"bezwarengruppenbezeichnung"}, YGetWarenGruppenServer().GetEntry(kid));
}

// The answer is not a report of success alone: true tells VisitLine to add a VAT block. The types
// tested here get amounts, a VAT block or both, and a line of another type answers false and goes
// without.
bool Y_SumTabDruckDatenErsteller::BetraegeToExchangeItem(const ISumTabEntry& zeile, Item& item) const {
  const auto add = [&](Y_Currency netto, Y_Currency brutto, Y_Currency mwst) {
    return item.AddItem(L"rechnungsbetragnetto", netto) && item.AddItem(L"rechnungsbetragbrutto", brutto) &&
           item.AddItem(L"mwstbetrag", mwst);
  };
  if (const auto* const nachMwst = dynamic_cast<const Y_ZuAbschlagNachMwstEntry*>(&zeile)) {
    AddZuordnungen(item,
                   {nachMwst->GetWarengruppeID(), {}, nachMwst->GetErloesKontoID(), nachMwst->GetFibuKostenStelleID()});
    const Y_Currency netto = nachMwst->GetZuschlagBetragNetto(m_ansicht), brutto = zeile.GetZuschlagBetrag(m_ansicht);
    // The tax is the difference of the two amounts, so the three add up exactly: 119 gross and 100
    // net give 19.
    return add(netto, brutto, brutto - netto);
  }
  // Invoices already written reduce the total, so their signs are turned: 100 net, 19 tax and 119
  // gross are printed as -100, -19 and -119.
  if (const auto* const rechnung = zeile.GetTeilRechnungsEntry())
    return add(-rechnung->GetRechnungsBetragNetto(m_ansicht), -rechnung->GetRechnungsBetragBrutto(m_ansicht),
               -rechnung->GetRechnungsBetragMwst(m_ansicht));
  const auto* const abschlag = zeile.GetAbschlagZahlungsEntry();
  if (abschlag) Y_SumTabKumulierteAzDruckDatenErsteller::BetraegeToExchangeItem(*abschlag, m_ansicht, item);
  // VAT lines and the payable part sums per VAT rate get no amounts here, but do get the block.
  return abschlag || zeile.GetMwstSummenEntry() || zeile.GetZahlBarTeilSummenJeMwstEntry();
}
