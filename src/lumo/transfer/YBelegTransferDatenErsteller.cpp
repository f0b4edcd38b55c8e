/*
 * Turns one outgoing document into a tree of exchange items below the root given to the
 * constructor. DoWork keeps the settings first, because head, note and positions read them, and
 * then has the document visited, which leads to VisitBeleg. That writes head, settings and
 * positions into the same root, so their element names share one level. Results are gathered with
 * &=, which, unlike &&, still calls the next step after a failure. Reasons for a failure collect
 * in m_error.
 */
#include "lumo/transfer/YBelegTransferDatenErsteller.h"

#include "lumo/documents/YOutTransferBeleg.h"
#include "lumo/documents/YShortBelegListe.h"
#include "lumo/managers/YBelegEinstellungen.h"
#include "lumo/managers/YBelegManager.h"
#include "lumo/postab/YLumoHelper.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "lumo/transfer/YPosTabTransferDatenErsteller.h"
#include "platform/appfw/YSubItem.h"
#include "platform/appfw/YYappfwModulHelper.h"
#include "platform/calc/YTransferBelegHeader.h"
#include "platform/screen/IRTFStream.h"
#include "platform/screen/YResource.h"
#include "platform/trade/IMandant.h"

using Self = Y_BelegTransferDatenErsteller;
using Sequence = Y_ExchangeItemSequence;

namespace {
// The list "itliste" is added even if there are no contacts, so each address has the same shape. A
// contact that fails does not keep the next ones from being written.
bool WriteAdresse(Y_ExchangeItemClass& item, const Y_Anschrift& anschrift, const Y_ItKontaktListe& kontakte) {
  bool ok = Self::AnschriftToExchangeItem(&item, anschrift);
  Sequence& liste = item.AddNew<Sequence>(L"itliste");
  for (const Y_ItKontakt& kontakt : kontakte)
    ok &= Self::ItKontaktToExchangeItem(&liste.AddNew<Y_ExchangeItemClass>(L"itkontakt"), kontakt);
  return ok;
}

// Only the sender's contacts pass through this filter. Those of the recipient and of the delivery
// address are written unfiltered.
bool IsAllgemein(const Y_ItKontakt& kontakt) {  // not one for deliveries or invoices
  const Y_AtVerbindungsArt art(kontakt.GetVerbindungsArt());
  return art.IsNativeTelefon() || art.IsNativeFax() || art.IsNativeMobiltelefon() || art.IsNativeEmail() ||
         art.IsNativeHttp() || art.IsNativeIsdnData() || art.IsNativeTelex();
}

// The questions are asked from top to bottom and the first yes decides. A date that fits none of
// them is still written, as a user date, so none is lost for want of a name.
Y_LStringW NameVon(const Y_BelegTermin& termin) {
  if (termin.IsNachfassTermin()) return L"y_nachfasstermin";
  if (termin.IsLieferTermin()) return L"y_liefertermin";
  if (termin.IsKapaLieferTermin()) return L"y_kapaliefertermin";
  if (termin.IsMontageTermin()) return L"y_montagetermin";
  if (termin.IsAufmassTermin()) return L"y_aufmasstermin";
  if (termin.IsVerkaufsPreisTermin()) return L"y_verkaufspreistermin";
  return L"y_usertermin";
}

// The line break is part of the result, so that callers can put several lines one after the other.
Y_LStringW Zeile(const Y_LStringW& key, const Y_StringParam_List& params) {
  return YTextOf(key, params) + IRTFStream::GetNewLineText();
}
}  // namespace

// The version entry goes in before any data. A null root is tolerated here and refused by DoWork.
Self::Y_BelegTransferDatenErsteller(Class* root, IWorkerThread* thread) : Y_TransferDatenErstellerBasis(root, thread) {
  if (root) root->AddVersionEntry(GetBelegDataVersionNbr(), StaticLowerClassName());
}

// Returns false before the settings are stored if there is no document or no root, or if the
// thread is to stop.
bool Self::DoWork(Y_OutTransferBeleg* beleg, const Y_TransferBelegExportSettings& settings) {
  if (!beleg || !m_root || HasToAbort()) return false;
  m_settings = settings;
  const bool ok = YExport(*beleg, m_error, [&] { return beleg->Visit(*this); });
  // An abort during the visit counts as a failure even if the visit itself succeeded, and the
  // unfinished tree is not logged.
  if (HasToAbort()) return false;
  // Logged whatever ok says, so the tree of a failed export can be looked at too.
  Y_YappfwModulHelper::LogXMLData(L"Transferdata", L"LOG_TRANSFERDATA", m_root);
  return ok;
}

