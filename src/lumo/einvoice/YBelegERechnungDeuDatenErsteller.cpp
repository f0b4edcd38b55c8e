/*
 * Writes one document as the tree of a German e-invoice with UBL namespaces. DoWork loads the
 * settings, begins the run and has the document visit this object, which leads to VisitBeleg.
 * There the lines are made in a draft, from the positions or the down payment rows and then from
 * the totals. Head, parties, payment, VAT breakdown and totals go straight into the target, and
 * the draft lines are moved behind them at the end. A failed part clears the result, but the parts
 * after it are still written, so that one run can report several errors.
 */
#include "lumo/einvoice/YBelegERechnungDeuDatenErsteller.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/einvoice/YAbzTabERechnungDeuDatenErsteller.h"
#include "lumo/einvoice/YPosTabERechnungDeuDatenErsteller.h"
#include "lumo/einvoice/YSumTabERechnungDeuDatenErsteller.h"
#include "lumo/process/YIntakt.h"
#include "lumo/totals/YMwstSummenListe.h"
#include "lumo/totals/YSumTabSummenErsteller.h"
#include "lumo/totalstable/YMwstSummenEntry.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/appfw/YSettings.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YCharacters.h"
#include "platform/trade/YWaehrung.h"

using Ersteller = Y_BelegERechnungDeuDatenErsteller;

namespace {
bool HasStandardRechnungsArten() {
  return YIsSwitchedOn(L"system.ini", L"ERECHNUNG_DE", L"USE_STANDARD_RECHNUNGSARTEN");
}

// Two entries of 19 % with net sums of 100 and 50 become one with 150, and their taxes add up
// likewise. A new rate goes to the end, which keeps the order of first appearance.
void AddNachSatz(Y_MwstSummenListe& summen, const Y_MwstSummenListEntry& neu) {
  Y_MwstSummenListEntry* const summe = summen.pFind(&Y_MwstSummenListEntry::MwstPrz, neu.MwstPrz);
  if (!summe) return summen.push_back(neu);
  summe->MwstSumme += neu.MwstSumme;
  summe->NettoSumme += neu.NettoSumme;
}

// One entry for each rate, in the order of the totals. A second VAT has the same net amounts once more.
Y_MwstSummenListe GetMwstSummen(const IBeleg& beleg, Y_LumoAnsicht ansicht) {
  Y_MwstSummenListe summen;
  for (const ISumTabEntry* line : *beleg.GetSummenDaten())
    if (const Y_MwstSummenEntry* mwst = line->GetMwstSummenEntry(); mwst && !mwst->IsUsedForDoppel())
      AddNachSatz(summen, {.MwstPrz = mwst->GetMwstKeyProzent(),
                           .MwstSumme = mwst->GetZuschlagBetrag(ansicht),
                           .NettoSumme = mwst->GetAusgangsBetrag(ansicht)});
  return summen;
}

// The format wants a sum for every rate that a line has, and no empty one for another.
void Align(Y_MwstSummenListe& summen, const Y_ExchangeItemSequence& lines) {
  std::set<Y_LStringW> saetze;
  for (const auto& line : lines)
    saetze.insert(YItemClass(line.get())
                      ->GetItemValue(L"invoice_item.invoice_line_vat_information.vat_category_rate")
                      ->GetStringValue());
  // The erase has to stand first in the condition: it must run for each entry, so that only rates
  // without a sum remain in the set. With sums for 19 and an empty 7, and lines of 19 and 0, the
  // 19 stays, the 7 goes and the 0 is left over.
  for (auto summe = summen.begin(); summe != summen.end();) {
    const bool gebraucht =
        saetze.erase(summe->MwstPrz.ToString()) || !summe->NettoSumme.IsZero() || !summe->MwstSumme.IsZero();
    summe = gebraucht ? summe + 1 : summen.erase(summe);
  }
  // The rates left over get an entry with zero sums. A text that is no number adds nothing.
  for (const Y_LStringW& text : saetze)
    if (double satz = 0; text.ToDouble(satz)) summen.AddTail({.MwstPrz = satz});
}

// Three characters between the first two "#" are read as the code of the note's subject. An unknown one is refused, as
// in "Haus #12 #13" or "#NEU# Haus".
Y_LStringW OhneCode(const Y_LStringW& note) {
  // Control characters must go before the distance is measured, since their later loss could bring
  // two "#" to exactly three characters apart.
  std::wstring text(note);
  // These are left out when it is written.
  std::erase_if(text, [](wchar_t c) { return c < L'\t' || (c > L'\r' && c < L' '); });
  // In "#NEU# Haus" the signs are at 0 and 4, so a blank goes in before the second: "#NEU # Haus".
  // With fewer than two signs the second search finds nothing, and the text stays as it is.
  const std::size_t erstes = text.find(L'#'), zweites = text.find(L'#', erstes + 1);
  if (zweites == erstes + 4) text.insert(zweites, L" ");
  return Y_LStringW(text);
}

// Positions may share a number, and the add-on "1.1" that of a position. The later line becomes "1.1/2".
void MakeKennungenUnique(Y_ExchangeItemSequence& lines) {
  // Holds the identifiers given out, each with the last number that was appended to it. Three
  // lines "1.1" become "1.1", "1.1/2" and "1.1/3". If a line already has "1.1/2", the loop goes on
  // to the next number.
  std::unordered_map<Y_LStringW, int> vergeben;
  for (const auto& line : lines) {
    Y_ExchangeValue& kennung = *YItemClass(line.get())->GetItemValue(L"invoice_line_identifier");
    const Y_LStringW erste = kennung.GetStringValue();
    while (!vergeben.try_emplace(kennung.GetStringValue(), 1).second)
      kennung.SetStringValue(erste + L"/" + MakeString(++vergeben[erste]));
  }
}

// Every code of a unit has up to three capitals and digits.
bool IsEinheitenCode(std::wstring_view text) {
  // The test for an empty text is needed because all_of is true for it. "C62" passes, while "Stck"
  // fails by its length and its small letters.
  const auto passt = [](wchar_t zeichen) { return YIsDigit(zeichen) || (zeichen >= L'A' && zeichen <= L'Z'); };
  return !text.empty() && text.size() <= 3 && std::ranges::all_of(text, passt);
}
}  // namespace

