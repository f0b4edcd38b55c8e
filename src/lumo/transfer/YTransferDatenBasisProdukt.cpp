// The records of the transfer format for technical data, pictures and what a product must meet.
#include "lumo/postab/YLumoHelper.h"
#include "lumo/production/YEinsatzEmpfehlung.h"
#include "lumo/production/YKonstruktionsAnforderung.h"
#include "lumo/services/YLumoServiceCallProcessor.h"
#include "lumo/transfer/YTransferDatenBasis.h"
#include "lumo/transfer/YTransferFelder.h"
#include "platform/appfw/YPictureHolder.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YTechnikData.h"
#include "platform/appfw/YTechnikKey.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/core/YKidFactory.h"
#include "platform/trade/YLieferInfo.h"

using Basis = Y_TransferDatenBasis;

// ---- Of the technique module

namespace {
constexpr Y_LStringW s_modul = L"teckey_module", s_sektion = L"teckey_section", s_klasse = L"teckey_class";
constexpr Y_LStringW s_status = L"technikposstatus", s_auswertArt = L"technikauswertart",
                     s_vorgaben = L"anbau_massvorgaben";

void KeyOhneKlasse(Y_Fields& f, Y_TechnikModulKey& r) {
  Y_WERT(s_modul, ModulName);
  Y_WERT(s_sektion, Section);
}
void KeyWerte(Y_Fields& f, Y_TechnikModulKey& r) {
  KeyOhneKlasse(f, r);
  Y_WERT(s_klasse, ModulClass);
}

void GrunddatenWerte(Y_Fields& f, Y_TechnikGrunddaten& r) {
  X_Blob daten(r.GetDatenBlob());
  Y_LStringW bemerkungen = r.GetBemerkungen(r.GetNewLineText());
  f(L"gddaten", daten);
  Y_WERT(L"gddaten_bez", KurzBez);
  f(L"gddaten_bemerkung", bemerkungen);
  if (!f.IsLoading()) return;
  r.SetDatenBlob(daten.ToKArchiveSC());
  r.SetBemerkungen(bemerkungen, r.GetNewLineText());
}

bool Hat(const Y_ExchangeItem* item, const Y_String_Array& keys, Y_Error& error) {
  return YItemClass(item) && Y_YappfwModulHelper::CheckXKeyPresence(keys, YItemClass(item), error);
}
bool Fehler(Y_Error& error, const Y_LStringW& text) { return YFail(error, L"STD_ERROR", {text}); }

// Records that have an exchange form of their own
bool Schreibe(const Y_Record& record, const Y_LStringW& name, Y_ExchangeItem* item) {
  return YItemClass(item) && record.ToExchangeItem(&YItemClass(item)->AddNew<Y_ExchangeItemClass>(name));
}
bool Lies(Y_Record& record, const Y_LStringW& name, const Y_ExchangeItem* item, Y_Error& error) {
  return Hat(item, {name}, error) && (record.FromExchangeItem(YItemClass(item)->GetItem(name)) ||
                                      Fehler(error, record.ClassName() + L"::FromExchangeItem() failed"));
}
}  // namespace

bool Basis::TechnikKeyToExchangeItem(const Y_TechnikModulKey& key, Item* item, Y_Error&) {
  return YWerteToItem(item, key, KeyWerte);
}
bool Basis::ImportiereTechnikKey(Y_TechnikModulKey& key, const Item* item, Y_Error& error) {
  return YWerteFromItem(item, key, KeyWerte, error);
}
bool Basis::ImportiereTechnikKey(Y_TechnikModulKey& key, bool mitKlasse, const Item* item, Y_Error& error) {
  return Hat(item, {s_modul, s_sektion}, error) && (!mitKlasse || Hat(item, {s_klasse}, error)) &&
         YWerteFromItem(item, key, mitKlasse ? KeyWerte : KeyOhneKlasse, error);
}

