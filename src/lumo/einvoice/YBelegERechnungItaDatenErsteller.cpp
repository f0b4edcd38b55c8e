/*
 * Turns a sales document into the element tree of an Italian e-invoice. The entry point loads the
 * settings, fixes the view in which amounts are read and fetches the partner's characteristics;
 * then the document calls back through the visitor, and header and body are written under the
 * root. In the body the order counts: the lines create the sequence "datibeniservizi", the check
 * of their total reads it, and the tax summary is appended to it. Partial results are collected in
 * flags, so that a failure is reported at the end without cutting the output short.
 */
#include "lumo/einvoice/YBelegERechnungItaDatenErsteller.h"

#include "lumo/checkers/YMwstSettings.h"
#include "lumo/documents/IBeleg.h"
#include "lumo/einvoice/YAbzTabERechnungItaDatenErsteller.h"
#include "lumo/einvoice/YPosTabERechnungItaDatenErsteller.h"
#include "lumo/einvoice/YSumTabERechnungItaDatenErsteller.h"
#include "lumo/erp/YZuAbschlagVerrechner.h"
#include "lumo/process/YIntakt.h"
#include "lumo/services/YLumoServiceCallProcessor.h"
#include "lumo/totalstable/YSkontoZahlungsBedingung.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YCharacters.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/YGeldServer.h"

using Ersteller = Y_BelegERechnungItaDatenErsteller;

namespace {
constexpr Y_LStringW s_bonifico = L"MP05";  // by bank transfer

// The short name of the terms begins with it: "MP12 Ricevuta bancaria".
Y_LStringW GetModalitaPagamento(const Y_Zahlung& zahlung) {
  // Terms are looked up only if the payment has a key. With no key or no entry, the method falls
  // back to bank transfer.
  const auto* const bedingung =
      zahlung.HasZahlungsKey() ? YGetSkontoZahlungServer().GetEntry(zahlung.GetZahlungsKey().ToKid()) : nullptr;
  if (!bedingung) return s_bonifico;
  const std::wstring_view code = std::wstring_view(bedingung->GetKurzBez()).substr(0, 4);
  // The texts are compared character by character, so "MP1A" also lies between "MP01" and "MP23";
  // only the digit test on the last character turns it away. The size test comes first because a
  // short name may have fewer than four characters.
  const bool gueltig = code.size() == 4 && code >= L"MP01" && code <= L"MP23" && YIsDigit(code[3]);
  return gueltig ? Y_LStringW(code) : s_bonifico;
}

// Up to 20 characters of ASCII, one of them a digit. It is also on paper and in the books, so another is not adapted.
bool IsNumero(std::wstring_view nummer) {
  // An empty number passes the first two tests and fails the last, as it has no digit.
  return nummer.size() <= 20 && std::ranges::all_of(nummer, [](wchar_t zeichen) { return zeichen <= L'~'; }) &&
         nummer.find_first_of(L"0123456789") != nummer.npos;
}
}  // namespace

Ersteller::Y_BelegERechnungItaDatenErsteller(IWorkSpace* workSpace, Y_ExchangeItemClass& root, IWorkerThread* thread)
    : Y_ERechnungItaDatenErstellerBasis(root, thread), m_workSpace(workSpace) {
  root.AddVersionEntry(1);
}

bool Ersteller::DoWork(IBeleg* beleg, const Y_LumoAnsicht& ansicht, const Y_AtLangtextExportFormat& langtextFormat,
                       const Y_AtPictureExportFormat& bildFormat, const X_Blob& archive) {
  Y_ERechnungItExportSettings settings;
  // If the settings cannot be loaded, the document is not touched and nothing is written.
  return LoadSettings(archive, settings) && ProcessBeleg(beleg, ansicht, langtextFormat, bildFormat, settings);
}

bool Ersteller::ProcessBeleg(IBeleg* beleg, const Y_LumoAnsicht& ansicht, const Y_AtLangtextExportFormat&,
                             const Y_AtPictureExportFormat&, const Y_ERechnungItExportSettings& settings) {
  if (!beleg || HasToAbort()) return false;
  // The caller's view counts only if the settings ask for the customer's view. Currency, amounts
  // and lines are all read through this member, so it has to be set before the visit.
  m_ansicht = settings.IsKundenAnsicht() ? ansicht : Y_LumoAnsicht::Mandant();
  m_settings = settings;
  const bool ok = YExportMitSummen(*beleg, GetError(), [&] {
    // The flag does not stop the work: after a failed start the characteristics are still loaded
    // and the document is still visited, but the result is false. The characteristics must be
    // there before the visit, since the header takes recipient code and fiscal code from them.
    bool begonnen = Init(beleg);
    begonnen &= Y_LumoServiceCallProcessor::GetKundenMerkmale(m_workSpace, beleg->GetGpId(), m_merkmale);
    return !HasToAbort() && beleg->Visit(*this) && begonnen;
  });
  if (HasToAbort()) return false;
  // Logged after a failure too, so that the incomplete data can be looked at; only an abort leaves
  // before this.
  Y_YappfwModulHelper::LogXMLData(L"E-Rechnung Italien Export", L"LOG_ERECHNUNG_EXPORT_DATA", GetZiel());
  return ok;
}

