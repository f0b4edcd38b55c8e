// The records of the transfer format for technical data, pictures and what a product must meet.
#include "lumo/postab/YLumoHelper.h"
#include "lumo/production/YEinsatzEmpfehlung.h"
#include "lumo/production/YKonstruktionsAnforderung.h"
#include "lumo/services/YLumoServiceCallProcessor.h"
#include "lumo/transfer/YTransferDatenBasis.h"
#include "platform/appfw/YPictureHolder.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSubItem.h"
#include "platform/appfw/YTechnikData.h"
#include "platform/appfw/YTechnikKey.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YKidFactory.h"
#include "platform/core/YRecord.h"
#include "platform/trade/YLieferInfo.h"

using Basis = Y_TransferDatenBasis;

// ---- Of the technique module

namespace {
// Writers, readers and presence checks share these keys, so a change here changes the format in
// both directions.
constexpr Y_LStringW s_modul = L"teckey_module", s_sektion = L"teckey_section", s_klasse = L"teckey_class";
constexpr Y_LStringW s_status = L"technikposstatus", s_auswertArt = L"technikauswertart",
                     s_vorgaben = L"anbau_massvorgaben";

// Kept apart from the class so that a reader can take over module and section while the class in
// the key stays untouched.
void KeyOhneKlasse(Y_TechnikModulKey& r, Y_Fields& f) {
  using R = Y_TechnikModulKey;
  f.Property(s_modul, r, &R::GetModulName, &R::SetModulName);
  f.Property(s_sektion, r, &R::GetSection, &R::SetSection);
}
void KeyWerte(Y_TechnikModulKey& r, Y_Fields& f) {
  using R = Y_TechnikModulKey;
  KeyOhneKlasse(r, f);
  f.Property(s_klasse, r, &R::GetModulClass, &R::SetModulClass);
}

void GrunddatenWerte(Y_TechnikGrunddaten& r, Y_Fields& f) {
  using R = Y_TechnikGrunddaten;
  // Blob and remarks start with the record's own values, so storing them again after loading
  // changes nothing where the item had no such key.
  X_Blob daten(r.GetDatenBlob());
  // The remarks travel as one text, joined by the record's new line text. Loading must split with
  // the same text, or the lines would not come apart again.
  Y_LStringW bemerkungen = r.GetBemerkungen(r.GetNewLineText());
  f(L"gddaten", daten);
  f.Property(L"gddaten_bez", r, &R::GetKurzBez, &R::SetKurzBez);
  f(L"gddaten_bemerkung", bemerkungen);
  if (!f.IsLoading()) return;
  r.SetDatenBlob(daten.ToKArchiveSC());
  r.SetBemerkungen(bemerkungen, r.GetNewLineText());
}

// All keys must be present. An item of the wrong kind answers false before the check, without an
// error.
bool Has(const Y_ExchangeItem* item, const Y_String_Array& keys, Y_Error& error) {
  return YItemClass(item) && Y_YappfwModulHelper::CheckXKeyPresence(keys, YItemClass(item), error);
}

// Records that have an exchange form of their own
bool WriteItem(const Y_Record& record, const Y_LStringW& name, Y_ExchangeItem* item) {
  return YItemClass(item) && YAddObject(*YItemClass(item), name, record);
}
// The presence check comes first, so a missing key is reported as such. FromExchangeItem gets no
// error object, so its failure is noted here with the class name of the record.
bool Lies(Y_Record& record, const Y_LStringW& name, const Y_ExchangeItem* item, Y_Error& error) {
  return Has(item, {name}, error) &&
         (record.FromExchangeItem(YItemClass(item)->GetItem(name)) ||
          YFail(error, L"STD_ERROR", {record.ClassName() + L"::FromExchangeItem() failed"}));
}
}  // namespace

bool Basis::TechnikKeyToExchangeItem(const Y_TechnikModulKey& key, Item* item, Y_Error&) {
  return Y_Fields::Write(item, nullptr, key, KeyWerte);
}
bool Basis::ImportiereTechnikKey(Y_TechnikModulKey& key, const Item* item, Y_Error& error) {
  return Y_Fields::Read(item, error, key, KeyWerte);
}
bool Basis::ImportiereTechnikKey(Y_TechnikModulKey& key, bool mitKlasse, const Item* item, Y_Error& error) {
  // Module and section are required in either case, the class only with mitKlasse. Without it a
  // class that came along is not read, and the key keeps its own.
  return Has(item, {s_modul, s_sektion}, error) && (!mitKlasse || Has(item, {s_klasse}, error)) &&
         Y_Fields::Read(item, error, key, mitKlasse ? KeyWerte : KeyOhneKlasse);
}

