/*
 * Reads the fields of an incoming document from the exchange tree, in the layout of the file's
 * data version. DoWork sets settings and mode, then ReadBeleg leads to Importiere, which runs the
 * steps for head, texts, settings and positions. Errors gather in m_error and m_datenVersion
 * selects among older layouts. Settings of older versions are first completed in the tree itself,
 * so that the import steps after that find the entries they require.
 */
#include "lumo/transfer/YBelegTransferDatenEinleser.h"

#include "lumo/documents/YInTransferBeleg.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/transfer/YPosTabTransferDatenEinleser.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YYappfwModulHelper.h"

using Self = Y_BelegTransferDatenEinleser;
using Sequence = Y_ExchangeItemSequence;

bool Self::DoWork(Y_InTransferBeleg* beleg, Class* root, const Y_TransferBelegImportSettings& settings,
                  const Y_BelegImportValidationContext&) {
  m_settings = settings;
  // The mode depends on the document, so it is set here and not in the constructor; the position
  // reader in Importiere receives it.
  m_mode = GetModeForBeleg(beleg);
  return ReadBeleg(beleg, root, L"y_belegtransferdatenersteller", GetBelegDataVersionNbr());
}

bool Self::Importiere(Y_InTransferBeleg& beleg) {
  bool ok = ImportKennung(beleg);
  // Files up to version 3 are read without this number, and those up to version 9 without
  // recommendations.
  if (m_datenVersion > 3) ok &= ImportiereUrBelegNummerAusXML(&beleg, m_quelle, m_error);
  if (m_datenVersion > 9) ok &= ImportiereEmpfehlungen(beleg);
  ok &= ImportiereLieferAdresse(beleg);
  ok &= ImportiereTermine(beleg);
  ok &= ImportText(beleg, L"vortext", &IBeleg::SetMultiLanguageVortext);
  // Orders have settings since version 2.
  if (m_datenVersion > 1 || !beleg.IsEingehendeBestellung()) ok &= ImportiereEinstellungen(beleg);
  Y_PosTabTransferDatenEinleser positionen(m_quelle, int(m_mode.GetStates()), m_thread);
  ok &= ImportierePosTab(beleg, positionen, [&](Y_PosTab* kopie) { return positionen.DoWork(kopie, m_settings); });
  ok &= ImportText(beleg, L"nachtext", &IBeleg::SetMultiLanguageNachtext);
  ok &= ImportiereNotiz(beleg);
  if (auto* const austausch = beleg.GetEingehenderAustauschBeleg()) ok &= ImportNachfolgerArt(*austausch);
  return ok;
}

// ---- The head

bool Self::ImportiereEmpfehlungen(IBeleg& beleg) {
  const Class* const item = YRequiredClass(*m_quelle, L"empfehlungen", &m_error);
  Y_EinsatzEmpfehlung empfehlung(true);
  return ImportiereEinsatzEmpfehlung(empfehlung, item, m_error) && beleg.SetEinsatzEmpfehlungsDaten(empfehlung);
}

bool Self::ImportiereLieferAdresse(Y_TransferBeleg& beleg) {
  const Class* const item = YRequiredClass(*m_quelle, L"lieferadr", &m_error);
  Y_Anschrift anschrift;
  if (!ImportiereAnschrift(anschrift, item, m_error)) return false;
  const Sequence* const liste = YRequiredSequence(*item, L"itliste", &m_error);
  if (!liste) return false;
  Y_ItKontaktListe kontakte;
  // One unreadable contact rejects the whole list. Address and contacts are set after the loop, so
  // the document receives neither in that case.
  for (const auto& element : *liste)
    if (!ImportiereItKontakt(kontakte.emplace_back(), element.get(), m_error)) return false;
  beleg.SetLieferAnschrift(anschrift);
  return beleg.SetLieferItKontakte(kontakte);
}

bool Self::ImportiereTermine(IBeleg& beleg) {
  const Item* const item = Require(L"termine");
  Y_BelegPlanung planung;
  return item && planung.GetTermine().FromExchangeItem(item) && beleg.SetPlanungsDaten(planung);
}

bool Self::ImportText(IBeleg& beleg, const Y_LStringW& name, bool (IBeleg::*set)(const Y_MultiLanguageRTFText&)) {
  const Item* const item = Require(name);
  Y_MultiLanguageRTFText text;
  return item && text.FromExchangeItem(item) && (beleg.*set)(text);
}

bool Self::ImportiereNotiz(IBeleg& beleg) {
  const Item* const item = Require(L"notiz");
  Y_SingleLanguageRTFText notiz;
  // The note changed its form with version 3: a file of version 2 holds the text directly, one of
  // version 3 goes through ImportiereLangText.
  return item && (m_datenVersion > 2 ? ImportiereLangText(notiz, item, m_error) : notiz.FromExchangeItem(item)) &&
         beleg.SetNotiz(notiz);
}

// ---- The settings