bool Basis::TechnikGrunddatenToExchangeItem(const Y_TechnikGrunddaten& daten, Item* item, Y_Error&) {
  return YWerteToItem(item, daten, GrunddatenWerte) &&
         (!daten.GetMerkmale() || YItemClass(item)->AddItem(daten.GetMerkmale()->CreateCopy()));
}
bool Basis::ImportiereTechnikGrunddaten(Y_TechnikGrunddaten& daten, const Item* item, Y_Error& error) {
  if (!Hat(item, {L"gddaten", L"gddaten_bez"}, error) || !YWerteFromItem(item, daten, GrunddatenWerte, error))
    return false;
  if (const Item* const merkmale = YItemClass(item)->GetItem(L"tec_merkmale")) daten.SetMerkmale(merkmale);
  return true;
}

bool Basis::TechnikPosStatusToExchangeItem(const Y_TechnikPosStatus& status, Item* item, Y_Error&) {
  return Schreibe(status, s_status, item);
}
bool Basis::ImportiereTechnikPosStatus(Y_TechnikPosStatus& status, const Item* item, Y_Error& error) {
  return Lies(status, s_status, item, error);
}
bool Basis::TechnikAuswArtToExchangeItem(const Y_TechnikAuswertArt& art, Item* item, Y_Error&) {
  return Schreibe(art, s_auswertArt, item);
}
bool Basis::ImportiereTechnikAuswArt(Y_TechnikAuswertArt& art, const Item* item, Y_Error& error) {
  return Lies(art, s_auswertArt, item, error);
}
bool Basis::MassVorgabenToExchangeItem(const Y_AnbauMassVorgaben& vorgaben, Item* item, Y_Error&) {
  return Schreibe(vorgaben, s_vorgaben, item);
}
bool Basis::ImportiereMassVorgaben(Y_AnbauMassVorgaben& vorgaben, const Item* item, Y_Error& error) {
  return Lies(vorgaben, s_vorgaben, item, error);
}

// ---- Pictures

namespace {
constexpr Y_LStringW s_jpeg = L".jpg", s_bild = L"pic_rawdata", s_bildName = L"pic_universalname";
constexpr Y_LStringW s_verweis = L"add_pic_universalname", s_ohneBild = L"pic_empty";

X_Blob AlsJpeg(const Y_Pixmap& pixmap, Y_Error& error) {  // null: failed
  auto jpeg = std::make_unique<Y_Archive>();
  if (!pixmap.StoreToArchiveRawAs(*jpeg, s_jpeg, error)) return {};
  const Y_ArchiveRef daten(std::move(jpeg));
  Y_YappfwModulHelper::LogPicture(L"LOG_TRANSFER_PICTDATA", s_jpeg, daten);
  return X_Blob(daten);
}

bool BetteEin(Y_PictureHolder& picture, const Y_LStringW& name, const Y_ExchangeItemClass& item, Y_Error& error) {
  const X_Blob daten = item.GetItemValue(s_bild)->GetBlobValue();
  const Y_ExchangeValue* const text = YRequiredValue(item, s_bildName, &error);
  if (!daten.ToKArchiveSC() || !text) return false;
  Y_UniversalPictureName herkunft;
  if (!herkunft.FromString(text->GetStringValue()))
    return Fehler(error, L"Y_UniversalPictureName::FromString failed: " + text->GetStringValue());
  const Y_LStringW art = Y_PictureHolder::IsEmbedddedUniversalPictureName(herkunft)
                             ? s_jpeg
                             : Y_FileName(herkunft.GetPictureName()).GetExtenstion();
  Y_Archive datei(*daten.ToKArchiveSC());
  Y_Pixmap pixmap;
  return pixmap.LoadFromArchiveRaw(datei, art, error) && picture.SetPicture(name, pixmap, error);
}
}  // namespace