bool Ersteller::IsKundePrivato() const {
  // Compared as text: a value other than the text form of true makes the buyer a firm.
  return GetMerkmalWert(m_settings.GetMerkmalForKundePrivato(), m_merkmale, true) == X_Bool(true).ToString();
}

bool Ersteller::VisitBeleg(IBeleg& beleg) {
  // The header's result is kept aside and joined after the body, as the other order would skip the
  // body when the header fails.
  const bool ok = AddHeaderData(beleg, *GetZiel());
  return AddBodyData(beleg, *GetZiel()) && ok;
}

bool Ersteller::AddBodyData(const IBeleg& beleg, Item& root) {
  Item& body = root.AddNew<Item>(L"fatturaelettronicabody");
  AddDatiGenerali(beleg, body);
  Y_Currency summe;
  // The net sum over all rates, against which the total prices of the lines are checked below.
  for (const Y_SummeJeMwstEntry& jeSatz : GetSummenJeSatz(beleg)) summe += jeSatz.NettoSumme;
  bool ok = (beleg.IsAbschlagsZahlung() ? AddAbschlagsZahlungLines(beleg, body) : AddInvoiceLines(beleg, body)) &&
            RequireZeilen(body.GetItemSequence(L"datibeniservizi"), L"prezzototale", summe, {1, 0});
  // Has to follow the lines, because the summary goes into the sequence that they create.
  ok &= AddDatiRiepilogo(beleg, body);
  if (!IsNumero(beleg.GetBelegNummer()))
    ok = YFail(GetError(), L"ERF_ERR_ERECHNUNG_ITA_NUMMER", {beleg.GetBelegNummer()});
  ok &= RequireDatum(beleg);
  // The call stands before the flag so that the payment is written even if an earlier part failed.
  return AddDatiPagamento(beleg, body) && ok;
}

// Discounts do not stand here but among the lines: the exchange system adds up only those.
void Ersteller::AddDatiGenerali(const IBeleg& beleg, Item& body) const {
  Sequence& documento = body.AddNew<Sequence>(L"datigenerali").AddNew<Sequence>(L"datigeneralidocumento");
  documento.AddItem(L"tipodocumento", GetTipoDocumento(beleg.GetBelegArt()));
  documento.AddItem(L"divisa", beleg.GetWaehrung(m_ansicht).GetIsoCode());
  documento.AddItem(L"data", GetValueFormattedAsDate(beleg.GetBelegDatum().GetValue()));
  documento.AddItem(L"numero", beleg.GetBelegNummer());
  documento.AddItem(L"importototaledocumento", GetValueFormattedAsPreis(beleg.GetBelegSumme(m_ansicht)));
  AddCausale(beleg.GetBezeichnung(L""), documento);
}

Y_LStringW Ersteller::GetTipoDocumento(const Y_AtVKBelegArt& art) {
  // TD02 is an invoice for an advance payment, TD04 a credit note, TD01 an ordinary invoice. The
  // advance payment is asked first and wins if both tests hold.
  return art.IstAbZahlung() ? L"TD02" : art.IstGutschrift() ? L"TD04" : L"TD01";
}

void Ersteller::AddCausale(const Y_LStringW& text, Sequence& documento) {
  constexpr int laenge = 200;
  // Cut after the conversion, so that the limit holds for the text as written. 450 characters give
  // pieces of 200, 200 and 50; an empty text gives no element.
  const Y_LStringW latin = ToLatin1(text);
  for (int start = 0; start < latin.Length(); start += laenge)
    documento.AddItem(L"causale", Y_LStringW(std::wstring_view(latin).substr(start, laenge)));
}

// ---- Lines