// A document of another kind is passed over with true: it is no error, but nothing is written for
// it.
bool Self::VisitBeleg(IBeleg& besucht) {
  const Beleg* const beleg = besucht.GetOutTransferBeleg();
  if (!beleg) return true;
  if (!m_root) return false;
  // Only an outgoing exchange document needs a reference. It is looked up before the first item is
  // written, so a missing one ends the visit with the root still free of document data.
  const auto referenz = beleg->IsAusgehenderAustauschBeleg() ? beleg->GetShortReferenzBelegRef() : nullptr;
  if (beleg->IsAusgehenderAustauschBeleg() && !referenz)
    return YFail(m_error, L"ERF_ERR_TRANSFER_NO_REFBELEG", {beleg->GetBelegNummer()});
  bool ok = BaseBelegDataToExchangeItem(*beleg, *m_root);
  ok &= EinstellungenToExchangeItem(beleg->GetEinstellungsDaten(), *m_root);
  ok &= PosTabDataToExchangeItem(beleg->GetPositionsDaten(), *m_root);
  // Present for exchange documents only, as referenz stays null for the others.
  if (referenz) m_root->AddItem(L"ref_beleg_art", referenz->GetBelegArt().Get());
  return ok;
}

// ---- The head

bool Self::BaseBelegDataToExchangeItem(const Beleg& beleg, Class& item) {
  bool ok = FileHeaderToExchangeItem(beleg, item);
  ok &= MandantVorgangDataToExchangeItem(beleg, item);
  ok &= AbsenderToExchangeItem(beleg, item);
  ok &= EmpfaengerToExchangeItem(beleg, item);
  ok &= LieferAdresseToExchangeItem(beleg, item);
  ok &= EmpfehlungenToExchangeItem(beleg, item);
  ok &= TermineToExchangeItem(beleg, item);
  ok &= NotizToExchangeItem(beleg, item);
  item.AddItem(L"beleg_art", beleg.GetBelegArt().Get());
  item.AddItem(L"beleg_nr", beleg.GetBelegNummer());
  // The title is asked for with "|" here, but with a line break for the file header, so the two
  // texts can differ.
  item.AddItem(L"beleg_bez", beleg.GetBezeichnung(L"|"));
  item.AddItem(L"beleg_date", beleg.GetBelegDatum());
  // The day of the export, not the date of the document.
  item.AddItem(L"create_date", Y_Date::GetCurrentDate());
  item.AddItem(L"converted", m_settings.IsKonvertiert());
  // Without such a document both items are left out rather than written empty.
  if (const auto urBeleg = GetUrBeleg(beleg)) {
    item.AddItem(L"ur_beleg_art", urBeleg->GetBelegArt().Get());
    item.AddItem(L"ur_beleg_nr", urBeleg->GetBelegNummer());
  }
  ok &= YAddList(item, L"vortext", beleg.GetMultiLanguageVortext());
  // ok stands last so that the closing text is written even if an earlier step has failed.
  return YAddList(item, L"nachtext", beleg.GetMultiLanguageNachtext()) && ok;
}

// Each call adds the error key anew if the process is missing. AddKunde therefore asks the
// document directly.
const Y_VkVorgang* Self::RequireVorgang(const Beleg& beleg) {
  if (!beleg.GetVorgang()) m_error.AddTailErrKey(L"ERR_CASESVC_VORGANG_NOTFOUND");
  return beleg.GetVorgang();
}

// The production order that the document was made from, if the user wants that, else the order or quote
std::unique_ptr<Y_ShortBelegListEntry> Self::GetUrBeleg(const Beleg& beleg) const {
  // The caller owns the entry. Both callers allow for null and then leave out their lines.
  return m_settings.IsBelegNrFromBA() ? beleg.GetShortUrReferenzBelegRef() : beleg.GetShortReferenzBelegRef();
}

bool Self::FileHeaderToExchangeItem(const Beleg& beleg, Class& item) {
  const Y_VkVorgang* const vorgang = RequireVorgang(beleg);
  if (!vorgang) return false;
  Y_TransferBelegHeader header;
  header.SetQuelle(Y_AtTransferBelegSrc::Quend());
  // The document's transfer number appears again as "gp_nr" of the sender, and that of the process
  // as "vorgang_uuid". Whoever changes one place must change its counterpart.
  header.SetGpNummer(beleg.GetTransferNummer().GetValue());
  header.SetUUIdVorgang(vorgang->GetTransferNummer().GetValue());
  header.SetBezeichnung(beleg.GetBezeichnung(IRTFStream::GetNewLineText()));
  header.SetOptionen(m_settings.GetTransferOptions());
  return Y_BelegTransferHelper::WriteTransferBelegDataFileHeader(&item, header);
}