bool Basis::TechnikGrunddatenToExchangeItem(const Y_TechnikGrunddaten& daten, Item* item, Y_Error&) {
  // The item gets a copy of the features, so the record keeps its own. No key is given here: the
  // copy must itself bear the name "tec_merkmale" for the reader to find it.
  return Y_Fields::Write(item, nullptr, daten, GrunddatenWerte) &&
         (!daten.GetMerkmale() || YItemClass(item)->AddItem(daten.GetMerkmale()->CreateCopy()));
}
bool Basis::ImportiereTechnikGrunddaten(Y_TechnikGrunddaten& daten, const Item* item, Y_Error& error) {
  // Both keys are checked before the first field is read, so a missing one leaves the record
  // unchanged. The remarks are not among the required keys.
  if (!Has(item, {L"gddaten", L"gddaten_bez"}, error) || !Y_Fields::Read(item, error, daten, GrunddatenWerte))
    return false;
  // Features are optional; without them the record keeps those it has.
  if (const Item* const merkmale = YItemClass(item)->GetItem(L"tec_merkmale")) daten.SetMerkmale(merkmale);
  return true;
}

// This record and the two after it differ only in their key. Each reader must use the key of its
// writer, hence the shared constants.
bool Basis::TechnikPosStatusToExchangeItem(const Y_TechnikPosStatus& status, Item* item, Y_Error&) {
  return WriteItem(status, s_status, item);
}
bool Basis::ImportiereTechnikPosStatus(Y_TechnikPosStatus& status, const Item* item, Y_Error& error) {
  return Lies(status, s_status, item, error);
}
bool Basis::TechnikAuswArtToExchangeItem(const Y_TechnikAuswertArt& art, Item* item, Y_Error&) {
  return WriteItem(art, s_auswertArt, item);
}
bool Basis::ImportiereTechnikAuswArt(Y_TechnikAuswertArt& art, const Item* item, Y_Error& error) {
  return Lies(art, s_auswertArt, item, error);
}
bool Basis::MassVorgabenToExchangeItem(const Y_AnbauMassVorgaben& vorgaben, Item* item, Y_Error&) {
  return WriteItem(vorgaben, s_vorgaben, item);
}
bool Basis::ImportiereMassVorgaben(Y_AnbauMassVorgaben& vorgaben, const Item* item, Y_Error& error) {
  return Lies(vorgaben, s_vorgaben, item, error);
}

// ---- Pictures

namespace {
// The extension serves twice: it selects the format when storing, and it ends the transmitted file
// name, from which the receiver picks the format for loading.
constexpr Y_LStringW s_jpeg = L".jpg", s_bild = L"pic_rawdata", s_bildName = L"pic_universalname";
constexpr Y_LStringW s_verweis = L"add_pic_universalname", s_ohneBild = L"pic_empty";

X_Blob AlsJpeg(const Y_Pixmap& pixmap, Y_Error& error) {  // null: failed
  // Filled as a plain archive first, then moved into the reference that the log and the blob
  // share; jpeg is empty after that.
  auto jpeg = std::make_unique<Y_Archive>();
  if (!pixmap.StoreToArchiveRawAs(*jpeg, s_jpeg, error)) return {};
  const Y_ArchiveRef daten(std::move(jpeg));
  Y_YappfwModulHelper::LogPicture(L"LOG_TRANSFER_PICTDATA", s_jpeg, daten);
  return X_Blob(daten);
}

bool Embed(Y_PictureHolder& picture, const Y_LStringW& name, const Y_ExchangeItemClass& item, Y_Error& error) {
  // Expects that the caller has made sure of a value under s_bild, since the pointer is used
  // without a check.
  const X_Blob daten = item.GetItemValue(s_bild)->GetBlobValue();
  const Y_ExchangeValue* const text = YRequiredValue(item, s_bildName, &error);
  if (!daten.ToKArchiveSC() || !text) return false;  // a value that is no blob has been reported as such
  Y_UniversalPictureName herkunft;
  if (!herkunft.FromString(text->GetStringValue()))
    return YFail(error, L"STD_ERROR", {L"Y_UniversalPictureName::FromString failed: " + text->GetStringValue()});
  Y_Archive datei(*daten.ToKArchiveSC());
  Y_Pixmap pixmap;
  // The format comes from the extension in the transmitted name, not from the data. The picture is
  // then embedded under the receiver's name, and the sender's name is not kept.
  return pixmap.LoadFromArchiveRaw(datei, Y_FileName(herkunft.GetPictureName()).GetExtenstion(), error) &&
         picture.SetPicture(name, pixmap, error);
}
}  // namespace