bool Basis::PictureToExchangeItem(const Y_PictureHolder& picture, Item* item, Y_Error& error) {
  Y_ExchangeItemClass* const ziel = YItemClass(item);
  if (!ziel) return false;
  X_Blob daten;
  X_String name;
  if (picture.HasEmbeddedPicture()) {
    const auto bild = picture.LoadEmbeddedPicture(error);
    const auto pixmap =
        bild ? bild->ToPixmap(GetPictureSize(), GetPictureNbrOfColours(), GetPictureDrawOptions(), error) : nullptr;
    if (!pixmap) return false;
    daten = AlsJpeg(*pixmap, error);
    Y_FileName datei(picture.GetEmbeddedPictureName().GetPictureName());
    datei.ChangeExtension(s_jpeg);
    name =
        Y_UniversalPictureName(picture.GetEmbeddedPictureName().GetPictureSourceName(), datei.GetFileName()).ToString();
  }
  ziel->AddItem(s_bild, daten);
  ziel->AddItem(s_bildName, name);
  if (!picture.IsEmpty() && !picture.IsEmbeddedPictureActive())
    ziel->AddItem(s_verweis, picture.GetActivePictureName().ToString());
  ziel->AddItem(s_ohneBild, picture.IsEmpty());
  return !picture.HasEmbeddedPicture() || !daten.IsNull();
}

bool Basis::ImportierePicture(Y_PictureHolder& picture, const Y_LStringW& name, const Item* item, Y_Error& error) {
  const Y_ExchangeItemClass* const quelle = YItemClass(item);
  if (!quelle) return false;
  const auto hat = [&](const Y_LStringW& key) {
    return quelle->GetItemValue(key) && !quelle->GetItemValue(key)->IsNull();
  };
  picture.Empty();
  if (hat(L"binarypicture")) return picture.FromExchangeItem(item);
  const bool gelesen = !hat(s_bild) || BetteEin(picture, name, *quelle, error);
  if (Y_UniversalPictureName verweis;
      hat(s_verweis) && verweis.FromString(quelle->GetItemValue(s_verweis)->GetStringValue()))
    picture.SetPicture(verweis);
  if (hat(s_ohneBild) && quelle->GetItemValue(s_ohneBild)->GetBoolValue()) picture.SetPicture(Y_UniversalPictureName());
  return gelesen;
}

// ---- Products

namespace {
template <class Klasse>
void KlassenWert(Y_Fields& f, const Y_LStringW& key, Klasse klasse, auto setze) {
  Y_LStringW text = klasse.Get();
  f(key, text);
  if (f.IsLoading() && !std::wstring_view(text.ToLower()).ends_with(L"_npd") && klasse.Set(text)) setze(klasse);
}
#define Y_KLASSE(key, Name) KlassenWert(f, key, r.Get##Name(), [&](const auto& klasse) { r.Set##Name(klasse); })

void EmpfehlungsWerte(Y_Fields& f, Y_EinsatzEmpfehlung& r) {
  Y_KLASSE(L"windlast_fen_mit", FenWindlastMitte);
  Y_KLASSE(L"windlast_fen_rand", FenWindlastRand);
  Y_KLASSE(L"windlast_at_ges", TuerWindlastGeschuetzt);
  Y_KLASSE(L"windlast_at_unges", TuerWindlastUngeschuetzt);
  Y_KLASSE(L"luftdurchlaessigkeit_fen", FenLuftdurchlaessigkeitMitte);
  Y_KLASSE(L"luftdurchlaessigkeit_at_ges", TuerLuftdurchlaessigkeitGeschuetzt);
  Y_KLASSE(L"luftdurchlaessigkeit_at_unges", TuerLuftdurchlaessigkeitUngeschuetzt);
  Y_KLASSE(L"schlagregendichtheit_fen", FenSchlagregenDichtheitMitte);
  Y_KLASSE(L"schlagregendichtheit_at_ges", TuerSchlagregenDichtheitGeschuetzt);
  Y_KLASSE(L"schlagregendichtheit_at_unges", TuerSchlagregenDichtheitUngeschuetzt);
  Y_WERT(L"windzone", WindZone);
  if (f.IsLoading()) r.SetGebaeudeHoehe(Y_Menge(Y_KonstruktionsAnforderung::GetGebaeudeHoeheEinheit()));
  Y_WERT(L"gebaeudehoehe", GebaeudeHoehe);
}

void AnforderungsWerte(Y_Fields& f, Y_KonstruktionsAnforderung& r) {
  Y_KLASSE(L"windlast", WindlastWert);
  Y_KLASSE(L"schlagregendichtheit", SchlagregenDichtheitsWert);
  Y_KLASSE(L"luftdurchlaessigkeit", LuftdurchlaessigkeitsWert);
  X_Double uWert = f.IsLoading() ? X_Double() : X_Double(r.GetWaermeschutzWert().GetValue());
  f(L"waermeschutz", uWert);
  if (f.IsLoading() && !uWert.IsNull()) r.SetWaermeschutzWert({uWert.GetValue(), r.GetWaermeschutzEinheit()});
}
#undef Y_KLASSE

void AnweisungsWerte(Y_Fields& f, Y_ArtikelBAnweisung& r) {
  Y_WERT(L"banw_key", Key);
  Y_WERT(L"banw_bez", Bezeichnung);
  Y_WERT(L"banw_feld", Feld);
  Y_WERT(L"banw_seite", Seite);
  Y_WERT(L"banw_masse", Masse);
}

void LieferWerte(Y_Fields& f, Y_LieferInfo& r) {
  Y_WERT(L"eancode", EANCode);
  Y_WERT(L"bestellcode", BestellCode);
  Y_WERT(L"warentarifnr", WarenTarifNr);
  X_Int32 tage = r.GetLieferTage();
  f(L"tage", tage);
  if (f.IsLoading() && !tage.IsNull()) r.SetLieferTage(tage);
}
}  // namespace

