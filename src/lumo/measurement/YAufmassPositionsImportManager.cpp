/*
 * Imports a measured file into an open position table by way of Importiere, with a check that
 * compares both process and document with the header. The document is the owner of the table; a
 * table without one is refused before the file is read.
 */
#include "lumo/measurement/YAufmassPositionsImportManager.h"

#include "lumo/documents/IBeleg.h"
#include "lumo/measurement/YAufmassDatenEinleser.h"
#include "lumo/postab/YPosTab.h"
#include "lumo/process/YIntakt.h"
#include "lumo/process/YVkVorgang.h"
#include "platform/appfw/YSettings.h"
#include "platform/calc/YBelegAufmass.h"

bool Y_AufmassPositionsImportManager::DoWork(Y_PosTab* posTab, const Y_AufmassImportSettings& settings) {
  const IBeleg* const beleg = posTab ? posTab->GetOwner() : nullptr;
  if (!beleg || !YIsIntakt(*beleg, m_error)) return false;
  ReportPhase(L"LUMO_CREATE_POS_FROM_XML");
  return Importiere(
      settings,
      [&](const Y_BelegAufmassHeader& header, Y_Error& error) { return CanProcessBeleg(header, beleg, error); },
      [&](Y_AufmassDatenEinleser& einleser, Y_ExchangeItemClass& root) {
        ReportPhase(L"LUMO_CREATE_POS_FROM_XML");  // the second step, told like the first
        return einleser.DoWork(posTab, &root, settings);
      });
}

bool Y_AufmassPositionsImportManager::CanProcessBeleg(const Y_BelegAufmassHeader& header, const IBeleg* beleg,
                                                      Y_Error& error) const {
  const Y_VkVorgang* const vorgang = beleg ? beleg->GetVorgang() : nullptr;
  if (!vorgang) return false;
  // The switch also lets through a file that was never measured; a document without a process has
  // already been refused.
  if (YIsSwitchedOn(L"razoru.ini", L"AUFMASS", L"AUFMASS_SKIP_CHECK")) return true;
  // Process before document: only a file of the right process gets as far as the comparison of the
  // documents.
  return Require(header.Bearbeitet, error, L"ERF_ERR_AUFMASS_NOT_PROCESSED") &&
         Require(header.VorgangId.ToKid() == vorgang->GetKid(), error, L"ERF_ERR_AUFMASS_VORGANGNR_MISMATCH",
                 {vorgang->GetVorgangsNummer()}) &&
         Require(header.BelegId.ToKid() == beleg->GetKid(), error, L"ERF_ERR_AUFMASS_BELEGNR_MISMATCH",
                 {beleg->GetBelegNummer()});
}
