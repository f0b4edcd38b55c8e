/*
 * Prepares the lines of an Orgadata file for the shared reader of positions. DoWork keeps the
 * settings and starts ReadPositionen; ErgaenzeImportDaten then completes the data of a line with
 * fixed values for quantity and evaluation, and embeds the picture that the line names.
 */
#include "lumo/import/YPosTabOrgadataDatenEinleser.h"

#include "platform/appfw/YAtMontageArt.h"
#include "platform/appfw/YPictureHolder.h"
#include "platform/appfw/YRequired.h"
#include "platform/calc/YAtMengenBasis.h"
#include "platform/screen/YPictureSourceRegistry.h"

using Self = Y_PosTabOrgadataDatenEinleser;

bool Self::DoWork(Y_PosTab* posTab, const Y_TransferBelegImportSettings& settings) {
  m_settings = settings;
  return ReadPositionen(posTab, {.VersionsKey = L"y_postabtransferdatenersteller",
                                 .Version = GetOrgadataDataVersionNbr(),
                                 .MitHooks = true,
                                 .MitUnterEntries = false});
}

bool Self::ErgaenzeImportDaten(Class& item, Y_ErrorLog&) {
  if (item.Equals(L"y_textentry")) CompleteListen(item);  // a text comes without them
  if (IsOneOf(item, {L"y_artikelentry", L"y_freeartikelentry"}))
    item.AddItemIfNew(L"montageart", Y_AtMontageArt::InFertigung().Get());
  item.SetItem(L"mengenbasis", Y_AtMengenBasis::Handeingabe().Get());
  item.SetItem(L"auswertbasis_art", L"Y_FremdAuswertung");
  CompleteHandPreis(item);
  return EmbedBild(item);
}

bool Self::EmbedBild(Class& item) {
  Y_LStringW text;
  Y_UniversalPictureName name;
  // A line without a picture name, or with one that cannot be parsed, is imported without a
  // picture. From here on a failure makes the result false.
  if (!YReadValue(item, L"add_pic_universalname", text) || !name.FromString(text)) return true;
  const auto bild = Y_PictureSourceRegistry::GetInstance().GetPicture(name, m_error);
  if (!bild) return false;
  // Null if the picture is of another kind; that one is drawn into a new pixmap, which gezeichnet
  // owns until the holder has been written to the item.
  const auto* const datei = dynamic_cast<const Y_Pixmap*>(bild.get());  // it stays as it is
  const std::unique_ptr<Y_Pixmap> gezeichnet =
      datei ? nullptr : bild->ToPixmap(GetPictureSize(), GetPictureNbrOfColours(), GetPictureDrawOptions(), m_error);
  const Y_Pixmap* const pixmap = datei ? datei : gezeichnet.get();
  Y_PictureHolder holder;
  // The order matters: a failed drawing leaves pixmap null, and the chain ends before it is
  // dereferenced.
  return pixmap && holder.SetPicture(name.GetPictureName(), *pixmap, m_error) && holder.ToExchangeItem(&item);
}
