/*
 * Writes the lines of a totals table as items of a "summenliste". VisitSumTab fetches the VAT
 * settings and opens the list, then the table calls back VisitLine, which filters a line, writes
 * its common fields and lets ArtDatenToExchangeItem add those of its type. m_mwst and m_zeilen are
 * shared by these steps and have to be set while lines are visited. Derived classes change the
 * result through the filter and the VAT methods.
 */
#include "lumo/crm/YSumTabDatenErsteller.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/printdata/YDruckItem.h"
#include "lumo/totalstable/YSumTabZeilenArten.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/YStammdaten.h"

using Ersteller = Y_SumTabDatenErsteller;

namespace {
// Takes the amounts as they come; the sign is the caller's business. Payments and partial invoices
// pass negated amounts, surcharges and deductions after VAT pass theirs unchanged.
void AddRechnungsBetrag(Y_ExchangeItemClass& item, Y_Currency netto, Y_Currency brutto, Y_Currency mwst) {
  item.AddItem(L"rechnungsbetragnetto", netto);
  item.AddItem(L"rechnungsbetragbrutto", brutto);
  item.AddItem(L"mwstbetrag", mwst);
}
}  // namespace

bool Ersteller::DoWork(Y_SumTab* sumTab, const Y_AtLangtextExportFormat& langText) {
  m_langTextFormat = langText;
  return sumTab ? VisitSumTab(sumTab)
                : YFail(GetError(), L"LUMO_ERR_REF_SUMDATEN_nullptr_KEY");  // the key is spelled so
}

bool Ersteller::VisitSumTab(Y_SumTab* sumTab) {
  if (!sumTab || !GetZiel()) return false;
  m_mwst = sumTab->GetMwstSettings();
  // Checked before the list is created, so that a missing VAT system leaves no empty "summenliste"
  // behind.
  if (!m_mwst) return YFail(GetError(), L"ERF_ERR_MWST_SYSTEM_MISSING");

  m_zeilen = &GetZiel()->AddNew<Liste>(L"summenliste");
  const bool ok = sumTab->VisitZeilen(*this, GetError(), GetWorkerThread());
  // The pointer is valid for this visit only. Once it is null, a line visited outside of
  // VisitSumTab fails instead of writing into an old list.
  m_zeilen = nullptr;
  return ok;
}

bool Ersteller::VisitLine(ISumTabEntry& zeile) {
  // A line left out counts as success, so it does not spoil the result of the table.
  if (IsAusgelassen(zeile)) return true;
  auto item = std::make_unique<Item>(zeile.LowerClassName());
  // The item stays detached until its common data is complete; on failure it is discarded. If the
  // data of its type fails later, the item is added all the same and false is returned.
  if (!m_zeilen || !BaseDataToExchangeItem(zeile, *item)) return false;
  const bool ok = ArtDatenToExchangeItem(zeile, *item);
  m_zeilen->AddItem(std::move(item));
  return ok;
}

bool Ersteller::IsAusgelassen(const ISumTabEntry& zeile) const {
  if (zeile.IsImportedZuAbschlagEntry() || zeile.IsInAktiv()) return true;
  const auto* const vorMwst = dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(&zeile);
  // Surcharges and deductions before VAT are dropped when they have no effect, product group
  // discounts when their amount is zero in the current view.
  if (vorMwst && !vorMwst->HasWirkung()) return true;
  return zeile.IsWarenGruppenRabattEntry() && zeile.GetZuschlagBetrag(m_ansicht).IsZero();
}

