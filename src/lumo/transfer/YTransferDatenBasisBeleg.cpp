// The records of the transfer format for addresses, dates, texts and the names of a document.
#include "lumo/documents/YInTransferBeleg.h"
#include "lumo/transfer/YTransferDatenBasis.h"
#include "platform/appfw/YRequired.h"
#include "platform/core/YAnswerScope.h"
#include "platform/core/YRecord.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/IRegionalschema.h"
#include "platform/trade/YTermin.h"
#include "platform/trade/YYtradeModulHelper.h"

using Basis = Y_TransferDatenBasis;

namespace {
// The reader compares this tag exactly, so another spelling in "langtexttyp" turns the received
// text into plain text.
constexpr Y_LStringW s_rtf = L"RTFTEXT";

// Serves both directions: Write and Read pass the record with a Y_Fields, and IsLoading tells
// which one runs. The writer's record came in as const, so nothing outside the loading branch may
// change it.
void AnschriftWerte(Y_Anschrift& r, Y_Fields& f) {
  using A = Y_Anschrift;
  f.Property(L"anrede", r, &A::GetAnrede, &A::SetAnrede);
  f.Property(L"vorname", r, &A::GetVorname, &A::SetVorname);
  f.Property(L"name", r, &A::GetName, &A::SetName);
  f.Property(L"zusatz", r, &A::GetZusatz, &A::SetZusatz);
  f.Property(L"zusatz2", r, &A::GetZusatz2, &A::SetZusatz2);
  f.Property(L"strasse", r, &A::GetStrasse, &A::SetStrasse);
  f.Property(L"postfach", r, &A::GetPostfach, &A::SetPostfach);
  f.Property(L"plz", r, &A::GetPlzStrasse, &A::SetPlzStrasse);
  f.Property(L"plzpostfach", r, &A::GetPlzPostfach, &A::SetPlzPostfach);
  f.Property(L"ort", r, &A::GetOrt, &A::SetOrt);
  f.Property(L"briefanrede", r, &A::GetBriefanrede, &A::SetBriefanrede);

  // When loading, both codes start as null and not with those of the present country. Otherwise an
  // item that brings only "land_iso" would be overruled by the short name of the old country.
  const ILand* land = f.IsLoading() ? nullptr : r.GetLand();
  X_String kurzBez = YGetKurzBez(land), isoCode = land ? land->GetIsoCode() : X_String();
  f(L"land", kurzBez);
  f(L"land_iso", isoCode);
  if (!f.IsLoading()) return;
  // The short name goes first, and the ISO code is tried only if that found nothing. With an
  // unknown "land" and a "land_iso" of "AT", the country found for AT is taken.
  if (!kurzBez.IsNull()) land = YGetLandServer().GetEntryByKurzBez(kurzBez.GetValue());
  if (!land && !isoCode.IsNull()) land = YGetLandServer().GetLandByIsoCode(isoCode.GetValue());
  // If neither code leads to a country, the address keeps the one it had.
  if (land) r.SetLand(land->GetKid());
}

void KontaktWerte(Y_ItKontakt& r, Y_Fields& f) {
  // Starts with the record's own type, so an item without "type" sets the same one again.
  Y_LStringW art = r.GetVerbindungsArt();
  f(L"type", art);
  // The caller's error is not passed on here, so a type that is refused does not make the reading
  // of the contact fail.
  if (f.IsLoading()) r.SetVerbindungsArt(art, &NoError());
  f.Property(L"value", r, &Y_ItKontakt::GetWert, &Y_ItKontakt::SetWert);
  f.Property(L"comment", r, &Y_ItKontakt::GetKommentar, &Y_ItKontakt::SetKommentar);
}

// Null: the item or the key is missing. The value may be a null one, which YRequiredValue would refuse.
const Y_ExchangeValue* Require(const Y_ExchangeItem* item, const Y_LStringW& key, Y_Error& error) {
  // An item of the wrong kind answers null without an error; only a missing key is noted.
  if (!YItemClass(item)) return nullptr;
  const Y_ExchangeValue* const wert = YItemClass(item)->GetItemValue(key);
  // Reached with a null pointer only if the key is absent; YRequiredValue is then called for the
  // error it notes.
  return wert ? wert : YRequiredValue(*YItemClass(item), key, &error);
}
}  // namespace

