// The readers of documents from other programs
#include "lumo/documents/YEingehenderAustauschBeleg.h"
#include "lumo/import/YBelegGutmannDatenEinleser.h"
#include "lumo/import/YBelegOrgadataDatenEinleser.h"
#include "lumo/import/YBelegWebShopDatenEinleser.h"
#include "lumo/import/YPosTabGutmannDatenEinleser.h"
#include "lumo/import/YPosTabOrgadataDatenEinleser.h"
#include "lumo/import/YPosTabWebShopDatenEinleser.h"
#include "platform/appfw/YRequired.h"
#include "platform/appfw/YSettings.h"

// The steps are joined with &=, so a failed one does not keep the later ones from running, and the
// result is true only if all succeeded. The template is defined in a source file, so only code in
// here can instantiate it.
template <class PosTabEinleser>
bool Y_BelegFremdDatenEinleser::ImportBestellung(Y_InTransferBeleg& beleg) {
  bool ok = ImportKennung(beleg);
  ok &= ImportiereLieferAnschrift(beleg);
  ok &= ImportiereTermine(beleg);
  PosTabEinleser positionen(m_quelle, m_thread);
  ok &= ImportierePosTab(beleg, positionen, [&](Y_PosTab* kopie) { return positionen.DoWork(kopie); });
  // The note stands left of the && so that it is read even if ok is already false.
  return ImportiereNotiz(beleg) && ok;
}

bool Y_BelegFremdDatenEinleser::ImportiereLieferAnschrift(Y_TransferBeleg& beleg) {
  const Y_ExchangeItemClass* const item = YRequiredClass(*m_quelle, L"lieferadr", &m_error);
  Y_Anschrift anschrift;
  // Leaving here comes before any use of *item, and the document keeps its delivery address and
  // contacts.
  if (!ImportiereAnschrift(anschrift, item, m_error)) return false;
  Y_ItKontaktListe kontakte;
  // The second name is only tried if the first yields nothing. Without a number the list stays
  // empty and is set all the same.
  if (Y_LStringW nummer;  // under either name
      YReadValue(*item, L"telefon", nummer) || YReadValue(*item, Y_AtVerbindungsArt::Phone().Get(), nummer))
    kontakte.AddTail(Y_ItKontakt(Y_AtVerbindungsArt::Phone_Liefer(), nummer));
  beleg.SetLieferAnschrift(anschrift);
  return beleg.SetLieferItKontakte(kontakte);
}

bool Y_BelegFremdDatenEinleser::ImportiereTermine(IBeleg& beleg) {
  Y_BelegPlanung planung;
  // A missing date is no error, the entry is just not added. The day serves as both start and end,
  // and termin is a copy that the lambda may change.
  const auto lies = [&](const Y_LStringW& key, Y_BelegTermin termin) {
    if (Y_Date tag; YReadValue(*m_quelle, key, tag) && termin.SetTermin(Y_AtTerminArt::Datum(), tag, tag))
      planung.GetTermine().AddTail(termin);
  };
  lies(L"y_liefertermin", Y_BelegTerminFactory::CreateLieferTermin());
  lies(L"y_montagetermin", Y_BelegTerminFactory::CreateMontageTermin());
  return beleg.SetPlanungsDaten(planung);
}

bool Y_BelegFremdDatenEinleser::ImportiereNotiz(IBeleg& beleg) {
  Y_SingleLanguageRTFText notiz;
  // The note is only replaced once the text has been read.
  return ImportiereLangText(notiz, Require(L"notiz"), m_error) && beleg.SetNotiz(notiz);
}

// ---- Gutmann

bool Y_BelegGutmannDatenEinleser::Reads(const Y_InTransferBeleg& beleg) const { return beleg.IsEingehendeBestellung(); }

bool Y_BelegGutmannDatenEinleser::Importiere(Y_InTransferBeleg& beleg) {
  return ImportBestellung<Y_PosTabGutmannDatenEinleser>(beleg);
}

// ---- The web shop

bool Y_BelegWebShopDatenEinleser::Reads(const Y_InTransferBeleg& beleg) const {
  // Everything but an exchange document, so also the incoming orders that the Gutmann reader
  // takes.
  return !beleg.IsEingehenderAustauschBeleg();
}

bool Y_BelegWebShopDatenEinleser::Importiere(Y_InTransferBeleg& beleg) {
  const bool ok = ImportBestellung<Y_PosTabWebShopDatenEinleser>(beleg);
  // This happens whether or not the import succeeded.
  beleg.SetExterneBelegNr(beleg.GetSrcTransferBelegNummer());  // one from Gutmann gets none
  return ok;
}

// ---- Orgadata

int Y_BelegOrgadataDatenEinleser::GetImportMode(int mode) {
  // The switch overrides whatever mode was passed in. The checker asks here too, so both work in
  // the same mode.
  return YIsSwitchedOn(L"system.ini", L"ORGADATA", L"NORLAT_IMPORT") ? ModeNorlat : mode;
}

bool Y_BelegOrgadataDatenEinleser::Reads(const Y_InTransferBeleg& beleg) const {
  return beleg.IsEingehenderAustauschBeleg();
}

bool Y_BelegOrgadataDatenEinleser::Importiere(Y_InTransferBeleg& beleg) {
  bool ok = ImportKennung(beleg);
  Y_PosTabOrgadataDatenEinleser positionen(m_quelle, int(m_mode.GetStates()), m_thread);
  ok &= ImportierePosTab(beleg, positionen, [&](Y_PosTab* kopie) { return positionen.DoWork(kopie, m_settings); });
  // The dereference needs a document that Reads accepts. Standing left of the &&, this step runs
  // even after a failed one.
  return ImportNachfolgerArt(*beleg.GetEingehenderAustauschBeleg()) && ok;
}