bool Ersteller::DoWork(IBeleg* beleg, const Y_LumoAnsicht& ansicht, const Y_AtLangtextExportFormat&,
                       const Y_AtPictureExportFormat&, const X_Blob& archive) {
  Y_ERechnungDeExportSettings settings;
  if (!beleg || !LoadSettings(archive, settings)) return false;
  // The switch in system.ini counts only when no settings were passed; an archive keeps its own
  // choice.
  if (archive.IsNull() && HasStandardRechnungsArten()) settings.SetKonstruktionsTypCodes(false);

  const bool ok = YExportMitSummen(*beleg, GetError(), [&] {
    // The result is kept aside, so that the document is visited even if Begin failed, and that
    // failure still counts at the end. Only an abort skips the visit.
    const bool begonnen = Begin(beleg, ansicht, settings);
    return !HasToAbort() && beleg->Visit(*this) && begonnen;
  });
  if (HasToAbort()) return false;
  // The tree is logged after a failure too, with whatever has been written by then.
  Y_YappfwModulHelper::LogXMLData(L"E-Rechnung Deutschland Export", L"LOG_ERECHNUNG_EXPORT_DATA", GetZiel());
  return ok;
}

// The lines stand last but are made first: the VAT breakdown must know their rates.
bool Ersteller::VisitBeleg(IBeleg& beleg) {
  // The draft has the name of the real root and the same main key, so the line creators write to
  // it as they would to the target. It lives only in this method, and its lines have to be moved
  // out before the return.
  Item entwurf(GetZiel()->GetName());
  Sequence& lines = entwurf.AddNew<Sequence>(GetMainKey());
  // The lines are checked against the net sum only if they could be made.
  bool ok = (beleg.IsAbschlagsZahlung() ? AddAbschlagsZahlungLines(beleg, entwurf) : AddInvoiceLines(beleg, entwurf)) &&
            RequireZeilen(&lines, L"invoice_line_net_amount.att_value", beleg.GetBelegNettoSumme(m_ansicht), {});
  if (GetErstenText({beleg.GetBelegNummer()}).IsEmpty()) ok = YFail(GetError(), L"ERF_ERR_ERECHNUNG_OHNE_NUMMER");
  // "&=" evaluates its right side even when ok is already false, which "&&" would not do. The
  // missing parts are thus reported together.
  ok &= RequireDatum(beleg);
  // This must wait until the lines from the totals are there too, as an identifier has to be
  // unique among all lines.
  MakeKennungenUnique(lines);
  ok &= CheckEinheiten(lines);

  Sequence& main = GetZiel()->AddNew<Sequence>(GetMainKey());
  AddNamespaceData(main);
  AddHeaderData(beleg, main);
  ok &= AddSellerData(main);
  AddBuyerData(beleg, main);
  ok &= AddPaymentData(beleg, main);
  ok &= AddVatBreakdownData(beleg, lines, main);
  ok &= AddDocumentTotals(beleg, main);
  // From here on the lines belong to the target. This must come after the VAT breakdown, which
  // still reads them from the draft.
  main.AdoptChildsFrom(lines);
  return ok;
}

// ---- Head