bool Basis::AnschriftToExchangeItem(Y_ExchangeItemClass* item, const Y_Anschrift& anschrift) {
  return Y_Fields::Write(item, nullptr, anschrift, AnschriftWerte);
}
bool Basis::ImportiereAnschrift(Y_Anschrift& anschrift, const Item* item, Y_Error& error) {
  const Y_AnswerScope answers(Y_AnswerScope::Step);  // else it would have no country for good
  // The country is looked up inside AnschriftWerte, so the answers can be judged only after the
  // read. On false the address may already hold the fields that were read.
  return Y_Fields::Read(item, error, anschrift, AnschriftWerte) && answers.AreComplete(error);
}
bool Basis::ItKontaktToExchangeItem(Y_ExchangeItemClass* item, const Y_ItKontakt& kontakt) {
  return Y_Fields::Write(item, nullptr, kontakt, KontaktWerte);
}
bool Basis::ImportiereItKontakt(Y_ItKontakt& kontakt, const Item* item, Y_Error& error) {
  return Y_Fields::Read(item, error, kontakt, KontaktWerte);
}

bool Basis::TerminToExchangeItem(const Y_Termin& termin, const Y_LStringW& name, Item* item, Y_Error&) {
  Y_ExchangeItemSequence* const liste = YItemSequence(item);
  // The pointer serves as the answer: false without a sequence, but true for a date that is not
  // set, which simply adds nothing.
  if (!liste || !termin.IsSet()) return liste;
  auto& ziel = liste->AddNew<Y_ExchangeItemClass>(name);
  ziel.AddItem(L"fixtermin", termin.IsFixTermin());
  ziel.AddItem(L"startpunkt", termin.GetStart());
  ziel.AddItem(L"endpunkt", termin.GetEnd());
  ziel.AddItem(L"terminart", termin.GetTerminArt());
  return ziel.AddItem(L"bezeichnung", termin.GetBemerkung());
}

// ---- Texts

bool Basis::LangTextToExchangeItem(const Y_MultiLanguageRTFText& text, const Y_LStringW& isoCode, Item* item,
                                   Y_Error& error) {
  IRTFStream stream;
  // The item is checked before the text is fetched, and the stream overload below does the
  // writing, so both kinds of text travel in the same form.
  return YItemClass(item) && text.GetText(isoCode, stream, error) && LangTextToExchangeItem(stream, item, error);
}
bool Basis::LangTextToExchangeItem(const IRTFStream& text, Item* item, Y_Error& error) {
  Y_ExchangeItemClass* const ziel = YItemClass(item);
  Y_LStringW rtf;
  // The text is converted before anything is added, so a failed conversion leaves the item
  // untouched.
  return ziel && text.GetRTFString(error, rtf) && ziel->AddItem(L"langtext", rtf) &&
         ziel->AddItem(L"langtexttyp", s_rtf);
}