bool Basis::PictureToExchangeItem(const Y_PictureHolder& picture, Item* item, Y_Error& error) {
  Y_ExchangeItemClass* const ziel = YItemClass(item);
  if (!ziel) return false;
  X_Blob daten;
  X_String name;
  // Without an embedded picture, data and name stay null and are written that way; the reader
  // takes a null value for a missing one.
  if (picture.HasEmbeddedPicture()) {
    const auto bild = picture.LoadEmbeddedPicture(error);
    const auto pixmap =
        bild ? bild->ToPixmap(GetPictureSize(), GetPictureNbrOfColours(), GetPictureDrawOptions(), error) : nullptr;
    // Nothing has been added yet, so a picture that cannot be loaded or drawn leaves the item as
    // it was.
    if (!pixmap) return false;
    daten = AlsJpeg(*pixmap, error);  // null: the rest travels without it
    Y_FileName datei(picture.GetEmbeddedPictureName().GetPictureName());
    // The data is JPEG now, whatever the picture was before. "tuer.bmp" has to travel as
    // "tuer.jpg", or the receiver would load it in the wrong format.
    datei.ChangeExtension(s_jpeg);
    name =
        Y_UniversalPictureName(picture.GetEmbeddedPictureName().GetPictureSourceName(), datei.GetFileName()).ToString();
  }
  ziel->AddItem(s_bild, daten);
  ziel->AddItem(s_bildName, name);
  // A reference is sent only if a picture other than the embedded one is active, so an item can
  // carry an embedded picture and a reference at once.
  if (!picture.IsEmpty() && !picture.IsEmbeddedPictureActive())
    ziel->AddItem(s_verweis, picture.GetActivePictureName().ToString());
  ziel->AddItem(s_ohneBild, picture.IsEmpty());
  // False if an embedded picture could not be stored as JPEG, although the name, the reference and
  // the empty mark are in the item by then.
  return !picture.HasEmbeddedPicture() || !daten.IsNull();
}

bool Basis::ImportierePicture(Y_PictureHolder& picture, const Y_LStringW& name, const Item* item, Y_Error& error) {
  const Y_ExchangeItemClass* const quelle = YItemClass(item);
  if (!quelle) return false;
  // A key with a null value counts as missing, to match the writer, which adds data and name even
  // if it has none.
  const auto hat = [&](const Y_LStringW& key) {
    return quelle->GetItemValue(key) && !quelle->GetItemValue(key)->IsNull();
  };
  // Cleared before reading, so after a failure no earlier picture remains that could pass for the
  // received one.
  picture.Empty();
  // This key holds a picture in the holder's own exchange form; if it is there, the other keys are
  // not looked at.
  if (hat(L"binarypicture")) return picture.FromExchangeItem(item);
  // A failed embedding does not end the reading: the reference and the empty mark are still
  // evaluated, but the answer stays false.
  const bool gelesen = !hat(s_bild) || Embed(picture, name, *quelle, error);
  // Comes after the embedding because the writer sends a reference only where the embedded picture
  // is not the active one. A name that cannot be parsed is passed over without an error.
  if (Y_UniversalPictureName verweis;
      hat(s_verweis) && verweis.FromString(quelle->GetItemValue(s_verweis)->GetStringValue()))
    picture.SetPicture(verweis);
  if (hat(s_ohneBild) && quelle->GetItemValue(s_ohneBild)->GetBoolValue()) picture.Empty();  // whatever else came
  return gelesen;
}

// ---- Products