bool Self::MandantVorgangDataToExchangeItem(const Beleg& beleg, Class& item) {
  const Y_VkVorgang* const vorgang = RequireVorgang(beleg);
  if (!vorgang) return false;
  item.AddItem(L"ma_isocode", beleg.GetMandantenWaehrung().GetIsoCode());
  item.AddItem(L"ma_nachkommastellen", beleg.GetMandantenWaehrung().GetNkStellen());
  item.AddItem(L"ma_isosprachcode", beleg.GetMandantenIsoSprachCode());
  item.AddItem(L"vorgang_nr", vorgang->GetVorgangsNummer());
  item.AddItem(L"vorgang_bez", vorgang->GetBezeichnung(IRTFStream::GetNewLineText()));
  return item.AddItem(L"vorgang_uuid", vorgang->GetTransferNummer().GetValue());
}

// The sender is this company, read from its own master data and not from the document. Without it
// no element "absender" is created.
bool Self::AbsenderToExchangeItem(const Beleg& beleg, Class& item) {
  const IMandant* const mandant = YGetMandantenServer().GetMandant();
  if (!mandant) return YFail(m_error, L"ERF_ERR_MANDANT_ACCESS");
  Y_ItKontaktListe kontakte;
  std::ranges::copy_if(mandant->GetItKontakte(), std::back_inserter(kontakte), IsAllgemein);
  Class& absender = item.AddNew<Class>(L"absender");
  absender.AddItem(L"gp_nr", beleg.GetTransferNummer().GetValue());
  return WriteAdresse(absender, mandant->GetAnschrift(), kontakte);
}

// AddNew puts the element into the tree at once, and WriteAdresse fills it there. If that fails,
// the partly filled element remains.
bool Self::EmpfaengerToExchangeItem(const Beleg& beleg, Class& item) {
  return WriteAdresse(item.AddNew<Class>(L"empfaenger"), beleg.GetAnschrift(), beleg.GetItKontakte());
}

bool Self::LieferAdresseToExchangeItem(const Beleg& beleg, Class& item) {
  return WriteAdresse(item.AddNew<Class>(L"lieferadr"), beleg.GetLieferAnschrift(), beleg.GetLieferItKontakte());
}

bool Self::EmpfehlungenToExchangeItem(const Beleg& beleg, Class& item) {
  return EinsatzEmpfehlungToExchangeItem(&item.AddNew<Class>(L"empfehlungen"), beleg.GetEinsatzEmpfehlungsDaten());
}

bool Self::TermineToExchangeItem(const Beleg& beleg, Class& item) {
  Sequence& liste = item.AddNew<Sequence>(L"termine");
  bool ok = true;
  // A failed date lowers the result, but the following ones are still written. Without dates the
  // list stays empty.
  for (const Y_BelegTermin& termin : beleg.GetPlanungsDaten(true).GetTermine())
    ok &= TerminToExchangeItem(termin, NameVon(termin), &liste, m_error);
  return ok;
}

// ---- The note: on request it begins with the document and the customer that the goods are for

bool Self::NotizToExchangeItem(const Beleg& beleg, Class& item) {
  constexpr int inDerZeile = 1;  // it goes on where the note is
  IRTFStream notiz, eigene;
  // The document is looked up only if the user wants its number, and the line is dropped if there
  // is none.
  if (const auto urBeleg = m_settings.HasToExportBelegnummer() ? GetUrBeleg(beleg) : nullptr)
    notiz.InsertText(
        Zeile(L"BELEGTRANSFER_TM_URBELEG_P1_P2", {urBeleg->GetBelegArt().GetT(), urBeleg->GetBelegNummer()}));
  // If customer data are wanted but cannot be had, the whole note is left out, including the
  // document's own text.
  if (m_settings.HasToExportKundendaten() && !AddKunde(beleg, notiz)) return false;
  // Written even if nothing stands before it, so the note begins with a line break in any case.
  notiz.InsertText(IRTFStream::GetNewLineText());
  if (!beleg.GetNotiz().GetText(eigene, m_error) || !notiz.InsertRTFStream(m_error, eigene, inDerZeile)) return false;
  notiz.InsertText(IRTFStream::GetNewLineText());
  // Built outside the tree and attached only after the text has been converted, so a failure
  // leaves no half-filled "notiz" behind.
  auto ziel = std::make_unique<Class>(L"notiz");
  return LangTextToExchangeItem(notiz, ziel.get(), m_error) && item.AddItem(std::move(ziel));
}

