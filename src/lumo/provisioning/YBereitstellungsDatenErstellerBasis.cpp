/*
 * Writes small parts of the provisioning data into an exchange item: plain texts, a picture with
 * its preview, the key of a technical module, a date range. Each helper adds its fields straight
 * to the item it is given. Those that answer bool report a failure by false, and fields already
 * written stay in the item. AktualisiereStdData touches no item and only reloads master data.
 */
#include "lumo/provisioning/YBereitstellungsDatenErstellerBasis.h"

#include "lumo/postab/YLumoHelper.h"
#include "lumo/production/YTechnikAnfrage.h"
#include "platform/appfw/YPictureHolder.h"
#include "platform/appfw/YTechnikKey.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/screen/YPicture.h"
#include "platform/trade/YEinheitenUmrechner.h"
#include "platform/trade/YTermin.h"

using Basis = Y_BereitstellungsDatenErstellerBasis;

bool Basis::AktualisiereStdData() {
  using H = Y_LumoHelper;
  bool ok = true;
  // The reload is called whatever ok holds, so one that fails does not keep the later tables from
  // being read.
  for (const auto reload : {H::ReloadWarengruppen, H::ReloadMwstKeys, H::ReloadRabattgruppen, H::ReloadKostenstellen,
                            H::ReloadArbeitsplaetze, H::ReloadRuestZeiten})
    ok &= reload();
  return ok;
}

bool Basis::HinweisToExchangeItem(const Y_SingleLanguageRTFText& text, Item& item) {
  const auto klartext = GetKlartext(text, L"|");
  return klartext && item.AddItem(L"hinweis", *klartext);
}

bool Basis::LangTextToExchangeItem(const IPosTabEntry& entry, Y_LumoAnsicht ansicht, Item& item) {
  const auto klartext = GetKlartext(entry, ansicht, L"|");
  return klartext && item.AddItem(L"positionstext", *klartext);
}

Y_Size Basis::GetPictureSize() { return Y_GUIUnitConverter::GetSquare(20); }

// No embedded picture is no failure: imagedata is then added as an empty blob, and the name still
// follows. Only a preview that cannot be drawn gives false, with neither field added.
bool Basis::PictureToExchangeItem(const Y_PictureHolder& picture, Item& item) {
  const std::optional<X_Blob> vorschau = picture.HasEmbeddedPicture() ? CreateVorschau(picture) : X_Blob();
  if (!vorschau) return false;
  item.AddItem(L"imagedata", *vorschau);
  item.AddItem(L"universal_picturename",
               picture.IsEmbeddedPictureActive() ? Y_LStringW() : picture.GetActivePictureName().ToString());
  return true;
}

// Nothing: it cannot be drawn. One that only cannot be stored is done without.
std::optional<X_Blob> Basis::CreateVorschau(const Y_PictureHolder& picture) {
  const auto bild = picture.LoadEmbeddedPicture(GetError());
  const auto klein =
      bild ? bild->ToPixmap(GetPictureSize(), GetPictureNbrOfColours(), GetPictureDrawOptions(), GetError()) : nullptr;
  if (!klein) return std::nullopt;
  auto archive = std::make_unique<Y_Archive>();
  // An empty blob, unlike nullopt, lets PictureToExchangeItem go on, so the name is not lost along
  // with the preview.
  if (!klein->StoreToArchiveRawAs(*archive, L".jpg", GetError())) return X_Blob();
  const Y_ArchiveRef datei(std::move(archive));
  Y_YappfwModulHelper::LogPicture(L"LOG_BEREISTELLUNGS_PICTDATA", L".jpg", datei);  // as the log setting is spelled
  return X_Blob(datei);
}

bool Basis::TechnikKeyToExchangeItem(const Y_TechnikModulKey& key, Item& item) {
  Y_TechnikModulKey bisher;
  // A key that ToPrevious does not translate ends here, before anything of it is written.
  if (!YGetTechnikKeyTranslator().ToPrevious(key, bisher))
    return YFail(GetError(), L"LUMO_ERR_BEREITSTELLUNG_TECHNIKKEY");
  Y_TechnikAnfrage::AddModul(item, bisher);
  item.AddItem(L"technikkey", bisher.ToString());
  return true;
}

void Basis::TerminToExchangeItem(const Y_Termin& termin, const Y_LStringW& key, Item& item) {
  if (!termin.IsSet()) return;
  Item& block = item.AddNew<Item>(key);
  block.AddItem(L"start_datum", termin.GetStart());
  block.AddItem(L"end_datum", termin.GetEnd());
  // The week is that of the start; an end in a later week shows only in end_datum.
  block.AddItem(L"termin_kw", termin.GetStart().GetKW());
  block.AddItem(L"termin_bemerkung", termin.GetBemerkung());
}
