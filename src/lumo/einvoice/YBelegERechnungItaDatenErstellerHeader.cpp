// Who transmits, who sells and who buys. The format limits the length of each text.
#include "lumo/documents/IBeleg.h"
#include "lumo/einvoice/YBelegERechnungItaDatenErsteller.h"
#include "platform/core/YCharacters.h"
#include "platform/trade/IMandant.h"

using Ersteller = Y_BelegERechnungItaDatenErsteller;

namespace {
// The code of seven zeros stands for a buyer without one. Its length is also the measure for the
// codes checked in the header.
constexpr Y_LStringW s_italien = L"IT", s_ohneEmpfaengerCode = L"0000000";
constexpr Y_LStringW s_namespace = L"http://ivaservizi.agenziaentrate.gov.it/docs/xsd/fatture/v1.2";
constexpr Y_LStringW s_schema =
    L"http://www.fatturapa.gov.it/export/fatturazione/sdi/fatturapa/v1.2/"
    L"Schema_del_file_xml_FatturaPA_versione_1.2.xsd";

Y_LStringW GetLand(const Y_Anschrift& anschrift) {
  const Y_LStringW land = anschrift.GetLandIso2Key();
  // An address without a country counts as Italian, and so its tax number and postcode are held to
  // the Italian rules.
  return land.IsEmpty() ? s_italien : land;
}

Y_LStringW OhnePrefix(const Y_LStringW& id, const Y_LStringW& land) {
  const std::wstring_view text = id;
  // Only the given country's prefix is cut: with "IT", "IT01234567890" becomes "01234567890",
  // while "DE123456789" stays as it is.
  return text.starts_with(std::wstring_view(land)) ? Y_LStringW(text.substr(land.Length())) : id;
}

// Expects the number without its country prefix, which the callers cut off first.
bool IsPartitaIva(std::wstring_view text) { return text.size() == 11 && std::ranges::all_of(text, YIsDigit); }

// That of a person, as RSSMRA80A01L378X. The VAT number of a Swiss firm is as long.
bool IsPersonennummer(std::wstring_view text) {
  // The first six places, from surname and first name, are letters. "CHE123456789MWST" also has 16
  // characters but digits from the fourth on, so it is told apart.
  return text.size() == 16 && std::ranges::all_of(text.substr(0, 6), YIsLetter);
}

// That of a firm is its VAT number.
Y_LStringW GetCodiceFiscale(const Y_LStringW& id) {
  const Y_LStringW nummer = OhnePrefix(id, s_italien);
  // The prefix is dropped only if eleven digits remain. A personal code that happens to begin with
  // "IT" is thus returned whole.
  return IsPartitaIva(nummer) ? nummer : id;
}

// The exchange knows those of its own country.
bool IsSteuerId(const Y_LStringW& id, const Y_Anschrift& anschrift) {
  const Y_LStringW nummer = GetCodiceFiscale(id);
  // An Italian number must have one of the two known forms; of a foreign one it is only asked that
  // it is not empty.
  return GetLand(anschrift) == s_italien ? IsPartitaIva(nummer) || IsPersonennummer(nummer) : !nummer.IsEmpty();
}
}  // namespace

bool Ersteller::AddHeaderData(const IBeleg& beleg, Item& root) {
  AddAttributData(&root, L"versione", GetFormatoTrasmissione());
  // XML Schema wants pairs here: the namespace, a space, then the place of its schema.
  AddAttributData(&root, L"xsi_schemalocation", s_namespace + L" " + s_schema);
  AddAttributData(&root, L"xmlns_xsi", s_instanzNamespace);
  AddAttributData(&root, L"xmlns_ds", s_signaturNamespace);
  AddAttributData(&root, L"xmlns_p", s_namespace);

  const IMandant* const mandant = GetMandant();
  Item& header = root.AddNew<Item>(L"fatturaelettronicaheader");
  AddDatiTrasmissione(beleg, mandant, header);
  Item& cedente = header.AddNew<Item>(L"cedenteprestatore");
  // Without a company the seller's element stays empty and the rest is still written; the method
  // then returns false.
  if (mandant) AddCedentePrestatore(*mandant, cedente);
  AddCessionarioCommittente(beleg, header);
  // Checks a party and passes the outcome on with a hint key and the name, street and town by
  // which the user can find it. The outcome does not enter the return value. The company is
  // checked without a recipient code, so the default one meets the length test.
  const auto check = [&](const Y_LStringW& hinweis, const Y_Anschrift& anschrift, const Y_LStringW& name,
                         const Y_LStringW& steuerId, const Y_LStringW& empfaengerCode = s_ohneEmpfaengerCode) {
    const Y_LStringW cap = GetCap(anschrift);  // a spreadsheet makes 118 of 00118
    const bool ganz = cap.Length() == 5 && empfaengerCode.Length() == s_ohneEmpfaengerCode.Length();
    CheckPartei(hinweis, ganz && IsSteuerId(GetNummer(steuerId), anschrift),
                {name, anschrift.GetPostStrasse(), anschrift.GetOrt()});
  };
  if (mandant) check(L"ERF_HINT_ERECHNUNG_FIRMA", mandant->GetAnschrift(), mandant->GetName(), mandant->GetUmstId());
  const Y_Anschrift kaeufer = GetAnschriftDesKaeufers(beleg);
  // The VAT number is preferred, and the fiscal code from the characteristics stands in for it,
  // since a private buyer may have only that.
  check(L"ERF_HINT_ERECHNUNG_KAEUFER", kaeufer, kaeufer.GetVorname() + kaeufer.GetName(),
        GetErstenText({beleg.GetGpUmstId(false), GetCodiceFiscaleDesKunden()}), GetCodiceDestinatario());
  return mandant != nullptr;
}

