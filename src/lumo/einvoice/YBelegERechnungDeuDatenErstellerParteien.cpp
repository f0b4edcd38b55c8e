// Who sells, who buys, and how to pay.
#include "lumo/documents/IBeleg.h"
#include "lumo/einvoice/YBelegERechnungDeuDatenErsteller.h"
#include "lumo/totalstable/YSkontoZahlungsBedingung.h"
#include "platform/core/YCharacters.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IMandant.h"
#include "platform/trade/YYtradeModulHelper.h"

using Ersteller = Y_BelegERechnungDeuDatenErsteller;

namespace {
Y_LStringW GetPartyName(const Y_Anschrift& anschrift) {
  // Without a first name the pattern would leave a blank in front of the name.
  if (anschrift.GetVorname().IsEmpty()) return anschrift.GetName();
  return YTextOf(L"P1_LEER_P2", {anschrift.GetVorname(), anschrift.GetName()});
}

// "DE811111111", and no tax number: it begins with the country.
bool IsUmstId(std::wstring_view nummer) {
  // "DE" alone is too short, a word such as "DEUTSCH" has no digit, and "12/345" does not begin
  // with letters.
  return nummer.size() > 2 && YIsLetter(nummer[0]) && YIsLetter(nummer[1]) && std::ranges::any_of(nummer, YIsDigit);
}
}  // namespace

// A company without a VAT identification number is known by its tax number, which then has to identify it too.
bool Ersteller::AddSellerData(Sequence& main) {
  const IMandant* const mandant = GetMandant();
  if (!mandant) return false;
  Item& party = main.AddNew<Item>(L"seller").AddNew<Item>(L"party");
  const Y_LStringW umstId = GetNummer(mandant->GetUmstId());
  // The tax number steps in only if there is no VAT identification number. If both are missing, an
  // empty number is written under "VAT", and the check below is told so.
  const bool nurSteuerNummer = umstId.IsEmpty() && !mandant->GetSteuerNummer().IsEmpty();
  // This goes in before AddParty, because UBL puts the identification ahead of the party's name.
  if (nurSteuerNummer) party.AddNew<Item>(L"partyidentification").AddItem(L"identifier", mandant->GetSteuerNummer());
  AddParty(mandant->GetAnschrift(), nurSteuerNummer ? mandant->GetSteuerNummer() : umstId,
           nurSteuerNummer ? Y_LStringW(L"FC") : L"VAT", mandant->GetItKontakte(), party);
  // Reads back what AddParty has written, so the check sees the values as the file will have them.
  // It can therefore be used only after that call.
  const auto wert = [&](const Y_LStringW& key) { return party.GetItemValue(key)->GetStringValue(); };
  const Y_BankVerbindungsListe& konten = mandant->GetBankVerbindungen();
  // Gaps in the company's data do not change the result of this method. The first bank account is
  // asked only if the list has one.
  CheckPartei(L"ERF_HINT_ERECHNUNG_FIRMA", nurSteuerNummer || IsUmstId(umstId),
              {wert(L"partyname.tradingname"), wert(L"postaladdress.postalzone"), wert(L"postaladdress.cityname"),
               wert(L"contact.telephone"), wert(L"contact.electronicmail"),
               konten.IsEmpty() ? Y_LStringW() : konten.front().GetKontoNummer()});
  return true;
}

// The partner module is asked anew for his number, and its answer has the VAT identification number too.
void Ersteller::AddBuyerData(const IBeleg& beleg, Sequence& main) {
  Item& party = main.AddNew<Item>(L"buyer").AddNew<Item>(L"party");
  // The order matters: the first call asks the partner module anew, and the second takes the
  // number from that answer.
  const Y_LStringW nummer = beleg.GetGpNummer(true), umstId = GetNummer(beleg.GetGpUmstId(false));
  party.AddNew<Item>(L"partyidentification").AddItem(L"identifier", nummer);
  const Y_Anschrift anschrift = GetAnschriftDesKaeufers(beleg);
  CheckPartei(L"ERF_HINT_ERECHNUNG_KAEUFER", umstId.IsEmpty() || IsUmstId(umstId),  // a person has none
              {nummer, GetPartyName(anschrift), anschrift.GetPostPlz(), anschrift.GetOrt()});
  AddParty(anschrift, umstId, L"VAT", beleg.GetItKontakte(), party);
}

