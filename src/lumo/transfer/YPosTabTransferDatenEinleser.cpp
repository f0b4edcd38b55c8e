/*
 * Reads positions from an exchange item into a table and brings lines of older data versions up to
 * the present layout. DoWork keeps the settings and leaves the walk to the base class, which calls
 * ErgaenzeImportDaten for the items. The version tests there add up: a line of version 1 meets all
 * of them, one of version 5 only the last two.
 */
#include "lumo/transfer/YPosTabTransferDatenEinleser.h"

#include "platform/appfw/YAtMontageArt.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YTechnikData.h"
#include "platform/calc/YAtMengenBasis.h"
#include "platform/trade/YTermin.h"

using Self = Y_PosTabTransferDatenEinleser;

bool Self::DoWork(Y_PosTab* posTab, const Y_TransferBelegImportSettings& settings) {
  m_settings = settings;
  return ReadPositionen(posTab, {.VersionsKey = L"y_postabtransferdatenersteller",
                                 .Version = GetPosTabDataVersionNbr(),
                                 .MitHooks = !m_mode.IsStateSet(ModePositionsImport),  // that fills a mere copy
                                 .MitUnterEntries = true});
}

bool Self::ErgaenzeImportDaten(Class& item, Y_ErrorLog&) {
  if (Y_ExchangeItemSequence* const termine = item.GetItemSequence(L"termine"))
    termine->RemoveItemsIf([&](const Y_ExchangeItem& termin) { return IsFromBeleg(termin); });
  if (m_datenVersion < 2 && item.Equals(L"y_textentry")) CompleteListen(item);
  if (m_datenVersion < 2 && IsOneOf(item, {L"y_artikelentry", L"y_freeartikelentry", L"y_zuschlagfaktorentry",
                                           L"y_zubehoerentry", L"y_freezubehoerentry", L"y_stuecklistentry"}))
    item.AddItemIfNew(L"montageart", Y_AtMontageArt::InFertigung().Get());
  if (m_datenVersion < 3 && MitPreisAufbau()) CompleteHandPreis(item);
  // Until version 5 a line did not say where its quantity came from, so the class name decides:
  // the formula for a sum, partial quantities for accessories and parts lists, entry by hand for
  // the rest.
  if (m_datenVersion < 5) {
    Y_AtMengenBasis basis = Y_AtMengenBasis::Handeingabe();
    if (item.Equals(L"y_sumpostabentry")) basis = Y_AtMengenBasis::MengenFormel();
    if (IsOneOf(item, {L"y_sumfolgezubehoerentry", L"y_zubehoerentry", L"y_technikzubehoerentry",
                       L"y_freezubehoerentry", L"y_stuecklistentry", L"y_technikstuecklistentry"}))
      basis = Y_AtMengenBasis::TeilMengen();
    item.AddItemIfNew(L"mengenbasis", basis.Get());
  }
  if (m_datenVersion < 6) CompleteAuswertArt(item);
  if (m_datenVersion < 7 && IsOneOf(item, {L"y_technikartikelentry", L"y_anbauentry"}))
    item.AddItemIfNew(L"servicebased", false);
  return true;
}

// The sender's position had no date of its own, and shall have none here.
bool Self::IsFromBeleg(const Y_ExchangeItem& termin) const {
  // Name and value must both match, so a delivery date that equals only the document's assembly
  // date stays. Without a list in the document, or if a date cannot be read, nothing is removed.
  const Y_ExchangeItemSequence* const liste = m_quelle->GetItemSequence(L"termine");
  Y_Termin eigener, vomBeleg;
  return liste && eigener.FromExchangeItem(&termin) && std::ranges::any_of(*liste, [&](const auto& anderer) {
           return anderer->Equals(termin.GetName()) && vomBeleg.FromExchangeItem(anderer.get()) && vomBeleg == eigener;
         });
}

void Self::CompleteAuswertArt(Class& item) const {
  Y_LStringW key;
  // A line without a basis name stays as it is. The first branch translates old keys below version
  // 4, the second replaces just one name, compared without regard to case.
  if (!YReadValue(item, L"auswertbasis", key)) return;
  if (m_datenVersion < 4 && IsOneOf(item, {L"y_konstruktionsentry", L"y_anbauentry"})) {
    Y_TechnikAuswertArt art;
    art.FromOldStringKey(key);
    TechnikAuswArtToExchangeItem(art, &item, NoError());
  }
  if (IsOneOf(item, {L"y_technikartikelentry", L"y_technikzubehoerentry", L"y_technikstuecklistentry"}) &&
      key.CompareNoCase(L"Y_PreisAusEinzelPreisAuswertung") == 0)
    TechnikAuswArtToExchangeItem(Y_TechnikAuswertArt::MatUndZeitenAuswertung(), &item, NoError());
}