// ---- Transmission

void Ersteller::AddDatiTrasmissione(const IBeleg& beleg, const IMandant* mandant, Item& header) const {
  Item& trasmissione = header.AddNew<Item>(L"datitrasmissione");
  if (mandant)
    AddIdFiscaleIva(mandant->GetAnschrift(), mandant->GetUmstId(), trasmissione.AddNew<Item>(L"idtrasmittente"));
  const Y_LStringW nummer = beleg.GetBelegNummer();
  // Keeps the last ten characters, as the end of a number is what tells documents apart:
  // "RE-2024-000123" gives "024-000123". The lower bound of zero leaves shorter numbers whole.
  AddValue(&trasmissione, L"progressivoinvio",
           Y_LStringW(std::wstring_view(nummer).substr(std::max(0, nummer.Length() - 10))));
  AddValue(&trasmissione, L"formatotrasmissione", GetFormatoTrasmissione());
  AddValue(&trasmissione, L"codicedestinatario", GetCodiceDestinatario());
  if (mandant) AddContatti(*mandant, trasmissione.AddNew<Item>(L"contattitrasmittente"));
  AddPecDestinatario(beleg, trasmissione);
}

Y_LStringW Ersteller::GetCodiceDestinatario() const {
  // A partner without this characteristic gets the code of zeros, on which the choice of the mail
  // address below depends.
  return GetNummer(GetMerkmalWert(m_settings.GetMerkmalForCodiceDestinario(), m_merkmale, s_ohneEmpfaengerCode));
}

Y_LStringW Ersteller::GetCodiceFiscaleDesKunden() const {
  return GetNummer(GetMerkmalWert(m_settings.GetMerkmalForCodiceFiscale(), m_merkmale, Y_LStringW()));
}

// Who has no code gets the invoice at his certified mail address.
void Ersteller::AddPecDestinatario(const IBeleg& beleg, Item& trasmissione) const {
  const Y_ItKontakt* const mail = beleg.GetItKontakte().GetFirstItKontaktOfType(Y_AtVerbindungsArt::EMail_Rechnung());
  // The address is written only beside the code of zeros; with a real code the invoice goes by
  // that.
  if (mail && GetCodiceDestinatario() == s_ohneEmpfaengerCode)
    AddOptional(trasmissione, L"pecdestinatario", YTrim(mail->GetWert()));
}

// ---- The two parties

void Ersteller::AddCedentePrestatore(const IMandant& mandant, Item& cedente) {
  Item& dati = cedente.AddNew<Item>(L"datianagrafici");
  AddIdFiscaleIva(mandant.GetAnschrift(), mandant.GetUmstId(), dati.AddNew<Item>(L"idfiscaleiva"));
  // Left out if the company has no tax number; an Italian VAT number entered here loses its
  // prefix.
  AddOptional(dati, L"codicefiscale", GetCodiceFiscale(GetNummer(mandant.GetSteuerNummer())));
  Item& anagrafica = dati.AddNew<Item>(L"anagrafica");
  AddValue(&anagrafica, L"denominazione", ToLatin1(mandant.GetName(), 80));
  AddOptional(anagrafica, L"codeori", GetNummer(mandant.GetEoriNummer()));
  AddValue(&dati, L"regimefiscale", GetRegimeFiscale());
  AddSede(mandant.GetAnschrift(), cedente);
  AddContatti(mandant, cedente.AddNew<Item>(L"contatti"));
}

void Ersteller::AddCessionarioCommittente(const IBeleg& beleg, Item& header) const {
  Item& cessionario = header.AddNew<Item>(L"cessionariocommittente");
  AddCessionarioDatiAnagrafici(beleg, cessionario.AddNew<Item>(L"datianagrafici"));
  AddSede(GetAnschriftDesKaeufers(beleg), cessionario);
}