bool Basis::EinsatzEmpfehlungToExchangeItem(Y_ExchangeItemClass* item, const Y_EinsatzEmpfehlung& empfehlung) {
  return YWerteToItem(item, empfehlung, EmpfehlungsWerte);
}
bool Basis::ImportiereEinsatzEmpfehlung(Y_EinsatzEmpfehlung& empfehlung, const Item* item, Y_Error& error) {
  return YWerteFromItem(item, empfehlung, EmpfehlungsWerte, error);
}
bool Basis::AnforderungenToExchangeItem(Y_ExchangeItemClass* item, const Y_KonstruktionsAnforderung& anforderung) {
  return YWerteToItem(item, anforderung, AnforderungsWerte);
}
bool Basis::ImportiereAnforderungen(Y_KonstruktionsAnforderung& anforderung, const Item* item, Y_Error& error) {
  return YWerteFromItem(item, anforderung, AnforderungsWerte, error);
}

bool Basis::BAnweisungenToExchangeItem(Y_ExchangeItemSequence* item, const Y_ArtikelBAnweisungListe& liste) {
  return item && std::ranges::all_of(liste, [&](const Y_ArtikelBAnweisung& anweisung) {
           return YWerteToItem(&item->AddNew<Y_ExchangeItemClass>(L"banw"), anweisung, AnweisungsWerte);
         });
}
bool Basis::ImportiereBAnweisungen(Y_ArtikelBAnweisungListe& liste, const Item* item, bool ohneListe, Y_Error& error) {
  const Y_ExchangeItemSequence* const quelle = item ? item->GetExchangeItemSequence() : nullptr;
  if (!quelle) return ohneListe;
  for (const auto& element : *quelle) {
    Y_ArtikelBAnweisung anweisung;
    if (!YWerteFromItem(element.get(), anweisung, AnweisungsWerte, error)) continue;
    anweisung.SetId(Y_KidFactory::GetNewKid());
    liste.AddTail(anweisung);
  }
  return true;
}

// The supplier travels by his key.
bool Basis::LieferInfoToExchangeItem(Y_ExchangeItemClass* item, const Y_LieferInfo& info) {
  if (item && !info.GetIdLieferant().IsNull())
    item->AddItem(L"nr", Y_LumoHelper::GetGpKey(Y_LumoHelper::GetDefaultWorkSpace(), info.GetIdLieferant().GetValue()));
  return YWerteToItem(item, info, LieferWerte);
}
bool Basis::ImportiereLieferInfo(Y_LieferInfo& info, const Item* item, Y_Error& error) {
  Y_LStringW key;
  if (Y_ID lieferant;
      YItemClass(item) && YReadValue(*YItemClass(item), L"nr", key) &&
      Y_LumoServiceCallProcessor::ExistsLieferant(Y_LumoHelper::GetDefaultWorkSpace(), key, lieferant, false))
    info.SetIdLieferant(lieferant);
  return YWerteFromItem(item, info, LieferWerte, error);
}