bool Basis::ImportiereLangText(IRTFStream& stream, const Item* item, Y_Error& error) {
  if (!YItemClass(item)) return false;
  Y_LStringW typ, text;
  // Neither result is looked at: a missing key leaves its string empty, which the next condition
  // treats as plain or empty text.
  YReadValue(*YItemClass(item), L"langtexttyp", typ);
  YReadValue(*YItemClass(item), L"langtext", text);
  // An empty text takes the plain way even if it is tagged as RTF, so the RTF parser never sees an
  // empty string and the stream is cleared.
  if (typ != s_rtf || text.IsEmpty()) {
    stream.SetText(text);
    return true;
  }
  const std::wstring_view quelle = text;
  const std::size_t anfang = quelle.find(L"{\\rtf");  // some senders have a mark before it
  // With one character before the brace, anfang is 1 and the substring starts at "{\rtf". If the
  // start is not found, the whole text goes to SetRTFString, whose answer decides.
  return stream.SetRTFString(error, anfang == quelle.npos ? text : Y_LStringW(quelle.substr(anfang)));
}
bool Basis::ImportiereLangText(Y_SingleLanguageRTFText& text, const Item* item, Y_Error& error) {
  IRTFStream stream;
  // The text is replaced only after the stream could be read, so a failure there leaves the old
  // one.
  return ImportiereLangText(stream, item, error) && text.SetText(stream, error);
}
bool Basis::ImportiereLangText(Y_MultiLanguageRTFText& text, const Y_LStringW& isoCode, const Item* item,
                               Y_Error& error) {
  IRTFStream stream;
  return ImportiereLangText(stream, item, error) && text.SetText(isoCode, stream, error);
}

bool Basis::HinweisToExchangeItem(const Y_SingleLanguageRTFText& text, Item* item, Y_Error& error) {
  Y_ExchangeItemClass* const ziel = YItemClass(item);
  Y_ArchiveRef archive;
  // An empty hint adds no key and still counts as written. Unlike the long text, the hint travels
  // as a blob and has no type beside it.
  return ziel && (text.IsEmpty() || (text.GetText(archive, error) && ziel->AddItem(L"hinweis", X_Blob(archive))));
}
bool Basis::ImportiereHinweis(Y_SingleLanguageRTFText& text, const Item* item, Y_Error& error) {
  if (!YItemClass(item)) return false;
  const Y_ExchangeValue* const hinweis = YItemClass(item)->GetItemValue(L"hinweis");
  // Without a hint, or with a null one, the own text stays and the answer is true. As the writer
  // leaves out empty hints, an empty one at the sender does not clear the text here.
  return !hinweis || hinweis->IsNull() || text.SetText(hinweis->GetBlobValue().ToKArchiveSC(), error);
}

// ---- The names of a document

bool Basis::ImportiereBelegBezeichnungAusXML(IBeleg* beleg, const Item* item, Y_Error&) {
  if (!beleg || !YItemClass(item)) return false;
  // A missing description is no failure; the document then keeps its own.
  if (Y_LStringW text; YReadValue(*YItemClass(item), L"beleg_bez", text)) beleg->SetBezeichnung(text, L"|");
  return true;
}
// Without a document the answer is false and no error is noted; a missing "beleg_nr" does note
// one.
bool Basis::ImportiereSrcBelegNummerAusXML(Y_InTransferBeleg* beleg, const Item* item, Y_Error& error) {
  const Y_ExchangeValue* const nummer = beleg ? Require(item, L"beleg_nr", error) : nullptr;
  if (nummer) beleg->SetSrcTransferBelegNummer(nummer->GetStringValue());
  return nummer;
}
bool Basis::ImportiereTransferNummerAusXML(Y_InTransferBeleg* beleg, const Item* item, Y_Error& error) {
  const Y_ExchangeValue* const nummer = beleg ? Require(item, L"vorgang_uuid", error) : nullptr;
  if (nummer) beleg->SetTransferNummer(nummer->GetStringValue());
  return nummer;
}
bool Basis::ImportiereUrBelegNummerAusXML(Y_InTransferBeleg* beleg, const Item* item, Y_Error&) {
  if (!beleg || !YItemClass(item)) return false;
  Y_LStringW nummer;  // the sender's document need not have a predecessor
  YReadValue(*YItemClass(item), L"ur_beleg_nr", nummer);
  // Set even if the key is missing: the number is then empty and replaces one that the document
  // had before.
  beleg->SetExterneBelegNr(nummer);
  return true;
}