void Ersteller::AddNamespaceData(Sequence& main) const {
  const Y_LStringW ubl = L"urn:oasis:names:specification:ubl:schema:xsd:";
  // The kind is part of both the namespace and the schema location, so a credit note names
  // "CreditNote-2" in each.
  const Y_LStringW art = m_gutschrift ? Y_LStringW(L"CreditNote") : L"Invoice";
  AddAttributData(&main, L"xmlns_ds", s_signaturNamespace);
  AddAttributData(&main, L"xmlns_cac", ubl + L"CommonAggregateComponents-2");
  AddAttributData(&main, L"xmlns_cbc", ubl + L"CommonBasicComponents-2");
  AddAttributData(&main, L"xmlns_xsi", s_instanzNamespace);
  AddAttributData(&main, L"xmlns_ubl", ubl + art + L"-2");
  AddAttributData(&main, L"xsi_schemalocation",
                  ubl + art + L"-2 http://docs.oasis-open.org/ubl/os-UBL-2.1/xsd/maindoc/UBL-" + art + L"-2.1.xsd");
  main.AddItem(L"customizationid", L"urn:cen.eu:en16931:2017#compliant#urn:xoev-de:kosit:standard:xrechnung_1.2");
}

void Ersteller::AddHeaderData(const IBeleg& beleg, Sequence& main) const {
  AddValue(&main, L"invoice_number", beleg.GetBelegNummer());
  AddValue(&main, L"invoice_issue_date", GetValueFormattedAsDate(beleg.GetBelegDatum().GetValue()));
  AddValue(&main, m_gutschrift ? Y_LStringW(L"creditnote_type_code") : L"invoice_type_code",
           GetCodeForBelegArt(beleg.GetBelegArt()));
  main.AddItem(L"invoice_note", OhneCode(beleg.GetBezeichnung(L" ")));
  AddValue(&main, L"invoice_currency_code", GetCodeForWaehrung());
  // When this differs from the invoice currency, AddVatBreakdownData names the tax a second time
  // in it.
  main.AddItem(L"vat_accounting_currency_code", beleg.GetMandantenWaehrung().GetIsoCode());
  main.AddItem(L"buyer_reference", beleg.GetGpNummer(false));
}

// UNTDID 1001; the building trade has codes of its own.
Y_LStringW Ersteller::GetCodeForBelegArt(const Y_AtVKBelegArt& art) const {
  const bool bau = m_settings.HasToKonstruktionsTypCodes();
  if (art.IstGutschrift()) return L"381";
  if (art.IstAbZahlung()) return bau ? L"875" : L"386";
  if (art.IstTeilRechnung()) return bau ? L"876" : L"326";
  return art.IstSchlussRechnung() && bau ? L"877" : L"380";
}

// ---- Sums

bool Ersteller::AddVatBreakdownData(const IBeleg& beleg, const Sequence& lines, Sequence& main) const {
  Y_MwstSummenListe summen;
  // Without tax there is one entry at rate zero over the whole net sum, and the rates of the lines
  // are not asked.
  if (IsOhneSteuer()) {
    summen.AddTail({.NettoSumme = beleg.GetBelegNettoSumme(m_ansicht)});
  } else {
    summen = GetMwstSummen(beleg, m_ansicht);
    Align(summen, lines);
  }
  Sequence& breakdown = main.AddNew<Sequence>(L"vat_breakdown");
  bool ok = AddPriceValue(&breakdown, L"vat_category_tax_amount", summen.GetMwstSumme());
  // A failed subtotal does not keep those of the other rates from being written.
  for (const Y_MwstSummenListEntry& summe : summen) ok &= AddVatSubtotal(summe, breakdown);

  // In another currency the tax is named once more, in that in which the company declares it.
  const Y_LStringW& hausWaehrung = beleg.GetMandantenWaehrung().GetIsoCode();
  if (!ok || hausWaehrung == GetCodeForWaehrung()) return ok;
  // The amounts come from the totals in the company's own view and are not converted here. Align
  // is not needed, because a rate that it adds has no tax. An invoice in USD of a company with EUR
  // gets a second breakdown that holds the EUR tax alone.
  const Y_Currency mwst = IsOhneSteuer() ? Y_Currency() : GetMwstSummen(beleg, Y_LumoAnsicht::Mandant()).GetMwstSumme();
  return AddWithAttribut(&main.AddNew<Sequence>(L"vat_breakdown"), L"vat_category_tax_amount",
                         GetValueFormattedAsPreis(mwst), L"currencyid", hausWaehrung, false);
}