namespace {
// A class that the sender has not determined, or that is unknown here, leaves the own one.
template <class Object, class Get, class Set>
void KlassenWert(Y_Fields& f, const Y_LStringW& key, Object& r, Get get, Set set) {
  // A copy, so the record changes only through the setter, once the received text has been
  // accepted.
  auto klasse = std::invoke(get, r);
  Y_LStringW text = klasse.Get();
  f(key, text);
  // Compared in lower case, so "_NPD" at the end counts too. Set is tried only after that and
  // answers false for an unknown class. Writing does not filter: an undetermined class is sent as
  // it is, and the receiver skips it.
  if (f.IsLoading() && !std::wstring_view(text.ToLower()).ends_with(L"_npd") && klasse.Set(text))
    std::invoke(set, r, klasse);
}
void EmpfehlungsWerte(Y_EinsatzEmpfehlung& r, Y_Fields& f) {
  using R = Y_EinsatzEmpfehlung;
  KlassenWert(f, L"windlast_fen_mit", r, &R::GetFenWindlastMitte, &R::SetFenWindlastMitte);
  KlassenWert(f, L"windlast_fen_rand", r, &R::GetFenWindlastRand, &R::SetFenWindlastRand);
  KlassenWert(f, L"windlast_at_ges", r, &R::GetTuerWindlastGeschuetzt, &R::SetTuerWindlastGeschuetzt);
  KlassenWert(f, L"windlast_at_unges", r, &R::GetTuerWindlastUngeschuetzt, &R::SetTuerWindlastUngeschuetzt);
  KlassenWert(f, L"luftdurchlaessigkeit_fen", r, &R::GetFenLuftdurchlaessigkeitMitte,
              &R::SetFenLuftdurchlaessigkeitMitte);
  KlassenWert(f, L"luftdurchlaessigkeit_at_ges", r, &R::GetTuerLuftdurchlaessigkeitGeschuetzt,
              &R::SetTuerLuftdurchlaessigkeitGeschuetzt);
  KlassenWert(f, L"luftdurchlaessigkeit_at_unges", r, &R::GetTuerLuftdurchlaessigkeitUngeschuetzt,
              &R::SetTuerLuftdurchlaessigkeitUngeschuetzt);
  KlassenWert(f, L"schlagregendichtheit_fen", r, &R::GetFenSchlagregenDichtheitMitte,
              &R::SetFenSchlagregenDichtheitMitte);
  KlassenWert(f, L"schlagregendichtheit_at_ges", r, &R::GetTuerSchlagregenDichtheitGeschuetzt,
              &R::SetTuerSchlagregenDichtheitGeschuetzt);
  KlassenWert(f, L"schlagregendichtheit_at_unges", r, &R::GetTuerSchlagregenDichtheitUngeschuetzt,
              &R::SetTuerSchlagregenDichtheitUngeschuetzt);
  f.Property(L"windzone", r, &R::GetWindZone, &R::SetWindZone);
  // The height alone is always replaced: without one from the sender it is zero, in the unit for buildings.
  if (f.IsLoading()) r.SetGebaeudeHoehe(Y_Menge(Y_KonstruktionsAnforderung::GetGebaeudeHoeheEinheit()));
  f.Property(L"gebaeudehoehe", r, &R::GetGebaeudeHoehe,
             [](R& empfehlung, const Y_Menge& hoehe) { empfehlung.SetGebaeudeHoehe(hoehe); });
}

void AnforderungsWerte(Y_KonstruktionsAnforderung& r, Y_Fields& f) {
  using R = Y_KonstruktionsAnforderung;
  KlassenWert(f, L"windlast", r, &R::GetWindlastWert, &R::SetWindlastWert);
  KlassenWert(f, L"schlagregendichtheit", r, &R::GetSchlagregenDichtheitsWert, &R::SetSchlagregenDichtheitsWert);
  KlassenWert(f, L"luftdurchlaessigkeit", r, &R::GetLuftdurchlaessigkeitsWert, &R::SetLuftdurchlaessigkeitsWert);
  // Null when loading, so that a missing value can be told from a received one and does not
  // overwrite the own.
  X_Double uWert = f.IsLoading() ? X_Double() : X_Double(r.GetWaermeschutzWert().GetValue());
  f(L"waermeschutz", uWert);
  // Only the number travels, without its unit. A received 1.3 becomes 1.3 in the unit of the
  // receiving record, so both sides have to mean the same unit.
  if (f.IsLoading() && !uWert.IsNull()) r.SetWaermeschutzWert({uWert.GetValue(), r.GetWaermeschutzEinheit()});
}

// The id of an instruction is not among the fields; the reader gives each one a new id.
void AnweisungsWerte(Y_ArtikelBAnweisung& r, Y_Fields& f) {
  using R = Y_ArtikelBAnweisung;
  f.Property(L"banw_key", r, &R::GetKey, &R::SetKey);
  f.Property(L"banw_bez", r, &R::GetBezeichnung, &R::SetBezeichnung);
  f.Property(L"banw_feld", r, &R::GetFeld, &R::SetFeld);
  f.Property(L"banw_seite", r, &R::GetSeite, &R::SetSeite);
  f.Property(L"banw_masse", r, &R::GetMasse, &R::SetMasse);
}

void LieferWerte(Y_LieferInfo& r, Y_Fields& f) {
  using R = Y_LieferInfo;
  f.Property(L"eancode", r, &R::GetEANCode, &R::SetEANCode);
  f.Property(L"bestellcode", r, &R::GetBestellCode, &R::SetBestellCode);
  f.Property(L"warentarifnr", r, &R::GetWarenTarifNr, &R::SetWarenTarifNr);
  // Starts with the own delivery days, so an item without "tage" sets the same number again, and a
  // null one leaves it alone.
  X_Int32 tage = r.GetLieferTage();
  f(L"tage", tage);
  if (f.IsLoading() && !tage.IsNull()) r.SetLieferTage(tage);
}
}  // namespace