bool Ersteller::BaseDataToExchangeItem(const ISumTabEntry& zeile, Item& item) {
  IRTFStream text;
  if (!zeile.GetLangText(text, m_ansicht)) return false;
  // An absolute line gets an empty percentage rather than 0: a discount of 3 percent writes 3, a
  // fixed deduction of 50 writes no value. Discount sums are the exception and show their
  // percentage even if absolute.
  const bool mitProzent = !zeile.IsAbsolut() || zeile.IsRabattSummenEntry();
  item.AddItem(L"kurzbezeichnung", zeile.GetKurzBez());
  item.AddItem(L"zuschlagprozent", mitProzent ? X_Double(zeile.GetZuschlagPrz().GetValue()) : X_Double());
  item.AddItem(L"ausgangsbetrag", zeile.GetAusgangsBetrag(m_ansicht));
  item.AddItem(L"endbetrag", zeile.GetEndBetrag(m_ansicht));
  item.AddItem(L"zuschlagsbetrag", zeile.GetZuschlagBetrag(m_ansicht));
  return LangTextToExchangeItem(text, item.AddNew<Item>(L"postext"));
}

// The first four tests return, so their order decides if a line could match more than one. The
// last two only add fields. A line that matches none keeps its common fields and succeeds.
bool Ersteller::ArtDatenToExchangeItem(const ISumTabEntry& zeile, Item& item) {
  if (const auto* const vorMwst = dynamic_cast<const Y_ZuAbschlagVorMwstEntry*>(&zeile))
    return VorMwstToExchangeItem(*vorMwst, item);
  if (const auto* const nachMwst = dynamic_cast<const Y_ZuAbschlagNachMwstEntry*>(&zeile))
    return NachMwstToExchangeItem(*nachMwst, item);
  if (const auto* const mwst = zeile.GetMwstSummenEntry()) return MwstZeileToExchangeItem(*mwst, item);
  if (const auto* const abschlag = zeile.GetAbschlagZahlungsEntry()) return AbschlagToExchangeItem(*abschlag, item);
  if (const auto* const teilRechnung = zeile.GetTeilRechnungsEntry()) AddTeilRechnung(*teilRechnung, item);
  if (const auto* const rabatte = zeile.GetRabattSummenEntry())
    Y_DruckItem::AddStammsatz(item, Y_DruckItem::WarenGruppe,
                              YGetWarenGruppenServer().GetEntry(rabatte->GetIdWarenGruppe()));
  return true;
}

// A line that is spread over all VAT keys has none to name.
bool Ersteller::MwstKeysToExchangeItem(const Y_GebuchteZeile& zeile, bool mitKeys, Item& item) {
  // mitKeys is the caller's decision whether this line may name its keys. If not, or if the line
  // applies to all keys, both VAT groups are written without values.
  if (mitKeys && !zeile.GiltFuerAlleMwstKeys())
    return MwstDataToExchangeItem(zeile.GetMwstId(), zeile.GetMwst2Id(), *m_mwst, item);
  AddMwst(item);
  AddMwst2(item);
  return true;
}

bool Ersteller::VorMwstToExchangeItem(const Y_ZuAbschlagVorMwstEntry& zeile, Item& item) {
  Y_DruckItem::AddZuordnungen(item, {zeile.GetWarengruppeID(), zeile.GetProvisionsGruppeID(), zeile.GetErloesKontoID(),
                                     zeile.GetFibuKostenStelleID()});
  // A product group discount also lists the groups it refers to, one item per ID, in the order of
  // GetBezWarenGruppen.
  if (const Y_WarenGruppenRabattEntry* const rabatt = zeile.GetWarenGruppenRabattEntry()) {
    auto& gruppen = item.AddNew<Liste>(L"bezwarengruppenliste");
    for (const Y_ID& kid : rabatt->GetBezWarenGruppen())
      AddStammsatz(gruppen.AddNew<Item>(L"bezwarengruppenbezeichnung"), L"bezwarengruppenschluessel",
                   L"bezwarengruppenbezeichnung", YGetWarenGruppenServer().GetEntry(kid));
  }
  // A surcharge names its VAT keys here, a deduction does not.
  return MwstKeysToExchangeItem(zeile, !zeile.IsAbschlag(), item);
}