// The category is written even if an amount failed; the result still tells of the failure.
bool Ersteller::AddVatSubtotal(const Y_MwstSummenListEntry& summe, Sequence& breakdown) const {
  Item& subtotal = breakdown.AddNew<Item>(L"vat_category_subtotal");
  const bool ok = AddPriceValue(&subtotal, L"vat_category_taxable_amount", summe.NettoSumme) &&
                  AddPriceValue(&subtotal, L"vat_category_tax_amount", summe.MwstSumme);
  Item& category = subtotal.AddNew<Item>(L"vat_category");
  AddValue(&category, L"vat_category_code", GetCodeForMwstBerechnung(summe.MwstPrz));
  const int stellen = IsOhneSteuer() ? 0 : 2;  // the file has "0" where no tax is calculated
  AddValue(&category, L"vat_category_rate", GetValueFormattedAsProzent(summe.MwstPrz, stellen));
  if (m_mwstSettings->Is$13MwstBerechnungAktiv()) category.AddItem(L"vat_exemption_reason", L"Reverse charge");
  AddTaxScheme(category);
  return ok;
}

bool Ersteller::AddDocumentTotals(const IBeleg& beleg, Sequence& main) {
  // The sums are worked out from the totals table, not from the finished lines. The chain below
  // stops at the first amount that fails and leaves out the later ones.
  Y_SumTabSummenErsteller summen;
  if (!summen.DoWork(beleg.GetSummenDaten())) return YFail(GetError(), summen.GetError());
  Item* const totals = &main.AddNew<Item>(L"document_totals");
  // Discounts and surcharges are lines of their own, so the first two are the same.
  return AddPriceValue(totals, L"sum_of_invoice_line_net_amount", summen.GetSummeNetto(m_ansicht)) &&
         AddPriceValue(totals, L"invoice_total_amount_without_vat", summen.GetSummeNetto(m_ansicht)) &&
         AddPriceValue(totals, L"invoice_total_amount_with_vat", summen.GetSummeBrutto(m_ansicht)) &&
         AddPriceValue(totals, L"paid_amount", summen.GetSummeZuAbschlagNachMwstBrutto(m_ansicht)) &&
         AddPriceValue(totals, L"amount_due_for_payment", summen.GetZuZahlenderBetragBrutto(m_ansicht));
}

// ---- Lines

bool Ersteller::AddInvoiceLines(const IBeleg& beleg, Item& root) {
  // The line creator has an error object of its own, which has to be handed on here or its message
  // would be lost. The lines from the totals follow those of the positions.
  Y_PosTabERechnungDeuDatenErsteller lines(root, GetWorkerThread());
  if (!lines.DoWork(beleg.GetPositionsDaten(), m_ansicht, {}, {}, m_settings))
    return YFail(GetError(), lines.GetError());
  return AddSummenLines(beleg, root);
}

bool Ersteller::AddAbschlagsZahlungLines(const IBeleg& beleg, Item& root) {
  Y_AbzTabERechnungDeuDatenErsteller lines(root, GetWorkerThread());
  if (!lines.DoWork(Y_AbzTab::Of(beleg), m_ansicht, {}, {}, m_settings)) return YFail(GetError(), lines.GetError());
  return AddSummenLines(beleg, root);
}

bool Ersteller::AddSummenLines(const IBeleg& beleg, Item& root) {
  Y_SumTabERechnungDeuDatenErsteller lines(root, GetWorkerThread());
  return lines.DoWork(beleg.GetSummenDaten(), m_ansicht, {}, m_settings) || YFail(GetError(), lines.GetError());
}

// A unit without a code is written by its short name, and no receiver takes that. What has no unit counts in pieces: if
// these are gone from the master data, lines have no quantity.
bool Ersteller::CheckEinheiten(const Sequence& lines) {
  // The name of the quantity depends on the kind of document, as the lines use it.
  const Y_LStringW menge = m_gutschrift ? Y_LStringW(L"credited_quantity") : L"invoiced_quantity";
  Y_String_Array ohneCode;
  for (const auto& line : lines) {
    const Sequence* const attribute = YItemClass(line.get())->GetItemSequence(menge + L"." + GetAttributListTag());
    // A quantity without attributes ends the check at once, since the first attribute is read
    // below as the unit's code.
    if (!attribute) return YFail(GetError(), L"ERF_ERR_EINHEIT_NOT_FOUND_KEY", {L"Stck"});
    const Y_LStringW code = attribute->GetItemByIdx(0)->GetExchangeValue()->GetStringValue();
    if (!IsEinheitenCode(code)) ohneCode.AddIfNew(code);
  }
  // An unknown unit gives a hint and not a failure. Each one is named once, however many lines
  // have it.
  if (!ohneCode.IsEmpty()) GetHint().AddTailErrKey(L"ERF_HINT_ERECHNUNG_EINHEIT", {TokenListToString(ohneCode, L", ")});
  return true;
}