// A private buyer has his fiscal code where a firm has its VAT number; the number of a foreign one is no such code.
void Ersteller::AddCessionarioDatiAnagrafici(const IBeleg& beleg, Item& dati) const {
  const Y_Anschrift anschrift = GetAnschriftDesKaeufers(beleg);
  const Y_LStringW umstId = GetNummer(beleg.GetGpUmstId(true));
  const bool privat = IsKundePrivato();
  // The fiscal code alone is written if the private buyer lives in Italy, if the number on the
  // document is itself a personal code, or if there is no number. A private buyer in Germany with
  // "DE123456789" goes to the other branch and is named by country and number.
  if (privat && (GetLand(anschrift) == s_italien || IsPersonennummer(umstId) || umstId.IsEmpty())) {
    AddValue(&dati, L"codicefiscale", GetCodiceFiscale(GetErstenText({umstId, GetCodiceFiscaleDesKunden()})));
  } else {
    // A firm may have both numbers, and each is left out if empty.
    if (!umstId.IsEmpty()) AddIdFiscaleIva(anschrift, umstId, dati.AddNew<Item>(L"idfiscaleiva"));
    AddOptional(dati, L"codicefiscale", GetCodiceFiscale(GetCodiceFiscaleDesKunden()));
  }
  Item& anagrafica = dati.AddNew<Item>(L"anagrafica");
  const Y_LStringW vorname = GetErstenText({anschrift.GetVorname()}), name = GetErstenText({anschrift.GetName()});
  // First name and surname are written only as a pair. If one is missing, or the buyer is a firm,
  // a single denomination takes their place, with the name before the first name.
  if (privat && !vorname.IsEmpty() && !name.IsEmpty()) {
    AddValue(&anagrafica, L"nome", ToLatin1(vorname, 60));
    AddValue(&anagrafica, L"cognome", ToLatin1(name, 60));
  } else {
    AddValue(&anagrafica, L"denominazione", ToLatin1(GetErstenText({name, vorname}), 80));
  }
}

void Ersteller::AddIdFiscaleIva(const Y_Anschrift& anschrift, const Y_LStringW& umstId, Item& id) {
  AddValue(&id, L"idpaese", GetLand(anschrift));
  // The country has an element of its own, so its prefix is cut here: a German address with
  // "DE123456789" gives "DE" and "123456789". A prefix of another country than the address stays
  // in the number.
  AddValue(&id, L"idcodice", OhnePrefix(GetNummer(umstId), GetLand(anschrift)));
}

void Ersteller::AddSede(const Y_Anschrift& anschrift, Item& parent) {
  Item& sede = parent.AddNew<Item>(L"sede");
  AddValue(&sede, L"indirizzo", ToLatin1(anschrift.GetPostStrasse(), 60));
  AddValue(&sede, L"cap", GetCap(anschrift));
  AddValue(&sede, L"comune", ToLatin1(anschrift.GetOrt(), 60));
  AddValue(&sede, L"nazione", GetLand(anschrift));
}

void Ersteller::AddContatti(const IMandant& mandant, Item& contatti) {
  // Serves both the transmitter and the seller. A missing telephone or mail contact only leaves
  // its element out.
  const Y_ItKontakt* const telefon = FindTelefon(mandant.GetItKontakte());
  if (telefon) AddOptional(contatti, L"telefono", GetTelefonNummer(telefon->GetWert()));
  if (const Y_ItKontakt* const mail = mandant.GetItKontakte().GetFirstItKontaktOfType(Y_AtVerbindungsArt::EMail()))
    AddOptional(contatti, L"email", YTrim(mail->GetWert()));
}

Y_LStringW Ersteller::GetTelefonNummer(const Y_LStringW& text) {
  std::wstring nummer(text);
  // Blanks, brackets, slashes and hyphens go too, the plus sign stays: "+39 (0461) 12-34" becomes
  // "+3904611234".
  std::erase_if(nummer, [](wchar_t zeichen) {  // the format allows ASCII alone
    return zeichen > L'~' || std::wstring_view(L"() /-").find(zeichen) != std::wstring_view::npos;
  });
  return Y_LStringW(nummer);
}

Y_LStringW Ersteller::GetCap(const Y_Anschrift& anschrift) {
  const Y_LStringW text = GetNummer(anschrift.GetPostPlz());
  const std::wstring_view plz = text;
  // Takes the digits at the end. If the text is all digits, the search returns npos, and adding
  // one wraps it to zero, so the whole text is kept.
  const Y_LStringW ziffern(plz.substr(plz.find_last_not_of(L"0123456789") + 1));  // "I-38122"
  // A foreign postcode without five final digits, such as "1010", becomes zeros. An Italian one is
  // left as it is, however short, so that the check in the header can report it.
  return ziffern.Length() == 5 || GetLand(anschrift) == s_italien ? ziffern : L"00000";
}
