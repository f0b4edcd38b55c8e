/*
 * Puts texts and pictures into the exchange tree for the writers derived from it. Each text is
 * read into a stream and handed to AddText, and a picture gets its path from the folder function
 * that the export also uses to create the folder. Language, text format and pictures depend on
 * m_settings, which the constructor does not fill, so it has to be set before.
 */
#include "lumo/measurement/YAufmassDatenErstellerBasis.h"

#include "platform/appfw/YMultiLanguageRTFText.h"
#include "platform/appfw/YRTFTextHelper.h"
#include "platform/core/YKidFactory.h"
#include "platform/screen/IRTFStream.h"
#include "platform/trade/YDatenExportHelper.h"

using Basis = Y_AufmassDatenErstellerBasis;

Y_FileName Basis::GetBilderVerzeichnis(const Y_AufmassExportSettings& settings) {
  const Y_FileName ordner(settings.GetVerzeichnis().GetFileName(), true);  // also without its closing separator
  return Y_FileName(ordner.GetDir() + L"Images", true);
}

// One can measure a window whose text is missing in that language.
bool Basis::AddMultiLanguageText(const Y_MultiLanguageRTFText& text, Item& parent) {
  IRTFStream stream;
  return YReadText(text, m_settings.GetLanguage(), stream, GetError()) && AddText(stream, parent);
}

bool Basis::AddSingleLanguageText(const Y_SingleLanguageRTFText& text, Item& parent) {
  IRTFStream stream;
  return text.GetText(stream, GetError()) && AddText(stream, parent);
}

bool Basis::AddText(const IRTFStream& text, Item& parent) {
  // AdaptXMLData later puts this value into the words of the file.
  parent.AddItem(L"text_type", m_settings.GetLangtextFormat().Get());
  return Y_DatenExportHelper::LangTextToExchangeItem(text, m_settings.GetLangtextFormat(), parent, GetError());
}

bool Basis::AddItemImage(const Y_PictureHolder& bild, Item& parent) {
  Item& image = parent.AddNew<Item>(L"item_image");
  if (!m_settings.IsPictureExportEnabled()) return true;
  // A new id for each picture keeps two of them from sharing one file.
  const Y_FileName datei(GetBilderVerzeichnis(m_settings).GetDir() + Y_KidFactory::GetNewKid().ToString() + L".png");
  return Y_DatenExportHelper::PictureToExchangeItem(bild, datei, m_settings.GetPictureSettings(), image, GetError());
}