bool Ersteller::AddInvoiceLines(const IBeleg& beleg, Item& body) {
  if (!m_settings.HasToVerrechnen()) return AddLines(beleg.GetPositionsDaten(), beleg.GetSummenDaten(), body);
  // Settles surcharges and discounts with the positions. It has tables of its own for positions
  // and totals, which then take the place of the document's.
  Y_ZuAbschlagVerrechner verrechner(Y_ZuAbschlagVerrechner::NachMwstKey, m_ansicht, beleg.GetPositionsDaten(),
                                    beleg.GetSummenDaten(), Y_AtUmlageArt::UmlageOhne(), GetWorkerThread());
  if (!verrechner.DoWork()) return YFail(GetError(), verrechner.GetError());
  if (!AddLines(verrechner.GetPosTab(), verrechner.GetSumTab(), body)) return false;
  if (DoLinesAddUp(beleg, *body.GetItemSequence(L"datibeniservizi"))) {
    if (verrechner.HasVerrechnungsEintraege())
      GetHint().AddTailErrKey(L"ERF_HINT_VERRECHNUNG_ZUABSCHLAEGE_NVBETRAG",
                              {verrechner.GetNichtVerrechnetenBetragText()});
    return true;
  }
  GetHint().AddTailErrKey(L"ERF_HINT_ERECHNUNG_NICHT_VERRECHNET");
  // The settled lines have to go before the document's own tables are written, or the invoice
  // would not consist of the unsettled lines alone.
  body.ExtractItemAlive(L"datibeniservizi");
  return AddLines(beleg.GetPositionsDaten(), beleg.GetSummenDaten(), body);
}

// Settled prices are rounded one by one, and credits take their share otherwise than in the totals. The exchange
// system lets the lines of a rate miss its sum by one euro.
bool Ersteller::DoLinesAddUp(const IBeleg& beleg, const Sequence& lines) const {
  // What is left of each rate's net sum once its lines are subtracted. The key is the rate as
  // formatted in the lines, so VAT keys with the same rate share an entry: sums of 100 and 50 at
  // one rate against lines of 149.40 leave 0.60, which passes; lines of 148.90 leave 1.10, which
  // does not.
  std::map<Y_LStringW, Y_Currency> rest;
  for (const Y_SummeJeMwstEntry& summe : GetSummenJeSatz(beleg))
    rest[GetValueFormattedAsProzent(IsOhneSteuer() ? Y_Prozent() : summe.MwstPrz, 2)] += summe.NettoSumme;
  // Works only while the sequence holds nothing but lines: the summary entries added later have no
  // "prezzototale". A line whose rate has no sum starts from zero and so counts in full as a
  // difference.
  for (const auto& item : lines) {
    const Item& line = *item->GetExchangeItemClass();
    rest[line.GetItemValue(L"aliquotaiva")->GetStringValue()] -= line.GetItemValue(L"prezzototale")->GetCurrencyValue();
  }
  return std::ranges::all_of(rest, [](const auto& satz) { return satz.second.Abs() <= Y_Currency(1, 0); });
}

bool Ersteller::AddLines(Y_PosTab* posTab, Y_SumTab* sumTab, Item& body) {
  Y_PosTabERechnungItaDatenErsteller lines(body, GetWorkerThread());
  if (!lines.DoWork(posTab, m_ansicht, {}, {}, m_settings)) return YFail(GetError(), lines.GetError());
  // The lines from the totals table follow those of the positions in the same body.
  return AddSummenLines(sumTab, body);
}

bool Ersteller::AddAbschlagsZahlungLines(const IBeleg& beleg, Item& body) {
  Y_AbzTabERechnungItaDatenErsteller lines(body, GetWorkerThread());
  // An advance payment has its lines from this table instead of the positions; the totals lines
  // are added as for an invoice.
  if (!lines.DoWork(Y_AbzTab::Of(beleg), m_ansicht, {}, {}, m_settings)) return YFail(GetError(), lines.GetError());
  return AddSummenLines(beleg.GetSummenDaten(), body);
}

bool Ersteller::AddSummenLines(Y_SumTab* sumTab, Item& body) {
  Y_SumTabERechnungItaDatenErsteller lines(body, GetWorkerThread());
  // The error of the helper is taken over only if it fails, since it would be lost with the local
  // object.
  return lines.DoWork(sumTab, m_ansicht, {}, m_settings) || YFail(GetError(), lines.GetError());
}

// ---- The summary for each VAT key

bool Ersteller::AddDatiRiepilogo(const IBeleg& beleg, Item& body) const {
  Sequence* const parent = body.GetItemSequence(L"datibeniservizi");
  if (!parent) return false;  // no line could be made
  if (IsOhneSteuer()) {
    const Y_Currency betrag = beleg.GetBelegSumme(m_ansicht);
    // Without tax there is a single entry for the whole amount, with net and gross alike.
    AddRiepilogo(beleg, {.NettoSumme = betrag, .BruttoSumme = betrag}, *parent);
    return true;
  }
  for (const Y_SummeJeMwstEntry& summe : GetSummenJeSatz(beleg)) AddRiepilogo(beleg, summe, *parent);
  return true;
}