bool Basis::EinsatzEmpfehlungToExchangeItem(Y_ExchangeItemClass* item, const Y_EinsatzEmpfehlung& empfehlung) {
  return Y_Fields::Write(item, nullptr, empfehlung, EmpfehlungsWerte);
}
bool Basis::ImportiereEinsatzEmpfehlung(Y_EinsatzEmpfehlung& empfehlung, const Item* item, Y_Error& error) {
  return Y_Fields::Read(item, error, empfehlung, EmpfehlungsWerte);
}
bool Basis::AnforderungenToExchangeItem(Y_ExchangeItemClass* item, const Y_KonstruktionsAnforderung& anforderung) {
  return Y_Fields::Write(item, nullptr, anforderung, AnforderungsWerte);
}
bool Basis::ImportiereAnforderungen(Y_KonstruktionsAnforderung& anforderung, const Item* item, Y_Error& error) {
  return Y_Fields::Read(item, error, anforderung, AnforderungsWerte);
}

bool Basis::BAnweisungenToExchangeItem(Y_ExchangeItemSequence* item, const Y_ArtikelBAnweisungListe& liste) {
  // Stops at the first instruction that cannot be written; those before it stay in the sequence.
  // An empty list is a success, a missing sequence is not.
  return item && std::ranges::all_of(liste, [&](const Y_ArtikelBAnweisung& anweisung) {
           return Y_Fields::Write(&item->AddNew<Y_ExchangeItemClass>(L"banw"), nullptr, anweisung, AnweisungsWerte);
         });
}
bool Basis::ImportiereBAnweisungen(Y_ArtikelBAnweisungListe& liste, const Item* item, bool ohneListe, Y_Error& error) {
  const Y_ExchangeItemSequence* const quelle = YItemSequence(item);
  if (!quelle) return ohneListe;
  bool ok = true;  // false: one could be read only in part
  for (const auto& element : *quelle) {
    if (!YItemClass(element.get())) {
      // YFail answers false, which marks the whole list as incomplete, yet the elements after this
      // one are still read.
      ok = YFail(error, L"YCORE_ERR_XITEM_INCOMPLETE", {YExcerpt(element->GetName())});
      continue;
    }
    Y_ArtikelBAnweisung anweisung;
    // The compound assignment always runs the read, even if ok is false already. An instruction
    // that was read only in part is appended too: of three elements with a text in the middle, two
    // arrive and the answer is false.
    ok &= Y_Fields::Read(element.get(), error, anweisung, AnweisungsWerte);
    // Set after the read and before appending, since the list may already hold instructions and
    // the format brings no id.
    anweisung.SetId(Y_KidFactory::GetNewKid());
    liste.AddTail(anweisung);
  }
  return ok;
}

// The supplier travels by his key.
bool Basis::LieferInfoToExchangeItem(Y_ExchangeItemClass* item, const Y_LieferInfo& info) {
  // Without a supplier no "nr" is written, and the receiver then keeps the one it has.
  if (item && !info.GetIdLieferant().IsNull())
    item->AddItem(L"nr", Y_LumoHelper::GetGpKey(Y_LumoHelper::GetDefaultWorkSpace(), info.GetIdLieferant().GetValue()));
  return Y_Fields::Write(item, nullptr, info, LieferWerte);
}
bool Basis::ImportiereLieferInfo(Y_LieferInfo& info, const Item* item, Y_Error& error) {
  Y_LStringW key;
  // The key is looked up among the own suppliers. One that is missing or unknown here leaves the
  // supplier as it was, and the other fields are read all the same without counting this as a
  // failure.
  if (Y_ID lieferant;
      YItemClass(item) && YReadValue(*YItemClass(item), L"nr", key) &&
      Y_LumoServiceCallProcessor::ExistsLieferant(Y_LumoHelper::GetDefaultWorkSpace(), key, lieferant, false))
    info.SetIdLieferant(lieferant);
  return Y_Fields::Read(item, error, info, LieferWerte);
}