bool Self::ImportiereEinstellungen(IBeleg& beleg) {
  const Sequence* const liste = RequireZeilen(*m_quelle, L"einstellungen");
  // Must run before the loop, which reads the entries added here.
  if (!liste || !UpdateEinstellungsDaten(*liste)) return false;
  auto kopie = beleg.GetEinstellungsDaten()->CreateCopy(nullptr);
  bool ok = true;
  for (const auto& element : *liste) {
    const Class& item = *YItemClass(element.get());
    Y_TechnikModulKey key;
    // An unreadable key fails the import but not the loop. A readable key for which the copy has
    // no setting is skipped without an error.
    if (!ImportiereTechnikKey(key, false, &item, m_error)) ok = false;
    else if (Y_BelegEinstellung* einstellung = kopie->GetEinstellung(key))
      ok &= ImportiereEinstellung(*einstellung, item);
  }
  // The copy is set even if an entry failed; ok then still makes the result false.
  return beleg.SetEinstellungen(std::move(kopie)) && ok;
}

// Completes older trees in place. Version 5 gets the mark for remarks and the servicebased
// entries, versions 6 to 10 get the latter alone, and from 11 on nothing is added.
bool Self::UpdateEinstellungsDaten(const Sequence& liste) {
  if (m_datenVersion >= 11) return true;
  for (const auto& element : liste) {
    Class& item = *YItemClass(element.get());
    if (m_datenVersion < 6)  // a mark: the remarks have yet to be converted
      item.AddItem(L"gddaten_bemerkung", L"NICHT_GD_BEM_KONVERTIERT");
    const Sequence* const anbauten = RequireZeilen(item, L"gddaten_anbauten");
    if (!anbauten) return false;
    // An existing entry keeps its value; the default of false is for add-ons that have none.
    for (const auto& anbau : *anbauten) YItemClass(anbau.get())->AddItemIfNew(L"servicebased", false);
  }
  return true;
}

bool Self::ImportiereEinstellung(Y_BelegEinstellung& einstellung, const Class& item) {
  Y_TechnikGrunddaten grunddaten;
  bool ok = ImportiereTechnikGrunddaten(grunddaten, &item, m_error);
  einstellung.SetGrunddaten(grunddaten);
  const Sequence* const anbauten = RequireZeilen(item, L"gddaten_anbauten");
  if (!anbauten) return false;
  // Done after the list has been found, so a missing list does not cost the setting its present
  // add-ons.
  einstellung.RemoveAllAnbauten();
  for (const auto& element : *anbauten) {
    // An add-on whose technical key is not supported is left out and does not count as a failure.
    if (!IsTechnikKeySupported(YItemClass(element.get()))) continue;
    auto anbau = Y_BelegEinstellung::CreateImportedBelegEinstellungsAnbautenEntry();
    ok &= ImportiereAnbauEinstellung(*anbau, *YItemClass(element.get()));
    einstellung.InsertAnbaute(std::move(anbau));
  }
  return ok;
}

bool Self::ImportiereAnbauEinstellung(Y_BelegEinstellungAnbautenEntry& anbau, const Class& item) {
  // Both keys must be present even in old files, which is why UpdateEinstellungsDaten adds
  // servicebased beforehand.
  if (!Y_YappfwModulHelper::CheckXKeyPresence({L"servicebased", L"gddaten_anbau_nr"}, &item, m_error)) return false;
  Y_LStringW text;
  if (YReadValue(item, L"gddaten_anbau_nr", text)) anbau.SetInputsvcEntryNr(text);
  if (YReadValue(item, L"preistab_nr", text)) anbau.SetPreisTabBez(text);
  if (YReadValue(item, L"preistab_formel", text)) anbau.SetPreisTabFormel(text);
  Y_TechnikAuswertArt art;
  // Up to version 4 the basis is a text key, converted in the next line; from version 5 on it has
  // its own structure. A missing text in an old file leaves the default and is no error.
  bool ok = m_datenVersion < 5 || ImportiereTechnikAuswArt(art, &item, m_error);
  if (m_datenVersion < 5 && YReadValue(item, L"auswertbasis", text)) art.FromOldStringKey(text);
  anbau.SetAuswertBasis(art);
  bool serviceBased = false;
  YReadValue(item, L"servicebased", serviceBased);
  // The remaining data exists for service-based add-ons; others are complete at this point.
  if (!serviceBased) return ok;

  Y_TechnikPosStatus status;
  Y_AnbauMassVorgaben vorgaben;
  // Status and measures are set even when reading them fails; the failure shows in the result.
  ok &= ImportiereTechnikPosStatus(status, &item, m_error);
  ok &= ImportiereMassVorgaben(vorgaben, &item, m_error);
  anbau.SetTechnikPosStatus(status);
  anbau.SetAnbauMassVorgaben(vorgaben);
  // Both data blocks are optional: without them the add-on keeps what it has, and the result is
  // unaffected.
  if (const Y_ExchangeValue* daten = item.GetItemValue(L"gddaten")) anbau.SetGrunddaten(daten->GetBlobValue());
  if (const Y_ExchangeValue* daten = item.GetItemValue(L"tecdaten")) anbau.SetTechnikdaten(daten->GetBlobValue());
  return ok;
}