void Ersteller::AddParty(const Y_Anschrift& anschrift, const Y_LStringW& steuerId, const Y_LStringW& steuerArt,
                         const Y_ItKontaktListe& kontakte, Item& party) {
  const Y_LStringW name = GetPartyName(anschrift);
  party.AddNew<Item>(L"partyname").AddItem(L"tradingname", name);
  AddAddressData(anschrift, party.AddNew<Item>(L"postaladdress"));
  Item& steuer = party.AddNew<Item>(L"partytaxscheme");
  steuer.AddItem(L"vat_identifier", steuerId);
  AddTaxScheme(steuer, steuerArt);
  party.AddNew<Item>(L"partylegalentity").AddItem(L"registrationname", name);

  // One contact supplies both telephone number and name. Its comment is taken as the name of the
  // person, and the party's name stands in if the comment is empty or there is no telephone.
  const Y_ItKontakt* const telefon = FindTelefon(kontakte);
  Item& contact = party.AddNew<Item>(L"contact");
  contact.AddItem(L"name", telefon ? GetErstenText({telefon->GetKommentar(), name}) : name);
  contact.AddItem(L"telephone", telefon ? telefon->GetWert() : Y_LStringW());
  // An address meant for invoices comes before the general one.
  contact.AddItem(L"electronicmail", Y_YtradeModulHelper::GetKontakt(kontakte, {Y_AtVerbindungsArt::EMail_Rechnung(),
                                                                                Y_AtVerbindungsArt::EMail()}));
}

void Ersteller::AddAddressData(const Y_Anschrift& anschrift, Item& address) {
  address.AddItem(L"streetname", anschrift.GetPostStrasse());
  address.AddItem(L"cityname", anschrift.GetOrt());
  address.AddItem(L"postalzone", anschrift.GetPostPlz());
  // An address without a country code counts as German.
  address.AddNew<Item>(L"country").AddItem(L"seller_country_code", GetErstenText({anschrift.GetLandIso2Key(), L"DE"}));
}

// ---- Payment

bool Ersteller::AddPaymentData(const IBeleg& beleg, Sequence& main) {
  Sequence& instructions = main.AddNew<Sequence>(L"payment_instructions");
  instructions.AddItem(L"payment_means_type_code", GetCodeForZahlungsArt());
  // The result is kept until the terms are written, so that a failure here does not leave them
  // out.
  const bool ok = AddCreditTransferData(instructions);
  return AddPaymentTermsData(beleg, main.AddNew<Item>(L"payment_terms")) && ok;
}

bool Ersteller::AddCreditTransferData(Sequence& instructions) {
  const IMandant* const mandant = GetMandant();
  if (!mandant) return false;
  Item& transfer = instructions.AddNew<Item>(L"credit_transfer");
  // Only the first account is named. Without one the transfer stays empty, which is no failure
  // here.
  if (const Y_BankVerbindungsListe& konten = mandant->GetBankVerbindungen(); !konten.IsEmpty())
    transfer.AddItem(L"payment_account_identifier", GetNummer(konten.front().GetKontoNummer()));
  return true;
}

// Without terms, and for a credit note, the amount is due at once. The format knows no discount on a negative amount.
bool Ersteller::AddPaymentTermsData(const IBeleg& beleg, Item& terms) const {
  // A credit note is treated as if it had no terms, so the pointer may be null in everything that
  // follows.
  const Y_SkontoZahlungsBedingung* const bedingung =
      m_gutschrift ? nullptr : beleg.GetZahlungsDaten()->GetSkontoZahlungsBedingung();
  if (bedingung && !bedingung->InitSkontoZahlungsData(m_ansicht)) return false;

  const Y_Currency basis = bedingung ? bedingung->GetSkontoZahlung().GetSummeSkonto() : Y_Currency();
  Y_LStringW note;
  // The basis is above zero only if there are terms, which is why they can be used here without a
  // further test. Each discount gets a line of its own that ends with a line break.
  if (basis > Y_Currency() && beleg.GetBelegSumme(m_ansicht) > Y_Currency())
    for (const Y_Skontoeintrag& skonto : bedingung->GetSkontoEintrage()) note += GetSkontoText(skonto, basis) + L"\n";
  const bool mitSkonto = !note.IsEmpty();
  const Y_LStringW faellig =
      GetValueFormattedAsDate(bedingung ? bedingung->GetNettoFaelligkeitsDatum() : beleg.GetBelegDatum().GetValue());
  // Terms of 2 % within 14 days and no net days give the discount line alone. The first half of
  // the condition also guards against null terms.
  const bool hatFrist = !mitSkonto || bedingung->GetNettoFaelligkeitsTage() > 0;  // else the date contradicts the days
  if (hatFrist && !faellig.IsEmpty()) note += L"Fällig am " + faellig;
  // With a discount the due date stands only in the note, and without one it gets its own element
  // as well.
  return AddValue(&terms, L"payment_term_note", note) &&
         (mitSkonto || AddValue(&terms, L"payment_term_due_date", faellig));
}

// XRechnung prescribes this form so that programs can read the discount from the note. For 14 days
// it begins with "#SKONTO#TAGE=14#PROZENT=".
Y_LStringW Ersteller::GetSkontoText(const Y_Skontoeintrag& skonto, Y_Currency basis) const {
  return EvaluateString(L"#SKONTO#TAGE=@(1)#PROZENT=@(2)#BASISBETRAG=@(3)#",
                        {MakeString(skonto.GetFaelligkeitsTage()),
                         GetValueFormattedAsProzent(skonto.GetProzentSatz(), 2), GetValueFormattedAsPreis(basis)});
}