// Number, address and contacts come from the process, not from the document, whose own address is
// already written as the recipient.
bool Self::AddKunde(const Beleg& beleg, IRTFStream& notiz) {
  const Y_VkVorgang* const vorgang = beleg.GetVorgang();
  const IRegionalschema* const region = beleg.GetMandantenRegschema();
  if (vorgang && !region) m_error.AddTailErrKey(L"ERF_ERR_VORGANG_MANDANT_REGSCHEMA_MISSING_KEY");
  if (!vorgang || !region) return false;  // the head has reported a missing process
  const Y_LStringW absatz = IRTFStream::GetNewLineText();
  notiz.InsertText(absatz + Zeile(L"BELEGTRANSFER_TM_GP_NUMMER_P1", {vorgang->GetGpInfo(true).GetNr()}));
  notiz.InsertText(absatz + vorgang->GetAnschrift().GetPostText(*region) + absatz);
  for (const Y_ItKontakt& kontakt : vorgang->GetItKontakte())
    notiz.InsertText(Zeile(L"BELEGTRANSFER_TM_ITKONTAKT_P1_P2", {kontakt.GetVerbindungsArtT(), kontakt.GetWert()}));
  return true;
}

// ---- Settings and positions

bool Self::EinstellungenToExchangeItem(const Y_BelegEinstellungen* einstellungen, Class& item) {
  if (!einstellungen) return false;
  Sequence& liste = item.AddNew<Sequence>(L"einstellungen");
  bool ok = true;
  // The filter comes before AddNew, so a skipped setting leaves no empty element and does not
  // count as a failure. Of three settings, one not for a construction and one without basic data,
  // only the third is written.
  for (const Y_BelegEinstellung* einstellung : einstellungen->GetConstIterator()) {
    if (!einstellung->IsKonstruktionEinstellung() || !einstellung->HasGrunddaten()) continue;
    Class& ziel = liste.AddNew<Class>(L"einstellung");
    ok &= TechnikKeyToExchangeItem(einstellung->GetTecKey(), &ziel, m_error);
    ok &= TechnikGrunddatenToExchangeItem(einstellung->GetGrunddaten(), &ziel, m_error);
    // Added for each setting written, also if it has no attachments.
    Sequence& anbauten = ziel.AddNew<Sequence>(L"gddaten_anbauten");
    for (const Y_BelegEinstellungAnbautenEntry* anbau : einstellung->GetAnbautenListe())
      ok &= AnbauToExchangeItem(*anbau, anbauten.AddNew<Class>(L"gddaten_anbau"));
  }
  return ok;
}

bool Self::AnbauToExchangeItem(const Y_BelegEinstellungAnbautenEntry& anbau, Class& item) {
  item.AddItem(L"gddaten_anbau_nr", anbau.GetInputsvcEntryNr());
  item.AddItem(L"preistab_nr", anbau.GetPreisTabellenBez());
  item.AddItem(L"preistab_formel", anbau.GetPreisTabellenFormel());
  item.AddItem(L"servicebased", anbau.IsServiceBased());
  bool ok = TechnikKeyToExchangeItem(anbau.GetTechnikKey(), &item, m_error);
  ok &= TechnikAuswArtToExchangeItem(anbau.GetAuswertBasis(), &item, m_error);
  // An attachment that is not service based ends here: its key, price table and basis of
  // evaluation are all that is written.
  if (!anbau.IsServiceBased()) return ok;

  item.AddItem(L"gddaten", X_Blob(anbau.GetGrunddaten()));
  item.AddItem(L"tecdaten", X_Blob(anbau.GetTechnikdaten()));
  // The manager and the writer below both work on this local status, so the export has to come
  // before the status is written. With an empty identity the manager is not asked, but the status
  // is written all the same.
  Y_TechnikPosStatus status = anbau.GetTechnikPosStatus();
  if (!status.IsEmptyIdentity())
    ok &= Y_BelegManager::ExportServiceBasedEntry(Y_LumoHelper::GetDefaultWorkSpace(), &anbau, status, m_error);
  ok &= TechnikPosStatusToExchangeItem(status, &item, m_error);
  return MassVorgabenToExchangeItem(anbau.GetAnbauMassVorgaben(), &item, m_error) && ok;
}

// The owner is needed because the mode of the position writer is derived from it. That writer gets
// the item itself and not a new child, and TakeOver receives its result together with the writer.
bool Self::PosTabDataToExchangeItem(Y_PosTab* posTab, Class& item) {
  if (!posTab || !posTab->GetOwner()) return YFail(m_error, L"LUMO_ERR_REF_POSDATEN_nullptr_KEY");
  Y_PosTabTransferDatenErsteller ersteller(&item, GetModeForBeleg(posTab->GetOwner()), m_thread);
  return TakeOver(ersteller.PosTabToExchangeItem(posTab, m_settings), ersteller);
}
