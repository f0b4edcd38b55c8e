/*
 * Imports a measured file into a whole document and leaves the order of the steps to Importiere,
 * which calls back twice: once to check the header, once to change the document. Documents that
 * are neither quote nor order are turned away before the file is read. A file of another process
 * is accepted, with a hint after the import.
 */
#include "lumo/measurement/YAufmassImportManager.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/measurement/YAufmassDatenEinleser.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "platform/appfw/YAtVKBelegArt.h"
#include "platform/calc/YBelegAufmass.h"
#include "platform/core/YErrorHandler.h"

bool Y_AufmassImportManager::DoWork(IBeleg* beleg, const Y_AufmassImportSettings& settings) {
  if (!beleg || !YIsIntakt(*beleg, m_error)) return false;
  if (!beleg->IsAngebot() && !beleg->IsAuftrag()) {  // its measures wait in the file for the document that takes them
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_AUFMASS_BELEGART", {beleg->GetBelegArt().GetT()});
    return true;
  }
  ReportPhase(L"PROCESS_BELEG_AUFMASS_DATA_IMPORT");
  // Importiere keeps its header to itself, so a copy is taken for the hint below. When ok is true,
  // CanProcessBeleg has also seen that the process is not null, which the hint relies on.
  Y_BelegAufmassHeader gelesen;
  const bool ok = Importiere(
      settings,
      [&](const Y_BelegAufmassHeader& header, Y_Error& error) {
        gelesen = header;
        return CanProcessBeleg(header, beleg->GetVorgang(), error);
      },
      [&](Y_AufmassDatenEinleser& einleser, Y_ExchangeItemClass& root) {
        ReportPhase(L"LUMO_CREATE_BELEG_FROM_XML");
        return einleser.DoWork(beleg, &root, settings);
      });
  // Its new positions go into any document, also into that of another customer.
  if (ok && gelesen.VorgangId.ToKid().IsValid() && gelesen.VorgangId.ToKid() != beleg->GetVorgang()->GetKid())
    YGetActiveErrorHandler().HandleHint(L"ERF_HINT_AUFMASS_VORGANG",
                                        {settings.GetDatei().GetFileName(), gelesen.VorgangsNummer});
  return ok;
}

bool Y_AufmassImportManager::CanProcessBeleg(const Y_BelegAufmassHeader& header, const Y_VkVorgang* vorgang,
                                             Y_Error& error) const {
  // Case does not count, so "eur" matches "EUR"; the message names the value of the file first.
  const auto gleich = [&](const Y_LStringW& derDatei, const Y_LStringW& eigener, const Y_LStringW& key) {
    return Require(derDatei.CompareNoCase(eigener) == 0, error, key, {derDatei, eigener});
  };
  return vorgang && Require(header.Bearbeitet, error, L"ERF_ERR_AUFMASS_NOT_PROCESSED") &&
         gleich(header.GetIsoCurrency(), vorgang->GetMandantenWaehrung().GetIsoCode(), L"ERF_ERR_WAEHRUNG_MISMATCH") &&
         gleich(header.GetIsoLanguage(), vorgang->GetMandantenIsoSprachCode(), L"ERF_ERR_SPRACHCODE_MISMATCH");
}