void Ersteller::AddRiepilogo(const IBeleg& beleg, const Y_SummeJeMwstEntry& summe, Sequence& parent) const {
  const bool steuerfrei = summe.MwstPrz.GetValue() == 0;
  // The preset reason is for a document without tax, where no VAT key is asked and the short name
  // stays empty.
  Y_LStringW kurzBez, grund = L"Escluso dalla base imponibile art.15";
  if (!IsOhneSteuer()) {  // the document's copy of the key, as in the lines
    m_mwstSettings->GetMwstKurzBez(kurzBez, summe.MwstId);
    // A key without a printed text must not keep the preset reason, which belongs to another case.
    if (!m_mwstSettings->GetMwstDruckText(grund, beleg.GetIsoSprachCode(m_ansicht), summe.MwstId)) grund = {};
  }
  Item& riepilogo = parent.AddNew<Item>(L"datiriepilogo");
  riepilogo.AddItem(L"aliquotaiva", GetValueFormattedAsProzent(summe.MwstPrz, 2));
  // The nature of the exemption and its legal reason go only with a rate of zero.
  if (steuerfrei) riepilogo.AddItem(L"natura", GetNatura(kurzBez));
  riepilogo.AddItem(L"imponibileimporto", GetValueFormattedAsPreis(summe.NettoSumme));
  riepilogo.AddItem(L"imposta", GetValueFormattedAsPreis(summe.GetMwstSumme()));
  riepilogo.AddItem(L"esigibilitaiva", GetEsigibilitaIva());
  if (steuerfrei) AddValue(&riepilogo, L"riferimentonormativo", ToLatin1(grund, 100));
}

// ---- Payment

bool Ersteller::AddDatiPagamento(const IBeleg& beleg, Item& body) {
  Item& pagamento = body.AddNew<Item>(L"datipagamento");
  pagamento.AddItem(L"condizionipagamento", GetCondizioniPagamento(beleg));
  return AddDettaglioPagamento(beleg, pagamento);
}

Y_LStringW Ersteller::GetCondizioniPagamento(const IBeleg& beleg) {
  // TP03 stands for an advance payment, TP02 for payment in full.
  return beleg.IsAbschlagsZahlung() ? L"TP03" : L"TP02";
}

// Without terms, and for a credit note, the amount is due at once.
bool Ersteller::AddDettaglioPagamento(const IBeleg& beleg, Item& pagamento) {
  const Y_Zahlung& zahlung = *beleg.GetZahlungsDaten();
  const bool gutschrift = beleg.IsGutschrift();
  const Y_SkontoZahlungsBedingung* const bedingung = gutschrift ? nullptr : zahlung.GetSkontoZahlungsBedingung();
  // The terms must be initialised for the view before their due date is read below. If that fails,
  // no payment detail is added.
  if (bedingung && !bedingung->InitSkontoZahlungsData(m_ansicht)) return false;

  Item& dettaglio = pagamento.AddNew<Item>(L"dettagliopagamento");
  dettaglio.AddItem(L"modalitapagamento", gutschrift ? s_bonifico : GetModalitaPagamento(zahlung));
  // The net due date is the last day without cash discount; without terms the document's own date
  // is used.
  dettaglio.AddItem(L"datascadenzapagamento", GetValueFormattedAsDate(bedingung ? bedingung->GetNettoFaelligkeitsDatum()
                                                                                : beleg.GetBelegDatum().GetValue()));
  dettaglio.AddItem(L"importopagamento", GetValueFormattedAsPreis(zahlung.GetZuZahlenderBetrag(m_ansicht)));
  // With a credit note the money goes to the buyer, so the company's account is not named.
  return gutschrift || AddIstitutoFinanziario(GetMandant(), dettaglio);
}

bool Ersteller::AddIstitutoFinanziario(const IMandant* mandant, Item& dettaglio) {
  if (!mandant) return false;
  // A company without a bank account is no error, the details are just left out; a missing company
  // is one. Of several accounts the first is taken.
  if (mandant->GetBankVerbindungen().IsEmpty()) return true;
  const Y_BankVerbindung& bank = mandant->GetBankVerbindungen().front();
  AddValue(&dettaglio, L"istitutofinanziario", ToLatin1(bank.GetBezeichnung(), 80));
  AddOptional(dettaglio, L"iban", GetNummer(bank.GetKontoNummer()));
  AddOptional(dettaglio, L"codicepagamento", bank.GetFibuKonto().GetValue());  // by which the company books the payment
  return true;
}