bool Ersteller::NachMwstToExchangeItem(const Y_ZuAbschlagNachMwstEntry& zeile, Item& item) {
  // The values are matched by position. The empty X_Id holds the place of the commission group,
  // which is not written for these lines; without it the two accounts would slip forward.
  Y_DruckItem::AddZuordnungen(
      item, {zeile.GetWarengruppeID(), X_Id(), zeile.GetErloesKontoID(), zeile.GetFibuKostenStelleID()});
  const Y_Currency netto = zeile.GetZuschlagBetragNetto(m_ansicht), brutto = zeile.GetZuschlagBetrag(m_ansicht);
  // VAT is the difference of the two amounts, so the three always add up: 119 gross and 100 net
  // give 19.
  AddRechnungsBetrag(item, netto, brutto, brutto - netto);
  // Ordinary lines leave through the overridable VAT method. A retention that increases the total
  // is left to the derived class, and one that reduces it gets four empty VAT fields.
  if (!zeile.IsGewaehrleistungsEinbEntry()) return MwstNachMwstToExchangeItem(zeile, item);
  if (!zeile.IsAbschlag()) return VisitErhoehendenEinbehalt();

  item.AddItem(L"mwstschluessel", X_String());  // in an order of their own
  item.AddItem(L"mwstschluessel2", X_String());
  item.AddItem(L"mwststeuerprozent", X_Double());
  item.AddItem(L"mwststeuerprozent2", X_Double());
  return true;
}

bool Ersteller::MwstZeileToExchangeItem(const Y_MwstSummenEntry& zeile, Item& item) {
  item.AddItem(L"mwstdoppel", zeile.IsUsedForDoppel());
  // Only the key comes from the line; its rate is looked up in the current settings.
  return MwstDataToExchangeItem(zeile.GetIdMwstKey(), *m_mwst, item);
}

bool Ersteller::AbschlagToExchangeItem(const Y_AbschlagZahlungsEntry& zeile, Item& item) {
  // Amounts already invoiced reduce the total, so they are written with the opposite sign: 1190
  // gross becomes -1190. The same holds for the deducted and the original amounts below.
  AddRechnungsBetrag(item, -zeile.GetRechnungsBetragNetto(m_ansicht), -zeile.GetRechnungsBetragBrutto(m_ansicht),
                     -zeile.GetRechnungsBetragMwst(m_ansicht));
  item.AddItem(L"rechnungsabzugsbetragnetto", -zeile.GetRechnungsAbzugsBetragNetto(m_ansicht));
  item.AddItem(L"rechnungsabzugsbetragbrutto", -zeile.GetRechnungsAbzugsBetragBrutto(m_ansicht));
  item.AddItem(L"rechnungsabzugsbetragmwst", -zeile.GetRechnungsAbzugsBetragMwst(m_ansicht));
  item.AddItem(L"rechnungsbetragoriginalnetto", -zeile.GetOriginalRechnungsBetragNetto(m_ansicht));
  item.AddItem(L"rechnungsbetragoriginalbrutto", -zeile.GetOriginalRechnungsBetragBrutto(m_ansicht));
  item.AddItem(L"rechnungsbetragoriginalmwst", -zeile.GetOriginalRechnungsBetragMwst(m_ansicht));
  item.AddItem(L"mwstdoppel", zeile.IsDoppelBerechnungActive());
  // Uses the VAT settings that the payment derives from the current ones, not m_mwst itself.
  return MwstDataToExchangeItem(zeile.GetIdMwstKey(), zeile.GetBerechneteMwst(*m_mwst), item);
}

// With the VAT that it was billed with: the rate may have changed since.
void Ersteller::AddTeilRechnung(const Y_TeilRechnungsEntry& zeile, Item& item) const {
  AddRechnungsBetrag(item, -zeile.GetRechnungsBetragNetto(m_ansicht), -zeile.GetRechnungsBetragBrutto(m_ansicht),
                     -zeile.GetRechnungsBetragMwst(m_ansicht));
  item.AddItem(L"mwstdoppel", zeile.IsDoppelBerechnungActive());
  // Settings without VAT calculation take precedence, even if the partial invoice carries a rate
  // of its own.
  if (m_mwst->IsOhneMwstBerechnung()) AddMwst(item);
  else AddMwst(item, zeile.GetMwstKurzBez(), zeile.GetMwstPrz().GetValue());
}
